import { isRecord } from 'orvane/Config';

/** Reads a dotted path in a plain record: a missing step gives nothing, a null one gives null. */
export default function getInObject(record: unknown, path: string, separator = '.'): unknown {
  let value = record;
  for (const step of path.split(separator)) {
    if (value === undefined || value === null) return value;
    value = isRecord(value) && Object.hasOwn(value, step) ? value[step] : undefined;
  }
  return value;
}
