import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, isCalendarDay } from '@/assistant/reading/amounts-days/readReplyDate';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { OF_TOWN, toldTownIn } from '@/assistant/reading/names/toldTown';
import { turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { applyPositionStatus, type POSITION_STATUSES } from '@/ui/fleet/positionStatus';
import { isTown } from '../answers/logistics/places';
import { beginsWithVerb } from '../language/commandWords';
import { anywhere, oneOf, tidy } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import type { Meaning } from '../requests/meanings';
import { readRequest } from '../requests/readRequest';
import { deedsTold, tellsOther } from './roadDeeds';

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

const LINK = new RegExp(
  wrapped`
    ^[\s,:–—-]*(?:
      (?:
        position|bado|tayari|still|already|kuwa|ni|iwe|(?:i|mu?)?(?:wek|andik)(?:a|e|ea|ee)|kwenda|mpaka|hadi|at|to|
        is|has|now|sasa|→|->|
        (?:ame|ime|lime|wame|zime|yame|tume|nime|ka)(?:sha)?(?:fika|ingia|wasili|pita|vuka|lala|simama)|
        (?:yu|i|li|wa|zi|ya|tu|ni)[kp]o|(?:got|gotten) to|reached|arrived|just|passed|crossed|and|in|kwenye|hapa|
        huko
      )(?=[\s,]|$)[\s:,-]*
    )*
  `,
  'i',
);
const HAS_LINK = /^\s*(?:position\s+)?(?:kuwa|iwe|kwenda|at|to|→|->)(?=\s|$)/i;
/** "Leo asubuhi saa 4": positions have a day, and no clock. */
const CLOCK = new RegExp(
  `\\b(?:${oneOf(
    'asubuhi hii, mchana huu, jioni hii, usiku huu, alfajiri, asubuhi, mchana, jioni, usiku, morning, afternoon, evening, night, tonight, this morning, sasa hivi, muda huu, saa hii, saa hizi, saa hivi, sahivi, saivi, sahv, saizi, ' +
      'kwa sasa, right now, now, hivi, sasa',
  )}\\b|saa\\s+(?:\\d{1,2}(?:[:.]\\d\\d)?|moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\\b(?:\\s+(?:hii|na nusu|kamili)\\b)?|\\d{1,2}(?::\\d\\d)?\\s*[ap]m\\b|\\d{1,2}:\\d\\d\\b)`,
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

const OF_STATUS: ReadonlySet<Meaning> = new Set(['began', 'that', 'trips', 'cargo']);
const STATUSES: Readonly<Partial<Record<Meaning, (typeof POSITION_STATUSES)[number]>>> = {
  loading: 'Loading',
  offloading: 'Offloading',
  offloaded: 'Offloaded',
};

/** "Ndola, ameanza kushusha" is what the form for positions writes as "Ndola(offloading)". */
function withStatus(told: Pick<ToldPosition, 'place' | 'left'>): Pick<ToldPosition, 'place' | 'left'> {
  const { says, left, names } = readRequest(told.left);
  const [status, another] = [...says].flatMap((said) => STATUSES[said] ?? []);
  const isAll = left.length + names.length === 0 && [...says].every((said) => said in STATUSES || OF_STATUS.has(said));
  return status && !another && isAll ? { place: applyPositionStatus(told.place, status), left: '' } : told;
}

/** Of what an order speaks that only wants the position written down. */
const OF_RECORD = oneOf(
  'it, that, this, the, our, in, into, on, accordingly, hivyo, hiyo, hilo, hii, taarifa, ilipo, lilipo, alipo, mahali, position, positions, ' +
    'location, gari, lori, truck, kwenye, katika, ya, wa, la, yake, lake, system, record, records, mfumo, mfumoni, rekodi, safari, trip',
);
/** "…, please put it in the system", "…, kwa hiyo rekebisha mahali gari lilipo kwenye safari yake" */
const ORDERS_IT = new RegExp(
  `(?<=\\S)[\\s,.;]+(?:(?:na|and|so|basi|kwa hiyo|please|tafadhali|naomba|hebu)\\s+)*(?:put|post|record|update|enter|note|(?:u|i|ui|mu|umu)?(?:wek|andik|rekodi|ingiz|badilish|rekebish|sasish)[ae]?)(?:\\s+(?:${OF_RECORD}))+[\\s.!]*$`,
  'i',
);
/** "Weka location ya T 125 DEF iwe Ndola, imefika" */
const HAS_ARRIVED = /(?<=\S)[\s,]+(?:i|a|li)me(?:sha)?fika[\s.!]*$/i;
/** "…, dereva anasema atalala Morogoro", "kesho asubuhi anaendelea Arusha": where it isn't yet */
const YET_TO_COME = wrapped`
  (?<!\d{3}\s?[a-z]{3}[\s,.;]+(?:na\s+)?)(?:(?:dereva|driver)\s+)?(?:(?:ana|ame)sema\s+|says\s+)?(?:
    kesho(?:kutwa)?\s+(?:(?:asubuhi|mchana|jioni|usiku)\s+)?(?:a|i|li)(?:na|ta)\p{L}{3,}|
    (?:a|i|li)na\p{L}{3,}(?:\s\p{L}+)?\s+kesho(?!\p{L})|(?:a|i|li)ta(?!fadhali)\p{L}{3,}|(?:he|it)(?:['’]ll| will)\s
  )
`;
/** "… foleni ni ndefu, labda avuke kesho": how it is there, and what may follow. */
const HOW_IT_IS_THERE = new RegExp(
  wrapped`
    (?<=\S)[\s,.;]+(?:(?:na|maana|lakini|ila|but|and|because)\s+)?(?:(?:kuna|there['’]?s|there is)\s+)?
    (?:(?:a|the)\s+)?(?:
      (?:long\s+)?queue|foleni|msongamano|
      (?:labda|huenda|pengine|maybe|perhaps)\s+(?:(?:a|i|li|wa|zi|ya)\p{L}{2,}e|(?:he|it|they)(?:['’]ll)?)(?!\p{L})|
      (?:a|i|li)(?:na|ta)lala\s+(?:hapo|huko|pale)|${YET_TO_COME}
    )[^?\d]*$
  `,
  'iu',
);
/** "… uandike kwenye mfumo ili mteja akiuliza tuwe na jibu" */
const WHY = /[\s,]+(?:ili|maana|kwa sababu|so that|because)\s[^?]*$/i;
/** "… yupo Likasi, anaelekea Lubumbashi" */
const GOES_ON_TO =
  /(?<=\S)[\s,.;]+(?:na\s+|and\s+)?(?:(?:a|i|li)na(?:elekea|enda|kwenda)|(?:he|it)(?:['’]s| is) (?:going|heading) to|(?:heading|going) to)(?:\s+\p{L}+){1,3}\W*$/giu;
/** "Amefika Dodoma salama" */
const SAFELY = /(?<=\S)\s+(?:salama(?:\s+salimini)?|safely|safe and sound)(?=[\s,.;]|$)/gi;
/** "Imeshafika Makambako tayari", "T 125 DEF na T 126 DEF zote ziko Morogoro" */
const ALREADY =
  /(?<=\S)[\s,]+(?:tayari|already)(?=[\s.!,]*$)|(?<=\b\d{3}\s?[a-z]{3})[\s,]+(?:(?:zote|yote|wote)(?:\s+(?:mbili|mawili|wawili|tatu))?|both|all)(?=\s+(?:(?:zi|ya|wa)\p{L}+|are|have)\s)/giu;
/** "2. T 125 DEF Singida", in a list */
const NUMBERED = /(?<=^|[\s:])\d{1,2}[.)]\s+(?=T\s?\d{3})/g;
/** "T 125 DEF kavuka Kasumbalesa jana jioni, sasa yupo Likasi": where it was before is over. */
const WAS_BEFORE =
  /(?<=\b\d{3}\s?[a-z]{3}\b)(?:(?!\d{3}\s?[a-z]{3}\b)[^?])*[,.;]\s*(?:na\s+|and\s+)?(?:sasa(?: hivi)?|saa hizi|saivi|now)(?=\s+(?:(?:yu|i|li)[kp]o|(?:he|it)(?:['’]s| is))\s+(?!njiani|safarini|barabarani|sawa|salama|on\b))/gi;
const withoutRemarks = (words: string) =>
  [ALREADY, WAS_BEFORE, GOES_ON_TO, WHY, ORDERS_IT, HAS_ARRIVED, HOW_IT_IS_THERE, SAFELY, NUMBERED].reduce(
    (rest, remark) => rest.replace(remark, ''),
    words,
  );

const deedsIn = (typed: string) => deedsTold(typed) ?? deedsTold(withoutRemarks(typed));

/** Each truck of a text with its place. Trucks that are named together stand at the place of the last. */
export function positionsIn(typed: string): readonly ToldPosition[] {
  const words = withoutRemarks(typed).replace(/\blast night\b/gi, 'yesterday');
  const plates = platePlacesIn(words);
  // "Positions za jana: …" says when for all of them.
  const heading = words.slice(0, plates[0]?.from ?? 0);
  const [dayOfAll] = dayPlacesIn(heading);
  const told = plates.map(({ plate, to }, at) => ({
    plate,
    said: words.slice(to, plates[at + 1]?.from).replace(at < plates.length - 1 ? JOINS_AT_END : /$^/, ''),
  }));
  return told.map(({ plate }, at) => {
    const typedOfIt = (told.slice(at).find((each) => each.said.trim() !== '')?.said ?? '')
      .replace(CLOCK, ' ')
      .trimEnd()
      .replace(SAYS, '');
    const [said, others] = [withoutDeeds(typedOfIt), othersTold(typedOfIt)];
    // "T 125 DEF amevuka Rusumo, na T 126 DEF yupo Kabanga": each does something else.
    const done = deedsIn(told.length > 1 ? `${plate} ${said}` : typed);
    const [own] = dayPlacesIn(said);
    const day = own ?? dayOfAll;
    const rest = withoutDay(said);
    const behind = withStatus(
      placeIn(
        tidy(rest.replace(CLOCK, ' '))
          .replace(LINK, '')
          .replace(/[\s.,!]+$/, ''),
      ),
    );
    // "Kapita Mbeya, yuko Makambako": of several towns, the first may be behind it.
    const isWhole =
      done && (done.isDoing || behind.left.split(/[\s,.]+/).some(isTown) || !beginsWithTown(behind.place));
    const { place, left } = isWhole ? { ...done, left: '' } : { ...behind, left: behind.left || others };
    const typedDay = day ? (own ? said : heading).slice(day.from, day.to) : '';
    const isReal = !day || (isCalendarDay(day.day) && day.day <= businessDay());
    return {
      plate,
      place,
      day: day?.day ?? businessDay(),
      typedDay,
      left: isReal ? left : left || typedDay,
      isLinked: HAS_LINK.test(said),
    };
  });
}

const ARRIVES = new RegExp(
  wrapped`
    ^[\s,]*(?:(?:bado|tayari|sasa|still|already|now|nd[iy]*[oe]|which|that)\s+)?(?:
      position\s+(?:ni|is)|(?:ame|ime|lime|wame|zime|yame|tume|nime|ka)(?:sha)?(?:fika|ingia|wasili)|
      (?:yu|i|li|wa|zi|ya|tu|ni)[kp]o(?!\s+na\b)|is (?:at|in)|are (?:at|in)|
      (?:ha(?:s|ve) )?(?:(?:just|now|already) )?(?:reached|arrived|got(?:ten)? to)
    )\b
  `,
  'i',
);
/** "Nimeongea na dereva wa T 938 DBQ, amesema yuko Chalinze" */
const TRUCK_FIRST = new RegExp(
  wrapped`
    ^\s*(?:(?:sorry|samahani|nimekosea|hapana|no|kumbe|(?:i )?meant?)\W+)*(?:(?:na|and|ni|it['’]?s)\s+)?(?:(?:andika|rekodi|note|mark|log)\s+(?:kwamba\s+|kuwa\s+|that\s+)?)?
    (?:(?:nime\w+\s+na|nimempigia|i (?:spoke|talked) (?:to|with)(?: the)?)\s+(?=dereva|driver))?
    (?:(?:the\s+)?(?:dereva|driver)\s+(?:wa|of)\s+)?(?:(?:lori|malori|truck|trucks|gari|magari)\s+)?$
  `,
  'i',
);
/** "Kassim Nyerenda na ile T 160 DXJ kafika Mbeya" */
const ITS_DRIVER = /^\s*(?:\p{Lu}\p{L}+\s+){1,3}(?:na|wa)\s+(?:(?:ile|hiyo)\s+)?/u;
/** "Nimeongea na Esther kwa simu, anasema T 726 DLK imeshafika Mbeya", "… anaomba uweke kwenye mfumo kwamba …" */
const IS_SAID = new RegExp(
  wrapped`
    (?:^|[\s,])(?:
      (?:u|ni)?(?:wek|andik|rekodi|ingiz)[ae]?(?:\s+(?:kwenye|katika)\s+(?:mfumo|system|rekodi))?
      (?=\s+(?:kwamba|kuwa|that)\s)|(?:ame|ka|ana)(?:sema|niambia|tuambia|ripoti)|says?|said|taarifa|habari
    )(?:\s+(?:kwamba|kuwa|that))?\s+$
  `,
  'i',
);
const SAYS = new RegExp(
  wrapped`
    ^(?:
      [\s,]*(?:
        (?:ame|ka|ana)(?:sema|niambia|tuambia|ripoti|(?:ni|tu)?pig(?:i)?a(?: simu)?)|
        (?:he |she )?(?:says?|said|called|phoned)
      )(?:\s+(?:kwamba|that))?(?=[\s,])
    )+
  `,
  'i',
);

/** "Imepita Mikumi", "has crossed and is now in Karonga": with a town, it tells where somebody has got to. */
const PASSES =
  /^[\s,]*(?:(?:ame|ime|lime|wame|zime|yame|ka)(?:sha)?(?:pita|vuka)|ha(?:s|ve) (?:just )?(?:passed|crossed)|(?:just )?(?:passed|crossed))\b/i;

/** "Weka T 125 DEF Nakonde", "positions za leo: T 125 DEF Morogoro, …", "magari yalipo: …": it leads on to where they are. */
const LEADS_ON = new RegExp(
  wrapped`
    ^\W*(?:
      (?:
        basi|haya|hebu|naomba|tafadhali|please|ya|za|zote|of|for|the|hii|hizi|lori|malori|gari|magari|trucks?|
        (?:mu?)?(?:wek|sogez|andik|rekodi|sasish)(?:a|e|ea|ee)?|post|update|positions?|locations?|mahali|
        (?:zi|ya|i|li|wa)(?:li)?[kp]o
      )\b\W*
    )*$
  `,
  'i',
);
const PUTS = /\b(?:mu?)?(?:wek|sogez|andik|rekodi|sasish|post|update)/i;
const IS_ABOUT_PLACES = /\b(?:positions?|locations?|mahali|(?:zi|ya|i|li|wa)lipo)\b/i;
const POSITION_OF = /^\s*position\s+(?:(?:ya|of)\s+)?(?:(?:lori|gari|truck)\s+)?$/i;
/** "Ameanza safari, yuko Rusumo": what it did before it got there. */
const DID_BEFORE =
  /^\s*(?:ame|ime|lime|ana|ina|lina)[a-z]{3,}\s(?:[^\s?]+\s+){0,5}?(?=(?:yu|i|li)[kp]o\s+[^\s?]+(?:\s+[^\s?]+)?\s*$)/i;

/** "Ametoka Mbeya salama na yupo Makambako anakunywa chai": where it is now, with what is told of it there. */
function withoutDeeds(said: string): string {
  const told = beginsWithTown(said) ? null : toldTownIn(said);
  return told ? said.slice(told.town) : said.replace(DID_BEFORE, '');
}

/** "Breki za trela zinashika, dereva amesema amesimama Iringa": what is told before the place is named back, too. */
function othersTold(said: string): string {
  const told = beginsWithTown(said) ? null : toldTownIn(said);
  const clauses = said.slice(0, told?.from ?? 0).split(NEXT_CLAUSE);
  const isOfPlaces = (clause: string) => clause.split(/\s+/).some(isTown);
  return clauses.map((clause) => clause.trim()).find((clause) => tellsOther(clause) && !isOfPlaces(clause)) ?? '';
}

/** Only a place, and perhaps what leads to it: "Nakonde", "mpaka Nakonde". */
function isOnlyTown(said: string): boolean {
  const words = tidy(said.replace(LINK, '').replace(/[\s.,!]+$/, '')).split(' ');
  const town = words.findLastIndex((_, at) => isTown(words.slice(0, at + 1).join(' ')));
  return town >= 0 && words.slice(town + 1).every((word) => OF_TOWN.test(word));
}

/** "Ipo Morogoro leo" */
function withoutDay(said: string): string {
  const [day] = dayPlacesIn(said);
  return day ? `${said.slice(0, day.from)} ${said.slice(day.to)}` : said;
}

/** "Nakonde, inaingia Dar jioni": what else is said is named back. */
function standsInTown(said: string): boolean {
  const [place = '', ...remarks] = withoutDay(said).replace(JOINS_AT_END, '').split(NEXT_CLAUSE);
  return isOnlyTown(place) && remarks.every((remark) => !/\d/.test(remark));
}

function beginsWithTown(said: string): boolean {
  const [first = '', second = ''] = tidy(said.replace(LINK, '')).split(/[\s,.!]+/);
  return isTown(first) || isTown(`${first} ${second}`);
}

const ENDS_HEADING = /:[\s•*–—-]*$/;
const PARTS_FROM_PLACE = /^\s*(?:[:=>→–—-]|(?:ame|ime|lime|yu|i|li)\p{L}+\s)/u;

/** "Tracking ya asubuhi T 125 DEF - Singida T 126 DEF - yupo Mikumi": below any heading, each truck with its town. */
function isListOfPlaces(heading: string, told: readonly string[]): boolean {
  const isHeading =
    ENDS_HEADING.test(heading) || (told.every((said) => PARTS_FROM_PLACE.test(said)) && !beginsWithVerb(heading));
  const isOnlyOfPlaces = told.length > 1 && told.every(beginsWithTown) && !hasQuestionWord(heading);
  return isHeading && isOnlyOfPlaces && [heading, ...told].every((said) => readNamedAmounts(said).length === 0);
}

const HAS_POSITION = /^\s*position\s+/i;

/** "T 125 DEF now at Nakonde" */
const IS_NOW = /^[\s,:-]*(?:(?:now|sasa|sasa hivi)\s+(?:at|in|hapa)?|at)\s+/i;

/** "Update: T 125 DEF Dar, …" */
const HEADING = /^[^:?\d]+:\s*(?=(?:T\s?)?\d{3}\s?[a-z]{3}(?![a-z]))/i;

const ADDS = /^\W*(?:(?:na|and|pia|also)\s+)?(?:(?:lori|gari|truck)\s+)?$/i;

/** "T 125 DEF amefika Nakonde" tells of a truck, and orders nothing. Behind a position, so does "na T 126 DEF Ngara". */
export function tellsPosition(typed: string, lastDone = ''): boolean {
  if (deedsIn(typed)) return true;
  const [heading = ''] = HEADING.exec(typed) ?? [];
  if (heading && !tellsOther(heading) && tellsPosition(typed.slice(heading.length))) return true;
  const words = withoutRemarks(typed);
  const plates = platePlacesIn(words);
  const before = words.slice(0, plates[0]?.from ?? 0);
  if (lastDone === 'post_position' && ADDS.test(before) && plates.length === 1)
    return isOnlyTown(words.slice(plates[0]?.to));
  if (POSITION_OF.test(before)) {
    return plates.some(({ to }) => /^\s*(?:ni|is|kuwa)\b/i.test(words.slice(to)) || isOnlyTown(words.slice(to)));
  }
  const isTold = plates.map(({ to }, at) =>
    words
      .slice(to, plates[at + 1]?.from)
      .replace(CLOCK, ' ')
      .trimEnd(),
  );
  if (LEADS_ON.test(tidy(withoutDay(before).replace(CLOCK, ' ')))) {
    if (IS_ABOUT_PLACES.test(before) && isTold.some(beginsWithTown)) return true;
    if ((PUTS.test(before) || plates.length > 1) && isTold.every(standsInTown)) return true;
  }
  if (isListOfPlaces(before, isTold)) return true;
  const isFirst = TRUCK_FIRST.test(before.replace(ITS_DRIVER, '')) || IS_SAID.test(before);
  const told = ({ to }: (typeof plates)[number]) => words.slice(to).replace(CLOCK, ' ').trimEnd();
  // Beside an amount, it may be a cost.
  if (isFirst && plates.length > 0 && isTold.every((said) => toldTownIn(said) && readNamedAmounts(said).length === 0))
    return true;
  const isThere = (plate: (typeof plates)[number]) =>
    ARRIVES.test(told(plate).replace(SAYS, '').replace(DID_BEFORE, '')) ||
    ([IS_NOW, HAS_POSITION].some((form) => form.test(words.slice(plate.to))) && isOnlyTown(told(plate))) ||
    (PASSES.test(words.slice(plate.to)) && beginsWithTown(told(plate)));
  return isFirst && plates.some(isThere);
}
