import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { EACH, RANKS } from '@/assistant/answers/records/recordList';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isBrief, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Mention, NameKind } from '@/records/matching/mentions';
import { earlierTurns, truckSpokenOfLast } from './namedLast';

const PEOPLE: readonly NameKind[] = ['driver', 'owner', 'employee'];

/** "Fungo, sio Ngowi" below both Fatumas: of all who are called Fungo, the one who was told. */
function withNamesakeMeant(read: ReadRequest, { names, shown }: AskedBefore): ReadRequest {
  const told = [...names, ...(shown?.names ?? [])].filter(({ kind }) => PEOPLE.includes(kind));
  const meantOf = (mention: Mention): Mention => {
    const known = mention.meant.filter(({ kind, name }) => told.some((one) => one.kind === kind && one.name === name));
    return mention.meant.length > 1 && known.length > 0 ? { ...mention, meant: known } : mention;
  };
  return told.length > 0 && read.names.length > 0 ? { ...read, names: read.names.map(meantOf) } : read;
}

const IS_LEFT = /(?<!\p{L})\p{L}*baki\p{L}*|\bleft\b/iu;
const OTHERWISE: readonly Meaning[] = ['owed', 'unpaid', 'where'];

/**
 * "Yupi kabakiza kidogo?", "wapi imebaki ndogo?" below the money that lies with suppliers: what is left there, and neither
 * a customer's debt nor a place.
 */
function withBalanceMeant(read: ReadRequest, { says }: AskedBefore): ReadRequest {
  const isOfThat = says.includes('balance') && read.names.length === 0 && IS_LEFT.test(read.words);
  if (!isOfThat || !OTHERWISE.some((said) => read.says.has(said))) return read;
  const kept = [...read.says].filter((said) => !OTHERWISE.includes(said));
  return { ...read, says: new Set([...kept, 'balance' as const, 'which' as const]) };
}

const OF_COSTS: readonly Meaning[] = [...NO_SUBJECT, ...COST_TYPES, 'paid', 'unpaid', 'compare', 'suppliers'];
const AT_A_BORDER =
  /\b(?:(?:at the|kwenye|zilizo|yaliyo|walio)\s+(?:border|boda)|(?:i|li|zi|ya|yu|wa)[kp]o|mpakani|foleni|queue)\b/i;
const isCost = (said: string) =>
  said !== 'atBorder' && (said === 'expenses' || COST_TYPES.some((type) => type === said));

/** "Mpakani je?" says where, and no more. */
const ONLY_BORDER = /^\W*(?:(?:na|and|vipi)\s+)?(?:za\s+|ya\s+)?mpakani(?:\s+je)?\W*$/i;

/** "Border mwezi uliopita?", "border agents only" below what was spent: what was paid there, and no trucks that wait. */
function withCostMeant(read: ReadRequest, { says }: AskedBefore): ReadRequest {
  const isOnlyBorder = read.says.has('atBorder') && [...read.says].every((said) => OF_COSTS.includes(said));
  const isPlace = AT_A_BORDER.test(read.words) && !ONLY_BORDER.test(read.words);
  if (!says.some(isCost) || !isOnlyBorder || isPlace) return read;
  const kept = [...read.says].filter((said) => said !== 'suppliers' || asksForEach(read));
  return { ...read, says: new Set([...kept, 'expenses' as const]) };
}
const asksForEach = ({ says }: ReadRequest) =>
  (['each', 'which', 'who', 'count'] as const).some((said) => says.has(said));

/** "Tumeingiza ngapi?" below what one truck or trip has cost: what it was billed for, and no money that came in. */
function withIncomeMeant(read: ReadRequest, { says, plates, numbers }: AskedBefore): ReadRequest {
  const wasOfOne = says.some(isCost) && plates.length + numbers.length > 0;
  const asksWhatCameIn = BROUGHT_IN.test(read.words) && read.says.has('received') && read.names.length === 0;
  if (!wasOfOne || !asksWhatCameIn) return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'received' ? 'income' : said))) };
}
const BROUGHT_IN = /(?<!\p{L})(?:tu|i|li)(?:me(?:sha)?|li)(?:i)?ingiza(?!\p{L})/iu;

const LACKS: readonly (readonly [thing: Meaning, lack: Meaning])[] = [
  ['drivers', 'noDriver'],
  ['trailers', 'noTrailer'],
];

/** "Na trela?" below the trucks without a driver: those without a trailer. */
function withLackMeant(read: ReadRequest, { says }: AskedBefore): ReadRequest {
  const [thing, another] = read.says;
  const lack = LACKS.find(([each]) => each === thing)?.[1];
  const wereLacking = LACKS.some(([, each]) => each !== lack && says.includes(each));
  return lack && !another && wereLacking && isBrief(read) ? { ...read, says: new Set([lack]) } : read;
}

const ONE_TRUCK_IS =
  /\b(?:gari|lori)\s+(?:lenyewe\s+|hilo\s+)?(?:i|li)[kp]o\s+wapi\b|\bwhere(?:['’]?s| is) the (?:truck|lorry)\b/i;

/** "Na gari liko wapi sasa?" below the insurance of one truck */
function withTruckMeant(read: ReadRequest, before: AskedBefore): ReadRequest {
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  // "Mara ya mwisho kuonekana lini?"
  const [last] = earlierTurns(before);
  const meant = ONE_TRUCK_IS.test(read.words) ? truckSpokenOfLast(before) : read.says.has('seen') && last?.plate;
  const plate = !isNamed && meant;
  return plate ? { ...read, plates: [plate], pointsBack: false } : read;
}

export const AT_THE_END =
  /^\W*(?:(?:na|and)\s+)?(?:(?:ni|yule|lile|ile|the)\s+)*(?:[wyl]a\s+mwisho|last(?:\s+one)?)(?:\s+kabisa)?(?:\s+(?:ni|is|nani|yupi|ipi|lipi|who|which(?:\s+one)?))*\W*$/iu;

/** "Na wa mwisho ni nani?" below who comes first: whoever comes last, or the last of the five that were asked for. */
function withOtherEnd(read: ReadRequest, { says, shown, first }: AskedBefore): ReadRequest {
  // "Na watano wa mwisho" below the five that have earned the most: sums have no day, so that none is the latest.
  const asksFew =
    read.first !== undefined && [...read.says].every((said) => said === 'last' || NO_SUBJECT.includes(said));
  if (says.includes('most') && shown?.each !== undefined && asksFew && read.says.has('last'))
    return { ...read, says: new Set(['least']) };
  if (!says.includes('most') || !AT_THE_END.test(read.words)) return read;
  if (first !== undefined) return { ...read, nth: first, says: new Set(['which']) };
  return shown?.each === undefined ? read : { ...read, says: new Set(['least']) };
}

const WHICH_ONE = /^\W*(?:(?:na|and|so)\s+)?(?:which\s+(?:one|of\s+(?:them|these|those))|ipi|lipi|yupi)\s/iu;

/** "And which one brings in the most money?" below the routes with the most trips: which route, and no invoice. */
function withKindRanked(read: ReadRequest, { says, shown }: AskedBefore): ReadRequest {
  const kind = EACH.find(([word, subject]) => subject === shown?.each && says.includes(word))?.[0];
  const isRanked =
    RANKS.some((rank) => read.says.has(rank)) && says.some((said) => RANKS.some((rank) => rank === said));
  const namesKind = EACH.some(([word]) => read.says.has(word));
  return kind && isRanked && !namesKind && WHICH_ONE.test(read.words)
    ? { ...read, says: new Set([...read.says, kind]) }
    : read;
}

const BILLS = /(?<!\p{L})(?:bills?|bili)(?!\p{L})/iu;

/** "Which one has the oldest unpaid bill?" below what we owe, or below the office's bills: those are no invoices of ours. */
function withBillsMeant(read: ReadRequest, { says, answered }: AskedBefore): ReadRequest {
  const areOurs = says.includes('owing') || answered?.about === 'bills';
  if (!areOurs || !read.says.has('invoices') || !BILLS.test(read.words)) return read;
  // That what we owe is unpaid has been said by then.
  const dropped = says.includes('owing') ? ['invoices', 'unpaid'] : ['invoices'];
  return { ...read, says: new Set([...read.says].filter((said) => !dropped.includes(said))) };
}

const ON_ROAD: readonly Meaning[] = ['trips', 'trucks', 'drivers', 'cargo'];

/** "Is any of it overdue?" below what a customer owes speaks of no late truck. */
function withDebtMeant(read: ReadRequest, { answered }: AskedBefore): ReadRequest {
  const isOfRoad = ON_ROAD.some((said) => read.says.has(said));
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  if (!read.says.has('late') || answered?.about !== 'invoices' || isNamed || isOfRoad) return read;
  return { ...read, says: new Set<Meaning>([...read.says, 'invoices', 'unpaid']) };
}

const STEPS = [
  withDebtMeant,
  withBillsMeant,
  withNamesakeMeant,
  withBalanceMeant,
  withCostMeant,
  withIncomeMeant,
  withLackMeant,
  withTruckMeant,
  withOtherEnd,
  withKindRanked,
];

/** A message whose words mean one thing only because of what was told before it. */
export const withWhatWasSpokenOf = (read: ReadRequest, before: AskedBefore | undefined): ReadRequest =>
  before ? STEPS.reduce((meant, step) => step(meant, before), read) : read;
