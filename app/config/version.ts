import APPLICATION_NAME from 'core/const/APPLICATION_NAME';

/** What the application says of itself to the back office, at the head of every request. */
export default {
  shell: '1.0.0',
  toolkit: '1.0.0',
  application: { version: '3.1.19', revision: '92103', name: APPLICATION_NAME, code: 'IF' },
  framework: { version: '2.0.0', revision: '355' },
  /** The version of the exchange that the application asks for. */
  synchronization: { version: '3' },
};
