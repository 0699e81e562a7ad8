import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';

import { readModuleRows } from '../../exports/moduleRows';
import { namePlacesIn } from '../../reading/wordAccount';
import type { Turn } from '../../turn/turn';
import { partyNames } from '../knownNames';
import { countedSlips, readSlipBatch, type SlipBatchItem } from './slipBatch';
import { amountChips, doubtLines, doubtOfDays } from './slipDoubts';
import { payeesOn } from './slipPurpose';
import { amountsOf, areOthers } from './slipTwins';

/** What the slips of a draft say. Whoever gives another amount or day has settled what was unsure of it. */
export interface SlipsOfDraft {
  readonly items: readonly SlipBatchItem[];
  /** What they have made of the draft. */
  readonly amount?: number;
  readonly date?: string;
}

export function readSlipsOfDraft(stored: unknown): SlipsOfDraft | undefined {
  if (!isJsonRecord(stored)) return undefined;
  const { items } = readSlipBatch(stored);
  return { items, amount: Number(stored.amount) || undefined, date: fieldText(stored.date) || undefined };
}

/** What a draft says was paid. That of an invoice is its whole balance, until somebody has said how much. */
export function paidIn(draft: JsonRecord): JsonRecord {
  const { paymentDate, typedAmount, typedCurrency, amountUsd } = draft;
  if (paymentDate === undefined) return draft;
  const isInDollars = typedCurrency ? typedCurrency === 'usd' : Boolean(amountUsd);
  return { ...draft, amount: typedAmount, currency: isInDollars ? 'USD' : 'TZS', date: paymentDate };
}

/** The draft with what its slips come to. */
export function withPaid(draft: JsonRecord, amount: unknown): JsonRecord {
  return { ...draft, [draft.paymentDate === undefined ? 'amount' : 'typedAmount']: amount };
}

/** The stored draft remembers its slips: every summary tells what is unsure of them. */
export function withSlips(draft: JsonRecord, items: readonly SlipBatchItem[], amount: unknown): JsonRecord {
  const earlier = readSlipsOfDraft(draft.papers)?.items ?? [];
  return { ...draft, papers: { items: [...earlier, ...items], amount, date: paidIn(draft).date } };
}

const currencyOf = ({ currency }: { readonly currency?: unknown }) => fieldText(currency) || 'TZS';

/** Nothing where one of them is in another. */
function sumInCurrency(items: readonly SlipBatchItem[], currency: string): number | undefined {
  const isTheirs = items.every(({ hints }) => currencyOf(hints) === currency);
  return (isTheirs && items.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0)) || undefined;
}

/** Slips count in shillings, until an account in their own currency is named. */
export function withMoneyOfSlips<Draft extends JsonRecord>(draft: Draft, slips: SlipsOfDraft | undefined): Draft {
  const currency = currencyOf(draft);
  if (draft.amount || currency === 'TZS' || !slips) return draft;
  const amount = sumInCurrency(slips.items, currency);
  return amount ? { ...draft, amount } : draft;
}

/**
 * What a bank or a wallet took for the payment of a draft is no part of it: once that is booked, its user hears of it, with
 * the order that books it, too. What came in never had it, and whoever has typed the sum of both wants no more.
 */
export function feeBeside(slips: SlipsOfDraft | undefined, draft: JsonRecord): { told: string; order: string } | null {
  const items = slips?.items ?? [];
  const fee = items.reduce((sum, { hints }) => sum + (hints.charges ?? 0), 0);
  const account = (fieldText(draft.fromAccountLabel) || fieldText(draft.accountLabel)).split(' · ').at(-1);
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const isIn = draft.amount === (slips?.amount ?? 0) + fee;
  if (!fee || !account || isIncome || isIn || sumInCurrency(items, 'TZS') === undefined) return null;
  const order = `toa ${Math.round(fee)} kutoka ${account} tarehe ${fieldText(draft.date)} maelezo makato ya benki`;
  return {
    told: `Slip inaonyesha pia makato ya ${formatMoneyWithCents(fee)}: hayajarekodiwa. Kuyarekodi: "${order}".`,
    order,
  };
}

interface Payee {
  readonly name: string;
  /** At least one of the slips names him. */
  readonly isOnSlips: boolean;
  readonly suppliers: ReadonlySet<string>;
  readonly customers: ReadonlySet<string>;
}

/** What its slips may say that was paid, to be tapped: never francs for shillings. */
export function amountsToTap(draft: JsonRecord, slips: SlipsOfDraft | undefined): readonly string[] {
  const items = slips?.items ?? [];
  return items.every(({ hints }) => currencyOf(hints) === currencyOf(draft)) ? amountChips(items, 0) : [];
}

/** What a slip says, and the draft doesn't. */
function differences(
  { hints, into }: SlipBatchItem,
  draft: JsonRecord,
  { name, isOnSlips, suppliers, customers }: Payee,
): readonly string[] {
  const { beneficiary, payer = '', rawText = '' } = hints;
  const said = amountsOf(hints).map((amount) => formatMoneyWithCents(amount, hints.currency));
  const isOtherMoney = said.length > 0 && currencyOf(hints) !== currencyOf(draft);
  const [place] = namePlacesIn(rawText, suppliers);
  const other = beneficiary ?? (place && rawText.slice(place.from, place.to));
  const isOtherPayee = areOthers(rawText, name) && (other !== undefined || isOnSlips);
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const isOtherWay = !isIncome && (into !== undefined || (hints.isReceived && !name));
  const invoice = fieldText(draft.invoiceLabel);
  const isOtherCustomer = invoice !== '' && namePlacesIn(payer, customers).length > 0 && areOthers(payer, invoice);
  return [
    isOtherCustomer ? `mlipaji ni ${payer}, na invoice ni ${invoice}` : '',
    isOtherWay ? `ni pesa iliyoingia${into ? ` kwenye ${into}` : ''}, hapa unarekodi iliyotoka` : '',
    isOtherMoney ? `inasema ${said.join(' au ')}, hapa kiasi ni cha ${currencyOf(draft)}` : '',
    isOtherPayee && beneficiary ? `mpokeaji ni ${beneficiary}, si ${name}` : '',
    isOtherPayee && !beneficiary ? `haimtaji ${name}${other ? `, inamtaja ${other}` : ''}` : '',
  ].filter(Boolean);
}

/** One payment goes to one: what becomes of slips that name others. */
function doubtOfPayees(items: readonly SlipBatchItem[]): string {
  const payees = payeesOn(items);
  return payees.length > 1 ? `Slip ni za watu tofauti (${payees.join(', ')}). Zote zitarekodiwa kama malipo moja` : '';
}

/** What stands in a summary about the slips behind it: the yes answers it, too. */
function doubtsOfSlips({ items, ...slips }: SlipsOfDraft, draft: JsonRecord, payee: Payee): readonly string[] {
  const read = { ...slips, amount: slips.amount ?? sumInCurrency(items, currencyOf(draft)) };
  const isSettled = { amount: draft.amount !== read.amount, date: draft.date !== read.date };
  const isSure = items.every(({ hints }) => !hints.isAmountGuessed && !hints.amountNeedsReview);
  const lines = items.flatMap((slip) => {
    const open = doubtLines(slip).filter(({ about }) => !about || !isSettled[about]);
    return [...open.map(({ text }) => text), ...differences(slip, draft, payee)].map(
      (text) => `${slip.label}: ${text}`,
    );
  });
  const told = [
    ...lines,
    read.amount && isSettled.amount && isSure
      ? `Slip inasema ${formatMoneyWithCents(read.amount, currencyOf(draft))}`
      : '',
    doubtOfPayees(isSettled.amount ? [] : items),
    doubtOfDays(isSettled.amount ? items : countedSlips(items), fieldText(draft.date)),
  ].filter(Boolean);
  return told.length > 0 ? [['⚠️ Sina uhakika:', ...told.map((line) => `• ${line}.`)].join('\n')] : [];
}

/** Shorter numbers are those of many receipts: day and amount tell which. */
const OWN_NUMBER = 6;

/** As what the same payment may have been booked. */
const OF_ONE_PAYMENT = ['cash-withdraws', 'supplier-topups', 'bank-transfers'];

/** Somebody may have handed in the same slip before: the books have its number. */
async function bookedAlready({ items }: SlipsOfDraft, moduleId: string, token: string): Promise<readonly string[]> {
  const numbered = items.flatMap(({ hints }) => (hints.reference ? { ...hints, reference: hints.reference } : []));
  if (numbered.length === 0) return [];
  const lists = [...new Set([moduleId, ...OF_ONE_PAYMENT])].map((each) =>
    readModuleRows(token, { moduleId: each }).catch(() => []),
  );
  const rows = (await Promise.all(lists)).flat().map((row) => JSON.stringify(row));
  const booked = numbered.flatMap(({ reference, date = '', amount }) => {
    const isOfIt = (row: string) => {
      const words = row.split(/[^a-z\d]+/i);
      const isSame = reference.length >= OWN_NUMBER || (row.includes(date) && words.includes(String(amount)));
      return words.includes(reference) && isSame;
    };
    return rows.some(isOfIt) ? reference : [];
  });
  return booked.length > 0
    ? [`⚠️ Slip yenye rejea ${booked.join(', ')} imerekodiwa tayari. Ukijibu ndio, italipwa mara ya pili.`]
    : [];
}

/** `payee` gets the money, and the module lists what was booked before. */
export async function tellOfSlips(
  slips: SlipsOfDraft | undefined,
  draft: JsonRecord,
  { payee: name = '', moduleId }: { readonly payee?: string; readonly moduleId: string },
  turn: Turn,
): Promise<readonly string[]> {
  if (!slips) return [];
  const booked = await bookedAlready(slips, moduleId, turn.options.token ?? '');
  const isOnSlips = slips.items.some(({ hints }) => hints.rawText && !areOthers(hints.rawText, name));
  const { supplier: suppliers, customers } = await partyNames(turn);
  const paid = paidIn(draft);
  const whole = paid.currency === 'USD' ? draft.amountUsd : draft.amount;
  return [
    ...booked,
    ...doubtsOfSlips(slips, { ...paid, amount: paid.amount ?? whole }, { name, isOnSlips, suppliers, customers }),
  ];
}
