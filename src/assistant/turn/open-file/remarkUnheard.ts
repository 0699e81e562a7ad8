import { holdFillsOf } from '@/assistant/imports/customer-expense/laterFills';
import { importIn } from '@/assistant/imports/importState';
import { askWhatWasPaid, isPayerTold, namesPayer } from '@/assistant/imports/payers/payerUnheard';
import { isLimit } from '@/assistant/imports/told/limitSaid';
import { holdCostsOf } from '@/assistant/imports/unheard/remarkHeld';
import { PAID_BY, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { holdInvoicesOf } from '@/assistant/statements/listed-lines/linesSaid';
import { paymentsNamed } from '@/assistant/statements/payments/paymentsNamed';
import { openStatement } from '@/assistant/statements/statementDraft';
import { openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { staysOwed } from '@/assistant/uploads/line-orders/goAhead';
import { SEVERAL } from '@/assistant/uploads/line-orders/linesLeftOut';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { askWhatWasMeant, mayChangeLine, mayTellOfLines, type Unheard } from '@/assistant/uploads/line-orders/unheard';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { linesOpen, namesOpenLine } from './linesOpen';

export const hasOnlyLine = (session: AssistantSession) => importIn(session)?.rows.length === 1;

/** Of costs, also which lines were paid by the account that was named. */
export function askOf(said: string, session: AssistantSession): string {
  const costs = importIn(session);
  return (costs && askWhatWasPaid(said, costs)) ?? askWhatWasMeant(said, hasOnlyLine(session));
}

export const namesOpenPayer = (said: string, session: AssistantSession) => {
  const costs = importIn(session);
  return costs !== null && namesPayer(said, costs);
};

/** What a bank's lines moved, no remark changes, and neither does what a customer still owes. */
const mayBePassedAtBank = ({ said }: Unheard) => !leaves(said) || staysOwed(said);

/**
 * What may have to be left out of a list is never passed over, nor is who has paid some of it. Anything else is, once its user
 * has been asked, and at once where it has neither a figure nor a word of any line.
 */
export const mayBePassed = (unheard: Unheard, session: AssistantSession) =>
  session.bankReconDraft !== null
    ? mayBePassedAtBank(unheard)
    : !leaves(unheard.said) &&
      !isLimit(unheard.said) &&
      !namesOpenPayer(unheard.said, session) &&
      (unheard.order !== undefined || !(matters(unheard.said) || namesOpenLine(unheard.said, session)));

const DENIES_DEED = /(?<!\p{L})ha(?:[iu]|[ztk]i|li|ya|wa|tu|v[iy])?(?:ja|ku)\p{L}{3,}/iu;

/** "Mafuta yanazidi kupanda": a word that several lines share names none of them, where nothing is denied, left out or counted. */
export function isOfKind(said: string, session: AssistantSession): boolean {
  const named = linesNamedIn(said, linesOpen(session));
  const mayMatter =
    mayChangeLine(said) || isLimit(said) || DENIES_DEED.test(said) || restMatters({ facts: [], rest: said }, true);
  return (
    named.length > 0 &&
    named.every(({ lines, isPointed }) => !isPointed && lines.length > 1) &&
    !SEVERAL.test(said) &&
    !mayMatter &&
    !namesOpenPayer(said, session)
  );
}

/** "Kila mtu alilipa mwenyewe isipokuwa tubes" speaks of all the others. */
const SPEAKS_OF_OTHERS = /(?<!\p{L})(?:isipokuwa|kasoro|except|apart from|other than)(?!\p{L})/iu;

/**
 * Nobody has understood what was said of some lines that lie open: these wait, and the others don't. Of invoices and fuel, their
 * own lists have seen to it, unless the message went past them.
 */
export function holdSpokenOf(said: string, session: AssistantSession, isLost: boolean) {
  if (SPEAKS_OF_OTHERS.test(said)) return null;
  return holdCostsOf(said, session) ?? (isLost ? (holdInvoicesOf(said, session) ?? holdFillsOf(said, session)) : null);
}

/** "HL-0239 usiiweke bado" clears up nothing that was said of the payment of HL-0237. */
function isOfOtherPayment(said: string, words: string, session: AssistantSession): boolean {
  const list = openStatement(session);
  const [before = [], now = []] = [said, words].map((text) => (list && paymentsNamed(text, list)?.payments) ?? []);
  return (
    before.length > 0 && now.length > 0 && !before.some(({ number }) => now.some((each) => each.number === number))
  );
}

/** What the list has understood since may have cleared it up, and without a list nothing is left to clear up. */
export function unheardAfter(words: string, before: AssistantSession, { session }: AssistantTurnResult) {
  const [slot] = openDrafts(session);
  if (slot === undefined) return null;
  // Who has paid all of them clears up no figure.
  const open = importIn(before);
  const onlyPays = open !== null && saidOfFile(words, open)?.every((order) => order.startsWith(PAID_BY)) === true;
  const said = before.unheard?.said ?? '';
  const now = importIn(session);
  const lacksPayer = open !== null && now !== null && namesPayer(said, open) && !isPayerTold(open, now);
  const isLeft = lacksPayer || (onlyPays && matters(said)) || isOfOtherPayment(said, words, before);
  return session[slot] !== before[slot] && !isLeft && mayTellOfLines(words) ? null : before.unheard;
}
