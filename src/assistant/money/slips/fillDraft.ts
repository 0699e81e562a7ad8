import { fieldText } from '@/core/json/jsonRecord';

import type { DraftSlot } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { Turn } from '../../turn/turn';
import type { MoneyConversation } from '../moneyConversation';
import { uniqueSlipKey } from './duplicateSlips';
import {
  applyTypedTotal,
  buildSlipBatchNarration,
  findSlipsInTotal,
  pickSlipBatchDate,
  type SlipBatchDraft,
  type SlipBatchItem,
  slipShillings,
} from './slipBatch';

/** The conversation of a kind of draft that slips can fill. */
export type SlipTaker = Pick<MoneyConversation<unknown>, 'answer' | 'isStart'> &
  Required<Pick<MoneyConversation<unknown>, 'takeSlip'>> & { readonly slot: DraftSlot };

interface SlipToTake extends SlipBatchItem {
  /** Identifies the slip, as printed on it. */
  readonly key?: string | null;
}

const LONGEST_REFERENCES = 200;

/** The slips of a batch, each with the date, the note and the references of the whole batch. */
export function withSharedFacts(batch: SlipBatchDraft): readonly SlipToTake[] {
  const { narration, date, totalAmount } = batch;
  const items = applyTypedTotal(batch);
  const counted = totalAmount ? items : findSlipsInTotal(items);
  const references = counted.flatMap(({ hints }) => hints.reference ?? []).join(', ');
  const shared = {
    date: date ?? pickSlipBatchDate(counted),
    reference: references.slice(0, LONGEST_REFERENCES) || undefined,
    narration: narration ?? buildSlipBatchNarration(counted),
  };
  return items.map((item, place) => ({
    ...item,
    hints: { ...item.hints, ...shared },
    key: uniqueSlipKey(item.hints, place),
  }));
}

/** The keys of the slips that are in a draft already. */
export function readSlipKeys({ slot }: SlipTaker, session: AssistantSession): readonly string[] {
  return fieldText(session[slot]?.slips).split('\n').filter(Boolean);
}

const NO_ACCOUNT = { bankQuery: undefined, bankName: undefined, accountNumber: undefined, sourceLabel: undefined };

/**
 * Whether the account on a slip isn't the one that paid: a bill names its sender's account, a deposit slip the
 * supplier's.
 */
function isAccountOfOthers({ hints: slip, from, into }: SlipBatchItem, { slot }: SlipTaker): boolean {
  const { isUnpaid, transactionKind, ...hints } = slip;
  const isOnlyCurrency = hints.bankQuery === hints.currency;
  // A customer's cheque names the customer's bank.
  if (slot === 'invoicePaymentDraft' && !into) return true;
  return (
    isUnpaid === true || isOnlyCurrency || (transactionKind === 'deposit' && !from && slot === 'supplierTopupDraft')
  );
}

/** Puts slips into a draft. `taken` has those that the draft accepted. */
export function fill(
  taker: SlipTaker,
  slips: readonly SlipToTake[],
  turn: Turn,
): { readonly session: AssistantSession; readonly taken: readonly SlipBatchItem[] } {
  const taken: SlipBatchItem[] = [];
  let { session } = turn;
  for (const slip of slips) {
    const { hints, uri } = slip;
    const key = slip.key === undefined ? uniqueSlipKey(hints, readSlipKeys(taker, session).length) : slip.key;
    const known = isAccountOfOthers(slip, taker) ? { ...hints, ...NO_ACCOUNT } : hints;
    // Only an invoice can be paid in dollars.
    const isInDollars = taker.slot === 'invoicePaymentDraft' && hints.currency === 'USD';
    const counted = isInDollars || slipShillings(hints) > 0 ? known : { ...known, amount: undefined };
    const next = taker.takeSlip({ ...turn, session }, counted, uri, key);
    if (next !== session) taken.push(slip);
    session = next;
  }
  return { session, taken };
}
