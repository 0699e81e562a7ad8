import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import type { Meaning } from '../meanings';
import { PAYABLE } from '../settled/settling';
import type { Figures } from './figures';
import type { Place } from './places';
import type { Heard } from './wordByWord';

/** "Wamelipa za …", "wamelipa invoice zao zote za …", but "the paid invoices of …", which are chosen by it. */
const PAID_OF = new RegExp(
  wrapped`
    \b(?:\w*(?:me|li|ja)|ha\w*ku)(?:sha)?(?:tu)?lipa\s+(?:(?:invoices?|inv|ankara|bills?|kila kitu|vitu)\s+)?
    (?:(?:zote|vyote|zao|zake|yao|yake|zile|ile)\s+)*(?:[zyv]y?a|cha)\s*$|
    \bpaid\s+(?:us\s+)?(?:(?:(?:(?:all|their|the)\s+)+|(?<=\b(?:has|have|had)\b.*))(?:invoices?|bills?)|everything)
    \s+(?:of|from|for)\s*$
  `,
  'i',
);

/** It asks whether the invoices of some days are paid, and books no payment. */
export function isOfPaidMonth(words: string): boolean {
  return periodPlacesIn(words).some(({ from }) => PAID_OF.test(words.slice(0, from)));
}

const PAID_ON =
  /(?:lipwa|\bpaid)\s+(?:(?:siku|mwezi|ndani|tangu|kuanzia|toka|on|in|since|during|within)\s+(?:[yw]a\s+)?)*$/i;

const ORDERS_NEXT = /^\s+(?:stock\s+)?(?:orders?|oda)\b/i;

const DATED = /\b(?:[zy]a|of|from|for|dated)\s+$/i;

/** "Mafuta iliyoweka tarehe 26 yalilipwa?": it was filled then. */
const DONE_THEN = /(?<!\p{L})(?:a|wa|i|zi|li|ya|tu|ni)li(?:yo|zo|lo|o|ye|cho)(?!\p{L}*lip)\p{L}{3,}\s+$/iu;

/** "Invoice zilizolipwa leo", and no "invoice za leo zilizolipwa": the day is that of the payment. */
function isDayOfPayment(words: string, { from, period }: PeriodPlace): boolean {
  const before = words.slice(0, from);
  return PAID_ON.test(before) || (period.from === period.to && !DATED.test(before) && !DONE_THEN.test(before));
}

/** "Ambazo hazijaguswa kabisa", and not those who haven't paid. */
const OF_THINGS = /\b(?:amba[zyl]o|zipi|[iy]a?pi|ha(?:i|zi|ya|li)ja\p{L}+wa|not (?:been )?(?:paid|touched))\b/iu;

/** "Mteja mwenye invoice ambazo hazijalipwa hata senti": they are what nobody has paid. */
const ARE_UNPAID = /\b(?:invoices?|ankara|bills?|orders?|oda)\b.*\bha(?:i|zi|ya)jalipwa\b/i;

/** What is spoken of first is what is asked for: "wateja ambao hawajalipa chochote" are customers. */
function countsUnpaid(says: ReadonlySet<Meaning>, words: string): boolean {
  const [first] = [...says].filter((said) => [...PAYABLE, 'customers', 'who'].includes(said));
  return (
    says.has('nothing') &&
    (first === undefined ? OF_THINGS.test(words) : PAYABLE.includes(first) || ARE_UNPAID.test(words)) &&
    (['owed', 'owing', 'unpaid'] as const).some((said) => says.has(said))
  );
}

/** Whoever has paid a part, or was paid one, is another one. */
const NOT_AT_ALL = new RegExp(
  wrapped`
    (?:
      \bha(?:wa|i|zi|ya|tu)?(?:ja|ku)(?:tu|wa|m)?(?:lip|gus)w?a\b[^,.;?]*\b(?:kabisa|kitu|hata kidogo)|
      \b(?:zi|i|ya)si(?:zo|yo)(?:lip|gus)wa\s+(?:kabisa|hata\s+\p{L}+)|
      \b(?:completely|totally|entirely|wholly|fully) unpaid|\bunpaid (?:at all|in full)
    )(?!\p{L})(?!\s+(?:au|or)\b)
  `,
  'iu',
);

const OWES_NOW: readonly Meaning[] = ['debt', 'owed', 'owing'];

const WAS = /\b(?:(?:a|wa|li|i|ya|zi|tu)?likuwa|was|were|did\b.*\bowe)\b/i;

/** But "as of today" is how things stand. */
export const OF_THAT_DAY = /\b(?:[ywzl]a|(?<!as )of|from|since|tangu|toka|kuanzia)\s+$/i;

const NOT_PAID_SINCE = /\b(?:ha(?:wa)?jalipa|ha(?:s|ve) not paid|ha(?:s|ve)n['’]?t paid)\b.*\b(?:tangu|toka|since)\b/i;

const NOT_PAID_THEN = /\bha(?:wa)?ku(?:tu)?lipa\b|\bdid(?: not|n['’]?t) pay\b/i;

/** "Oda ambazo hazijalipwa kabisa", "invoice ambazo hajalipa chochote": nothing of them was. */
export function settleNothingPaid(words: string, { says, except }: Heard, numbers: readonly Place[]): void {
  if (NOT_AT_ALL.test(words)) says.add('nothing');
  if (!countsUnpaid(says, words)) return;
  for (const said of ['nothing', 'owed', 'received'] as const) says.delete(said);
  says.add('unpaid');
  // Of one invoice, "haijalipwa kabisa?" asks how it stands.
  if (numbers.length === 0) except.push('half');
}

/** "Wamelipa invoice za mwezi wa nane?": the month is the invoices', and not that of the payment. */
export function settlePaidMonth(words: string, says: Set<Meaning>): void {
  if (!isOfPaidMonth(words)) return;
  // "Nani hajalipa …" asks only for what is open.
  if (says.has('received') || says.has('paid')) says.delete('owed');
  for (const said of ['received', 'paid'] as const) says.delete(said);
  says.add('invoices');
}

/** Whether the days are those of the payment, or of what was paid. */
export function settlePaymentDays(words: string, says: Set<Meaning>, periods: readonly PeriodPlace[]): void {
  if (says.has('paid') && periods.some((place) => isDayOfPayment(words, place))) {
    if (says.has('invoices') && says.delete('paid')) says.add('received');
    // The day of a cost is the one on which it was made; only drivers get their allowance at once.
    const isOfDebt = (said: string) => said !== 'allowance' && says.has(said as Meaning);
    if (['expenses', ...COST_TYPES].some(isOfDebt)) says.add('other');
  }
  // "Tumelipa order ngapi Oktoba?" asks what was paid then, "order za Oktoba tumelipa ngapi?" of what was ordered.
  const isOfOrders = ({ from, to }: PeriodPlace) =>
    DATED.test(words.slice(0, from)) || ORDERS_NEXT.test(words.slice(to));
  if (says.has('orders') && periods.length > 0 && !periods.some(isOfOrders))
    for (const said of ['paidOut', 'paid'] as const) if (says.delete(said)) says.add('payments');
}

/** "Huwa wanalipa", "how long do they take to pay", "wanachukua muda gani kulipa" */
const THEY_PAY =
  /\b(?:hu(?:tu)?lipa|w?ana(?:ye|o)?(?:tu)?lipa(?:ga|je)?|(?:to )?pay(?:s|ing)?(?! for)|ku(?:tu)?lipa)\b/i;
const WE_PAY =
  /\b(?:(?:we|i) (?:\w+ )?(?:take|pay|need)|(?:do|can|should) (?:we|i)|tu(?:na|ta|ka)?\w*(?:lip|chuku)a)\b/i;
const HOW_SOON = new RegExp(
  wrapped`
    \b(?:
      muda gani|siku ngapi|siku za kulipa|kwa wakati|polepole|taratibu|haraka|w?ana(?:ye|o)?chelewa|
      how (?:long|fast|quickly|soon|many days)|(?:on|in) time|slow\w*|fast\w*|quick\w*
    )\b
  `,
  'i',
);
const SOONEST = /\b(?:good|haraka|mapema|vizuri|kwa wakati|(?:on|in) time|fastest|quickest|soonest|best)\b/i;
const HOW_SOON_WORDS = /^(?:baada|time|wakati|how|soon|fast\w*|slow\w*|quick\w*)$/;
/** Beside a habit they choose no payments. */
const OF_HABIT: readonly Meaning[] = [
  ...(['received', 'paid', 'pay', 'owed', 'owing', 'howLong', 'lasts', 'longest', 'late', 'most', 'least'] as const),
  'count',
];

/** "Kopa hulipa baada ya muda gani?" asks how they mostly pay, and not for their payments. */
export function settlePayHabit(words: string, { says, unknown }: Heard): void {
  if (!says.has('payHabit') && (WE_PAY.test(words) || !THEY_PAY.test(words) || !HOW_SOON.test(words))) return;
  for (const said of OF_HABIT) says.delete(said);
  says.add('payHabit');
  if (SOONEST.test(words)) says.add('least');
  for (const word of unknown.filter((each) => HOW_SOON_WORDS.test(each.word))) unknown.splice(unknown.indexOf(word), 1);
}

/** "Hajalipa tangu Agosti", "hawakulipa jana": the payments of these days tell it, and not what is open. */
export function settleNotPaidSince(
  words: string,
  says: Set<Meaning>,
  { periods, limit }: Figures,
  isOfNamed: boolean,
): void {
  const isNotThen = NOT_PAID_THEN.test(words) && periods.length > 0 && !says.has('invoices');
  if (!(NOT_PAID_SINCE.test(words) || isNotThen) || !says.has('owed')) return;
  // "… na anadaiwa zaidi ya milioni 50" asks for both, which no list knows together.
  if (!limit) says.delete('owed');
  says.add('received');
  if (!isOfNamed) says.add('nothing');
}

/** "Deni lao tarehe 1 lilikuwa ngapi?": the invoices tell what is open today, and not what was then. */
export function asksDebtOfThen(words: string, says: ReadonlySet<Meaning>, periods: readonly PeriodPlace[]): boolean {
  // "The diesel taken yesterday" was taken then, and is owed today.
  const isOfCost = COST_TYPES.some((type) => says.has(type));
  const wasThen = ({ from, period }: PeriodPlace) =>
    period.to < businessDay() &&
    (WAS.test(words) || (period.from === period.to && !isOfCost && !OF_THAT_DAY.test(words.slice(0, from))));
  return OWES_NOW.some((said) => says.has(said)) && !says.has('received') && periods.some(wasThen);
}
