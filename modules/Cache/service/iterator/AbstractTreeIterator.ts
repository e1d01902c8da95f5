import AbstractIterator from 'orvane/base/AbstractIterator';

/** Walks the elements of a tree. */
export default class AbstractTreeIterator<T = unknown> extends AbstractIterator<T> {}
