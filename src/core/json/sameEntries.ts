import { shallow } from 'zustand/shallow';

/** Whether two values, lists or records hold the same entries. Lists of thousands of rows are asked at every keystroke. */
export function sameEntries<T>(a: T, b: T): boolean {
  if (!Array.isArray(a) || !Array.isArray(b)) return shallow(a, b);
  return a.length === b.length && a.every((entry, index) => Object.is(entry, b[index]));
}
