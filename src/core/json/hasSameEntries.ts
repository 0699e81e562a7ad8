import { shallow } from 'zustand/shallow';

/** True if two lists or records have identical entries. Fast enough for thousands of rows at every keystroke. */
export function hasSameEntries<T>(a: T, b: T): boolean {
  if (!Array.isArray(a) || !Array.isArray(b)) return shallow(a, b);
  return a.length === b.length && a.every((entry, index) => Object.is(entry, b[index]));
}
