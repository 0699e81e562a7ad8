import { HANDS_OUT, leftOutIn } from '@/assistant/requests/left-out/leftOut';
import { asksOfWider, beforeNarrowed } from '@/assistant/requests/spoken-of/narrowed';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { asPartOf, countRecords } from '../../answers/records/tellRecords';
import { refusalFor, tellerFor } from '../../answers/records/whoMayHear';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { findAnswer, listOf } from '../question-frame/findAnswer';
import { readPart } from '../readMessage';
import { type ReadRequest, readRequest } from '../readRequest';
import { alternativesTo, NO_SUBJECT, ONE_RECORD, ofKindsWithout } from '../talkBefore';
import { chosenBy, type ListAbove, type ListWorkedOn, listAbove, toldAnew } from './listAbove';

const ONLY = /(?<!\p{L})(?:tu|pekee|only|just)(?!\p{L})/iu;

interface Part {
  readonly words: string;
  /** "Toa zinazorudi, nataka zinazoenda tu" */
  readonly saidTwice: string;
}

function partIn(words: string): Part | null {
  const { way, out = '', meant = '' } = leftOutIn(words) ?? {};
  // What is meant in its place stays.
  const isMeant = meant !== '' && (way === 'denied' || !ONLY.test(meant));
  return out && way !== 'settled' && !isMeant && !HANDS_OUT.test(words) ? { words: out, saidTwice: meant } : null;
}

const NOTHING = readRequest('');
const MOST_SOUGHT = 2;

/** What nobody knows may stand in the rows: "toa ya rent". */
function withSought(read: ReadRequest): ReadRequest | null {
  if (read.left.length === 0) return read;
  const isSought = read.left.length <= MOST_SOUGHT && read.left.every((word) => /^\p{L}{3,}$/u.test(word));
  return isSought ? { ...read, left: [], search: [...(read.search ?? []), ...read.left] } : null;
}

const countOthers = ({ plates, numbers, periods, search = [], limit, currency, except, leftOut }: ReadRequest) =>
  [plates, numbers, periods, search, except, leftOut].reduce((sum, { length }) => sum + length, 0) +
  [limit, currency].filter(Boolean).length;

const asTrucks = (plates: readonly string[]): ReadRequest['leftOut'] =>
  plates.map((name) => ({ from: 0, to: 0, meant: [{ kind: 'truck', name, id: '' }] }));

/** The list without the part, called as simply as can be. */
function without(list: ListAbove, before: AskedBefore, part: ReadRequest, called: string): ReadRequest | null {
  const { about, read } = list;
  // Of those that are paid half, none is paid.
  const isHeard = (said: Meaning) => !NO_SUBJECT.includes(said) && !(said === 'paid' && part.says.has('half'));
  const says = [...part.says].filter(isHeard);
  const chosen = says.filter((said) => chosenBy(about, said));
  const [choice, another] = chosen;
  // "Ukitoa gharama inabaki ngapi" below invoices takes out none of them.
  const isOfList = (said: Meaning) =>
    chosenBy(about, said) || listOf(findAnswer({ ...NOTHING, says: new Set([said]) }, 'loosely')) === about;
  const isAlone = countOthers(part) === 0 && says.every(isOfList);
  if (isAlone && part.names.length > 0 && !choice) return { ...read, leftOut: [...read.leftOut, ...part.names] };
  if (part.plates.length > 0 && countOthers(part) === part.plates.length && part.names.length === 0 && !choice)
    return { ...read, leftOut: [...read.leftOut, ...asTrucks(part.plates)] };
  if (isAlone && part.names.length === 0 && choice && !another)
    return { ...read, says: new Set(ofKindsWithout([...read.says], [choice])), except: [...read.except, choice] };
  // What was chosen before holds for all rows, and says how they are told.
  const replaced: readonly string[] = [...alternativesTo(says, { read: part, before }), ...ONE_RECORD, ...NO_SUBJECT];
  const kept = [...read.says].filter((said) => !replaced.includes(said));
  const those = toldAnew(list, { ...part, pointsBack: false, says: new Set<Meaning>([...kept, ...says]) }, undefined);
  if (those?.found.action.kind !== 'tell_records') return null;
  return { ...read, takenOut: [...(read.takenOut ?? []), asPartOf(those.found.action, called)] };
}

const OF_PEOPLE: readonly Meaning[] = ['customers', 'debtors', 'who'];

/** "Wale wa chini ya dola elfu tano" below what each customer owes: those who owe so little in all, and no small invoices. */
const limitsDebtors = ({ about, read }: ListAbove, { limit }: ReadRequest): boolean =>
  about === 'invoices' &&
  limit !== undefined &&
  !(limit.isOfEach || limit.isCount) &&
  OF_PEOPLE.some((said) => read.says.has(said)) &&
  isOfMany(read);

const isOfMany = ({ names, plates, numbers }: ReadRequest) =>
  plates.length + numbers.length === 0 && names.length !== 1;

/** The others are those who owe as much, or more. Null where limits in two monies would hold. */
function withOtherDebtors({ read }: ListAbove, part: ReadRequest): ReadRequest | null {
  const { over, under, currency } = part.limit ?? {};
  const end = under ?? over;
  const saysMore = countOthers({ ...part, limit: undefined, currency: undefined }) > 0;
  if (end === undefined || (under !== undefined && over !== undefined) || saysMore) return null;
  const held = read.limit;
  if (held && (held.currency !== currency || held.isOfEach || held.isCount)) return null;
  const [called, bound] =
    under === undefined
      ? ['hadi', { under: Math.min(held?.under ?? Infinity, end + 1) }]
      : ['kuanzia', { over: Math.max(held?.over ?? 0, end - 1) }];
  const name = joinFilled([held?.name, `${called} ${formatMoneyWhole(end, currency)}`], ', ');
  return { ...read, leftOut: [...read.leftOut, ...part.names], limit: { ...held, ...bound, currency, name } };
}

const namesOf = ({ names, says }: ReadRequest) =>
  says.size === 0 ? names.flatMap(({ meant: [name] }) => name?.name ?? []).join(' na ') : '';

/** "Sio ile ya Twiga" below somebody's trucks: which of them carries for him, another list tells. */
async function withoutTheirTrucks(
  { options }: Turn,
  { about, read }: ListAbove,
  plates: readonly string[],
  part: ReadRequest,
  called: string,
): Promise<ReadRequest | null> {
  // What they carry now comes first, and "zenye bima zilizoisha" are told by their papers.
  const [found] = (['underWay', 'trips', 'papers'] as const).flatMap((noun) => {
    const says = new Set<Meaning>([...part.says, ...(noun === 'papers' ? [] : [noun]), 'which']);
    const list = noun === 'papers' ? noun : 'trips';
    return (plates.length > 1 && findAnswer({ ...part, says, plates, pointsBack: false }, 'loosely', list)) || [];
  });
  if (!options.token || !found || !('action' in found) || found.action.kind !== 'tell_records') return null;
  const { about: told, ...asked } = found.action;
  if (refusalFor(told, options)) return null;
  const { shown } = await tellerFor(told, options)(options.token, { ...asked, asker: options.userId });
  const out = plates.filter((plate) => shown?.plates.includes(plate));
  const those = { about, says: [], names: [], plates: out, called: namesOf(part) || called };
  if (out.length === 0) return read;
  return out.length < plates.length ? { ...read, takenOut: [...(read.takenOut ?? []), those] } : null;
}

/** "Ambao wamelipa leo", but "zilizolipwa leo" are invoices. */
const THEY_PAID = /\b(?:wa|a)(?:li|me)\p{L}*lip(?:a|ia)\b|(?:^|\b(?:who|that|ones?|those|customers)\b.*\b)paid\b/iu;

/** "Toa waliolipa leo" below what customers owe: who these are, another list tells. */
async function withoutThosePeople(
  { options }: Turn,
  list: ListAbove,
  part: ReadRequest,
  called: string,
): Promise<ListWorkedOn | null> {
  const { token } = options;
  if (!token || !THEY_PAID.test(called) || part.periods.length === 0 || list.about !== 'invoices') return null;
  const asked = { ...part, left: [], pointsBack: false, search: undefined, says: new Set<Meaning>(['received']) };
  const found = findAnswer(asked, 'loosely');
  if (!found || !('action' in found) || found.action.kind !== 'tell_records') return null;
  const { about, ...request } = found.action;
  if (refusalFor(about, options)) return null;
  const { shown } = await tellerFor(about, options)(token, { ...request, asker: options.userId });
  const names = (shown?.names ?? []).filter(({ kind }) => kind === 'customer');
  if (names.length === 0) return null;
  const those = { about: list.about, says: [], names, called };
  return toldAnew(list, { ...list.read, takenOut: [...(list.read.takenOut ?? []), those] }, undefined);
}

/**
 * "Toa zilizo border", "isipokuwa za Kopa", "ondoa ambazo hazina dereva": the list above without these, if it has any of
 * them. Else the verb means something else: who says "toa invoice za Kopa" below those of Twiga wants them handed out.
 */
export async function takeOut(turn: Turn, list: ListAbove, before: AskedBefore): Promise<ListWorkedOn | null> {
  const { token } = turn.options;
  const said = partIn(turn.words);
  if (!said?.words || !token) return null;
  const read = await readPart(turn, said.words);
  const again = said.saidTwice ? await readPart(turn, said.saidTwice) : undefined;
  // "…, nipe za Kopa tu" asks for something else.
  if (again && again.names.length + again.plates.length + again.periods.length + again.left.length > 0) return null;
  const part = withSought(read);
  // Amounts are paid out.
  if (!part || part.amounts.length > 0) return null;
  const withoutThem = await withoutThosePeople(turn, list, part, said.words).catch(() => null);
  if (withoutThem) return withoutThem;
  const simply = limitsDebtors(list, part) ? withOtherDebtors(list, part) : without(list, before, part, said.words);
  const isHeeded = simply !== null && toldAnew(list, simply, undefined) !== null;
  // "Leave out Kopa. Next three?"
  const first = part.first ?? (again?.first || list.read.first);
  const rest = isHeeded
    ? { ...simply, first }
    : await withoutTheirTrucks(turn, list, before.shown?.plates ?? [], part, said.words).catch(() => null);
  const [all, left] = [list.read, rest].map((each) => each && toldAnew(list, each, undefined));
  if (!rest || !all || !left) return null;
  const counted = await Promise.all(
    [all, left].map(({ found: { action } }) => countRecords(action, token).catch(() => 0)),
  );
  const [ofAll = 0, ofRest = 0] = counted;
  // "Bila ya mishahara" below the accounts in dollars, of which that is none: all the others
  const wider = list.about === 'banks' && ofRest === ofAll ? beforeNarrowed(before) : undefined;
  const widerList = wider && listAbove(wider);
  if (widerList) return takeOut(turn, widerList, wider);
  // "Ondoa zinazopakia" is heard, also where none of them does. A word that no row has may have meant anything, and
  // "ukitoa dizeli?" below the allowances means the costs before them.
  const isHeard =
    ofRest < ofAll || !(leftOutIn(turn.words)?.way === 'taken off' || part !== read || asksOfWider(part.says, before));
  return ofRest > 0 && isHeard ? toldAnew(list, rest, before.format) : null;
}
