import type { ExpenseImportSession } from './importTypes';
import { plateOfLine } from './routeResolution';

const ELSEWHERE = '(?:stoo?|store|stock|ghala\\p{L}*|warehouse|ofisi(?:ni)?|office)';
/** "Sio za store", "hazikwenda stoo", "none for stock" */
const NOT_ELSEWHERE = new RegExp(
  String.raw`(?<!\p{L})(?:si|sio|siyo|not|none|never|wala|ha(?:i|zi|ya|li|ku)\p{L}+)\s+(?:(?:[yzwl]a|kwa|kwenye|katika|for|to|the|our|in|into|kuweka)\s+)*${ELSEWHERE}(?:\s+(?:hizi|hii|hizo|hiyo|yetu))?(?!\p{L})`,
  'iu',
);

/** "Ikatwe kwenye dola zetu", "kwa dola" */
const IN_DOLLARS =
  /^\W*(?:(?:ni|iwe|i?kat(?:a|e|we)|itoke|it['’]?s|take|paid|off|out|of|from|in|kwa|kwenye|toka|kutoka|za|ya|the|our|hizo|zile)\s+)*(?:dola|dollars?|usd)(?:\s+(?:zetu|tu|hizo|kwao))*\W*$/iu;

/**
 * What a truck has cost was bought for no store and no office, and what a supplier holds pays dollars in dollars: that is so
 * already.
 */
export function withoutWhatIsSo(words: string, { rows }: ExpenseImportSession): string {
  const areOfTrucks = rows.every(({ file }) => plateOfLine(file) !== '');
  const areInDollars = rows.every(({ dollars, paidBy }) => dollars && paidBy?.isFunds);
  const isSo = (clause: string) =>
    (areOfTrucks && NOT_ELSEWHERE.test(clause) && !/\d/.test(clause)) || (areInDollars && IN_DOLLARS.test(clause));
  const clauses = words.split(/[,;.]\s+/);
  const others = clauses.filter((clause) => !isSo(clause));
  return others.length < clauses.length ? others.join(', ') : words;
}
