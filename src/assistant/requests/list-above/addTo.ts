import { columnsIn } from '@/assistant/requests/question-frame/tableAsked';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import { asPartOf, countRecords } from '../../answers/records/tellRecords';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { alternativesTo, NO_SUBJECT, ONLY } from '../talkBefore';
import { chosenBy, type ListAbove, type ListWorkedOn, toldAnew } from './listAbove';

const LEADS = String.raw`^\W*(?:(?:ok|okay|sawa|sasa|basi|now|halafu|kisha|then|tafadhali|please|hapo|also|pia)\W+)*`;
/** "Weka na simu", "add the owners" */
const ADDS = wrapped`
  (?:(?:ni|tu|u|i|zi)?(?:(?:ongez|wek|jumuish)(?:a|e|ee|ea)|jumlisha)|add|include|put in)(?:\s+(?:na|pia|also|in|humo|hapo))*
`;
/** "Naomba na namba za madereva", "with phone numbers" */
const JOINS = String.raw`(?:(?:naomba|nataka|nipe|i (?:want|need))\s+(?:na|pia|also)|pamoja na|with|plus|na|and)`;
const REST = String.raw`\s+(?:(?:the|their|its|za|ya|wa|pia|also)\s+)*(\S.*?)(?:\s+(?:pia|too|also|as well|humo|hapo|nimesahau|i forgot|(?:kwenye|to|on|in)\s+(?:(?:hiyo|the|that)\s+)?(?:list|orodha)))*\W*$`;
export const ADDED = new RegExp(`${LEADS}${ADDS}${REST}`, 'i');
const JOINED = new RegExp(`${LEADS}${JOINS}${REST}`, 'i');
const IN_LIST = /\b(?:kwenye|to|on|in)\s+(?:(?:hiyo|the|that)\s+)?(?:list|orodha)\b/i;
/** "Ongeza mteja" makes a new one, unless a file or "the list" lacks the column. */
const ONE_PARTY =
  /^(?:mteja|customer|client|supplier|msambazaji|mmiliki|owner|dereva|driver|gari|lori|truck|route|trip|safari)$/i;

export const countNamed = ({
  names,
  plates,
  numbers,
  periods,
  search = [],
  except,
  leftOut,
  limit,
  currency,
}: ReadRequest) =>
  [names, plates, numbers, periods, search, except, leftOut].reduce((sum, { length }) => sum + length, 0) +
  [limit, currency].filter(Boolean).length;

/** What only says how each is meant. */
const OF_EACH: readonly Meaning[] = [...NO_SUBJECT, 'each'];

/** "Ongeza namba za madereva": the same rows, which tell this, too. */
export function withColumn(list: ListAbove, before: AskedBefore, part: ReadRequest): ListWorkedOn | null {
  const columns = countNamed(part) > 0 ? null : columnsIn(part, list.about);
  if (!columns?.length) return null;
  const read = { ...list.read, columns: [...new Set([...(list.read.columns ?? []), ...columns])] };
  return toldAnew(list, read, before.format);
}

/** "Weka na ambazo zimeshaisha" below those that end in January: they ended on any day before. */
const areOfOtherDays = (says: readonly Meaning[], read: ReadRequest) =>
  says.includes('expired') && read.says.has('expiring') && read.periods.length > 0;

/** "Ongeza tairi" below the diesel: of one kind, a list takes either. */
function withEither(list: ListAbove, before: AskedBefore, part: ReadRequest): ReadRequest | null {
  const { read, about } = list;
  const says = [...part.says].filter((said) => !OF_EACH.includes(said));
  const isKnown = (name: Mention) => read.names.some((each) => areAlike(name, each));
  if (says.length === 0 && part.names.length > 0 && countNamed(part) === part.names.length)
    return part.names.every(isKnown) ? { ...read, names: [...read.names, ...part.names] } : null;
  const alternatives = alternativesTo(says, { read: part, before });
  if (areOfOtherDays(says, read)) return null;
  const areOfOneKind =
    says.every((said) => chosenBy(about, said)) && before.says.some((said) => alternatives.includes(said));
  return says.length > 0 && countNamed(part) === 0 && areOfOneKind
    ? { ...read, says: new Set([...read.says, ...says]) }
    : null;
}

/** "QIM" is a supplier, too, but beside HARBO LOGISTICS it is our company. */
const areAlike = ({ meant, also = [] }: Mention, other: Mention) =>
  [...meant, ...also].some(({ kind }) => kind === other.meant[0]?.kind);

/** The list with the rows that are like it, but for what the part says of them. */
function withThose(
  list: ListAbove,
  before: AskedBefore,
  part: ReadRequest,
  names: ReadRequest['names'],
): ReadRequest | null {
  const { read } = list;
  const says = [...part.says].filter((said) => !OF_EACH.includes(said));
  const replaced: readonly string[] = alternativesTo(says, { read: part, before });
  const those = {
    ...read,
    words: part.words,
    says: new Set([...[...read.says].filter((said) => !replaced.includes(said)), ...says]),
    names: [...names, ...part.names],
    plates: part.plates.length > 0 ? part.plates : read.plates,
    numbers: part.numbers.length > 0 ? part.numbers : read.numbers,
    periods: part.periods.length > 0 || areOfOtherDays(says, read) ? part.periods : read.periods,
    currency: part.currency ?? read.currency,
    limit: part.limit ?? read.limit,
    broughtIn: undefined,
  };
  const told = toldAnew(list, those, undefined);
  return told?.found.action.kind === 'tell_records'
    ? { ...read, broughtIn: [...(read.broughtIn ?? []), asPartOf(told.found.action, part.words)] }
    : null;
}

/** "Weka na zinazoisha Januari", "ongeza za HARBO LOGISTICS": the same list, with these rows put to it. */
async function withRows(
  turn: Turn,
  list: ListAbove,
  before: AskedBefore,
  part: ReadRequest,
): Promise<ListWorkedOn | null> {
  const { token } = turn.options;
  const { read } = list;
  const says = [...part.says].filter((said) => !OF_EACH.includes(said));
  const chooses = countNamed(part) > 0 || says.some((said) => chosenBy(list.about, said));
  if (!token || !chooses || read.first !== undefined || read.periods.length > 1) return null;
  const others = read.names.filter((name) => !part.names.some((each) => areAlike(each, name)));
  // "Ongeza yaliyo border" below those that are abroad: they are elsewhere.
  const elsewhere = others.filter(({ meant }) => !meant.some(({ kind }) => isPlace(kind)));
  for (const kept of new Set([others, elsewhere])) {
    const whole = withEither(list, before, part) ?? withThose(list, before, part, kept);
    const [was, now] = [read, whole].map((each) => each && toldAnew(list, each, undefined));
    if (!whole || !was || !now) continue;
    const [few = 0, more = 0] = await Promise.all(
      [was, now].map(({ found: { action } }) => countRecords(action, token)),
    );
    if (more > few) return toldAnew(list, whole, before.format);
    const [put] = whole.broughtIn?.slice(-1) ?? [];
    const areThere = put !== undefined && (await countRecords(put, token)) > 0;
    const told = areThere ? toldAnew(list, read, before.format) : null;
    if (told) return { ...told, note: 'Hizo zimo tayari.' };
  }
  return null;
}

/** What shall stand in the list above, too: a column, or more rows. */
export async function addTo(turn: Turn, list: ListAbove, before: AskedBefore): Promise<ListWorkedOn | null> {
  const { words } = turn;
  const added = ADDED.exec(words)?.[1];
  // "Na wateja?" asks the same of others, unless columns are spoken of.
  const isOfColumns = before.columns !== undefined || before.format !== undefined || IN_LIST.test(words);
  const said = added ?? (isOfColumns ? JOINED.exec(words)?.[1] : undefined);
  // "Weka za QIM tu" keeps only these.
  if (!said || ONLY.test(words) || (ONE_PARTY.test(said) && !isOfColumns)) return null;
  const part = await readPart(turn, said);
  if (part.left.length > 0 || part.amounts.length > 0) return null;
  const { says, periods } = part;
  // "Ongeza Oktoba" below two months that are held against each other
  if (list.read.periods.length > 1 && periods.length > 0 && countNamed(part) === periods.length && says.size === 0)
    return toldAnew(
      list,
      { ...list.read, periods: [...list.read.periods, ...periods], comparesTimes: true },
      before.format,
    );
  return withColumn(list, before, part) ?? (added ? await withRows(turn, list, before, part).catch(() => null) : null);
}
