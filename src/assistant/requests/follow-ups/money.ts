import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { EACH, RANKS } from '../../answers/records/recordList';
import { choicesIn } from '../../answers/records/tellRecords';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import { withAccountFilled } from '../reader/besideNames';
import type { ReadRequest } from '../readRequest';
import {
  askedAgain,
  FOLLOWS,
  type FollowUp,
  isBrief,
  isShort,
  NO_SUBJECT,
  restOf,
  SENDS,
  type Step,
  topicOf,
} from '../talkBefore';
import { NOT_YET } from './allOfThem';
import { ASKS_SUM, GROUPS, ONLY_WHICH_OF } from './ofRecords';
import { withChanges } from './withChanges';

const IS_LEFT =
  /^\W*(?:(?:na|and|(?:n|z)(?:yi|i)ngine|which(?:\s+ones?)?|what|how (?:many|much)|\w*ngapi)\s+)*(?:(?:i|zi|li|ya|ki)(?:me|li|ka)(?:yo|zo|lo|cho)?baki|(?:is|are)\s+(?:still\s+)?(?:left|remaining)\b)/i;

/** What was paid, and what is still owed. */
function debtBehind({ before, saidBefore }: FollowUp, list: string | undefined): Meaning | undefined {
  if (list === 'received') return 'debt';
  // What was put there for them to use is no payment of a debt.
  const isOfSupplier = before.names.length > 0 && before.names.every(({ kind }) => kind === 'supplier');
  return list === 'moves' && isOfSupplier && !saidBefore.includes('topUps') ? 'owing' : undefined;
}

/** Each order, cost and salary tells how much of it is paid. */
const OWED_FOR: readonly (string | undefined)[] = ['orders', 'expenses', 'monthlyExpenses', 'salaries'];
const OF_THESE =
  /\b(?:hapo|humo|hizo|hizi|hiyo|hayo|ones|that|those|these|(?:for|on|of) them|hatuja(?:i|zi|wa|m)?lip(?:a|ia)|(?:have not|haven['’]?t)(?: we)? paid)\b/i;
const STILL_OWED: readonly Meaning[] = ['owing', 'pay', 'debt', 'balance'];

/** "Hapo tunadaiwa ngapi?", "the ones we haven't paid": of what was told, and not all that the company owes. */
function owesForThese({ read, before, subject, saidBefore, isNamed }: FollowUp): boolean {
  const list = topicOf(askedAgain(read, before));
  return (
    subject.some((said) => STILL_OWED.includes(said) && said !== 'balance') &&
    subject.every((said) => STILL_OWED.includes(said) || saidBefore.includes(said)) &&
    // Whoever earns a salary is told there.
    (!read.says.has('who') || list === 'salaries') &&
    !isNamed &&
    OF_THESE.test(read.words) &&
    OWED_FOR.includes(list)
  );
}

/** "Iliyobaki ni ya magari mangapi?": trucks are left to pay for. */
const IS_REST: readonly Meaning[] = ['balance', 'unpaid', 'others', 'trucks'];

/** "Ambazo bado?", "imebaki ngapi?" below invoices, costs or payments: what is still to be paid. */
export const notYetPaid: Step = (talk) => {
  const { read, before, was, subject, isNamed } = talk;
  const asksRest = subject.includes('balance') && subject.every((said) => IS_REST.includes(said));
  const isOfRest =
    NOT_YET.test(read.words) ||
    (asksRest && IS_LEFT.test(read.words) && !isNamed && (isBrief(read) || subject.includes('trucks')));
  if (!isOfRest && !owesForThese(talk)) return undefined;
  const list = topicOf(askedAgain(read, before));
  const debt = debtBehind(talk, list);
  if (debt) return { ...read, ...was, says: new Set([debt]) };
  return choicesIn(list).flat().includes('unpaid') ? withChanges({ ...talk, subject: ['unpaid'] }) : undefined;
};

const OWED_TO_THEM = /\b(?:nao|naye|kwao|kwake)\b|\bowe (?:them|him|her)\b/i;

/** "Na bado tunadaiwa ngapi?", "tunadaiwa nao ngapi?" below what one supplier has got */
export const whatWeOweThem: Step = ({ read, before, was, asked, subject, isNamed }) => {
  const isOfOne = before.names.length > 0 && before.names.every(({ kind }) => kind === 'supplier' || kind === 'owner');
  const isOfThem = FOLLOWS.test(read.words) || OWED_TO_THEM.test(read.words);
  const asksDebt = subject.length === 1 && subject[0] === 'owing' && isOfThem;
  return asksDebt && isOfOne && !isNamed ? { ...read, ...was, says: new Set(asked) } : undefined;
};

const RANKED: readonly Meaning[] = ['most', 'least'];

const OF_EVERYBODY =
  /\b(?:[wzy]ote|kampuni|suppliers|kwa ujumla|jumla kuu|all|every\w*|company|altogether|overall|grand total)\b/i;
const SAID_OF_DEBT: readonly Meaning[] = [...STILL_OWED, 'unpaid', 'money', ...SENDS];

/** "Tunadaiwa ngapi kwenye oda?", "how much of that is orders?", "na gharama za magari?": a part of what one supplier is owed. */
function partOfDebt({ read, before, was, subject }: FollowUp): ReadRequest | undefined {
  const what = subject.filter((said) => !SAID_OF_DEBT.includes(said));
  const noun = what.find((said) => said === 'orders' || said === 'expenses');
  const isPart = noun !== undefined && what.every((said) => said === noun || said === 'trucks' || said === 'trips');
  if (!isPart || !isShort(read) || OF_EVERYBODY.test(read.words)) return undefined;
  const sent = subject.filter((said) => SENDS.includes(said));
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, ...was, periods, pointsBack: false, says: new Set<Meaning>([noun, 'unpaid', ...sent]) };
}

/** "Magari gani?", "order ipi kubwa?" below what a supplier is owed: what it is owed for tells that. */
export const whatIsOwedFor: Step = (talk) => {
  const { read, before, was, subject, saidBefore, isNamed } = talk;
  const list = topicOf(askedAgain(read, before));
  const isOfSupplier = !isNamed && list === 'owedToSupplier';
  // "Na kwenye gharama za magari?" below his orders
  const wasOfPart =
    OWED_FOR.includes(list) &&
    saidBefore.includes('unpaid') &&
    before.names.length > 0 &&
    before.names.every(({ kind }) => kind === 'supplier') &&
    subject.some((said) => said === 'owing' || said === 'debt' || said === 'unpaid');
  const part = isOfSupplier || (wasOfPart && !isNamed) ? partOfDebt(talk) : undefined;
  if (part && findAnswer(part, 'loosely')) return part;
  const [what, another] = subject.filter((said) => !RANKED.includes(said) && said !== 'longest');
  // "Which is the biggest one?": of these debts, and of no other supplier's
  if (isOfSupplier && !what && subject.length > 0)
    return { ...read, ...was, periods: before.periods, pointsBack: false, says: new Set([...saidBefore, ...subject]) };
  if (!isOfSupplier || !what || another) return undefined;
  // "Za nini?": what lies with them is no answer.
  if (what === 'details') return null;
  if (!(ONLY_WHICH_OF.test(read.words) || (read.says.has('which') && isBrief(read)))) return undefined;
  const records = what === 'orders' ? [] : (['expenses'] as const);
  const says = new Set<Meaning>([...records, ...subject, 'unpaid', 'which']);
  const whole = { ...read, ...was, periods: before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Agent gani anadai zaidi?" below unpaid costs asks whose these are; "anatudai" is about all that the company owes. */
export const whoClaimsMost: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const isOfThem = ['suppliers', 'owing'].every((said) => subject.some((own) => own === said));
  const rank = RANKED.filter((said) => read.says.has(said));
  const isAsked = isOfThem && subject.length === 2 + rank.length && rank.length === 1 && read.periods.length === 0;
  if (isNamed || !isAsked || /tudai/i.test(read.words) || !saidBefore.includes('unpaid')) return undefined;
  const kept = saidBefore.filter((said) => !ASKS_SUM.includes(said) && !GROUPS.includes(said));
  const says = new Set<Meaning>([...kept, 'suppliers', ...rank]);
  const whole = { ...read, ...was, ...restOf(before, read), periods: before.periods, search: before.search, says };
  return topicOf(whole) === 'expenses' ? whole : undefined;
};

const ENDS: readonly Meaning[] = ['wentOut', 'received', 'where', 'goingTo', 'comingFrom', 'who', 'which'];

const ASKS_END =
  /\b\w*(?:tok|end|pelek)\w*\s+(?:wapi|kwa (?:a?kina )?nani)\b|\b(?:from|to) (?:where|whom?)\b|\bwhere did\b/i;

const OF_MOVED_MONEY: readonly (string | undefined)[] = ['moves', 'supplierTransfers'];

/** "Kutoka wapi kwenda wapi?", "kubwa ilienda wapi?" below money that moved: each of these tells it. */
export const endsOfMoney: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const ranks = subject.filter((said) => RANKED.includes(said));
  const asksEnds = ASKS_END.test(read.words) && subject.every((said) => ranks.includes(said) || ENDS.includes(said));
  if (!asksEnds || isNamed || !OF_MOVED_MONEY.includes(topicOf(askedAgain(read, before)))) return undefined;
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, ...was, ...restOf(before, read), periods, says: new Set([...saidBefore, ...ranks]) };
};

const THROUGH: readonly Meaning[] = ['received', 'wentOut', 'paidOut', 'when', 'last', 'most', 'movements', 'where'];
/** "Tumelipa nani kupitia hapo?", "who did we pay from there?" */
const THROUGH_IT =
  /(?<!\p{L})(?:kupitia|(?:kutoka )?h(?:apo|umo)|(?:from|through|out of) (?:there|it|that(?: account)?))(?:\W*$|\s+(?=leo|jana|today|yesterday|last|this|wiki|mwezi))/iu;

/** "Leo imelipa nani?": no account pays the company. */
const IT_PAID = /(?<!\p{L})(?:i|li)(?:me(?:sha)?|li|na)lipa(?!\p{L})/iu;

/** "Iliongezewa lini?", "nani alichukua hela mara ya mwisho?" below what lies in an account: what moved there. */
export const throughThatAccount: Step = ({ read, before, was, saidBefore, isNamed }) => {
  const isOfSelcom = saidBefore.includes('selcom') && before.names.length === 0;
  const wasOfAccount = before.names.length > 0 && before.names.every(({ kind }) => kind === 'bank');
  if (!(wasOfAccount || isOfSelcom) || isNamed) return undefined;
  const asked = [...withAccountFilled({ ...read, ...was }).says].filter((said) => said !== 'that');
  const says = asked.map((said) => (said === 'received' && IT_PAID.test(read.words) ? 'wentOut' : said));
  // "Tumepokea hela ngapi leo?" may mean all accounts.
  const isOfIt = read.pointsBack || read.says.has('last') || THROUGH_IT.test(read.words);
  const subject = says.filter((said) => !NO_SUBJECT.includes(said) && !(isOfIt && said === 'money'));
  const isOfMoney = subject.some((said) => said === 'received' || said === 'wentOut' || (said === 'paidOut' && isOfIt));
  if (!isOfMoney || !subject.every((said) => THROUGH.includes(said))) return undefined;
  const whole = {
    ...read,
    ...was,
    pointsBack: false,
    says: new Set<Meaning>([...says, ...(isOfSelcom ? (['selcom'] as const) : [])]),
  };
  return topicOf(whole) === 'moves' ? whole : undefined;
};

const NET =
  /^\W*(?:na\s+|and\s+)?(?:the\s+)?(?:net(?: pay| salary)?|baada ya makato|after deductions|take[- ]home)(?:\s+(?:je|ni ngapi|ngapi|ilikuwa ngapi|ni kiasi gani))?\W*$/i;

/** "Net?" below what was earned before deductions */
export const afterDeductions: Step = ({ read, before, was, saidBefore }) =>
  (['gross', 'salaries'] as const).some((said) => saidBefore.includes(said)) && NET.test(read.words)
    ? {
        ...read,
        ...was,
        says: new Set<Meaning>([...saidBefore.filter((said) => said !== 'gross'), 'salaries']),
        periods: before.periods,
      }
    : undefined;

/** "Walilipa lini?" below whose trip an invoice is: when its money came in, and not when it was written. */
export const whenItWasPaid: Step = ({ read, before, was, subject, isNamed }) => {
  const asksPayment = subject.includes('when') && subject.every((said) => PAYMENT.includes(said)) && subject.length > 1;
  const [number = '', another] = before.numbers;
  const isOfInvoice = /^[a-z]/i.test(number) && !another && seriesOf(number) === undefined;
  if (!asksPayment || !isOfInvoice || isNamed) return undefined;
  return { ...read, ...was, pointsBack: false, says: new Set(subject) };
};

const PAYMENT: readonly Meaning[] = ['received', 'paid', 'when'];
const GAINS: readonly Meaning[] = ['income', 'profit', 'made'];
const ITS_OWN = /(?<!\p{L})(?:[yz]ake|its|his|her)(?!\p{L})/iu;

/** "Toa gharama" below what a truck has brought in: what is left of that. */
export const lessCosts: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const takesOff = read.says.has('without') && subject.every((said) => said === 'without' || said === 'expenses');
  const isOfGain = GAINS.some((said) => saidBefore.includes(said));
  if (!isOfGain || isNamed || !takesOff) return undefined;
  // "Ukitoa gharama zake" below the truck that has earned most: what is left of its own money.
  const [plate, another] = ITS_OWN.test(read.words) ? (before.told?.plates ?? []) : [];
  if (plate && !another)
    return { ...read, plates: [plate], periods: before.periods, pointsBack: false, says: new Set<Meaning>(['profit']) };
  // Whose it was, and in which order, it stays.
  const stays = saidBefore.filter((said) => RANKS.includes(said) || EACH.some(([word]) => word === said));
  return { ...askedAgain(read, before), pointsBack: false, says: new Set<Meaning>(['profit', ...stays]) };
};

const WHO_WHOM =
  /(?<!\p{L})(?:nani\s+(?:a|wa)na(?:m|wa|tu)?dai\s+(?:na\s+)?nani|who\s+owes?\s+(?:whom?|money\s+to\s+whom?))(?!\p{L})/iu;

/** "Kwa hiyo nani anamdai nani?" below what lies with a supplier: both ways, between him and the company. */
export const whoOwesWhom: Step = ({ read, before, was, isNamed }) => {
  const [party, another] = before.names;
  const isOfOne = party && !another && (party.kind === 'supplier' || party.kind === 'customer');
  if (!isOfOne || isNamed || !WHO_WHOM.test(read.words)) return undefined;
  return { ...read, ...was, pointsBack: false, says: new Set(['owed', 'or', 'owing']) };
};
