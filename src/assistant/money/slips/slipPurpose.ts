import { onlyTruckIn } from '@/records/documents/fleetPlates';
import { inferSlipActionFromHints } from '@/records/documents/slipHints';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { namePlacesIn } from '../../reading/wordAccount';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult } from '../../turn/turn';
import type { PartyNames } from '../knownNames';
import { listSlips, type SlipBatchDraft, type SlipBatchItem, slipShillings } from './slipBatch';
import type { SlipBatchAction } from './slipFlows';

/** A truck's own cost is that of the truck on all slips, unless the user names another one. */
export function truckOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !onlyTruckIn(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

/** What a slip is recorded as, by what the company's records know of it or by its own words. */
export function likelyActionOf({ hints, invoices = [], into }: SlipBatchItem): SlipBatchAction | null {
  if (invoices.length === 1) return 'invoice_payment';
  const isOwn = slipShillings(hints) > 0 && !into;
  return isOwn ? inferSlipActionFromHints(hints) : null;
}

/** The only invoice that the slips name is paid, unless the user names another one. */
export function invoiceOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && invoiceRefsIn(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
}

/** One deposit may be for several invoices: those on the slips that a payment of one of them leaves open. */
export function otherInvoicesOn({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): readonly string[] {
  const named = items.flatMap(({ hints, invoices = [] }) => {
    const printed = invoiceNumbersIn(hints.rawText ?? '');
    return invoices.filter((number) => printed.includes(number));
  });
  const isPaid = (number: string) => reply.toUpperCase().includes(number);
  return action === 'invoice_payment' && named.some(isPaid) ? named.filter((number) => !isPaid(number)) : [];
}

const PARTIES: Partial<Record<SlipBatchAction, readonly [sort: 'owner' | 'supplier', label: string]>> = {
  personal_expense: ['owner', 'mmiliki'],
  personal_revenue: ['owner', 'mmiliki'],
  supplier_topup: ['supplier', 'kwenda supplier'],
};

/** "Nimelipa Gurudumu", beside the slip: whoever was named there gets the money, unless the user names another one. */
export function partyOf(
  { said = '', items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): string {
  const [sort, label] = PARTIES[action] ?? [];
  if (!sort || namePlacesIn(reply, names[sort]).length > 0) return '';
  const places = namePlacesIn(said, names[sort]);
  const [whole] = places.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const isOnly = whole && places.every(({ from, to }) => from >= whole.from && to <= whole.to);
  const name = isOnly ? said.slice(whole.from, whole.to) : '';
  // "Mkuki" is short for the one that its slip names in full.
  const isOnSlip = items.some(({ hints }) => hints.beneficiary?.toLowerCase().includes(name.toLowerCase()));
  return name && !isOnSlip ? ` ${label} ${name}` : '';
}

const wordsOf = (name: string): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];

/** "Gurudumu Tyres Ltd" is Gurudumu Tyres, and Nuru Isaka isn't Nuru Tunduma. */
export function isSamePayee(one = '', other = ''): boolean {
  const [shorter = [], longer = []] = [wordsOf(one), wordsOf(other)].toSorted((a, b) => a.length - b.length);
  return shorter.length > 0 && shorter.every((word) => longer.includes(word));
}

/** Each once. */
export function payeesOn(items: readonly SlipBatchItem[]): readonly string[] {
  const named = items.flatMap(({ hints }) => hints.beneficiary ?? []);
  return named.filter((payee, at) => named.findIndex((other) => isSamePayee(other, payee)) === at);
}

/** Each supplier gets his own money: those on the slips whom a reply may mean. Nobody, where it names another one, or a total. */
export function payeesMeant(
  { items, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  { supplier }: PartyNames,
): readonly string[] {
  const payees = payeesOn(items);
  if (action !== 'supplier_topup' || totalAmount || payees.length < 2) return [];
  const said = wordsOf(reply);
  const shared = (payee: string) => wordsOf(payee).filter((word) => said.includes(word)).length;
  const most = Math.max(...payees.map(shared));
  const isOther = most === 0 && namePlacesIn(reply, supplier).length > 0;
  return isOther ? [] : payees.filter((payee) => shared(payee) === most);
}

/** One topup goes to one supplier. */
export function askPayee(
  { items }: SlipBatchDraft,
  payees: readonly string[],
  label: string,
  session: AssistantSession,
): AssistantTurnResult {
  return {
    message: `${listSlips(items)}\n\nSlip hizi ni za wapokeaji tofauti, kila mmoja anarekodiwa peke yake. Tuanze na nani? Andika "topup" na jina lake.`,
    suggestions: payees.map((payee) => `${label} ${payee}`),
    session,
  };
}
