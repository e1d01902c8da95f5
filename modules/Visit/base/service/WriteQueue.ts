import Queue from 'orvane/base/Queue';

/**
 * What an inspector does to a visit is written in the order in which it was done: the graph's saves, deletions, photos
 * and steps all take their turn here. A task must not wait for another that it has queued itself.
 */
export default class WriteQueue extends Queue {}
