import { businessDay } from '@/core/time/businessTime';

import { isTown } from '../answers/logistics/places';
import { collapseWhitespace, createPhraseRegex, phrasePattern } from '../language/phrases';
import { canChangeMeaning } from '../reading/findUnexplainedWords';
import { findDateRanges, isValidDate } from '../reading/readReplyDate';
import { findPlateRanges } from '../reading/readReplyPlate';
import { hasOnlyPoliteWords } from '../reading/readYesOrNo';

/** A truck's position, as a user has reported it. */
export interface ReportedPosition {
  readonly plate: string;
  readonly place: string;
  readonly day: string;
  /** The date as typed; empty if there was none. */
  readonly typedDay: string;
  /** Words that belong neither to the place nor to the date. If there are any, the position isn't saved. */
  readonly left: string;
  /** A word such as "kuwa" (to be) connects the truck and the place. */
  readonly isLinked: boolean;
}

const LINK =
  /^[\s,:–—-]*(?:(?:position|bado|tayari|still|already|kuwa|ni|iwe|kwenda|mpaka|hadi|at|to|is|has|now|sasa|→|->|(?:ame|ime|lime|wame|zime|yame|tume|nime|ka)(?:fika|ingia|wasili)|(?:yu|i|li|wa|zi|ya|tu|ni)[kp]o|reached|arrived|in|kwenye|hapa|huko)(?=\s|$)[\s:,-]*)+/i;
const HAS_LINK = /^\s*(?:position\s+)?(?:kuwa|iwe|kwenda|at|to|→|->)(?=\s|$)/i;
/**
 * Times of day, as in "leo asubuhi saa 4" (today at 10 in the morning). They are ignored, because a position has only a
 * date.
 */
const CLOCK = new RegExp(
  `\\b(?:${phrasePattern(
    'alfajiri, asubuhi, mchana, jioni, usiku, morning, afternoon, evening, night, tonight, this morning, sasa hivi, muda huu, saa hii, saa hizi, saa hivi, sahivi, saivi, ' +
      'kwa sasa, right now, now, hivi, sasa',
  )}\\b|saa\\s+\\d{1,2}(?:[:.]\\d\\d)?\\b|\\d{1,2}(?::\\d\\d)?\\s*[ap]m\\b|\\d{1,2}:\\d\\d\\b)`,
  'gi',
);
/** Words at the end that only lead to the date or to the next truck. */
const JOINS_AT_END = new RegExp(
  `(?:[\\s,;.&+–—-]+(?:${phrasePattern(
    'na, and, kisha, halafu, pia, then, also, lori, gari, truck, ya, la, hiyo, as, of, since, on, from, by, tangu, toka, kuanzia, mnamo, tarehe',
  )})\\b)*[\\s,;.!&+–—-]*$`,
  'i',
);
/** Verbs that begin another statement, such as "anashusha" (is unloading). */
const VERB = /^(?:ha)?(?:ni|tu|a|wa|i|li|ya|zi)(?:na|me|li|ta|ja|ka)[a-z]{2,}a$/i;
/** Words that begin a remark about something other than the place. */
const OTHER_SUBJECT = createPhraseRegex(
  'dereva, driver, mzigo, mizigo, cargo, mteja, customer, lakini, ila, but, because',
);
const MOST_WORDS = 4;

/** Words that can follow the name of a town: "Tunduma border", "Mbeya mjini" (town), "Dar port". */
const OF_TOWN = createPhraseRegex(
  'border, boda, mpaka, mpakani, mjini, town, city, port, bandari, bandarini, yard, yadi, parking, mizani, ' +
    'weighbridge, checkpoint, station, stendi, depot, tanzania, zambia, congo, drc, malawi, rwanda, burundi, uganda, kenya',
);
const NEXT_CLAUSE = /[,;.]\s+|\s[–—-]\s/;

/** Separates a known town from other remarks: "Kabanga, hakuna kilichobadilika" (nothing has changed). */
function townIn(said: string): Pick<ReportedPosition, 'place' | 'left'> | null {
  const words = said.replace(JOINS_AT_END, '').split(/(?<=\s)(?=\S)/);
  const bare = (part: readonly string[]) => collapseWhitespace(part.join('')).replace(/^[\s,;.–—-]+|[\s,;.–—-]+$/g, '');
  const town = words.findLastIndex((_, at) => isTown(bare(words.slice(0, at + 1)))) + 1;
  const more = words.slice(town).findIndex((word) => !isTown(bare([word])) && !OF_TOWN.test(bare([word])));
  const [clause = ''] = said.split(NEXT_CLAUSE);
  // If the place isn't a known town, only the next clause counts as another remark.
  const end = town > 0 ? (more < 0 ? words.length : town + more) : clause.split(/\s+/).length;
  const left = bare(words.slice(end));
  const isName = /^\p{Lu}\S*(?:\s\p{Lu}\S*)*$/u.test(left);
  return left && !isName && !hasOnlyPoliteWords(left) ? { place: bare(words.slice(0, end)), left } : null;
}

/** Finds the place. It ends where the user begins to talk about something else. */
function placeIn(said: string): Pick<ReportedPosition, 'place' | 'left'> {
  const inTown = townIn(said);
  if (inTown) return inTown;
  const words = said.split(/(?<=\s)(?=\S)/);
  const isOther = (word: string, at: number) => at > 0 && (VERB.test(word.trim()) || OTHER_SUBJECT.test(word));
  const end = words.findIndex(
    (word, at) => isOther(word, at) || (at > 0 && hasOnlyPoliteWords(words.slice(at).join(''))),
  );
  const place = collapseWhitespace((end < 0 ? words : words.slice(0, end)).join('')).replace(JOINS_AT_END, '');
  const rest = end < 0 ? '' : collapseWhitespace(words.slice(end).join(''));
  const left = rest && !hasOnlyPoliteWords(rest) ? rest : '';
  return place.split(' ').length > MOST_WORDS || canChangeMeaning(place)
    ? { place, left: left || place }
    : { place, left };
}

/**
 * Finds every truck in a text, with its place. If several trucks are named together, they are all at the place that
 * follows.
 */
export function readReportedPositions(words: string): readonly ReportedPosition[] {
  const plates = findPlateRanges(words);
  const told = plates.map(({ plate, to }, at) => ({
    plate,
    said: words.slice(to, plates[at + 1]?.from).replace(at < plates.length - 1 ? JOINS_AT_END : /$^/, ''),
  }));
  return told.map(({ plate }, at) => {
    const said = (told.slice(at).find((each) => each.said.trim() !== '')?.said ?? '')
      .replace(CLOCK, ' ')
      .trimEnd()
      .replace(SAYS, '')
      .replace(DID_BEFORE, '');
    const [day] = findDateRanges(said);
    const rest = day ? `${said.slice(0, day.from)} ${said.slice(day.to)}` : said;
    const { place, left } = placeIn(
      collapseWhitespace(rest.replace(CLOCK, ' '))
        .replace(LINK, '')
        .replace(/[\s.,!]+$/, ''),
    );
    const isReal = !day || (isValidDate(day.day) && day.day <= businessDay());
    return {
      plate,
      place,
      day: day?.day ?? businessDay(),
      typedDay: day ? said.slice(day.from, day.to) : '',
      left: isReal ? left : left || said.slice(day.from, day.to),
      isLinked: HAS_LINK.test(said),
    };
  });
}

const ARRIVES =
  /^\s*(?:(?:bado|tayari|sasa|still|already|now)\s+)?(?:position\s+(?:ni|is)|(?:ame|ime|lime|wame|zime|yame|tume|nime|ka)(?:fika|ingia|wasili)|(?:yu|i|li|wa|zi|ya|tu|ni)[kp]o(?!\s+na\b)|is (?:at|in)|are (?:at|in)|ha(?:s|ve) (?:reached|arrived))\b/i;
/** Text before the plate, as in "nimeongea na dereva wa T 938 DBQ" (I have spoken to the driver of this truck). */
const TRUCK_FIRST =
  /^\s*(?:(?:na|and)\s+)?(?:(?:nime\w+\s+na|nimempigia|i (?:spoke|talked) (?:to|with)(?: the)?)\s+(?=dereva|driver))?(?:(?:dereva|driver)\s+(?:wa|of)\s+)?(?:(?:lori|malori|truck|trucks|gari|magari)\s+)?$/i;
const SAYS =
  /^[\s,]*(?:(?:ame|ka|ana)(?:sema|niambia|tuambia|ripoti)|(?:he |she )?(?:says?|said))(?:\s+(?:kwamba|that))?(?=\s)/i;

/** Text before the plate, as in "weka T 125 DEF Nakonde" (put it in Nakonde). */
const PUTS =
  /^\s*(?:(?:basi|haya|hebu|naomba|tafadhali)\s+)?(?:mu?)?(?:wek|sogez)(?:a|e|ee)\s+(?:(?:lori|gari|truck)\s+)?$/i;
/** Text before the plates, as in "position za leo: T 125 DEF Morogoro" (today's positions). */
const POSITIONS = /^\s*positions?\s+(?:(?:za|ya|of|for)\s+(?:leo|today|sasa)|today)[\s:,-]*$/i;
const POSITION_OF = /^\s*position\s+(?:(?:ya|of)\s+)?(?:(?:lori|gari|truck)\s+)?$/i;
/** What the truck did before it got there, as in "ameanza safari, yuko Rusumo" (has begun the trip, is in Rusumo). */
const DID_BEFORE =
  /^\s*(?:ame|ime|lime|ana|ina|lina)[a-z]{3,}\s(?:[^\s?]+\s+){0,5}?(?=(?:yu|i|li)[kp]o\s+[^\s?]+(?:\s+[^\s?]+)?\s*$)/i;

/** True if the text contains only a town, perhaps after a word such as "mpaka" (to). */
function isOnlyTown(said: string): boolean {
  return isTown(collapseWhitespace(said.replace(LINK, '').replace(/[\s.,!]+$/, '')));
}

/** True if the text reports where a truck is: "T 125 DEF amefika Nakonde" (has reached Nakonde). */
export function isPositionReport(words: string): boolean {
  const plates = findPlateRanges(words);
  const before = words.slice(0, plates[0]?.from ?? 0);
  if (POSITION_OF.test(before)) {
    return plates.some(({ to }) => /^\s*(?:ni|is|kuwa)\b/i.test(words.slice(to)) || isOnlyTown(words.slice(to)));
  }
  if (POSITIONS.test(before)) return !/^[\s?]*$/.test(words.slice(plates[0]?.to));
  if (PUTS.test(before) && plates.length === 1) return isOnlyTown(words.slice(plates[0]?.to));
  const isFirst = TRUCK_FIRST.test(before);
  const told = ({ to }: (typeof plates)[number]) => words.slice(to).replace(CLOCK, ' ').trimEnd();
  return isFirst && plates.some((plate) => ARRIVES.test(told(plate).replace(SAYS, '').replace(DID_BEFORE, '')));
}

const INSTEAD =
  /^(?:(?:hapana|no|sio|siyo|bado|still|weka|ni|at|in|is|it's|basi|(?:yu|i|li|ya|zi|wa|tu|ni)[kp]o|(?:ame|ime|lime)fika)\b[\s,.:-]*)*/i;

/**
 * Reads a correction such as "hapana, bado yupo Chalinze" (no, he is still in Chalinze). Returns null for any other
 * reply.
 */
export function applyPositionCorrection<Position extends { readonly place: string }>(
  position: Position,
  reply: string,
): Position | null {
  const place = collapseWhitespace(reply.replace(INSTEAD, '').replace(/[\s.,!]+$/, ''));
  return isTown(place) ? { ...position, place } : null;
}
