/** Wear scales know no leap years. */
export const DAYS_A_YEAR = 365;

/** In percent: what the tenant pays where no wear counts. */
export const WHOLE_SHARE = 100;
