import type { ExpenseImportSession } from './importTypes';
import { plateOfLine } from './routeResolution';

const ELSEWHERE = '(?:stoo?|store|stock|ghala\\p{L}*|warehouse|ofisi(?:ni)?|office)';
/** "Sio za store", "hazikwenda stoo", "none for stock" */
const NOT_ELSEWHERE = new RegExp(
  String.raw`(?<!\p{L})(?:si|sio|siyo|not|none|never|wala|ha(?:i|zi|ya|li|ku)\p{L}+)\s+(?:(?:[yzwl]a|kwa|kwenye|katika|for|to|the|our|in|into|kuweka)\s+)*${ELSEWHERE}(?:\s+(?:hizi|hii|hizo|hiyo|yetu))?(?!\p{L})`,
  'iu',
);

/** What a truck has cost was bought for no store and no office: that is so already. */
export function withoutOtherUse(words: string, { rows }: ExpenseImportSession): string {
  const areOfTrucks = rows.every(({ file }) => plateOfLine(file) !== '');
  return areOfTrucks
    ? words
        .split(/[,;.]\s+/)
        .filter((clause) => !NOT_ELSEWHERE.test(clause) || /\d/.test(clause))
        .join(', ')
    : words;
}
