import { nameOfLine } from '@/assistant/imports/importTexts';
import { type ExpenseImportSession, type ImportReply, lineAt, rowOf } from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { commandIn, isLineOrder, linesMeant, ordersIn } from '@/assistant/imports/line-orders/lineCommand';
import { review } from '@/assistant/imports/review/bulkReview';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { mayChangeLine, mayTellOfLines } from '@/assistant/uploads/line-orders/unheard';
import { onlyTells } from './onlyTells';
import { withUnheard } from './remarkHeld';

type Open = ExpenseImportSession;
type Reply = ImportReply;

export const WHICH =
  'Ni mstari upi? Andika namba yake, mf. "3" — au "mstari 3 bei 2600". Kwa mistari yote: "zote bei 2600".';

/** What was said isn't done: a yes brings the review back, and books nothing yet. */
export function heldBack(open: Open, why: string): Reply {
  const next = 'Sijachapisha chochote sasa. Rekebisha, au sema "post zote" kuona muhtasari tena.';
  return { message: paragraphs(why, next), session: { ...open, awaitingBulkConfirm: false } };
}

export async function askForLine(open: Open, heldEdit: string, token: string): Promise<Reply> {
  const lines = linesMeant(heldEdit, open);
  if (lines.length === 1) return notUnderstood(open, heldEdit, token);
  return { message: WHICH, session: { ...withUnheard(open, heldEdit, lines), heldEdit } };
}

/** What was said may matter to any line. */
export async function notUnderstood(open: Open, said: string, token: string, named?: number): Promise<Reply> {
  if (onlyTells(said, open)) return review(open, token);
  const isOnly = open.rows.length === 1 && mayChangeLine(said);
  const only = isOnly ? lineAt(open.rows, 0) : named;
  const lines = only ? [only] : linesMeant(said, open);
  const line = lines.length === 1 ? lines[0] : undefined;
  const what = line ? `Mstari ${line} haujabadilika: sikuelewa` : 'Sikuelewa';
  const why = `${what} "${said}". Mfano: "mstari ${line ?? 3} jumla 80000", "mstari ${line ?? 3} ruka".`;
  const isOrder =
    goAheadIn(
      said,
      () => false,
      () => false,
    ) !== null;
  const isOfAnyLine = lines.length === 0 && (isOrder || leaves(said) || mayTellOfLines(said));
  return { ...heldBack(withUnheard(open, said, lines), why), ...(isOfAnyLine && { unheard: said }) };
}

export function noSuchLine(open: Open): Reply {
  const { rows } = open;
  const isLeftOut = rows[0]?.line !== undefined;
  const message = isLeftOut ? 'Mstari huo haumo kwenye orodha ya gharama.' : `Faili ina mistari ${rows.length} tu.`;
  return { message, session: open };
}

const MOST_ASKED = 10;

export function askWhich(open: Open, lines: readonly number[], said: string, heldEdit?: string): Reply {
  const shown = lines.slice(0, MOST_ASKED).map((line) => `  ${line}. ${nameOfLine(rowOf(open.rows, line))}`);
  const message = ['Ni mstari upi? Sema namba yake, au "zote".', ...shown].join('\n');
  return {
    message,
    session: {
      ...withUnheard(open, said, lines),
      heldEdit,
      heldWords: heldEdit ? undefined : said,
      heldLines: lines,
    },
  };
}

/** "Ya pili ni 175,000": what shall be done stands, whichever line it is. */
export function askWhoseNumber(open: Open, lines: readonly number[], words: string): Reply {
  const [order = '', another] = ordersIn(words, open).map((each) => commandIn(each, open));
  return askWhich(open, lines, words, another || !isLineOrder(order) ? undefined : readLineNumber(order)?.rest);
}
