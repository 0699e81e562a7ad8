import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { isOrderWord } from '../../money/order-frame/orderWords';
import { type NamedRecord, namePlacesOf } from '../../money/order-frame/recordNames';
import { accountPlacesByNumber, walletPlacesIn } from './accountNumbers';
import { choicePlacesIn } from './choiceSaid';
import { costPlacesIn } from './costPlaces';
import type { Fact, Known, Place, Told } from './fact';
import { figurePlacesIn } from './figurePlaces';
import { paymentPlacesIn } from './paymentSaid';

export const TAKEN = '•';
const taken = (words: string, { from, to }: Place) => words.slice(0, from) + TAKEN.repeat(to - from) + words.slice(to);

const ORDINALS = 'kwanza|first pili|second tatu|third nne|fourth tano|fifth sita|sixth saba|seventh'.split(' ');
/** "Ya pili", "the first paper", but not "mara ya pili" */
const ORDINAL = new RegExp(
  String.raw`(?<!\p{L})(?<!(?:mara|siku|wiki|mwezi|awamu|safari|round|time)\s+)(?:(?:mstari|risiti|karatasi|paper|line)\s+)?(?:(?:[ywlz]a|the)\s+)?(?:${ORDINALS.map((names) => `(${names})`).join('|')})(?:\s+(?:one|line|row|item|paper|receipt))?(?!\p{L})`,
  'giu',
);

function ordinalPlacesIn(words: string, lines: readonly number[]): readonly (Known & Place)[] {
  return [...words.matchAll(ORDINAL)].flatMap((match) => {
    const [text, ...named] = match;
    const { index: from } = match;
    const line = lines[named.findIndex(Boolean)];
    // "Kwanza" alone begins a story.
    return line !== undefined && /\s/.test(text) ? { is: 'line', line, from, to: from + text.length } : [];
  });
}

/** "Mstari 3", "no 3", and "wa 4" where there are so many lines */
function linePlacesIn(words: string, lines: readonly number[]): readonly (Known & Place)[] {
  const named =
    /(?<!\p{L})(?:(?:mstari|line|row|item|no\.?|namba|#)\s*|(?:ya|wa)\s+)(\d{1,3})(?!\d|[.,/]\d|\s*\p{L})|(?<!\p{L})(?:mstari|line|row|item|no\.?)\s*(\d{1,3})(?!\d|[.,/]\d)/giu;
  return [...words.matchAll(named)].flatMap(({ 0: text, 1: bare, 2: called, index: from }) => {
    const line = Number(bare ?? called);
    return lines.includes(line) ? { is: 'line', line, from, to: from + text.length } : [];
  });
}

/** "Karatasi 1 ni parking, karatasi 2 …": whoever begins with the first one doesn't say how many there are. */
function paperPlacesIn(words: string, lines: readonly number[]): readonly (Known & Place)[] {
  const places = [
    ...words.matchAll(
      /(?<!\p{L})(?:karatasi|papers?|risiti|receipt|picha|photo|picture)\s+(?:no\.?\s*|ya\s+)?(\d{1,2})(?![\d.,/])/giu,
    ),
  ].map(({ 0: text, 1: number, index: from }) => ({ line: Number(number), from, to: from + text.length }));
  const areNamed = places[0]?.line === 1 && places.every(({ line }) => lines.includes(line));
  return areNamed ? places.map((place) => ({ is: 'line', ...place })) : [];
}

const SMALL = wrapped`
  (?:
    (?:
      ya|za|wa|la|ni|kama|as|kwa|kwenye|kutoka|katika|ile|hiyo|tarehe|siku|gari|lori|truck|lita|of|from|by|with|on|for|to|
      the|a|an|it|is|ku\p{L}+|ilipwe|itoke
    )\s+
  )*
`;
/** "Sio …", "badala ya …", "usiandike …", "… sio" */
const DENIED = new RegExp(
  String.raw`(?<!\p{L})(?:si|sio|siyo|wala|ha(?:i|zi|u|li|ya)kuwa|not|never|badala ya|instead of|rather than|usi(?!ku\b)\p{L}{3,}|(?:do|is|was|are|were|did)(?: not|n['’]t))\s+${SMALL}$`,
  'iu',
);
/** "… sio", "… imekosewa", "… is wrong" */
const DENIED_BEHIND =
  /^\s+(?:(?:si|sio|siyo|hapana)(?=\s*(?:[,;.]|$))|(?:i|zi|ya|wa)me(?:kose(?:a|wa)|andikwa vibaya)(?!\p{L})|(?:is|was) (?:wrong|a mistake)(?!\p{L}))/iu;

/** "We don't owe them anything" is paid, and "usiweke kama imelipwa" isn't. */
function withPaymentDenied(fact: Fact): Fact {
  const isPayment = fact.is === 'owed' || fact.is === 'paid';
  return isPayment && fact.isDenied ? { ...fact, is: fact.is === 'owed' ? 'paid' : 'owed', isDenied: false } : fact;
}

/** "Petty cash Dar haikuwa na hela", "float ya mafuta haikutumika": an account that hasn't paid */
const HAS_NOT_PAID =
  /^(?:\s+(?!kwa\b|kwani\b|maana\b|because\b)\p{L}+){0,2}\s+(?:ha(?:i|ku)(?!jalip)\p{L}+|(?:has|had) no|(?:did|was|is)(?: not|n['’]t))(?!\p{L})/iu;

/**
 * All that a sentence says of what the records and a list know, wherever it stands and whatever joins it. Its trucks are
 * written whole by now; `lines` are the numbers of the list.
 */
export function factsIn(words: string, records: readonly NamedRecord[], lines: readonly number[]): Told {
  const isWord = (word: string) => isOrderWord(word) || costKindIn(word) !== null;
  const readers: readonly ((left: string) => readonly (Known & Place)[])[] = [
    (left) => platePlacesIn(left).map((place) => ({ is: 'truck', ...place })),
    (left) => accountPlacesByNumber(left, records),
    (left) => dayPlacesIn(left).map((place) => ({ is: 'day', ...place })),
    (left) => linePlacesIn(left, lines),
    (left) => paperPlacesIn(left, lines),
    (left) => ordinalPlacesIn(left, lines),
    paymentPlacesIn,
    walletPlacesIn,
    (left) => namePlacesOf(left, records, isWord).map((place) => ({ is: 'party', ...place })),
    figurePlacesIn,
    costPlacesIn,
    choicePlacesIn,
  ];
  let rest = words;
  const facts: Fact[] = [];
  for (const read of readers) {
    for (const found of read(rest)) {
      const before = DENIED.exec(words.slice(0, found.from));
      const behind = before ? null : DENIED_BEHIND.exec(words.slice(found.to));
      const isAccount = found.is === 'party' && found.named.account !== undefined;
      const hasNotPaid = isAccount && HAS_NOT_PAID.test(words.slice(found.to));
      facts.push(withPaymentDenied({ ...found, isDenied: before !== null || behind !== null || hasNotPaid }));
      rest = taken(rest, { from: before?.index ?? found.from, to: found.to + (behind?.[0].length ?? 0) });
    }
  }
  return { facts: facts.toSorted((one, other) => one.from - other.from), rest };
}
