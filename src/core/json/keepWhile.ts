import { sameEntries } from './sameEntries';

/**
 * For what is worked out of whole lists: gives the last result again as long as the arguments are the same, and
 * the last rows when they come out the same.
 */
export function keepWhile<Inputs extends readonly unknown[], Result>(compute: (...inputs: Inputs) => Result) {
  let last: { readonly inputs: Inputs; readonly result: Result } | undefined;
  return (...inputs: Inputs): Result => {
    if (last && inputs.every((input, index) => Object.is(input, last?.inputs[index]))) return last.result;
    const result = compute(...inputs);
    last = { inputs, result: last && sameEntries(last.result, result) ? last.result : result };
    return last.result;
  };
}
