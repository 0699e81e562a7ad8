import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { townsIn } from '../question-frame/namedInTale';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { saysOnly } from '../settled/settling';

/** "Kuna magari yetu mawili yamelala pale", "one of our trucks is stuck there" */
const TRUCKS_THERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:ma)?gari|(?:ma)?lori|trucks?|lorr(?:y|ies))(?!\p{L})[^?]*
    (?<!\p{L})(?:pale|hapo|huko|kule|there|(?:ya|zi|i|li)(?:po|ko|me\p{L}+)|(?:is|are) (?:stuck|parked|held|waiting))(?!\p{L})
  `,
  'iu',
);
const LAST_THERE = /(?<!\p{L})(?:pale|huko|kule|hapo|there)\W*$/iu;
const STOP = /[,.;]\s+/g;
const ASKS_FOR = /^\W*(?:u?ni(?:pe|patie|tumie|ambie)|naomba|nataka|give|send|tell|show)(?!\p{L})/iu;

/** What the trips there tell: whose they are, who drives them, and since when they stand. */
const OF_TRIPS: readonly Meaning[] = [
  ...(['which', 'who', 'count', 'that', 'when', 'howLong', 'where', 'amount', 'each'] as const),
  ...(['trucks', 'drivers', 'customers', 'cargo', 'contact', 'call', 'trips', 'waiting', 'owners'] as const),
];

/**
 * "The agent at Kabanga says two of our trucks are stuck there. Which ones?": asked of the trucks in the one town of which
 * its tale speaks, and never of all.
 */
export async function withTrucksThere(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  if (!options.token || isAnythingOpen(session) || !TRUCKS_THERE.test(words)) return turn;
  for (const { index, 0: gap } of words.matchAll(STOP)) {
    const [tale, asked] = [words.slice(0, index), words.slice(index + gap.length)];
    if (!TRUCKS_THERE.test(tale)) continue;
    const [town, another] = new Set(townsIn({ words: tale, says: new Set(), names: [], plates: [], numbers: [] }));
    if (!town || another) return turn;
    // "Naenda Tunduma: kuna gari gani pale, na petty cash ina ngapi?"
    if (hasQuestionWord(tale) && LAST_THERE.test(tale))
      return createTurn(tale.replace(LAST_THERE, town) + words.slice(index), session, options);
    if (hasQuestionWord(tale) || !(hasQuestionWord(asked) || ASKS_FOR.test(asked))) return turn;
    const [told, read] = [await readPart(turn, tale), await readPart(turn, asked)];
    const isNamed = [told, read].some(({ plates, numbers }) => plates.length + numbers.length > 0);
    const namesSomebody = ({ names }: ReadRequest) =>
      names.some(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
    // "Frank anasema gari imezima pale Kibaha, anaendesha gari gani?" asks of him.
    const isOfOthers = namesSomebody(read) || (namesSomebody(told) && read.says.has('drivers'));
    // What broke down, drivers have reported.
    if (isNamed || isOfOthers || told.says.has('broken') || !saysOnly(read.says, OF_TRIPS)) return turn;
    return createTurn(`magari yaliyoko ${town} ${asked}`, session, options);
  }
  return turn;
}
