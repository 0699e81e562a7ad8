import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { ModuleId } from '@/core/navigation/moduleIds';

import { loadModuleRows } from '../../exports/moduleRows';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import type { Turn } from '../../turn/turn';
import { loadPartyNames } from '../knownNames';
import { haveNoCommonWord, possibleSlipAmounts } from './duplicateSlips';
import { findSlipsInTotal, readSlipBatch, type SlipBatchItem } from './slipBatch';
import { findSlipPayees } from './slipCommands';
import { findSlipDoubts, slipAmountSuggestions, slipDatesWarning } from './slipDoubts';

/**
 * The slips of a draft, with the amount and the date that they gave it. If the user has changed one of these, doubts
 * about it are settled.
 */
export interface SlipsOfDraft {
  readonly items: readonly SlipBatchItem[];
  /** Amount and date that the draft got from the slips. */
  readonly amount?: number;
  readonly date?: string;
}

export function readSlipsOfDraft(stored: unknown): SlipsOfDraft | undefined {
  if (!isJsonRecord(stored)) return undefined;
  const { items } = readSlipBatch(stored);
  return { items, amount: Number(stored.amount) || undefined, date: fieldText(stored.date) || undefined };
}

/**
 * What was paid, with the same field names for all drafts. An invoice payment has no amount until the user types one:
 * then the full balance is paid.
 */
export function readDraftPayment(draft: JsonRecord): JsonRecord {
  const { paymentDate, typedAmount, typedCurrency, amountUsd } = draft;
  if (paymentDate === undefined) return draft;
  const isInDollars = typedCurrency ? typedCurrency === 'usd' : Boolean(amountUsd);
  return { ...draft, amount: typedAmount, currency: isInDollars ? 'USD' : 'TZS', date: paymentDate };
}

/** Puts the amount on the slips into a draft. */
export function withDraftAmount(draft: JsonRecord, amount: unknown): JsonRecord {
  return { ...draft, [draft.paymentDate === undefined ? 'amount' : 'typedAmount']: amount };
}

/** Stores the slips in the draft, so that every summary can list what is unclear about them. */
export function withSlips(draft: JsonRecord, items: readonly SlipBatchItem[], amount: unknown): JsonRecord {
  const earlier = readSlipsOfDraft(draft.papers)?.items ?? [];
  return { ...draft, papers: { items: [...earlier, ...items], amount, date: readDraftPayment(draft).date } };
}

const currencyOf = ({ currency }: { readonly currency?: unknown }) => fieldText(currency) || 'TZS';

/** Undefined if a slip is in another currency. */
function sumInCurrency(items: readonly SlipBatchItem[], currency: string): number | undefined {
  const isTheirs = items.every(({ hints }) => currencyOf(hints) === currency);
  return (isTheirs && items.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0)) || undefined;
}

/** If the account is in another currency, uses the sum of the slips in this currency. */
export function withSlipAmount<Draft extends JsonRecord>(draft: Draft, slips: SlipsOfDraft | undefined): Draft {
  const currency = currencyOf(draft);
  if (draft.amount || currency === 'TZS' || !slips) return draft;
  const amount = sumInCurrency(slips.items, currency);
  return amount ? { ...draft, amount } : draft;
}

/**
 * The fee that a bank or a wallet charged for a payment, with the order that records it. Null for income, and if the
 * draft's amount includes the fee.
 */
export function findUnrecordedFee(
  slips: SlipsOfDraft | undefined,
  draft: JsonRecord,
): { told: string; order: string } | null {
  const items = slips?.items ?? [];
  const fee = items.reduce((sum, { hints }) => sum + (hints.charges ?? 0), 0);
  const account = (fieldText(draft.fromAccountLabel) || fieldText(draft.accountLabel)).split(' · ').at(-1);
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const isIn = draft.amount === (slips?.amount ?? 0) + fee;
  if (!fee || !account || isIncome || isIn || sumInCurrency(items, 'TZS') === undefined) return null;
  const order = `toa ${Math.round(fee)} kutoka ${account} tarehe ${fieldText(draft.date)} maelezo makato ya benki`;
  return {
    told: `Slip inaonyesha pia makato ya ${formatMoneyWithCents(fee)}: hayajarekodiwa. Kuyarekodi, andika "${order}".`,
    order,
  };
}

interface Payee {
  readonly name: string;
  /** Whether at least one slip names the payee. */
  readonly isOnSlips: boolean;
  readonly suppliers: ReadonlySet<string>;
  readonly customers: ReadonlySet<string>;
}

/** Buttons with the amounts on the slips. None if the draft has another currency. */
export function draftAmountSuggestions(draft: JsonRecord, slips: SlipsOfDraft | undefined): readonly string[] {
  const items = slips?.items ?? [];
  return items.every(({ hints }) => currencyOf(hints) === currencyOf(draft)) ? slipAmountSuggestions(items, 0) : [];
}

/** Where a slip contradicts the draft. */
function differences(
  { hints, into }: SlipBatchItem,
  draft: JsonRecord,
  { name, isOnSlips, suppliers, customers }: Payee,
): readonly string[] {
  const { beneficiary, payer = '', rawText = '' } = hints;
  const said = possibleSlipAmounts(hints).map((amount) => formatMoneyWithCents(amount, hints.currency));
  const isOtherMoney = said.length > 0 && currencyOf(hints) !== currencyOf(draft);
  const [place] = findNameRanges(rawText, suppliers);
  const other = beneficiary ?? (place && rawText.slice(place.from, place.to));
  const isOtherPayee = haveNoCommonWord(rawText, name) && (other !== undefined || isOnSlips);
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const isOtherWay = !isIncome && (into !== undefined || (hints.isReceived && !name));
  const invoice = fieldText(draft.invoiceLabel);
  const isOtherCustomer =
    invoice !== '' && findNameRanges(payer, customers).length > 0 && haveNoCommonWord(payer, invoice);
  return [
    isOtherCustomer ? `mlipaji ni ${payer}, na invoice ni ${invoice}` : '',
    isOtherWay ? `ni pesa iliyoingia${into ? ` kwenye ${into}` : ''}, hapa unarekodi iliyotoka` : '',
    isOtherMoney ? `inasema ${said.join(' au ')}, hapa kiasi ni cha ${currencyOf(draft)}` : '',
    isOtherPayee && beneficiary ? `mpokeaji ni ${beneficiary}, si ${name}` : '',
    isOtherPayee && !beneficiary ? `haimtaji ${name}${other ? `, inamtaja ${other}` : ''}` : '',
  ].filter(Boolean);
}

/** Several slips become one payment. Warns the user if they name different people. */
function doubtOfPayees(items: readonly SlipBatchItem[]): string {
  const payees = findSlipPayees(items);
  return payees.length > 1 ? `Slip ni za watu tofauti (${payees.join(', ')}). Zote zitarekodiwa kama malipo moja` : '';
}

/** What is unclear about the slips, for the summary. The user accepts it with a yes. */
function doubtsOfSlips({ items, ...slips }: SlipsOfDraft, draft: JsonRecord, payee: Payee): readonly string[] {
  const read = { ...slips, amount: slips.amount ?? sumInCurrency(items, currencyOf(draft)) };
  const isSettled = { amount: draft.amount !== read.amount, date: draft.date !== read.date };
  // `read.amount` may include an amount that the user typed before the slips came.
  const stated = sumInCurrency(findSlipsInTotal(items), currencyOf(draft)) ?? read.amount;
  const isSure = items.every(({ hints }) => !hints.isAmountGuessed && !hints.amountNeedsReview);
  const lines = items.flatMap((slip) => {
    const open = findSlipDoubts(slip).filter(({ about }) => !about || !isSettled[about]);
    return [...open.map(({ text }) => text), ...differences(slip, draft, payee)].map(
      (text) => `${slip.label}: ${text}`,
    );
  });
  const told = [
    ...lines,
    stated && stated !== draft.amount && isSettled.amount && isSure
      ? `Slip inasema ${formatMoneyWithCents(stated, currencyOf(draft))}`
      : '',
    doubtOfPayees(isSettled.amount ? [] : items),
    slipDatesWarning(isSettled.amount ? items : findSlipsInTotal(items), fieldText(draft.date)),
  ].filter(Boolean);
  return told.length > 0 ? [['⚠️ Sina uhakika:', ...told.map((line) => `• ${line}.`)].join('\n')] : [];
}

/** Shorter references aren't unique, so date and amount have to match, too. */
const OWN_NUMBER = 6;

/** Lists in which the same payment may already be recorded. */
const OF_ONE_PAYMENT: readonly ModuleId[] = ['cash-withdraws', 'supplier-topups', 'bank-transfers'];

/** Warns if a payment with the same reference is already recorded. Perhaps a colleague uploaded the slip earlier. */
async function bookedAlready({ items }: SlipsOfDraft, moduleId: ModuleId, token: string): Promise<readonly string[]> {
  const numbered = items.flatMap(({ hints }) => (hints.reference ? { ...hints, reference: hints.reference } : []));
  if (numbered.length === 0) return [];
  const lists = [...new Set([moduleId, ...OF_ONE_PAYMENT])].map((each) =>
    loadModuleRows(token, { moduleId: each }).catch(() => []),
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
    ? [`⚠️ Slip yenye rejea ${booked.join(', ')} imerekodiwa tayari. Ukijibu "ndio", italipwa mara ya pili.`]
    : [];
}

/** What the summary says about a draft's slips. `payee` gets the money, and the module lists earlier payments. */
export async function loadDraftSlipWarnings(
  slips: SlipsOfDraft | undefined,
  draft: JsonRecord,
  { payee: name = '', moduleId }: { readonly payee?: string; readonly moduleId: ModuleId },
  turn: Turn,
): Promise<readonly string[]> {
  if (!slips) return [];
  const booked = await bookedAlready(slips, moduleId, turn.options.token ?? '');
  const isOnSlips = slips.items.some(({ hints }) => hints.rawText && !haveNoCommonWord(hints.rawText, name));
  const { supplier: suppliers, customers } = await loadPartyNames(turn);
  const paid = readDraftPayment(draft);
  const whole = paid.currency === 'USD' ? draft.amountUsd : draft.amount;
  return [
    ...booked,
    ...doubtsOfSlips(slips, { ...paid, amount: paid.amount ?? whole }, { name, isOnSlips, suppliers, customers }),
  ];
}
