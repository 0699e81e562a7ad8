import { hasSameEntries } from './hasSameEntries';

/**
 * Caches the last result while the arguments stay the same. If a new result has the same entries, returns the old list.
 */
export function memoizeLast<Inputs extends readonly unknown[], Result>(compute: (...inputs: Inputs) => Result) {
  let last: { readonly inputs: Inputs; readonly result: Result } | undefined;
  return (...inputs: Inputs): Result => {
    if (last && inputs.every((input, index) => Object.is(input, last?.inputs[index]))) return last.result;
    const result = compute(...inputs);
    last = { inputs, result: last && hasSameEntries(last.result, result) ? last.result : result };
    return last.result;
  };
}
