import { holdImport, importIn } from '@/assistant/imports/importState';
import { type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { waitingIn } from '@/assistant/imports/line-orders/lineCommand';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import type { AssistantSession } from '@/assistant/turn/session';
import { tellWaiting } from '@/assistant/uploads/line-orders/unheard';
import { linesTouched } from '@/assistant/uploads/which-line/readerOfLines';

/** They aren't booked until it is cleared up what was said of them. */
export function withUnheard(
  open: ExpenseImportSession,
  unheard: string,
  lines: readonly number[],
): ExpenseImportSession {
  const rows = open.rows.map((row, at) => (lines.includes(lineAt(open.rows, at)) ? { ...row, unheard } : row));
  return { ...open, rows };
}

/** "Zimetoka petty cash ya Tunduma", where no line has that: its words don't mean the line that petty cash Dar has paid. */
function withoutNewPayers(said: string, { rows, payers = [] }: ExpenseImportSession): string {
  return payerPlacesIn(said, payers)
    .filter(({ payer }) => rows.every(({ paidBy }) => paidBy?.id !== payer.id))
    .reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, said);
}

const linesSpokenOf = (remark: string, open: ExpenseImportSession) =>
  linesTouched(withoutNewPayers(remark, open), waitingIn(open));

/** Whoever is understood has cleared up what he said of the same lines before. */
export function withClearedUp(said: string, open: ExpenseImportSession): ExpenseImportSession {
  const lines = linesSpokenOf(said, open);
  const rows = open.rows.map((row, at) =>
    lines.includes(lineAt(open.rows, at)) ? { ...row, unheard: undefined } : row,
  );
  return { ...open, rows };
}

/** Nobody has understood what was said of some lines of the costs that lie open: these wait, and the others don't. */
export function holdCostsOf(said: string, session: AssistantSession) {
  const open = importIn(session);
  const lines = open ? linesSpokenOf(said, open) : [];
  if (!open || lines.length === 0) return null;
  const held = { ...withUnheard(open, said, lines), awaitingBulkConfirm: false };
  return { ...tellWaiting(said, lines), session: holdImport(session, held) };
}

/** Has a message made costs wait, since nobody has understood what it says of them, or of which? */
export function holdsCosts(before: AssistantSession, after: AssistantSession): boolean {
  const [open, now] = [importIn(before), importIn(after)];
  const askedOf = (each: ExpenseImportSession | null) => each?.heldWords ?? each?.heldEdit;
  const isHeld = now?.rows.some(({ unheard }, at) => unheard && unheard !== open?.rows[at]?.unheard);
  // Once a cost told by itself is booked, the file behind it has its old remarks.
  const isOther = open?.behind !== undefined && now?.behind === undefined;
  return (
    open !== null && !isOther && (isHeld === true || (askedOf(now) !== undefined && askedOf(now) !== askedOf(open)))
  );
}
