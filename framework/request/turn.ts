/** For requests that wait for one another: begins an exchange when those before it have ended. */
export type Turn = <T>(exchange: () => Promise<T>) => Promise<T>;

export const atOnce: Turn = (exchange) => exchange();
