/** Wear scales know no leap years. */
export const DAYS_A_YEAR = 365;
