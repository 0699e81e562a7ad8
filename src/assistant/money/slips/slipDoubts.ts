import { roundToCents } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { isOverOneYearAgo } from '@/records/documents/slipAmounts';

import { withOpenDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult } from '../../turn/turn';
import type { SlipBatchDraft, SlipBatchItem } from './slipBatch';

interface Doubt {
  readonly text: string;
  /** If the user types this fact, the doubt is settled. */
  readonly about?: 'amount' | 'date';
}

export function findSlipDoubts({ hints, hasMore, from, into, closed }: SlipBatchItem): readonly Doubt[] {
  const { amount = 0, currency, date, amountsFound = [], ...doubt } = hints;
  const money = (sum: number) => formatMoneyWithCents(sum, currency);
  const found = amountsFound.map(money).join(' au ');
  const ofPayment = [
    doubt.isUnpaid ? 'inaonyesha bei au deni tu, haithibitishi malipo' : '',
    doubt.saysAlso ? `inasema imelipwa, lakini pia "${doubt.saysAlso}". Hakikisha pesa ilifika` : '',
    doubt.isCopy ? 'ni nakala, huenda ya kwanza imesharekodiwa' : '',
    from && into ? `ni uhamisho kati ya akaunti za kampuni, kutoka ${from} kwenda ${into}` : '',
    closed ? `akaunti ya ${closed} imefungwa` : '',
  ];
  const ofAmount = [
    amount || doubt.amountNeedsReview ? '' : 'kiasi hakionekani. Andika: "kiasi …"',
    doubt.amountNeedsReview && found ? `kiasi ni ${found}? Andika kilicholipwa: "kiasi …"` : '',
    doubt.amountNeedsReview && !found
      ? 'kuna kiasi zaidi ya kimoja, au hakisomeki. Andika kilicholipwa: "kiasi …"'
      : '',
    doubt.isAmountGuessed ? `hakuna kinachothibitisha kiasi cha ${money(amount)}. Kiangalie tena` : '',
    doubt.isReceived && doubt.amountNeedsReview ? 'ni pesa iliyoingia, nyingine zimetoka. Sijazijumlisha' : '',
    hasMore ? 'inaonekana kuna slip nyingine kwenye picha hii. Ipige picha peke yake' : '',
  ];
  const ofDay = [
    doubt.isDateGuessed ? `kuna tarehe zaidi ya moja, nimechukua ${date}. Kama siyo, andika "tarehe …"` : '',
    isOverOneYearAgo(date) ? `tarehe ${date} ni ya zamani. Kama siyo ya malipo, andika "tarehe …"` : '',
  ];
  const doubts: readonly Doubt[] = [
    ...ofPayment.map((text) => ({ text })),
    ...ofAmount.map((text) => ({ text, about: 'amount' }) as const),
    ...ofDay.map((text) => ({ text, about: 'date' }) as const),
  ];
  return doubts.filter(({ text }) => text);
}

/** A payment can't have a date in the future. Either the date was misread, or the money isn't paid yet. */
export function askForPaymentDate(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const later = batch.date ? undefined : batch.items.find(({ hints }) => (hints.date ?? '') > businessDay());
  return later
    ? {
        message: `⚠️ ${later.label} ina tarehe ${later.hints.date}, ambayo bado haijafika. Pesa ililipwa lini? Andika "tarehe …". Kama bado haijalipwa, andika "ghairi".`,
        suggestions: ['tarehe leo', 'ghairi'],
        session: withOpenDraft(session, 'slipBatchDraft', batch),
      }
    : null;
}

/**
 * An unclear amount on a customer's slip is asked for first. Otherwise the full balance of the invoice would be
 * recorded.
 */
export function askForPaidAmount(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const isOpen = ({ into, invoices = [], hints }: SlipBatchItem) =>
    (into !== undefined || invoices.length > 0) && hints.amountNeedsReview === true;
  return !batch.totalAmount && batch.items.some(isOpen)
    ? {
        message: 'Mteja amelipa kiasi gani? Andika "kiasi …".',
        suggestions: slipAmountSuggestions(batch.items, 0),
        session: withOpenDraft(session, 'slipBatchDraft', batch),
      }
    : null;
}

function withoutDay(slips: readonly SlipBatchItem[]): boolean {
  return slips.length > 0 && !slips.some(({ hints }) => hints.date);
}

/**
 * Several slips become one payment with one date. Tells the user if their dates differ or are missing, unless the user
 * has typed a date.
 */
export function slipDatesWarning(slips: readonly SlipBatchItem[], day: string): string {
  const days = [...new Set(slips.flatMap(({ hints }) => hints.date ?? []))].sort();
  if (![businessDay(), ...days].includes(day)) return '';
  if (withoutDay(slips)) return 'Slip haina tarehe inayosomeka, kwa hiyo nimeweka ya leo';
  const undated = slips.flatMap(({ label, hints }) => (hints.date ? [] : `${label} haina tarehe inayosomeka`));
  const others = days.length > 1 ? [`Slip ni za siku tofauti (${days.join(', ')})`] : [];
  const told = [...others, ...undated].join('. ');
  return told && `${told}. Zote zitarekodiwa kama malipo moja ya ${day}`;
}

function withAmountAsked(slip: SlipBatchItem): SlipBatchItem {
  const { amount, ...hints } = slip.hints;
  return amount ? { ...slip, hints: { ...hints, amountNeedsReview: true, amountsFound: [amount] } } : slip;
}

/** A bill only shows what is owed. The user has to say how much was paid. */
export function markBillForReview(slip: SlipBatchItem): SlipBatchItem {
  return slip.hints.isUnpaid ? withAmountAsked(slip) : slip;
}

/** Incoming and outgoing money are never added up. Amounts that don't fit the purpose have to be confirmed. */
export function markOppositePaymentsForReview(
  slips: readonly SlipBatchItem[],
  isRevenue: boolean,
): readonly SlipBatchItem[] {
  const isOther = ({ hints }: SlipBatchItem) => (hints.isReceived === true) !== isRevenue;
  if (slips.every(isOther) || !slips.some(isOther)) return slips;
  return slips.map((slip) => (isOther(slip) ? withAmountAsked(slip) : slip));
}

/** Leaves out incoming money, such as a deposit to the wallet before it paid. Orders are about outgoing money. */
export function removeIncomingSlips(batch: SlipBatchDraft): SlipBatchDraft {
  const items = batch.items.filter(({ hints }) => !(hints.isReceived && hints.amountNeedsReview));
  return items.length > 0 ? { ...batch, items } : batch;
}

/** Lists what is unclear before anything is asked. If no slip has a date, a new draft gets today's. */
export function formatSlipDoubts(slips: readonly SlipBatchItem[], isBegun = false): string {
  const lines = [
    ...slips.flatMap((slip) => findSlipDoubts(slip).map(({ text }) => `• ${slip.label}: ${text}.`)),
    ...(!isBegun && withoutDay(slips) ? ['• Tarehe haionekani. Itakuwa ya leo usipoandika "tarehe …".'] : []),
  ];
  return lines.length > 0 ? ['⚠️ Sina uhakika:', ...lines].join('\n') : '';
}

/**
 * Buttons with possible totals, if one slip shows several amounts. None if the slips mix currencies, or incoming and
 * outgoing money.
 */
export function slipAmountSuggestions(slips: readonly SlipBatchItem[], sum: number): readonly string[] {
  const isOneSort = (sorts: readonly unknown[]) => new Set(sorts).size <= 1;
  const areAlike =
    isOneSort(slips.map(({ hints }) => hints.isReceived === true)) &&
    isOneSort(slips.map(({ hints }) => hints.currency ?? 'TZS'));
  if (!areAlike) return [];
  const [found, another] = slips.flatMap(({ hints }) => {
    const { amountNeedsReview, amountsFound = [] } = hints;
    return amountNeedsReview && amountsFound.length > 0 ? [amountsFound] : [];
  });
  return found && !another ? found.map((amount) => `kiasi ${roundToCents(sum + amount)}`) : [];
}
