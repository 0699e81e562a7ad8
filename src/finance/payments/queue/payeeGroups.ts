import {
  extractDigits,
  hasIdentifiableAccount,
  hasVerifiedSelcomDestination,
  isCombinedPaySelectable,
  type PaymentQueueItem,
} from './queueItem';
import { type CurrencyTotals, selectedTotalsByCurrency } from './queueTotals';

/** Requests that may be paid with a single transfer. */
export interface CombineGroup {
  readonly key: string;
  readonly canCombine: boolean;
  readonly reason: string;
  readonly items: readonly PaymentQueueItem[];
}

export interface PayeeGroup {
  /** Made from the supplier, or else the requester, or else the request itself. */
  readonly key: string;
  readonly name: string;
  readonly role: string;
  /** How many items can be paid together. `totals` is the sum of their balances. */
  readonly eligibleCount: number;
  readonly totals: CurrencyTotals;
  readonly items: readonly PaymentQueueItem[];
  readonly combineGroups: readonly CombineGroup[];
}

const SEPARATE = 'separate:';
const NO_DETAILS = 'Selcom cannot combine this order until Bank / Mobile Money details are saved for this supplier.';
const ONE_TRANSFER =
  'One combined transfer: same supplier, verified destination, currency, funding source and fee rules. Each order keeps its own allocation.';

export function payeeGroupKey({ id, supplierId, requesterId }: PaymentQueueItem): string {
  if (supplierId) return `supplier:${supplierId}`;
  return requesterId ? `requester:${requesterId}` : `item:${id}`;
}

/** Such as "Fundi and 1 more". Several orders of one supplier count as one payee. */
export function formatPayees(first: string, items: readonly PaymentQueueItem[]): string {
  return formatFirstAndMore(first, new Set(items.map(payeeGroupKey)).size);
}

export function formatFirstAndMore(first: string, count: number): string {
  return count > 1 ? `${first} and ${count - 1} more` : first;
}

/** Items with the same key have the same payee, account, currency, source of money and fee payer. */
export function combinePaymentKey(item: PaymentQueueItem): string {
  const payee = payeeGroupKey(item);
  if (payee.startsWith('item:') || !hasIdentifiableAccount(item)) return SEPARATE + item.id;
  const { institutionCode, destinationFingerprint, currency, fundingSource, feePayer } = item;
  return [
    payee,
    institutionCode.toUpperCase(),
    extractDigits(destinationFingerprint),
    currency,
    fundingSource,
    feePayer,
  ].join('|');
}

export function groupQueueByPerson(items: readonly PaymentQueueItem[]): readonly PayeeGroup[] {
  return [...groupItemsByKey(items, payeeGroupKey)].map(([key, members]) => {
    const selectable = members.filter(isCombinedPaySelectable);
    const [first] = members;
    return {
      key,
      name: first?.payee || key,
      role: first?.requesterRole ?? '',
      eligibleCount: selectable.length,
      totals: selectedTotalsByCurrency(selectable),
      items: members,
      combineGroups: [...groupItemsByKey(selectable, combinePaymentKey)].map(combineGroup),
    };
  });
}

function combineGroup([key, items]: readonly [string, readonly PaymentQueueItem[]]): CombineGroup {
  const isSeparate = key.startsWith(SEPARATE);
  const canCombine = !isSeparate && items.length > 1;
  return { key, canCombine, reason: isSeparate ? NO_DETAILS : canCombine ? ONE_TRANSFER : 'Single request.', items };
}

/** What the company owes a payee, and how much of it Selcom could pay. */
export function compactPayeeSummary({ name, items }: PayeeGroup) {
  const owed = items.filter(({ outstanding, paymentState }) => outstanding > 0 && paymentState !== 'paid');
  const ready = owed.filter(hasVerifiedSelcomDestination);
  const missing = owed.length - ready.length;
  return {
    name,
    outstandingCount: owed.length,
    totals: selectedTotalsByCurrency(owed),
    selcomReadyCount: ready.length,
    selcomReadyTotals: selectedTotalsByCurrency(ready),
    missingDetailsCount: missing,
    missingDetailsAction: missing > 0 ? `Add payment details for ${missing} order${missing === 1 ? '' : 's'}.` : null,
  };
}

/** The items of one payee that can be paid together. `person` is a group's key, a requester's id or a payee's name. */
export function selectEligibleForPerson(
  items: readonly PaymentQueueItem[],
  person: string,
): readonly PaymentQueueItem[] {
  const key = person.trim();
  const selectable = items.filter(isCombinedPaySelectable);
  const ofGroup = selectable.filter((item) => payeeGroupKey(item) === key);
  if (ofGroup.length > 0) return ofGroup;
  const ofRequester = selectable.filter(({ requesterId }) => requesterId === key);
  if (ofRequester.length > 0) return ofRequester;
  const isNamed = ({ payee }: PaymentQueueItem) => payee.toLowerCase() === key.toLowerCase();
  const requester = items.find(isNamed)?.requesterId;
  return selectable.filter((item) => (requester ? item.requesterId === requester : isNamed(item)));
}

export function groupItemsByKey<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
): ReadonlyMap<string, Item[]> {
  const groups = new Map<string, Item[]>();
  for (const item of items) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return groups;
}
