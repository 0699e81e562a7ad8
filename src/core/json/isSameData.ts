import { isJsonRecord } from './jsonRecord';

/** True when two plain values say the same, down into their lists and records. */
export function isSameData(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((value, index) => isSameData(value, b[index]));
  }
  if (!isJsonRecord(a) || !isJsonRecord(b)) return false;
  const names = Object.keys(a);
  return names.length === Object.keys(b).length && names.every((name) => isSameData(a[name], b[name]));
}
