import Database from '../Database';

/** Opens the database that the page is named after, and says how that ended. */
document.title = await Database.open(window.name).then(
  () => 'open',
  (error: Error) => error.message,
);
