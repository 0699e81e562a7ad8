import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { ordersIn } from '@/assistant/money/several-orders/severalOrders';
import { isInFull, isOnPapers, namesIn, namesMeant, payeesOn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { accountNamed } from '@/assistant/money/slips/said-beside/accountTold';
import { factsToOrder } from '@/assistant/money/slips/said-beside/orderOfSlips';
import { purposeSaid } from '@/assistant/money/slips/said-beside/slipPurpose';
import { listSlips, type SlipBatchDraft, type SlipBatchItem, slipShillings } from '@/assistant/money/slips/slipBatch';
import { type SlipBatchAction, slipFlows } from '@/assistant/money/slips/slipFlows';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { referenceToNote } from '@/records/documents/slipHints';

/** "Zote mbili za Salum Macha", "kila risiti peke yake" */
const EACH_OF_THEM = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:zote|all|both)(?: (?:mbili|tatu|nne|two|three|of them))?|
      (?:kila|each|every) (?:moja|mmoja|slip|risiti|receipt|one)(?: (?:peke y\p{L}+|on its own|separately))?
    )(?!\p{L})
  `,
  'giu',
);

/** Without the words that mean them all; null where there are none. */
export function withoutEach(words: string): string | null {
  const rest = words.replace(EACH_OF_THEM, ' ');
  return rest === words ? null : rest;
}

/** What an order for a slip alone has to say */
const isSure = ({ hints }: SlipBatchItem) => slipShillings(hints) > 0 && !hints.isAmountGuessed && hints.date;

const noteOf = (purpose: readonly string[], { hints }: SlipBatchItem) =>
  [...purpose, hints.reference && `ref ${referenceToNote(hints)}`].filter(Boolean).join(', ');

const WHOSE = /(?:\b(?:[ywz]a|kwa|of|for|owner|mmiliki)\s+)*$/i;

/** An order for each slip of an owner; null while one of them isn't sure, or only one may be meant. */
export function eachOfOwner(
  { items, which, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): readonly string[] | null {
  const said = withoutEach(reply) ?? (which === 'said' ? reply : null);
  const [owner, another] = namesIn(reply, names.owner).filter(isInFull);
  const { opening, slot } = slipFlows[action];
  const isOfOne = slot === 'personalFinanceDraft' && owner && !another;
  if (!isOfOne || items.length < 2 || totalAmount || said === null || !items.every(isSure)) return null;
  const account = accountNamed(said, names);
  const [before = '', behind = ''] = said.replace(slipFlows[action].phrases, ' ').split(owner);
  const purpose = purposeSaid(`${before.replace(WHOSE, '')} ${behind}`, names);
  return items.map((slip) => {
    const { hints, from } = slip;
    const payer = account || from?.split(' · ').at(-1);
    const note = noteOf([purpose], slip);
    const order = `${opening} ya ${owner} ${slipShillings(hints)} tarehe ${hints.date}`;
    return `${order}${payer ? ` kutoka ${payer}` : ''}${note && ` maelezo ${note}`}`;
  });
}

/**
 * Each supplier gets his own money: those on the slips whom a reply may mean, and '' for each slip that doesn't say whom it has
 * paid. Nobody, where it names another one, or a total.
 */
export function payeesMeant(
  { items, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  { supplier }: PartyNames,
): readonly string[] {
  const payees = payeesOn(items);
  const others = items.filter(({ hints }) => !hints.beneficiary).map(() => '');
  const isForOne = payees.length + others.length < 2;
  if (action !== 'supplier_topup' || totalAmount || payees.length === 0 || isForOne) return [];
  const meant = namesMeant(payees, reply);
  const isOther = meant.length === 0 && namesIn(reply, supplier).some((name) => !isOnPapers(items, name));
  return isOther || meant.length > 0 ? meant : [...payees, ...others];
}

/** One topup goes to one supplier; the account that has paid them all lets them go on together. */
export function askPayee(
  { items }: SlipBatchDraft,
  payees: readonly string[],
  label: string,
  session: AssistantSession,
): AssistantTurnResult {
  const from = items.every((slip) => slip.from)
    ? ''
    : ' Au zote zimetoka akaunti moja? Andika mf. "zote petty cash Tunduma".';
  return {
    message: `${listSlips(items)}\n\nSlip hizi ni za wapokeaji tofauti, kila mmoja anarekodiwa peke yake. Tuanze na nani? Andika "topup" na jina lake.${from}`,
    suggestions: payees.filter(Boolean).map((payee) => `${label} ${payee}`),
    session,
  };
}

/** A topup for each supplier; null while the amount or the account of one isn't sure. Who isn't named is asked for at last. */
export function topupsOf({ items }: SlipBatchDraft): readonly string[] | null {
  const inOrder = items.toSorted((one, other) => Number(!one.hints.beneficiary) - Number(!other.hints.beneficiary));
  return items.every((slip) => isSure(slip) && slip.from)
    ? inOrder.map(
        (slip) => ['topup', slip.hints.beneficiary, slip.hints.amount].filter(Boolean).join(' ') + factsToOrder(slip),
      )
    : null;
}

/** "Pembejeo, Frank Mtui na Frank Shirima nusu nusu": an order for each owner with his part of the slip. */
export async function partsOfOwners(
  { items }: SlipBatchDraft,
  opening: string,
  { reply, turn }: { readonly reply: string; readonly turn: Turn },
): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const names = await partyNames(turn);
  const owners = namesIn(reply, names.owner).filter(isInFull);
  if (!slip || another || owners.length < 2 || slipShillings(slip.hints) === 0) return null;
  const words = `${opening} ${reply} ${slipShillings(slip.hints)}`;
  const parts = await ordersIn({ ...turn, words, text: words, message: {} });
  const purposes = reply.split(/[,;]\s+/).filter((clause) => namesIn(clause, names.owner).length === 0);
  const note = noteOf(
    purposes.map((clause) => purposeSaid(clause, names)),
    slip,
  );
  const day = slip.hints.date ? ` tarehe ${slip.hints.date}` : '';
  return parts.length === owners.length ? parts.map((part) => `${part}${day}${note && ` maelezo ${note}`}`) : null;
}
