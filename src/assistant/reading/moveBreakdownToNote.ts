import { readMentionedAmounts } from './mentionedAmounts';
import { readNote } from './readNote';
import { platesIn } from './readReplyPlate';

const SEPARATOR = /\s*(?:[,:;(]|\s[–—-])\s+/g;
/** Matches the account that pays, if it comes after the list of parts. */
const SOURCE_BEHIND = /[,;]\s*\b(?:kutoka|toka|from|itoke|zitoke|petty|benki?|bank|akaunti|account)\b[^\d]*$/i;
const COUNTS = /(?<![\d.,])([1-9]\d{0,2})(?![\d.,]|\w)/g;

/** Whether the amounts in a text add up to the total, or one price times a count gives the total. */
function makesUp(total: number, words: string): boolean {
  const parts = readMentionedAmounts(words).flatMap(({ value }) => (value !== null && value >= 100 ? value : []));
  const sum = parts.reduce((all, part) => all + part, 0);
  if (parts.length > 1 && sum === total) return true;
  const counts = [...words.matchAll(COUNTS)].map(([, count]) => Number(count));
  return parts.some((price) => price !== total && counts.some((count) => count > 1 && count * price === total));
}

/**
 * Turns a list of parts into the note: "toa 92,000 petty cash: sabuni 40,000, mifuko 52,000" (soap, bags) withdraws
 * only 92,000.
 */
export function moveBreakdownToNote(words: string): string {
  const { rest, note } = readNote(words);
  const [total, another] = readMentionedAmounts(rest).filter(({ value, isDoubtful }) => value !== null && !isDoubtful);
  if (note !== null || !total?.value || !another || platesIn(rest).length > 1) return words;
  for (const { 0: separator, index } of rest.matchAll(SEPARATOR)) {
    const tail = rest.slice(index + separator.length);
    if (index < total.to || !makesUp(total.value, tail)) continue;
    const [source = ''] = SOURCE_BEHIND.exec(tail) ?? [];
    const parts = tail.slice(0, tail.length - source.length).replace(/\)$/, '');
    return `${rest.slice(0, index)} ${source.replace(/^[,;\s]+/, '')} maelezo ${parts}`;
  }
  return words;
}
