import { countWord } from '@/core/money/numberWords';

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

const ASKS_SUM = /\b(?:jumla|total|sum)\b/i;
/** What such a question has besides the name of its lines. */
const BESIDE_NAME =
  /\b(?:jumla|total|sum|ni|je|na|ngapi|kiasi|gani|how much|what|is|are|the|of|for|[yzwl]a|zote|yote|all|peke (?:yake|yao)|pekee|tu|only|alone|just|tsh|tzs|sh|shilingi)\b|[^\p{L}\d]+/giu;
const wordsIn = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Mishahara peke yake jumla ni ngapi?": the lines that have each word of the name. */
export function linesToSum<Line extends { readonly name: string; readonly words?: string }>(
  question: string,
  lines: readonly Line[],
): readonly Line[] {
  const named = ASKS_SUM.test(question) ? wordsIn(question.replace(BESIDE_NAME, ' ')) : [];
  const hasAll = ({ name, words = '' }: Line) => {
    const own = new Set(wordsIn(`${name} ${words}`));
    return named.every((word) => own.has(word));
  };
  return named.length > 0 ? lines.filter(hasAll) : [];
}
