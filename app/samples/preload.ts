/** Keeps the page loading until every sample is there: screenshots are taken once it has loaded. */
import.meta.glob('../../modules/**/*.sample.ts', { eager: true });
