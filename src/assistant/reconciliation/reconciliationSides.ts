import { isQuestionMessage } from '../language/questionChecks';

export type ReconciliationSide = 'came_in' | 'went_out';

const WHAT = '(?:zi|i|u|ya)(?:me|li|lizo|liyo)';
const PARTS = new RegExp(
  String.raw`\b(?:(yote|zote|all|nyingine|zingine|mingine|others)|(isipokuwa|kasoro|ila|except)|(${WHAT}ingia|came in)|(${WHAT}toka|went out)|(\d{1,3}))\b(?!\.?\d|,\d{3})`,
  'gi',
);

/**
 * Reads which of the waiting lines came in and which went out, as in "yote imetoka isipokuwa ya 2" (all went out except
 * number 2).
 */
export function readReconciliationSides(
  words: string,
  waiting: readonly number[],
): ReadonlyMap<number, ReconciliationSide> {
  const said = new Map<number, ReconciliationSide>();
  let [ofAll, isAll, isExcept]: [ReconciliationSide | undefined, boolean, boolean] = [undefined, false, false];
  let named: number[] = [];
  const others: number[] = [];
  for (const [, all, except, cameIn, wentOut, number] of words.matchAll(PARTS)) {
    if (all) isAll = true;
    else if (except) isExcept = true;
    else if (number) {
      named.push(Number(number));
      if (isExcept) others.push(Number(number));
    } else if (cameIn || wentOut) {
      const side = cameIn ? 'came_in' : 'went_out';
      if (isAll && (named.length === 0 || isExcept) && ofAll === undefined) ofAll = side;
      else for (const line of named) said.set(line, side);
      if (!(isExcept && others.length > 0 && ofAll === side)) named = [];
    }
  }
  if (isQuestionMessage(words) || (!ofAll && said.size < 2)) return new Map();
  const opposite = ofAll === 'came_in' ? 'went_out' : 'came_in';
  for (const line of ofAll ? waiting : []) {
    if (!said.has(line)) said.set(line, others.includes(line) ? opposite : (ofAll ?? opposite));
  }
  return new Map([...said].filter(([line]) => waiting.includes(line)));
}

const ANY_LINES = Array.from({ length: 999 }, (_, at) => at + 1);

export function mentionsReconciliationSide(words: string): boolean {
  return readReconciliationSides(words, ANY_LINES).size > 0;
}
