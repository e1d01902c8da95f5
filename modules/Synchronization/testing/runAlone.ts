import { openTablet } from './openTablet';

/** Synchronises in a page of its own, named after its database, which may be closed at any moment. */
const { sync } = await openTablet(window.name);
document.title = 'running';
await sync.start();
document.title = 'done';
