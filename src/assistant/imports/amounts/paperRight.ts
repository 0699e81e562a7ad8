import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { amountsInDigits } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { choicePlacesIn } from '@/assistant/uploads/told/choiceSaid';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { truckPlatesMatch } from '@/records/trucks/plates';

type Row = Pick<ExpenseImportRow, 'onPaper' | 'line' | 'file'>;

const DENIES = /(?<!\p{L})(?:si|sio|siyo|not|\p{L}+n['’]t|ha\p{L}{1,2}ku\p{L}*|wrong|\p{L}*kose\p{L}+)(?!\p{L})/iu;

/** "53,000 ni sawa", "it was 53,000 after all", "rudisha 53,000 kama ilivyokuwa" */
const IS_RIGHT =
  /(?<!\p{L})(?:sawa|sahihi|right|correct|ok|after all|back|rudisha|(?:kama )?(?:i|zi|ya)livyo(?:kuwa|andikwa)|as (?:it|they) (?:was|were))(?!\p{L})/iu;

/** Which of its figures a line has otherwise than its paper, which has this one. */
function fieldOnPaper(figure: number, { onPaper, file: { qty, unitPrice } }: Row): string | undefined {
  if (figure === onPaper) return 'jumla';
  if (figure !== qty && figure * unitPrice === onPaper) return 'idadi';
  return figure !== unitPrice && figure * qty === onPaper ? 'bei' : undefined;
}

/**
 * "Samahani, 53,000 ni sawa, risiti nimeiona", "no wait, 300 is right, leave it as it is": whoever names again what the paper of a
 * changed line has takes the change back.
 */
export function withPaperRight(words: string, { rows }: { readonly rows: readonly Row[] }): string {
  const plates = platesIn(words);
  const said = amountsInDigits(withoutDays(plates.reduce((left, plate) => left.replace(plate, ' '), words)));
  const [figure, another] = said.match(/(?<![\p{L}\d])\d[\d,]*/gu) ?? [];
  const value = Number(figure?.replaceAll(',', ''));
  const [order, other] = rows.flatMap((row, at) => {
    const isOther = plates.some((plate) => !truckPlatesMatch(plate, row.file.truckHint));
    const field = row.onPaper && !isOther ? fieldOnPaper(value, row) : undefined;
    return field ? `mstari ${row.line ?? at + 1} ${field} ${value}` : [];
  });
  const isOfOther = rows.some(({ onPaper, file }) => !onPaper && file.total === value);
  const isOut = choicePlacesIn(words).some(({ is }) => is === 'out');
  const isMeant = IS_RIGHT.test(words) && !another && !isOfOther && !isOut && !DENIES.test(said);
  return order && !other && isMeant && !asksOfLines(words) && !namesLineNumber(words) ? order : words;
}
