import CodedError from 'orvane/base/CodedError';
import type { Params, Route, Takes } from './config/RouteConfig';

/** What each route takes, by its name. The application fills it from its route table, by `RoutesOf`. */
export interface Routes {}

export type RoutesOf<T extends readonly Route[]> = {
  [R in T[number] as R['name'] & string]: R extends { readonly takes: infer P } ? P : unknown;
};

export type RouteName = keyof Routes;

/** The routes that can be opened without parameters, as a setting may name them. */
export type PlainRoute = { [N in RouteName]: [Needed<Routes[N]>] extends [never] ? N : never }[RouteName];

/** What a screen reads of its route's parameters. */
export type ParamsOf<N extends RouteName> = {
  readonly [K in keyof Routes[N]]: Read[Routes[N][K] & keyof Read];
};

/** The parameters of a redirect; to one of several routes, what all of them need. Then come the arguments `Rest`. */
export type WithParams<N extends RouteName, Rest extends unknown[]> = [keyof TakenBy<N>] extends [never]
  ? [params?: null, ...Rest]
  : [Needed<TakenBy<N>>] extends [never]
    ? [params?: Given<TakenBy<N>> | null, ...Rest]
    : [params: Given<TakenBy<N>>, ...Rest];

interface Read {
  id: number;
  'optional id': number | null;
  flag: boolean;
}

type TakenBy<N extends RouteName> = (N extends unknown ? (takes: Routes[N]) => void : never) extends (
  takes: infer All,
) => void
  ? All
  : never;

type Needed<T> = { [K in keyof T]: T[K] extends 'id' ? K : never }[keyof T];

/** An id is given as its entity holds it. */
type Given<T> = { readonly [K in Needed<T>]: number | null } & {
  readonly [K in keyof T]?: Read[T[K] & keyof Read] | null;
};

const NOT_SET = new Set(['', '0', 'false']);

/**
 * Gives the parameters that a route declares their kind: they come as they were given from a redirect, and as texts
 * from the page's address. Fails when an id is missing or is none.
 */
export function readParams(params: Params, takes: Takes = {}): Params {
  const read = Object.entries(takes).map(([name, kind]) => {
    const text = String(params[name] ?? '');
    if (kind === 'flag') return [name, !NOT_SET.has(text)];
    if (kind === 'optional id' && !text) return [name, null];
    if (/^\d+$/.test(text)) return [name, Number(text)];
    throw new CodedError('WRONG_ADDRESS', `The parameter ${name} is not an id: "${text}"`);
  });
  return { ...params, ...(Object.fromEntries(read) as Params) };
}
