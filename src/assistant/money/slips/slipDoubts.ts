import { roundedToCents } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { isLongAgo } from '@/records/documents/slipAmounts';

import { openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult } from '../../turn/turn';
import type { SlipBatchDraft, SlipBatchItem } from './slipBatch';

/** Something that a slip leaves unsure. */
interface Doubt {
  readonly text: string;
  /** What settles it once the user has given it. */
  readonly about?: 'amount' | 'date';
}

export function doubtLines({ hints, hasMore, from, into, closed }: SlipBatchItem): readonly Doubt[] {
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
    doubt.isAmountGuessed ? `hakuna kinachothibitisha kiasi cha ${money(amount)}. Kihakikishe` : '',
    doubt.isReceived && doubt.amountNeedsReview ? 'ni pesa iliyoingia, nyingine zimetoka. Sijazijumlisha' : '',
    hasMore ? 'inaonekana kuna slip nyingine kwenye picha hii. Ipige picha peke yake' : '',
  ];
  const ofDay = [
    doubt.isDateGuessed ? `kuna tarehe zaidi ya moja, nimechukua ${date}. Kama siyo, andika "tarehe …"` : '',
    isLongAgo(date) ? `tarehe ${date} ni ya zamani. Kama siyo ya malipo, andika "tarehe …"` : '',
  ];
  const doubts: readonly Doubt[] = [
    ...ofPayment.map((text) => ({ text })),
    ...ofAmount.map((text) => ({ text, about: 'amount' }) as const),
    ...ofDay.map((text) => ({ text, about: 'date' }) as const),
  ];
  return doubts.filter(({ text }) => text);
}

/** Nobody has paid on a day that is still to come: it was misread, or the money waits. */
export function askOfDay(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const later = batch.date ? undefined : batch.items.find(({ hints }) => (hints.date ?? '') > businessDay());
  return later
    ? {
        message: `⚠️ ${later.label} ina tarehe ${later.hints.date}, ambayo bado haijafika. Pesa ililipwa lini? Andika "tarehe …". Kama bado haijalipwa, andika "ghairi".`,
        suggestions: ['tarehe leo', 'ghairi'],
        session: openDraft(session, 'slipBatchDraft', batch),
      }
    : null;
}

/** An invoice would be paid in full, whatever its slip says: figures and words that differ are settled before. */
export function askOfPaid(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const isOpen = ({ into, invoices = [], hints }: SlipBatchItem) =>
    (into !== undefined || invoices.length > 0) && hints.amountNeedsReview === true;
  return !batch.totalAmount && batch.items.some(isOpen)
    ? {
        message: 'Mteja amelipa kiasi gani? Andika "kiasi …".',
        suggestions: amountChips(batch.items, 0),
        session: openDraft(session, 'slipBatchDraft', batch),
      }
    : null;
}

/** Does none of them name a day? */
function withoutDay(slips: readonly SlipBatchItem[]): boolean {
  return slips.length > 0 && !slips.some(({ hints }) => hints.date);
}

/** One payment has one day: what becomes of those that its slips name, or don't. Any other day was typed. */
export function doubtOfDays(slips: readonly SlipBatchItem[], day: string): string {
  const days = [...new Set(slips.flatMap(({ hints }) => hints.date ?? []))].sort();
  if (![businessDay(), ...days].includes(day)) return '';
  if (withoutDay(slips)) return 'Slip haina tarehe inayosomeka, hii ni ya leo';
  const undated = slips.flatMap(({ label, hints }) => (hints.date ? [] : `${label} haina tarehe inayosomeka`));
  const others = days.length > 1 ? [`Slip ni za siku tofauti (${days.join(', ')})`] : [];
  const told = [...others, ...undated].join('. ');
  return told && `${told}. Zote zitarekodiwa kama malipo moja ya ${day}`;
}

function withAmountAsked(slip: SlipBatchItem): SlipBatchItem {
  const { amount, ...hints } = slip.hints;
  return amount ? { ...slip, hints: { ...hints, amountNeedsReview: true, amountsFound: [amount] } } : slip;
}

/** A bill tells what is owed: whether so much was paid, its user says. */
export function withBillAsked(slip: SlipBatchItem): SlipBatchItem {
  return slip.hints.isUnpaid ? withAmountAsked(slip) : slip;
}

/** What came in and what went out are never one sum: what the slips are for says which of them count. */
export function ofOneWay(slips: readonly SlipBatchItem[], isRevenue: boolean): readonly SlipBatchItem[] {
  const isOther = ({ hints }: SlipBatchItem) => (hints.isReceived === true) !== isRevenue;
  if (slips.every(isOther) || !slips.some(isOther)) return slips;
  return slips.map((slip) => (isOther(slip) ? withAmountAsked(slip) : slip));
}

/** The wallet was filled before it paid: an order is about what went out. */
export function withoutOtherWay(batch: SlipBatchDraft): SlipBatchDraft {
  const items = batch.items.filter(({ hints }) => !(hints.isReceived && hints.amountNeedsReview));
  return items.length > 0 ? { ...batch, items } : batch;
}

/** Told before anything is asked. A draft that slips begin is of today, where none of them names a day. */
export function tellDoubts(slips: readonly SlipBatchItem[], isBegun = false): string {
  const lines = [
    ...slips.flatMap((slip) => doubtLines(slip).map(({ text }) => `• ${slip.label}: ${text}.`)),
    ...(!isBegun && withoutDay(slips) ? ['• Tarehe haionekani. Itakuwa ya leo usipoandika "tarehe …".'] : []),
  ];
  return lines.length > 0 ? ['⚠️ Sina uhakika:', ...lines].join('\n') : '';
}

/** The totals that the user may mean, where one slip has several amounts. Neither what came in nor dollars add to what went out. */
export function amountChips(slips: readonly SlipBatchItem[], sum: number): readonly string[] {
  const isOneSort = (sorts: readonly unknown[]) => new Set(sorts).size <= 1;
  const areAlike =
    isOneSort(slips.map(({ hints }) => hints.isReceived === true)) &&
    isOneSort(slips.map(({ hints }) => hints.currency ?? 'TZS'));
  if (!areAlike) return [];
  const [found, another] = slips.flatMap(({ hints }) => {
    const { amountNeedsReview, amountsFound = [] } = hints;
    return amountNeedsReview && amountsFound.length > 0 ? [amountsFound] : [];
  });
  return found && !another ? found.map((amount) => `kiasi ${roundedToCents(sum + amount)}`) : [];
}
