import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { wrapped } from '@/core/text/wrapped';

const PLACES = ['kwanza|first', 'pili|second', 'tatu|third'];
const ANY = PLACES.join('|');
/** "Ile 60,000 ya kwanza", "the first 60,000" */
const OF_AMOUNT = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:ile|hiyo|the)\s+)?(?:
      (?<amount>\d[\d,.]*k?)\s+ya\s+(?<place>${ANY})|(?<first>${ANY})\s+(?<after>\d[\d,.]*\dk?)
    )(?!\p{L}|\d)
  `,
  'iu',
);
/** "Ya pili", "the second one": of the amount that was told before it */
const OTHER_PLACE = new RegExp(
  String.raw`(?<!\p{L})(?:(?:ile|hiyo)\s+)?(?:ya\s+(${ANY})|the\s+(${ANY})(?:\s+one)?)(?!\p{L}|\s+\d)`,
  'giu',
);
const SENTENCES = /(?<=\p{L}{2}|\d)[.;]\s+/u;
const NUMBERED = /\bmstari (\d+)\b/g;

const placeOf = (said = '') => PLACES.findIndex((names) => names.split('|').includes(said.toLowerCase()));

/** "Ile 60,000 ya kwanza ikarudi. Ya pili ni ya fundi": lines of one amount are told apart by their order. */
export function withEqualsNumbered(words: string, { uploadedLines, undone = [] }: BankReconDraft): string {
  const named = OF_AMOUNT.exec(words);
  const { amount, place, first, after } = named?.groups ?? {};
  const value = readNamedAmounts(amount ?? after ?? '')[0]?.value;
  if (!named || !value) return words;
  const paid = uploadedLines.filter(({ debit }) => debit === value);
  const equal = paid.length > 0 ? paid : uploadedLines.filter(({ credit }) => credit === value);
  const numbers = equal.map(({ number }) => number).sort((a, b) => a - b);
  const own = numbers[placeOf(place ?? first)];
  if (numbers.length < 2 || own === undefined) return words;
  const rest = words.slice(named.index + named[0].length).replace(OTHER_PLACE, (typed, ofOne, ofOther) => {
    const number = numbers[placeOf(ofOne ?? ofOther)];
    return number === undefined ? typed : `mstari ${number}`;
  });
  const sentences = `${words.slice(0, named.index)}mstari ${own}${rest}`.split(SENTENCES);
  // Why a payment came back says nothing of the others.
  const settled = uploadedLines.flatMap(({ id, number }) => (undone.includes(id) ? number : []));
  const open = sentences.filter((sentence) => {
    const lines = [...sentence.matchAll(NUMBERED)].map(([, number]) => Number(number));
    return lines.length === 0 || !lines.every((line) => settled.includes(line));
  });
  return (open.length > 0 ? open : sentences).join('. ');
}
