import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { namesShillings } from '@/assistant/requests/reader/currency';
import { HOME, isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { AMONG, isMeasure, wasOfDebt } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

interface Excluded {
  readonly by: readonly Meaning[];
  readonly before: readonly Meaning[];
  readonly unless?: readonly Meaning[];
  /** What both are about. */
  readonly of?: Meaning;
}

/** No record is both: whoever speaks of the one has let the other go, and the rows that it chose. */
const EXCLUDED: readonly Excluded[] = [
  // What went out, no customer has paid. Trucks come in and go out, too.
  { by: ['wentOut', 'paidOut'], before: ['received', 'customers'], unless: ['trucks', 'trips'], of: 'movements' },
  // What was paid waits for nobody.
  { by: ['paidOut'], before: ['waiting', 'unapproved'], unless: ['requests'], of: 'movements' },
  // Who did most is none of those who did nothing.
  { by: ['most', 'least'], before: ['nothing'] },
  { by: ['most', 'least'], before: ['noTrip'], unless: ['longest'], of: 'trips' },
  { by: ['noTrip'], before: ['most', 'trips'], of: 'trucks' },
  // Whatever has no trip is at no place of one.
  ...TRIP_STAGES.map((stage): Excluded => ({ by: ['noTrip'], before: [stage, 'trips', 'underWay'], of: 'trucks' })),
];

function withoutExcluded(read: ReadRequest, asked: AskedBefore): AskedBefore {
  const rows = EXCLUDED.filter(
    ({ by, before: [first = ''], unless = [] }) =>
      by.some((said) => read.says.has(said)) &&
      asked.says.includes(first) &&
      !unless.some((said) => asked.says.includes(said) || read.says.has(said)),
  );
  // Whoever is named may be paid as well as pay.
  const isAmongThem = read.says.has('noTrip') && AMONG.test(read.words);
  if (rows.length === 0 || isAmongThem || asked.names.some(({ kind }) => !isPlace(kind))) return asked;
  const kept = asked.says.filter((said) => !rows.some(({ before }) => before.some((each) => each === said)));
  return {
    ...asked,
    says: [...new Set([...kept, ...rows.flatMap(({ of = [] }) => of)])],
    first: undefined,
    shown: undefined,
    told: undefined,
  };
}

/** "Na za kwenda Lubumbashi?" below those that come back: whoever comes back comes to the yard. */
function withoutReturning({ names }: ReadRequest, asked: AskedBefore): AskedBefore {
  const goesOut = names.some(({ meant }) => meant.some(({ kind, name }) => kind === 'destination' && name !== HOME));
  return goesOut && asked.says.includes('returning')
    ? { ...asked, says: asked.says.filter((said) => said !== 'returning'), shown: undefined, told: undefined }
    : asked;
}

/** "Zipi ziko Dar?" below where somebody's trucks are: whoever names the place asks for none. */
function withPlaceNamed({ names }: ReadRequest, asked: AskedBefore): AskedBefore {
  const isThere = names.length > 0 && names.every(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  return isThere && asked.answered?.about === 'trucks'
    ? { ...asked, says: asked.says.filter((said) => said !== 'where') }
    : asked;
}

const OWED: readonly Meaning[] = ['owed', 'owing', 'debt', 'unpaid'];

/** "Mwezi huu tumewabebea mizigo ya shilingi ngapi?" below what somebody owes: all that it brought, paid or not. */
function withoutDebt({ says, periods }: ReadRequest, asked: AskedBefore): AskedBefore {
  const isOfLoads =
    says.has('trips') && says.has('amount') && periods.length > 0 && !OWED.some((said) => says.has(said));
  const kept = asked.says.filter((said) => !OWED.some((each) => each === said));
  return isOfLoads && kept.length < asked.says.length
    ? { ...asked, says: [...kept, 'invoices'], shown: undefined, told: undefined }
    : asked;
}

/** "Shilingi nazo wanadaiwa?" below what they owe in dollars: the same in the other money. */
const inOtherMoney = (read: ReadRequest, asked: AskedBefore): AskedBefore =>
  asked.currency === 'USD' && !read.currency && namesShillings(read.words)
    ? { ...asked, currency: 'TZS', shown: undefined, told: undefined }
    : asked;

/** "Deni lao lote", "everything they owe", "kwa ujumla", but "jumla yote" is that of the rows. */
const IN_ALL =
  /\b(?:[yzl]ao|[yzl]ake)\s+[yzl]ote\b|\bkwa ujumla\b|\b(?:everything|all (?:that )?)\s*(?:they|he|she)\b|\ball (?:of )?(?:their|his|her)\b|\b(?:altogether|overall)\b/i;

/** Below what somebody owes for one town and month, all of it is that of any town and day. */
function inAll(read: ReadRequest, asked: AskedBefore): AskedBefore {
  const parties = asked.names.filter(({ kind }) => !isPlace(kind));
  const isOfDebt = wasOfDebt({ saidBefore: asked.says.filter(isMeaning) }) || asked.says.includes('unpaid');
  if (!isOfDebt || parties.length === 0 || !IN_ALL.test(read.words) || read.names.length > 0) return asked;
  return { ...asked, names: parties, periods: [], numbers: [], shown: undefined, told: undefined };
}

const ITS_PEOPLE: readonly Meaning[] = ['drivers', 'owners', 'trailers'];
/** "Dereva ni nani na simu yake", but "dereva gani" and "madereva" */
const THE_ONE =
  /(?<!\p{L})(?:dereva|mmiliki|mwenye gari|tr(?:ela|ailer)|driver|owner)(?!\s+(?:gani|yupi|ipi|wote|yeyote|list)(?!\p{L}))(?!\p{L})/iu;
const HIS_NUMBER = /(?<!\p{L})(?:(?:namba|simu)\s+yake|(?:his|her)\s+(?:phone\s+)?(?:number|phone))(?!\p{L})/iu;
const WHICH = /(?<!\p{L})(?:which|every|each|any|all|kila|another|mwingine)(?!\p{L})/iu;

/** "Dereva ni nani?" below the one truck that an answer came down to is asked as if that had been named. */
function ofOneTold(read: ReadRequest, asked: AskedBefore): AskedBefore {
  const [plate, another] = asked.told?.plates.length ? asked.told.plates : (asked.shown?.plates ?? []);
  const isNamed = read.names.length + read.plates.length + read.numbers.length + read.periods.length > 0;
  // "Nipe namba yake" below a truck: its driver answers the phone.
  const asksNumber = HIS_NUMBER.test(read.words) && read.says.has('contact') && asked.says.includes('trucks');
  const asksPeople = ITS_PEOPLE.some((said) => read.says.has(said)) && THE_ONE.test(read.words);
  const asksIt = (asksPeople || asksNumber) && !WHICH.test(read.words);
  // A trip and an invoice tell their own.
  if (!plate || another || isNamed || !asksIt || asked.plates.length + asked.numbers.length > 0) return asked;
  return { says: ['trucks'], names: [], plates: [plate], numbers: [], periods: [] };
}

/** "Magari gani yamekula hela nyingi mwezi huu?" below the diesel of two months says of what, of whom and when. */
const asksAnew = ({ says, periods, pointsBack }: ReadRequest) =>
  !pointsBack && periods.length > 0 && (['trucks', 'which', 'money', 'most'] as const).every((said) => says.has(said));

/** "Ilijazwa lini mara ya mwisho?" below the allowances that an account has paid: of what it was asked for, only the account stays. */
function ofSameAccount({ names, says }: ReadRequest, asked: AskedBefore): AskedBefore | undefined {
  const [account, another] = asked.names;
  const isSame =
    account?.kind === 'bank' && !another && names.some(({ meant }) => meant.some(({ name }) => name === account.name));
  if (!isSame || ![...says].some((said) => MOVED.includes(said)))
    return says.has('balance') && isSame ? undefined : asked;
  return { ...asked, says: ['movements'], shown: undefined, told: undefined };
}

const MOVED: readonly Meaning[] = ['received', 'wentOut', 'paidOut', 'paid', 'expenses', 'fees', 'transfers'];

/** "Na wateja walitulipa ngapi?" below what was spent in some days: what came in then */
function withoutCosts({ says }: ReadRequest, asked: AskedBefore): AskedBefore {
  const isPaidToUs = says.has('received') && says.has('customers');
  const wasOfNobody = asked.names.length + asked.plates.length + asked.numbers.length === 0;
  return isPaidToUs && wasOfNobody && asked.says.some(isMeasure)
    ? { ...asked, says: ['received'], shown: undefined, told: undefined }
    : asked;
}

const OF_ACCOUNTS: readonly string[] = ['received', 'wentOut', 'movements'];

/** "Diesel only" below all that came in and went out: what it has cost, since the accounts only tell who was paid. */
function costsOfMoney({ says }: ReadRequest, asked: AskedBefore): AskedBefore {
  const kept = asked.says.filter((said) => !OF_ACCOUNTS.includes(said));
  const wasOfAll = asked.names.length + asked.plates.length + asked.numbers.length === 0;
  return wasOfAll && kept.length < asked.says.length && COST_TYPES.some((type) => says.has(type))
    ? { ...asked, says: [...kept, 'expenses'], shown: undefined, told: undefined }
    : asked;
}

/** "Mshahara wake ni ngapi?" below the advance for which somebody has asked: what he earns is no request. */
const withoutRequest = ({ says, pointsBack }: ReadRequest, asked: AskedBefore): AskedBefore =>
  pointsBack && says.has('salaries') && asked.says.includes('requests') && asked.names.length === 1
    ? { ...asked, says: ['staff'], shown: undefined, told: undefined }
    : asked;

/** "Statement ya Safina nimpe aondoke nayo" below one invoice of theirs has them all. */
const isStatementOfSomebody = ({ says, names }: ReadRequest) =>
  says.has('statement') && names.some(({ meant }) => meant.some(({ kind }) => kind === 'customer'));

/** Of what the request before it was limited to, that which still holds beside what the message says itself. */
export function stillHolding(read: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  if (!asked || asksAnew(read) || isStatementOfSomebody(read)) return undefined;
  const named = withPlaceNamed(read, asked);
  const held = ofSameAccount(read, costsOfMoney(read, withoutCosts(read, withoutRequest(read, named))));
  return (
    held &&
    ofOneTold(
      read,
      withoutDebt(read, withoutReturning(read, withoutExcluded(read, inOtherMoney(read, inAll(read, held))))),
    )
  );
}
