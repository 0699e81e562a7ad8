import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  type ImportReply,
  lineAt,
  rowOf,
} from '@/assistant/imports/importTypes';
import { withDigitsRead } from '@/assistant/imports/told/digitsSaid';
import { isOfLine, roleOf } from '@/assistant/imports/told/partsOfLine';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { Turn } from '@/assistant/turn/turn';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { lazyCode } from '@/ui/lazy/lazyCode';

const turns = lazyCode(async () => await import('@/assistant/imports/importTurn'));

type Open = ExpenseImportSession;

/** What its user may tell of a line; what the books find out by themselves changes, too. */
const toldOf = ({ file, expenseTypeId, supplierId, paidBy, paidDay, isSkipped }: ExpenseImportRow) =>
  JSON.stringify([file, expenseTypeId, supplierId, paidBy?.id, paidBy?.part, paidDay, isSkipped]);

/** The lines that a message has changed; none where it has changed all alike, or added some. Of a single bill, all is heard or none. */
function linesChanged(before: Open, { rows }: Open): readonly number[] {
  if (rows.length < 2 || rows.length !== before.rows.length) return [];
  const changed = rows.flatMap((row, at) => {
    const line = lineAt(rows, at);
    const was = rowOf(before.rows, line);
    // What its money is worth is a figure of no line.
    const isExchanged = was?.file.currency !== row.file.currency || !was?.dollars !== !row.dollars;
    return was && !row.unheard && !isExchanged && toldOf(was) !== toldOf(row) ? line : [];
  });
  return changed.length < rows.length ? changed : [];
}

const LEAST_AMOUNT = 1000;
/** A part of it was paid, or is somebody else's. */
const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;

/** "Zainabu amesema parking ni 25" */
const TELLS_IT =
  /^\s+(?:(?:\p{L}+\s+)?(?:ame|ana|ali|ka)(?:ni|tu)?(?:sem|ambi|andik|pig|thibitish|onyesh)\p{L}*|says?|said|told|confirm\p{L}*)(?!\p{L})/iu;

/** A truck, a known name, a day or an amount: what a cost either has, or was told of another one. */
function isTelling(fact: Fact, words: string, row: ExpenseImportRow): boolean {
  if (fact.isDenied || TELLS_IT.test(words.slice(fact.to))) return false;
  // "Paid by Leonard" tells who has handed it over.
  if (fact.is === 'party' && !fact.named.account && /(?<!\p{L})(?:by|na|kupitia)\s+$/iu.test(words.slice(0, fact.from)))
    return false;
  if (fact.is === 'party') return ['account', 'supplier', 'driver'].includes(roleOf(fact, row) ?? '');
  return fact.is === 'truck' || fact.is === 'day' || (fact.is === 'figure' && fact.value >= LEAST_AMOUNT);
}

/** When it was paid, and how much of it */
const isOfPayment = (fact: Fact, { paidDay, paidBy, file }: ExpenseImportRow) =>
  (fact.is === 'day' && fact.day === paidDay?.day) ||
  (fact.is === 'figure' && paidBy?.part !== undefined && [paidBy.part, file.total - paidBy.part].includes(fact.value));

/**
 * What a message says of lines is in them afterwards, or it is named, and the lines that it has changed wait: half of what was told
 * would be booked else.
 */
export async function withLeftHeld(turn: Turn, before: Open, reply: ImportReply): Promise<ImportReply> {
  const { session: now, booked = 0 } = reply;
  const lines = now && booked === 0 && readAnswer(turn.words) === null ? linesChanged(before, now) : [];
  const [first] = lines.flatMap((line) => (now && rowOf(now.rows, line)) ?? []);
  if (!now || !first || first.isSkipped) return reply;
  const words = await withWholePlates(withDigitsRead(turn.words, before), turn.options.token);
  const numbers = now.rows.map((_, at) => lineAt(now.rows, at));
  const { facts } = factsIn(words, await readRecordNames({ ...turn, words }), numbers);
  // "Parking ya Tunduma" is called so
  const isQuoted = ({ is, from, to }: Fact, { file }: ExpenseImportRow) =>
    is === 'party' && file.description.toLowerCase().includes(words.slice(from, to).toLowerCase());
  const isThere = (fact: Fact) =>
    [...before.rows, ...now.rows].some(
      (row) => isOfLine(fact, row, -1) || isQuoted(fact, row) || isOfPayment(fact, row),
    );
  const lost = facts.filter((fact) => isTelling(fact, words, first) && !isThere(fact));
  const [half] = first.paidBy?.part ? [] : (HALF.exec(words) ?? []);
  const left = [...lost.map(({ from, to }) => words.slice(from, to).trim()), ...(half ? [half] : [])];
  if (left.length === 0) return reply;
  const said = left.join('", "');
  const rows = now.rows.map((row, at) => (lines.includes(lineAt(now.rows, at)) ? { ...row, unheard: said } : row));
  const { handleExpenseImportTurn } = await turns.load();
  const held = { ...now, rows, awaitingBulkConfirm: false };
  const again = await handleExpenseImportTurn(POST_ALL, held, turn.options.token ?? '');
  const [done = ''] = reply.message.split('\n\n');
  return {
    ...again,
    message: `❔ Sikuelewa "${said}", kwa hiyo mstari ${lines.join(', ')} unasubiri.\n\n${done}\n\n${again.message}`,
  };
}
