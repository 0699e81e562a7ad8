import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';

const PUTS_AMOUNT = /([,;.]\s+)(?:i?wek[ae]|andika|put|enter|book)\s+(?=(?:sh\w*\.?|tzs)?\s*\d[\d.,]*\s?[km]?\W*$)/iu;

/** "T 514 DFL ilichukua tairi moja tu, weka 640,000": behind what tells of one line, its amount is put right, and no other line named. */
export function withAmountPut(words: string, lines: readonly SpokenLine[]): string {
  const put = PUTS_AMOUNT.exec(words);
  if (!put) return words;
  const [{ value } = { value: null }] = readNamedAmounts(words.slice(put.index + put[0].length));
  const named = linesNamedIn(words.slice(0, put.index), lines).filter(({ isPointed }) => isPointed);
  const [only, another] = new Set(named.flatMap(({ lines: some }) => some));
  const line = another === undefined ? lines.find((each) => each.line === only) : undefined;
  return line && value !== null && line.amount !== value ? words.replace(PUTS_AMOUNT, '$1iwe ') : words;
}
