import type { AssistantAction, ReportFormat } from '../requests/assistantAction';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

/** What "toa Excel" and "tuma kwa whatsapp" hand out: the last answer, and nothing before it. */
export type HandOut = Answered & {
  /** Something else was asked for since, and got no answer: what leaves then may not be what is meant. */
  readonly isOlder?: true;
};

type Answered =
  /** The rows that it has shown, as they were read. */
  | { readonly kind: 'rows'; readonly format?: ReportFormat }
  /** The voucher of what it has booked. */
  | { readonly kind: 'voucher' }
  /** What it was asked for: `fileOf` makes a file of it. */
  | AssistantAction;

/** An answer that hasn't noted anything of its own has nothing to hand out. */
export function handOutAfter(before: AssistantSession, after: AssistantSession): HandOut | null {
  const hasVoucher = (['lastPersonalFinance', 'lastBalanceTransfer'] as const).some(
    (name) => after[name] && after[name] !== before[name],
  );
  if (hasVoucher) return { kind: 'voucher' };
  return after.handsOut === before.handsOut ? null : after.handsOut;
}

/** A reply that answers nothing leaves what was answered before it at hand. */
export function withAnswerAtHand(session: AssistantSession): AssistantSession {
  return session.handsOut ? { ...session, handsOut: { ...session.handsOut } } : session;
}

/** "Toa Kopa, weka anayefuata" wasn't understood: "toa Excel" behind it may mean a list that nobody has seen. */
export function withOlderAtHand(session: AssistantSession): AssistantSession {
  return session.handsOut ? { ...session, handsOut: { ...session.handsOut, isOlder: true } } : session;
}

/** Each part of a message has its own rows: a file of the answer holds them all, and says which part has none. */
export function withRowsOfAll(
  before: AssistantSession,
  parts: readonly AssistantTurnResult[],
  last: AssistantSession,
): AssistantSession {
  const lists = parts.map(({ session: { handsOut, lastDataSnapshot } }) =>
    handsOut?.kind === 'rows' && handsOut !== before.handsOut ? lastDataSnapshot : null,
  );
  const listed = lists.flatMap((list) => (list ? [list, ...(list.beside ?? [])] : []));
  const [first, ...beside] = [
    ...new Map(listed.map((list) => [`${list.title} ${list.found} ${JSON.stringify(list.rows[0])}`, list])).values(),
  ];
  const lacking = parts.flatMap(({ message }, at) => (lists[at] ? [] : (/^[^\n:]+/.exec(message)?.[0] ?? [])));
  return first && beside.length + lacking.length > 0
    ? { ...last, handsOut: { kind: 'rows' }, lastDataSnapshot: { ...first, beside, lacking } }
    : last;
}
