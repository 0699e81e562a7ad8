import { isMonth } from '@/assistant/language/periods/calendarPeriods';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import type { CompanyName, NameKind } from '@/records/matching/mentions';
import { refusalFor } from '../../answers/records/whoMayHear';
import { hasQuestionWord, OR_ELSE } from '../../language/questionTests';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import type { AssistantAction } from '../assistantAction';
import type { Meaning } from '../meanings';
import { isCostType } from '../reader/wordByWord';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { mentionsOf } from '../talkBefore';
import { IN_DOLLARS } from './heeding';

/** "Inatosha kulipa …?", "is there enough for …" */
const ENOUGH =
  /\b(?:[yzwl]a kutosha|(?:ha)?(?:i|zi|li|ya|wa|ki|u)(?:na|ta|me)?tosh(?:a|i|elez[ai])|enough|sufficient|afford)\b/gi;
/** "Ikitoa 30m itabaki ngapi?", "if we pay 5m, how much is left?" */
const LEFT_AFTER = new RegExp(
  wrapped`
    \b(?:i|tu|ni|zi|u)k[ia](?:ni|i|zi|li|ya|wa|m)?(?:to|lip|tum|hamish|pelek|chuku|gaw)\w+(?=.*\w(?:baki|salia))|
    \b(?:if|after) (?:we |i )?(?:pay|tak|mov|us|send|transfer|spend|withdraw)(?:e|ing)?\b(?=.*\b(?:left|remain))
  `,
  'gi',
);
const WHAT_IS_LEFT =
  /\b(?:i|zi|li|ya|ki|tu)(?:ta|na)?(?:baki|salia)\w*(?:\s+na(?=\s+(?:\w*ngapi|kiasi|shilingi|dola)))?|\b(?:will|would|is|be|do we have|left|remain\w*)\b/gi;
/** "Ukitoa laki mbili?" below what an account holds */
const LESS =
  /^\W*(?:(?:na|je|sasa|and)\s+)*(?:(?:u|tu|ni)k[iu](?:to|lip|tum|chuku)\p{L}+|(?:if )?(?:we|i) (?:take|pay|spend)(?: out)?|less|minus)\s/giu;
/** "Tukiitumia yote kulipa, deni linabaki ngapi?" below what lies with a supplier: that money, and what is owed there. */
const USES_IT = /(?<!\p{L})(?:tu|ni)ki(?:i|zi|li|ya)(?:tumi|lip|to)\p{L}*|\b(?:use|using) (?:it|that|all of it)\b/iu;
/** "Ipi itaisha kwanza?", "when will it run out?" */
const RUNS_OUT = /\b(?:i|zi|li|ya)ta(?:isha|malizika|dumu)\b|\b(?:run(?:s)? out|(?:will|does) .{1,45}\blast)\b/gi;
const WHEN = /\b(?:lini|kwanza|siku ngapi|muda gani|when|first|how (?:long|soon))\b/i;
const A_DAY = /\b(?:kila siku|kwa siku|a day|per day|daily|every day)\b/gi;
/** "Can we pay Gurudumu from petty cash?", "tulipe kutoka kwenye balance?", which orders it without the question mark */
const MAY_PAY = /\b(?:can (?:we|i) pay|(?:tu|ni|na)(?:na)?weza ku?lipa)\b|\b(?:tu|ni)lipe\b.*\?\s*$/i;
const PAYS_THEM = /(?<!\p{L})(?:ku|tuki|niki)(?:wa|m)lip\p{L}+|\b(?:pay|cover|settle) (?:them|him|it)\b/iu;
/** "Ilipwe yote, salio letu linatosha": why it can be paid is no question. */
const ORDERS_IT = /(?<!\p{L})(?:(?:i|zi|ya|li|wa|a)lipwe|lipa|pay (?:it|them|him|all))(?!\p{L})[^?]*$/iu;
/** "… bila kugusa salary account": what else there is isn't asked for. */
const UNTOUCHED = /[\s,]+(?:bila|without)\s+(?:kugusa|touching)\s[^?.!]*/gi;

/** They say what shall be paid, or that it is money. */
const HEEDED: readonly Meaning[] = [
  ...([
    'canPay',
    'pay',
    'money',
    'wentOut',
    'banks',
    'balance',
    'cash',
    'amount',
    'count',
    'that',
    'which',
    'paidOut',
  ] as const),
  ...([
    'payments',
    'suppliers',
    'salaries',
    'orders',
    'diesel',
    'debt',
    'owing',
    'unpaid',
    'expenses',
    'staff',
  ] as const),
];
const OF_DEBT: readonly Meaning[] = ['pay', 'canPay', 'debt', 'owing', 'unpaid', 'payments', 'paidOut'];
/** Whose debts are paid, where nobody is named. */
const ALL_OWED: readonly Meaning[] = ['debt', 'owing', 'unpaid', 'suppliers'];
/** "When will it run out?" */
const HOW_LONG: readonly Meaning[] = ['when', 'howLong', 'longest', 'last', 'lasts', 'least'];
/** "Kama tunajaza milioni 3 kila siku" */
const WE_SPEND = /^(?:tu|ni)na(?:jaz|wek|tumi|lip|nunu)\w+$/;
const HOLDS: readonly NameKind[] = ['bank', 'supplier'];
const holdersIn = (names: readonly CompanyName[]) => names.filter(({ kind }) => HOLDS.includes(kind));

export interface EnoughAsked {
  readonly action: AssistantAction;
  readonly read: ReadRequest;
  /** What shall be paid was told before it, and is still spoken of. */
  readonly goesOn: boolean;
}

/** "The diesel money at Makambako" lies with whoever sells it there. */
const holdersNamed = ({ names }: ReadRequest) =>
  names.map(({ meant, also = [] }) => holdersIn(meant.every(({ kind }) => isPlace(kind)) ? also : meant));

/** Nothing is said that the answer leaves out, and only one amount or order. */
function isHeeded(read: ReadRequest, asksHowLong: boolean, isOfCosts: boolean): boolean {
  const { words, says, left, amounts, numbers, plates, limit } = read;
  // "Elfu kumi na mbili"
  const isAmount = (said: string) => amounts.some(({ from, to }) => words.slice(from, to) === said);
  return (
    [...says].every(
      (said) => HEEDED.includes(said) || (asksHowLong && HOW_LONG.includes(said)) || (isOfCosts && isCostType(said)),
    ) &&
    left.every((word) => amounts.length > 0 && (/\d/.test(word) || isAmount(word) || WE_SPEND.test(word))) &&
    holdersNamed(read).every(({ length }) => length > 0) &&
    amounts.length < 2 &&
    amounts.every(({ value }) => value !== null) &&
    numbers.length < 2 &&
    numbers.every((number) => seriesOf(number)?.topic === 'orders') &&
    plates.length === 0 &&
    !limit
  );
}

const wasOfBalance = ({ session }: Turn) =>
  session.conversationMemory.lastAsked?.names.some(({ kind }) => HOLDS.includes(kind)) === true;

/** Does some money suffice for what is named, what would be left of it, or how long does it last? */
export async function enoughFor(turn: Turn): Promise<EnoughAsked | null> {
  const { words } = turn;
  const asksHowLong = test(RUNS_OUT, words) && WHEN.test(words);
  const isLess = !test(LEFT_AFTER, words) && test(LESS, words) && wasOfBalance(turn);
  const asksWhatIsLeft = isLess || test(LEFT_AFTER, words);
  const asksEnough = test(ENOUGH, words) || asksWhatIsLeft;
  if (!asksEnough && !asksHowLong && !MAY_PAY.test(words)) return null;
  if (!hasQuestionWord(words) && !words.includes('?') && ORDERS_IT.test(words)) return null;
  const asking = [
    ...(isLess ? [LESS] : []),
    UNTOUCHED,
    OR_ELSE,
    ENOUGH,
    LEFT_AFTER,
    RUNS_OUT,
    A_DAY,
    ...(asksWhatIsLeft ? [WHAT_IS_LEFT] : []),
  ];
  const bare = asking.reduce((text, form) => text.replace(form, ' '), words);
  const read = await readPart(turn, bare.replace(/\s+/g, ' ').trim());
  const { lastAsked } = turn.session.conversationMemory;
  const holdersSaid = holdersNamed(read).flat();
  // "Operations ina hela ya kutosha kuwalipa?" below what a supplier is owed
  const areOnlyAccounts = holdersSaid.length > 0 && holdersSaid.every(({ kind }) => kind === 'bank');
  const owed = areOnlyAccounts && read.amounts.length === 0 && PAYS_THEM.test(words) ? holdersSpokenOf(lastAsked) : [];
  const named = [...holdersSaid, ...owed.filter(({ kind }) => kind === 'supplier')];
  // "Inatosha diesel ya kesho?" below what an account holds: what is spent on that each day, out of it.
  const isOfCosts =
    read.amounts.length + named.length === 0 &&
    [...read.says].some(isCostType) &&
    !OF_DEBT.some((said) => read.says.has(said)) &&
    lastAsked?.names.length === 1 &&
    lastAsked.names[0]?.kind === 'bank';
  if (!isHeeded(read, asksHowLong, isOfCosts) || (isLess && read.amounts.length === 0)) return null;

  const { periods } = read;
  const [amount] = read.amounts;
  const [number] = read.numbers;
  // "Na salary account inatosha?" below the salaries of a month; an account that is called so pays nothing else.
  const wereSalaries = lastAsked?.says.includes('salaries') === true;
  const isOfSalaries =
    !amount && named.some(({ kind, name }) => kind === 'bank' && (wereSalaries || /salar|mshahara/i.test(name)));
  const says: ReadonlySet<Meaning> = isOfSalaries && !number ? new Set([...read.says, 'salaries']) : read.says;
  // "Tukilipa madeni yote ya mafuta tutabaki na nini kwenye akaunti?": all that is owed, out of all accounts.
  const isOfAllOwed =
    asksWhatIsLeft &&
    named.length + read.amounts.length + read.numbers.length === 0 &&
    ALL_OWED.some((said) => says.has(said)) &&
    !(says.has('orders') || says.has('salaries')) &&
    !(USES_IT.test(words) && holdersSpokenOf(lastAsked).length > 0);
  const isOfFuel = says.has('diesel') && !amount && named.length === 0 && !isOfAllOwed && !isOfCosts;
  const holders = named.length > 0 || isOfFuel || isOfAllOwed ? named : holdersSpokenOf(lastAsked);
  const isFromBank = holders.some(({ kind }) => kind === 'bank');
  const isOfSupplier = isOfFuel || holders.some(({ kind }) => kind === 'supplier');
  const isForSomething =
    isOfAllOwed || amount !== undefined || number !== undefined || says.has('salaries') || says.has('orders');
  // "Naweza kulipa Gurudumu?" asks which of its orders its money pays.
  const asks = asksEnough || asksHowLong || isForSomething || isFromBank || says.has('balance');
  if (!asks || !(isOfSupplier || isOfCosts || (isForSomething && !asksHowLong))) return null;
  if (says.has('salaries') && refusalFor('salaries', turn.options) !== null) return null;

  // Somebody's own money pays what is owed there, and an account pays whoever is named beside it.
  const sideOf = ({ kind }: CompanyName): CompanyName['side'] =>
    kind === 'bank' ? 'from' : isFromBank || says.has('banks') ? 'to' : undefined;
  const names = holders.map((name) => ({ ...name, side: sideOf(name) }));
  // What is taken from dollars are dollars, where no other money is named.
  const isOfDollars = holders.length > 0 && holders.every(({ kind, name }) => kind === 'bank' && IN_DOLLARS.test(name));
  const currency = (amount?.currency ?? (isOfDollars ? 'USD' : 'TZS')) === 'USD' ? ('USD' as const) : undefined;
  const limit = amount?.value
    ? { exactly: amount.value, currency, name: formatMoneyWhole(amount.value, currency) }
    : undefined;
  // "Isaka inatosha bado?" asks how long it lasts, and not for what is owed there.
  const isOfUse =
    asksHowLong || isOfCosts || (!isForSomething && !isFromBank && !OF_DEBT.some((said) => says.has(said)));
  const also = [
    ...(isOfUse ? ['lasts'] : []),
    ...(isOfAllOwed ? ['debt'] : []),
    ...(test(A_DAY, words) ? ['each'] : []),
  ];
  const leftOut = lastAsked?.leftOut?.flatMap(({ meant }) => meant);
  return {
    action: {
      kind: 'tell_records',
      about: 'enough',
      says: [...says, ...also],
      names,
      number,
      // "Kesho" is only when they shall be paid.
      period: says.has('salaries') ? periods.find(isMonth) : periods[0],
      leftOut,
      limit,
    },
    goesOn: isOfSalaries && wereSalaries,
    read: { ...read, says: new Set(['balance']), left: [], amounts: [], names: mentionsOf({ names: holders }) },
  };
}

/** Of the answer before it: the accounts and suppliers of which it told. */
function holdersSpokenOf(before: AskedBefore | undefined): readonly CompanyName[] {
  const told = holdersIn(before?.told?.names ?? []);
  const named = holdersIn(before?.names ?? []);
  return named.length > 0 ? named : told;
}

const test = (form: RegExp, words: string) => words.search(form) >= 0;
