import { isJsonRecord } from './jsonRecord';

/** True if two plain values are equal, including all lists and records inside them. */
export function isSameData(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((value, index) => isSameData(value, b[index]));
  }
  if (!isJsonRecord(a) || !isJsonRecord(b)) return false;
  const names = Object.keys(a);
  return names.length === Object.keys(b).length && names.every((name) => isSameData(a[name], b[name]));
}
