/**
 * Has its own name, and a general message unless one is given.
 */
export default class TableNotFoundError extends Error {
  override name = 'TableNotFoundError';

  constructor(message = 'Table not found') {
    super(message);
  }
}
