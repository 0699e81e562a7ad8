import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { chosenPlace } from '@/assistant/reading/yes-no/chosenPlace';
import { openDraft } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { roundedToCents } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { sumOfLines } from '@/records/documents/amounts/addedUp';
import { isLongAgo } from '@/records/documents/slips/slipAmounts';

/** Something that a slip leaves unsure. */
interface Doubt {
  readonly text: string;
  /** What settles it once the user has given it. */
  readonly about?: 'amount' | 'date' | 'payee';
}

export const HIDES_ANOTHER = 'inaonekana kuna slip nyingine kwenye picha hii. Ipige picha peke yake';

export function doubtLines({
  hints,
  hasMore,
  from,
  into,
  closed,
  isUndeposited,
  isWayOpen,
  payeeInPart,
  notOwed,
}: SlipBatchItem): readonly Doubt[] {
  const { amount = 0, currency, date, amountsFound = [], ...doubt } = hints;
  const money = (sum: number) => formatMoneyWithCents(sum, currency);
  const found = amountsFound.map(money).join(' au ');
  const inWords = doubt.amountNeedsReview && doubt.amountInWords;
  const figures = amountsFound
    .filter((sum) => sum !== inWords)
    .map(money)
    .join(' au ');
  const ofPayment = [
    doubt.isUnpaid ? 'inaonyesha bei au deni tu, haithibitishi malipo' : '',
    doubt.isWaiting ? 'haionyeshi wazi kama pesa imeshatumwa. Hakikisha kwanza' : '',
    doubt.saysAlso ? `inasema imelipwa, lakini pia "${doubt.saysAlso}". Hakikisha pesa ilifika` : '',
    doubt.isCopy ? 'ni nakala, huenda ya kwanza imesharekodiwa' : '',
    from && into ? `ni uhamisho kati ya akaunti za kampuni, kutoka ${from} kwenda ${into}` : '',
    isUndeposited ? 'ni hundi, haionyeshi kuwa imewekwa benki. Hakikisha pesa imefika kwenye akaunti' : '',
    isWayOpen ? 'haionyeshi wazi kama pesa imeingia au imetoka' : '',
    closed ? `akaunti ya ${closed} imefungwa` : '',
    notOwed ? `inataja invoice ${notOwed}, ambayo haidaiwi kitu` : '',
  ];
  const ofAmount = [
    amount || doubt.amountNeedsReview ? '' : 'kiasi hakionekani. Andika: "kiasi …"',
    inWords && figures
      ? `kwa maneno ni ${typeof inWords === 'number' ? money(inWords) : `"${inWords} …"`}, kwa tarakimu ni ${figures}. Andika kilicholipwa: "kiasi …"`
      : '',
    doubt.amountNeedsReview && found && !inWords ? `kiasi ni ${found}? Andika kilicholipwa: "kiasi …"` : '',
    doubt.amountNeedsReview && !found
      ? 'kuna kiasi zaidi ya kimoja, au hakisomeki. Andika kilicholipwa: "kiasi …"'
      : '',
    doubt.isAmountGuessed ? `hakuna kinachothibitisha kiasi cha ${money(amount)}. Kihakikishe` : '',
    doubt.isReceived && doubt.amountNeedsReview && amountsFound.length === 1
      ? 'ni pesa iliyoingia, nyingine zimetoka. Sijazijumlisha'
      : '',
    doubt.isCurrencyOpen && !currency ? 'haionyeshi ni fedha gani. Kama si shilingi, andika "kiasi …" kwa TZS' : '',
    hasMore ? HIDES_ANOTHER : '',
  ];
  const ofDay = [
    doubt.isUnpaid && date && !doubt.isDateGuessed
      ? `${date} ni tarehe ya bili. Kama ililipwa siku nyingine, andika "tarehe …"`
      : '',
    doubt.isDateGuessed ? `tarehe si wazi, nimechukua ${date}. Kama siyo, andika "tarehe …"` : '',
    isLongAgo(date) ? `tarehe ${date} ni ya zamani. Kama siyo ya malipo, andika "tarehe …"` : '',
  ];
  const doubts: readonly Doubt[] = [
    ...ofPayment.map((text) => ({ text })),
    ...ofAmount.map((text) => ({ text, about: 'amount' }) as const),
    { text: payeeInPart ? `jina la mpokeaji halikusomeka lote, nimechukua ${payeeInPart}` : '', about: 'payee' },
    ...ofDay.map((text) => ({ text, about: 'date' }) as const),
  ];
  return doubts.filter(({ text }) => text);
}

/** "Date / Tarehe", and nothing behind it that can be read: it was paid on some day, and hardly today. */
const HAS_DAY = /\b(?:date|tarehe)\b/i;
const isDayUnread = ({ date, isUnpaid, rawText = '' }: SlipBatchItem['hints']) =>
  !date && !isUnpaid && HAS_DAY.test(rawText);

/** Nobody has paid on a day that is still to come: it was misread, or the money waits. */
export function askOfDay(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const slip = batch.items.find(({ hints }) => (hints.date ?? '') > businessDay() || isDayUnread(hints));
  if (batch.date || !slip) return null;
  const { label, hints } = slip;
  const told = hints.date ? `${label} ina tarehe ${hints.date}, ambayo bado haijafika` : `Tarehe ya ${label} haisomeki`;
  return {
    message: `⚠️ ${told}. Pesa ililipwa lini? Andika "tarehe …". Kama bado haijalipwa, andika "ghairi".`,
    suggestions: ['tarehe leo', 'ghairi'],
    session: openDraft(session, 'slipBatchDraft', batch),
  };
}

/** An invoice would be paid in full, whatever its slip says: figures and words that differ are settled before. */
export function askOfPaid(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const isOpen = ({ into, invoices = [], hints }: SlipBatchItem) =>
    (into !== undefined || invoices.length > 0) && hints.amountNeedsReview === true;
  const [slip] = batch.items;
  const proposed =
    amountProposed(batch) && formatMoneyWithCents(slip?.hints.amountsFound?.[0] ?? 0, slip?.hints.currency);
  // Only the company's own people fill its floats.
  const who = batch.items.every(({ isFilling }) => isFilling) ? 'Kimewekwa' : 'Mteja amelipa';
  return !batch.totalAmount && batch.items.some(isOpen)
    ? {
        message: proposed
          ? `${who} ${proposed}? Jibu ndio, au andika "kiasi …".`
          : `${who} kiasi gani? Andika "kiasi …".`,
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

/** "45,000 + 60,000 = 150,000": whoever has added up wrongly was paid one or the other, unless the user names it. */
export function withSumAsked(slip: SlipBatchItem, words: string): SlipBatchItem {
  const { amount, rawText = '', ...hints } = slip.hints;
  const isSaid = readNamedAmounts(words).some(({ value }) => value === amount);
  const listed = amount && !isSaid ? sumOfLines(rawText, amount) : undefined;
  return amount && listed
    ? { ...slip, hints: { ...hints, rawText, amountNeedsReview: true, amountsFound: [amount, listed] } }
    : slip;
}

function withAmountAsked(slip: SlipBatchItem): SlipBatchItem {
  const { amount, isAmountGuessed: _, ...hints } = slip.hints;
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

/** Alone, what came in stands beside nothing that went out. */
export function withAmountAlone(slips: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  const [slip, another] = slips;
  const { amountNeedsReview, amountsFound = [], ...hints } = slip?.hints ?? {};
  const [amount, other] = amountsFound;
  const isAsked = slip && !another && hints.isReceived && !hints.isUnpaid && amountNeedsReview && amount && !other;
  return isAsked ? [{ ...slip, hints: { ...hints, amount } }] : slips;
}

/** The wallet was filled before it paid: an order is about what went out. */
export function withoutOtherWay(batch: SlipBatchDraft): SlipBatchDraft {
  const items = batch.items.filter(({ hints }) => !(hints.isReceived && hints.amountNeedsReview));
  return items.length > 0 ? { ...batch, items } : batch;
}

/**
 * "Imepita bank leo", beside a letter of yesterday that was stamped today: now its day is sure. "Wameweka jana" tells one that
 * can't be read.
 */
export function withDaySaid(slip: SlipBatchItem, words: string): SlipBatchItem {
  const { isDateGuessed, ...hints } = slip.hints;
  const [said, another] = dayPlacesIn(words);
  if (said && !another && isDayUnread(hints)) return { ...slip, hints: { ...hints, date: said.day } };
  const isSaid = isDateGuessed && dayPlacesIn(words).some(({ day }) => day === hints.date);
  return isSaid ? { ...slip, hints } : slip;
}

/** "Topup ya Nuru Isaka, 6m", beside a slip of six million that was hardly seen: now it is sure. */
export function withAmountSaid(slip: SlipBatchItem, words: string): SlipBatchItem {
  const { isAmountGuessed, ...hints } = slip.hints;
  const isSaid = isAmountGuessed && readNamedAmounts(words).some(({ value }) => value === hints.amount);
  return isSaid ? { ...slip, hints } : slip;
}

/** Told before anything is asked. A draft that slips begin is of today, where none of them names a day. */
export function tellDoubts(slips: readonly SlipBatchItem[], isBegun = false): string {
  const lines = [
    ...slips.flatMap((slip) => doubtLines(slip).map(({ text }) => `• ${slip.label}: ${text}.`)),
    ...(!isBegun && withoutDay(slips) && !slips.some(({ hints }) => isDayUnread(hints))
      ? ['• Tarehe haionekani. Itakuwa ya leo usipoandika "tarehe …".']
      : []),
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

/** Those of a lone slip that its user is asked about. */
function amountsOffered({ items, totalAmount, which }: SlipBatchDraft): readonly string[] {
  return items.length > 1 || totalAmount || which === 'asked' ? [] : amountChips(items, 0);
}

/** "Kiasi ni TZS 2,700,000?": what a yes takes, where a lone slip may mean only that. */
export function amountProposed(batch: SlipBatchDraft): string | null {
  const [proposed, another] = amountsOffered(batch);
  return proposed && !another ? proposed : null;
}

/** "Ya kwanza", below "kiasi ni TZS 120,000 au TZS 80,000?" */
export function amountChosen(batch: SlipBatchDraft, reply: string): string | null {
  return amountsOffered(batch)[chosenPlace(reply) ?? -1] ?? null;
}
