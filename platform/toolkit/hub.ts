import { Evented, type Arguments } from './Evented';
import type { Handle } from './Handle';

/**
 * The topics of the publish/subscribe hub, each with its arguments. Whoever answers a topic adds it here:
 *
 *     declare module 'platform/toolkit/hub' {
 *       interface Topics { 'system/notification/push': [message: string] }
 *     }
 */
// oxlint-disable-next-line typescript/no-empty-interface -- filled by those who answer the topics
export interface Topics {}

const hub = new Evented<Topics>();

export function publish<K extends keyof Topics>(topic: K, ...values: Arguments<Topics, K>): void {
  hub.emit(topic, ...values);
}

export function subscribe<K extends keyof Topics>(
  topic: K,
  listener: (...values: Arguments<Topics, K>) => void,
): Handle {
  return hub.on(topic, listener);
}
