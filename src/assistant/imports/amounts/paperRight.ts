import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';

type Row = Pick<ExpenseImportRow, 'onPaper' | 'line'>;

const IS_RIGHT = /\s+(?:ni|ndi[oy]?o|iko|is|was)\s+(?:sawa|sahihi|right|correct|ok)(?!\p{L})/iu;
/** "No sorry, it was 53,000 after all", "rudisha 53,000 kama ilivyokuwa" */
const WAS_SO =
  /(?<!\p{L})(?:after all|(?:kama )?(?:i|zi|ya)livyo(?:kuwa|andikwa)|as (?:it|they) (?:was|were))(?!\p{L})/iu;

/** "Samahani, 53,000 ni sawa, risiti nimeiona": the amount of its paper, which was changed before, holds again. */
export function withPaperRight(words: string, { rows }: { readonly rows: readonly Row[] }): string {
  const [said, another] = readNamedAmounts(words);
  const [line, other] = rows.flatMap(({ onPaper, line: number }, at) =>
    onPaper && onPaper === said?.value ? (number ?? at + 1) : [],
  );
  const isMeant =
    said &&
    !another &&
    line &&
    !other &&
    (IS_RIGHT.test(words.slice(said.to)) || WAS_SO.test(words)) &&
    !leaves(afterNo(words) || words);
  return isMeant ? `mstari ${line} jumla ${said.value}` : words;
}
