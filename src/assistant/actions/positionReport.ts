import { businessDay } from '@/core/time/businessTime';

import { isTown } from '../answers/logistics/places';
import { anywhere, oneOf, tidy } from '../language/phrases';
import { isPolite } from '../reading/readAnswer';
import { dayPlacesIn, isCalendarDay } from '../reading/readReplyDate';
import { platePlacesIn } from '../reading/readReplyPlate';
import { turnsRound } from '../reading/wordAccount';

/** Where somebody says that a truck is. */
export interface ToldPosition {
  readonly plate: string;
  readonly place: string;
  readonly day: string;
  /** The day as it was typed; empty where none was. */
  readonly typedDay: string;
  /** What is neither the place nor its day: with it, nothing is posted. */
  readonly left: string;
  /** Between truck and place stands a word that parts them. */
  readonly isLinked: boolean;
}

const LINK =
  /^[\s,:–—-]*(?:(?:position|bado|tayari|still|already|kuwa|ni|iwe|kwenda|mpaka|hadi|at|to|is|has|now|sasa|→|->|(?:ame|ime|lime|wame|zime|yame|tume|nime|ka)(?:fika|ingia|wasili)|(?:yu|i|li|wa|zi|ya|tu|ni)[kp]o|reached|arrived|in|kwenye|hapa|huko)(?=\s|$)[\s:,-]*)+/i;
const HAS_LINK = /^\s*(?:position\s+)?(?:kuwa|iwe|kwenda|at|to|→|->)(?=\s|$)/i;
/** "Leo asubuhi saa 4": positions have a day, and no clock. */
const CLOCK = new RegExp(
  `\\b(?:${oneOf(
    'alfajiri, asubuhi, mchana, jioni, usiku, morning, afternoon, evening, night, tonight, this morning, sasa hivi, muda huu, saa hii, saa hizi, saa hivi, sahivi, saivi, ' +
      'kwa sasa, right now, now, hivi, sasa',
  )}\\b|saa\\s+\\d{1,2}(?:[:.]\\d\\d)?\\b|\\d{1,2}(?::\\d\\d)?\\s*[ap]m\\b|\\d{1,2}:\\d\\d\\b)`,
  'gi',
);
/** Words that only lead on, to the day or to the next truck. */
const JOINS_AT_END = new RegExp(
  `(?:[\\s,;.&+–—-]+(?:${oneOf(
    'na, and, kisha, halafu, pia, then, also, lori, gari, truck, ya, la, hiyo, as, of, since, on, from, by, tangu, toka, kuanzia, mnamo, tarehe',
  )})\\b)*[\\s,;.!&+–—-]*$`,
  'i',
);
/** A clause of its own: "anashusha mzigo", "hajalala". */
const VERB = /^(?:ha)?(?:ni|tu|a|wa|i|li|ya|zi)(?:na|me|li|ta|ja|ka)[a-z]{2,}a$/i;
/** What else may be told of a truck. */
const OTHER_SUBJECT = anywhere('dereva, driver, mzigo, mizigo, cargo, mteja, customer, lakini, ila, but, because');
const MOST_WORDS = 4;

/** What belongs to a town: "Tunduma border", "Mbeya mjini", "Dar port". */
const OF_TOWN = anywhere(
  'border, boda, mpaka, mpakani, mjini, town, city, port, bandari, bandarini, yard, yadi, parking, mizani, ' +
    'weighbridge, checkpoint, station, stendi, depot, tanzania, zambia, congo, drc, malawi, rwanda, burundi, uganda, kenya',
);
const NEXT_CLAUSE = /[,;.]\s+|\s[–—-]\s/;

/** "Kabanga, hakuna kilichobadilika": a town with what belongs to it, and then something else. */
function townIn(said: string): Pick<ToldPosition, 'place' | 'left'> | null {
  const words = said.replace(JOINS_AT_END, '').split(/(?<=\s)(?=\S)/);
  const bare = (part: readonly string[]) => tidy(part.join('')).replace(/^[\s,;.–—-]+|[\s,;.–—-]+$/g, '');
  const town = words.findLastIndex((_, at) => isTown(bare(words.slice(0, at + 1)))) + 1;
  const more = words.slice(town).findIndex((word) => !isTown(bare([word])) && !OF_TOWN.test(bare([word])));
  const [clause = ''] = said.split(NEXT_CLAUSE);
  // Of a place that nobody here knows, only the next clause is something else.
  const end = town > 0 ? (more < 0 ? words.length : town + more) : clause.split(/\s+/).length;
  const left = bare(words.slice(end));
  const isName = /^\p{Lu}\S*(?:\s\p{Lu}\S*)*$/u.test(left);
  return left && !isName && !isPolite(left) ? { place: bare(words.slice(0, end)), left } : null;
}

/** The place ends before whatever else is said. */
function placeIn(said: string): Pick<ToldPosition, 'place' | 'left'> {
  const inTown = townIn(said);
  if (inTown) return inTown;
  const words = said.split(/(?<=\s)(?=\S)/);
  const isOther = (word: string, at: number) => at > 0 && (VERB.test(word.trim()) || OTHER_SUBJECT.test(word));
  const end = words.findIndex((word, at) => isOther(word, at) || (at > 0 && isPolite(words.slice(at).join(''))));
  const place = tidy((end < 0 ? words : words.slice(0, end)).join('')).replace(JOINS_AT_END, '');
  const rest = end < 0 ? '' : tidy(words.slice(end).join(''));
  const left = rest && !isPolite(rest) ? rest : '';
  return place.split(' ').length > MOST_WORDS || turnsRound(place) ? { place, left: left || place } : { place, left };
}

/** Each truck of a text with its place. Trucks that are named together stand at the place of the last. */
export function positionsIn(words: string): readonly ToldPosition[] {
  const plates = platePlacesIn(words);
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
    const [day] = dayPlacesIn(said);
    const rest = day ? `${said.slice(0, day.from)} ${said.slice(day.to)}` : said;
    const { place, left } = placeIn(
      tidy(rest.replace(CLOCK, ' '))
        .replace(LINK, '')
        .replace(/[\s.,!]+$/, ''),
    );
    const isReal = !day || (isCalendarDay(day.day) && day.day <= businessDay());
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
/** "Nimeongea na dereva wa T 938 DBQ, amesema yuko Chalinze" */
const TRUCK_FIRST =
  /^\s*(?:(?:na|and)\s+)?(?:(?:nime\w+\s+na|nimempigia|i (?:spoke|talked) (?:to|with)(?: the)?)\s+(?=dereva|driver))?(?:(?:dereva|driver)\s+(?:wa|of)\s+)?(?:(?:lori|malori|truck|trucks|gari|magari)\s+)?$/i;
const SAYS =
  /^[\s,]*(?:(?:ame|ka|ana)(?:sema|niambia|tuambia|ripoti)|(?:he |she )?(?:says?|said))(?:\s+(?:kwamba|that))?(?=\s)/i;

/** "Weka T 125 DEF Nakonde", "sogeza T 125 DEF mpaka Nakonde" */
const PUTS =
  /^\s*(?:(?:basi|haya|hebu|naomba|tafadhali)\s+)?(?:mu?)?(?:wek|sogez)(?:a|e|ee)\s+(?:(?:lori|gari|truck)\s+)?$/i;
/** "Position za leo: T 125 DEF Morogoro, T 126 DEF Ngara" */
const POSITIONS = /^\s*positions?\s+(?:(?:za|ya|of|for)\s+(?:leo|today|sasa)|today)[\s:,-]*$/i;
const POSITION_OF = /^\s*position\s+(?:(?:ya|of)\s+)?(?:(?:lori|gari|truck)\s+)?$/i;
/** "Ameanza safari, yuko Rusumo": what it did before it got there. */
const DID_BEFORE =
  /^\s*(?:ame|ime|lime|ana|ina|lina)[a-z]{3,}\s(?:[^\s?]+\s+){0,5}?(?=(?:yu|i|li)[kp]o\s+[^\s?]+(?:\s+[^\s?]+)?\s*$)/i;

/** Only a place, and perhaps what leads to it: "Nakonde", "mpaka Nakonde". */
function isOnlyTown(said: string): boolean {
  return isTown(tidy(said.replace(LINK, '').replace(/[\s.,!]+$/, '')));
}

/** "T 125 DEF amefika Nakonde" tells of a truck, and orders nothing. */
export function tellsPosition(words: string): boolean {
  const plates = platePlacesIn(words);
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

/** "Hapana, bado yupo Chalinze" puts right where the truck is; null for any other reply. */
export function correctedPosition<Position extends { readonly place: string }>(
  position: Position,
  reply: string,
): Position | null {
  const place = tidy(reply.replace(INSTEAD, '').replace(/[\s.,!]+$/, ''));
  return isTown(place) ? { ...position, place } : null;
}
