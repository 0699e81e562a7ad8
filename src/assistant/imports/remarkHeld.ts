import type { AssistantSession } from '../turn/session';
import { linesNamedIn } from '../uploads/spokenLine';
import { holdImport, importIn } from './importState';
import { type ExpenseImportSession, lineAt } from './importTypes';
import { waitingIn } from './lineCommand';
import { payerPlacesIn } from './linePayer';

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

/** All lines that a remark names, whatever it says of them: "T 876 DGX nitauliza dereva". */
function linesSpokenOf(remark: string, open: ExpenseImportSession): readonly number[] {
  const said = withoutNewPayers(remark, open);
  const waiting = waitingIn(open);
  const lines = new Set<number>();
  for (let [named] = linesNamedIn(said, waiting); named; [named] = linesNamedIn(named.rest, waiting)) {
    for (const line of named.lines) lines.add(line);
  }
  return lines.size < waiting.length ? [...lines] : [];
}

/** Whoever is understood has cleared up what he said of the same lines before. */
export function withClearedUp(said: string, open: ExpenseImportSession): ExpenseImportSession {
  const lines = linesSpokenOf(said, open);
  const rows = open.rows.map((row, at) =>
    lines.includes(lineAt(open.rows, at)) ? { ...row, unheard: undefined } : row,
  );
  return { ...open, rows };
}

/** Nobody has understood what was said of some lines of the costs that lie open: these wait, and the others don't. */
export function holdSpokenOf(said: string, session: AssistantSession) {
  const open = importIn(session);
  const lines = open ? linesSpokenOf(said, open) : [];
  if (!open || lines.length === 0) return null;
  const [first, another] = lines;
  const waiting = another ? `mistari ${lines.join(', ')} inasubiri` : `mstari ${first} unasubiri`;
  const message =
    `❔ Sikuelewa "${said}", kwa hiyo ${waiting}. ` +
    `Sema mfano "mstari ${first} ruka", au "mstari ${first} ni sawa". Mingine: "post zote".`;
  const held = { ...withUnheard(open, said, lines), awaitingBulkConfirm: false };
  return { message, session: holdImport(session, held), suggestions: ['Post zote', `mstari ${first} ni sawa`] };
}
