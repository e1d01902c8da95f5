/** What the application is called, and the reports that it draws up. */
const APPLICATION_NAME = 'Dura vuv uzudi';

export default APPLICATION_NAME;
