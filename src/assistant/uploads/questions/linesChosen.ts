import { countWord } from '@/core/money/numberWords';
import type { FileEntry } from './fileEntries';

const IS_IT_SO = "sivyo|au si[oy]o?|si ndi[oy]+|right|correct|isn'?t it|aren'?t they";
/** "Zile 'to follow' ni nne, sivyo?", "zile za parking ni ngapi?" */
const ASKS_COUNT = new RegExp(
  String.raw`^\W*(?:(?:na|je|and|so)\W+)*(?:zile|hizo|hizi|those|the)\s+(?:(?:za|ya|of|for)\s+)?(.+?)\s+` +
    String.raw`(?:ni|ziko|zipo|are)\s+([\p{L}\d]+)(?:\W+(?:${IS_IT_SO}))?\W*$`,
  'iu',
);
const HOW_MANY = /^(?:ngapi|how)$/i;

/** The lines that have the words whose number is asked for, and whether there are as many as were said. */
export function countAsked<Line extends { readonly name: string; readonly words?: string }>(
  question: string,
  lines: readonly Line[],
): { readonly answer: string; readonly counted: readonly Line[] } | null {
  const [, named = '', said = ''] = ASKS_COUNT.exec(question) ?? [];
  const phrase = named
    .toLowerCase()
    .replace(/["'“”‘’]/g, '')
    .trim();
  const count = countWord(said);
  if (!phrase || (count === undefined && !HOW_MANY.test(said))) return null;
  const counted = lines.filter(({ name, words = '' }) => `${name} ${words}`.toLowerCase().includes(phrase));
  const isSo = count === undefined ? '' : count === counted.length ? 'Ndiyo, ' : 'Hapana, ';
  return counted.length > 0 ? { answer: `${isSo}ni ${counted.length}`, counted } : null;
}

const WHICH = String.raw`(?:ni\s+)?(?:(?:mstari|invoice|safari|line|trip)\s+)?(?:ipi|zipi|upi|gani|which(?:\s+(?:ones?|lines?|trips?))?)`;
const LACKS = String.raw`(?:ha(?:i|zi|u)na|(?:i|zi|u)si(?:yo|zo|o)\s+na|lacks?|ha(?:s|ve)\s+no)`;
const FACTS = [
  ['amount', 'bei|kiasi|price|amount'],
  ['truck', 'lori|gari|truck|plate'],
  ['day', 'tarehe|siku|date|day'],
] as const;

/** "Ipi haina bei?": the lines that lack it; null where that isn't asked. */
export function linesLacking(question: string, entries: readonly FileEntry[]): readonly FileEntry[] | null {
  const asked = FACTS.find(([, names]) =>
    new RegExp(String.raw`^\W*(?:(?:na|je|and|so)\W+)*${WHICH}\s+${LACKS}\s+(?:an?\s+)?(?:${names})s?\W*$`, 'i').test(
      question,
    ),
  );
  return asked ? entries.filter((entry) => !entry[asked[0]]) : null;
}
