import { isSmallTalk } from '@/assistant/language/beside-requests/greetings';
import { beginsWithVerb } from '@/assistant/language/commandWords';
import { anywhere, tidy } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Meaning } from '@/assistant/requests/meanings';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';

export const HEARD = 'Sawa. Ukihitaji kingine, sema tu.';
const WRONG = 'Samahani. Sema tena unachotaka, kwa jina la mteja, lori au benki.';
/** To "Eleza tu unachotaka", which the app itself proposes. */
export const LISTENS = 'Nasikiliza. Andika unachotaka kwa maneno yako, kwa jina la mteja, lori au benki.';
/** "Nimeipata", "umekosea": what I or you have done. */
const DONE = /^(?:(?:ni|tu)(?:me|mesha|li)[a-z]{3,}|(?:u|m)me[a-z]{3,}|got|seen)$/;
const NOT_SO = /^(?:sio|siyo|si|not|wrong|ume(?:kosea|elewa).*)$/;
const SO = /^(?:sahihi|kweli|vizuri|safi|poa|hivyo|yenyewe|right|correct|good)$/;

/** "Hiyo nimeipata", "okay, I got that one" */
const HAS_IT = new RegExp(
  wrapped`
    ^\W*(?:(?:ok(?:ay)?|sawa|poa|haya)\W+)?(?:(?:hiyo|hizo|hilo|hayo|huyo|hao)\s+)?(?:
      (?:ni|tu)(?:me|li)(?:sha)?(?:i|zi|li|ya|m|wa)?(?:pat|on|elew|ju)(?:a|ona|ata)?|
      i(?:['’]ve| have)? (?:got|have|seen|know) (?:it|that|those|them|this)(?: one)?|got (?:it|that)
    )(?:\s+(?:tayari|already|asante|thanks|hiyo|hizo))*(?:\s+(?:kwa|from)\s+[a-z]+(?:\s+[a-z]+)?)?\W*$
  `,
  'i',
);
/** Whoever says so has what was wanted. */
const CONTENT = anywhere(
  'asante, ahsante, thanks, thank you, shukrani, nashukuru, kazi nzuri, good job, well done, hongera, nimeona, nimeelewa, ' +
    'nimekuelewa, got it, noted, sahihi, umejibu vizuri, umefanya vizuri, umenisaidia, endelea hivyo, endelea hivyo hivyo, ' +
    'safi sana, vizuri sana, uko vizuri, nimefurahi, no problem, all good, well answered',
);
/** "Nikumbushe", "lakini …" */
const WANTS = /^(?:ni[a-z]{3,}e|lakini|ila|but|sio|siyo|not)$/;
const SAYS_NO_MORE: readonly Meaning[] = ['that', 'other', 'most'];

const COURTESY =
  'asante|ahsante|shukrani|nashukuru|thanks|thank you|sana|basi|tu|boss|bosi|bwana|mkuu|kaka|dada|ndugu|nimeelewa|hakuna shida|hamna shida|haina shida|hazina shida';
const OF_COURSE = 'ok(?:ay)?|sawa|poa|haya|fine|safi|vizuri|cool|great|kumbe|duh|dah|aisee|wow|aha';
/** "Tuendelee na kazi", "tufanye kazi sasa", "back to work" */
const TO_WORK =
  "(?:tu|ni)(?:ka)?(?:endele|fany|anz|rud|chap)[a-z]*(?: (?:na|kwenye))? kazi(?:ni)?|(?:let['’]?s get )?back to work";
/** "Salio linatosha" and "hiyo inatosha?" ask. */
const ENOUGH = String.raw`(?:i|zi|pa)(?:na|me)tosha(?!\W*\?)|that(?:['’]s| is) (?:enough|all)|${TO_WORK}`;
const WITH_ENOUGH = `${OF_COURSE}|${COURTESY}|hiyo|hizo|hii|hizi|hapo|sasa|kwa leo|kwa sasa|for now|for today`;
const FAREWELL =
  '(?:usiku|jioni|mchana|siku|kazi|safari|weekend|wikendi|wikiendi|krismasi|sikukuu) (?:mwema|njema)|' +
  'heri ya (?:mwaka mpya|krismasi|sikukuu)|happy new year|merry christmas|' +
  '(?:mungu|god) [a-z]*(?:bariki|saidie|linde|bless)[a-z]*(?: you)?|(?:[um]?(?:ka)?lal[ae])(?:ni)? salama|sleep well|' +
  'kwa ?heri|bye|tutaonana|good night|baada?[ey]e|later|see you|' +
  '(?:have a )?(?:good|safe|nice|great) (?:trip|journey|evening|weekend|night)';
/** "Naondoka" by itself may be a driver's, whose truck leaves. */
const WITH_FAREWELL =
  'ok(?:ay)?|sawa|poa|haya|basi|naondoka|natoka|asante|thanks|sana|boss|bwana|kaka|dada|ndugu|wote|kesho|tomorrow|mapema|in advance|' +
  '(?:[iu]we|muwe|kuwa)(?: na)?|sasa|kwangu|kwako|kwenu|kwetu|to (?:me|you|us)(?: all)?|everyone|everybody|team|all';

/** A message of nothing but such words, with one that says what it is. */
const madeOf = (saying: string, beside: string) =>
  new RegExp(`^(?=.*\\b(?:${saying})\\b)\\W*(?:(?:${saying}|${beside})(?:\\W+|$))+$`, 'i');

const IS_FAREWELL = madeOf(FAREWELL, WITH_FAREWELL);
const GOODBYE = 'Asante, na kwako pia.';

/** "Toa column ya dereva" below a file */
const TAKES_COLUMN =
  /^\W*(?:(?:please|tafadhali|naomba|can you|sasa|pia)\s+)*(?:u?ni?)?(?:ondo\w*|to[ae]|remove|drop)\s(?:[^,.;]*\s)?(?:columns?|kolamu|safu)\b/i;
export const COLUMNS_STAY = 'Safu (columns) za faili siwezi kubadilisha: ziongeze au uziondoe ndani ya Excel yenyewe.';

/** What people say to an answer, with what is answered to it. */
const SAID_TO_IT: readonly (readonly [written: RegExp, reply: string])[] = [
  [new RegExp(`^\\W*(?:${OF_COURSE})(?:\\W+(?:${OF_COURSE}|${COURTESY}))*\\W*$`, 'i'), HEARD],
  // "Poa hiyo inatosha"
  [madeOf(ENOUGH, WITH_ENOUGH), HEARD],
  // "🙏🙏"
  [/^(?=.*\p{Extended_Pictographic})[^\p{L}\d?]+$/u, HEARD],
  // "Sawa boss", of which the yes was taken off
  [/^\W*(?:boss|bosi|mkuu|bwana|kaka|dada|ndugu)\W*$/i, HEARD],
  [/^\W*(?:endelea hivyo(?: hivyo)?|keep it up)\W*$/i, HEARD],
  // "Ameshukuru sana, amepokea"
  [/^\W*(?=.*(?:shukuru|furahi))(?:w?ame\p{L}{3,}(?:\s+(?:sana|tayari|pia|na))*[\s,.]*)+$/iu, HEARD],
  // "Sawa, tutalipa kesho", "nitaangalia mwenyewe"
  [
    /^\W*(?:(?:ok|sawa|poa|haya|basi|acha tu)\W+)?(?:ni|tu)ta[a-z]{2,}[aiou](?:\s+(?:kesho|leo|baadaye|mwenyewe|wenyewe|tena|basi|tu))*\W*$/i,
    HEARD,
  ],
  [
    /^\W*(?:(?:hapana|no|hebu)\W+)?(?:subiri|ngoja|wait|hold on)(?:\s+(?:kidogo|kwanza|tu|a bit))?\W*$/i,
    'Sawa, nasubiri.',
  ],
  // "Usitoe bado, nauliza tu", "don't change anything, just asking"
  [
    /^\W*(?:(?:hapana|no)\W+)?(?:usi\p{L}+|don['’]?t)\b(?=[^?]*\b(?:na(?:uliza|angalia)|ni hesabu|(?:just|only) (?:asking|checking)))[^?]*$/iu,
    'Sawa: sijafanya kitu, nimejibu swali tu.',
  ],
  [IS_FAREWELL, GOODBYE],
  // "Kwahiyo ipi niuze? Natania": whatever stands before it is no question.
  [/(?:^|[\s,.?!])(?:na(?:ku|wa)?tania|(?:ni )?utani|kidding|joking)(?:\s+(?:tu|bwana|boss))*\W*$/i, HEARD],
  [TAKES_COLUMN, COLUMNS_STAY],
];

const CLAUSES = /[,.;!]+\s*|\s+(?:na|and|but|lakini|kwa hiyo|so|maana|because)\s+/i;
/** What goes along with it, and says nothing by itself. */
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ok(?:ay)?|hapana|sawa|poa|haya|basi|safi|vizuri|great|perfect|good|cool|fine|all right|alright|boss|bosi|
      bwana|mkuu|kaka|dada|ndugu|sana|kabisa|tu|tayari|hivi|kwa (?:sasa|leo)|for (?:now|today)|now|today|leo|sasa|
      very much|exactly|just
    )(?!\p{L})
  `,
  'giu',
);
const NO_MORE = new RegExp(
  wrapped`
    ^(?:
      hakuna|hamna|sina|si(?:hitaji|taki)|no|nothing|there(?:['’]s| is) nothing|
      i (?:don['’]?t|do not) (?:need|have|want)
    )\s+(?:\p{L}+\s+){0,2}?(?:shida|[lk]ingine|swali|zaidi|more|else|other|questions?|anything)
    (?:\s+(?:\p{L}+\s*){1,4})?$
  `,
  'iu',
);
const WHOLE_CLAUSES: readonly RegExp[] = [
  NO_MORE,
  /^haina shida$/i,
  // "Nimekuelewa", "nimeiona hiyo"
  /^(?:hiyo\s+)?nime(?:sha)?(?:ku|i|li|ya|zi)?(?:elew|pat|on|som|ju)\p{L}*(?:\s+(?:hiyo|hizo|nilicho(?:taka|hitaji)))?$/iu,
  /^(?:(?:that|it)(?:['’]s| is| was)\s+)?(?:i\s+)?(?:understand|understood|got it|noted|clear)(?:\s+to me)?$/i,
  /^(?:that(?:['’]s| is| will be)\s+)?all$/i,
  /^(?:(?:hiyo|hii)\s+)?i(?:na|me)tosha$/i,
  /^(?:(?:that|it)(?:['’]s| is| was)\s+)?what i (?:needed|wanted|thought|expected|hoped|feared)(?:\s+to \p{L}+(?:\s+\p{L}+){0,3})?$/iu,
  // "Nimeshamwambia boss", "tutaongea baadaye"
  /^nime(?:sha)?mw?(?:ambia|jibu|julisha)(?:\s+\p{L}+)?$/iu,
  /^tuta(?:onge|wasilian|onan)a(?:\s+\p{L}+)?$/iu,
  // "Acha kwanza, nitampigia"
  /^(?:w?acha|ngoja|leave it|never mind|forget it)(?:\s+kwanza)?$/i,
  /^(?:ni?ta(?:mw?|wa)?(?:pigi|tafut|ambi|julish)a(?:\s+(?!ni\b)\p{L}+)?|i['’]?ll (?:call|tell) (?:him|her|them|the \p{L}+))(?:\s+mwenyewe|\s+myself)?$/iu,
  // "Juma naye anasema asante"
  /^(?:(?:\p{L}+\s+){1,5}(?:anasema|says)\s+)?(?:asante|ahsante|shukrani|na(?:ku)?shukuru|thanks|thank you|many thanks)(?:\s+(?:kwa|for)\s+[^?\d]+)?$/iu,
];

/** "Nimeelewa vizuri, sina swali lingine", "great, that's what I needed": each clause says that nothing more is wanted. */
function wantsNothingMore(words: string): boolean {
  if (/[?\d]/.test(words)) return false;
  const clauses = words.split(CLAUSES).map((clause) => tidy(clause.replace(BESIDE, ' ')));
  const told = clauses.filter((clause) => clause !== '');
  return told.length > 0 && told.every((clause) => WHOLE_CLAUSES.some((form) => form.test(clause)));
}

/** "Poa", "haya asante", "usiku mwema" below an answer: whoever says so wants nothing more. */
export function replyToRemark(words: string): string | undefined {
  const reply = SAID_TO_IT.find(([written]) => written.test(words))?.[1];
  // A plain "asante" is small talk, which has its own answer.
  return reply ?? (wantsNothingMore(words) && !isSmallTalk(words) ? HEARD : undefined);
}

const HAS_ALREADY = new RegExp(
  wrapped`
    (?<!\p{L})(?:ni|tu)(?:me(?:sha)?|sha)(?:i|zi|li|ya|ki|vi)(?:pat|on|som|poke)\p{L}*(?!\p{L})|
    \bi(?:['’]ve| have)? (?:already )?(?:got|received|seen) (?:it|that|the)\b
  `,
  'iu',
);

/** "…, asante sana", "ripoti ya jana nimeiona": whoever has only got money may want it booked. */
const ENDS_CONTENT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:asante|ahsante|shukrani|thanks|thank you|safi|nzuri|vizuri|iko sawa|good|great)(?:\s+(?:sana|boss|very much))?|
      (?:ni|tu)(?:me(?:sha)?|sha)(?:i|zi|li|ya|ki|vi)(?:on|som)\p{L}*
    )\W*$
  `,
  'iu',
);

/** "Nimeshaiprint, asante", "I've already downloaded it" */
const DONE_ALREADY = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:ni|tu)(?:me)?sha(?:i|zi|li|ya|ki|vi)?|(?:i|we)(?:['’]ve| have) (?:already )?(?=\p{L}+ed\s))
    (?<deed>\p{L}{3,})(?:\s+(?:it|that|them|hiyo|hizo|tayari|already))*
    (?:[\s,.]+(?:asante|ahsante|shukrani?|thanks|thank you)(?:\s+(?:sana|boss|very much))?)?\W*$
  `,
  'iu',
);

/** "Hiyo nimeshaidownload": whoever has done it himself orders no file. */
function hasMadeFile(words: string): boolean {
  const { deed = '' } = DONE_ALREADY.exec(words)?.groups ?? {};
  return readRequest(deed).says.has('file');
}

/** "Hiyo statement ya Ziwa nimeshaipata, asante sana": whatever it names, nothing more is wanted. */
export const hasAlready = (words: string): boolean =>
  ((HAS_ALREADY.test(words) && ENDS_CONTENT.test(words)) || hasMadeFile(words)) &&
  !hasQuestionWord(words) &&
  !words.split(/[,.;!]\s*/).some(beginsWithVerb);

const REMARK_FIRST = /^([^,.;!?]+)[,.;!]\s+(\S.*)$/s;
/** "Sawa hao tumemaliza", "that's clear", "za jana nimeziona" */
const DONE_WITH_IT = new RegExp(
  wrapped`
    ^\W*(?:(?:ok(?:ay)?|sawa|poa|haya|asante|thanks)\W+)?(?:(?:hiyo|hizo|hilo|hayo|huyo|hao|[ywzl]a\s+\p{L}+)\s+)*(?:
      (?:ni|tu)me(?:sha)?(?:zi|i|wa|m|ya)?(?:maliz|on|elew)\p{L}*(?:\s+na(?:o|ye|zo|yo))?|
      naona\s+(?:(?:ni|hizi|hizo)\s+)*(?:nyingi|kubwa|ndogo|chache)(?:\s+(?:mno|sana))?|
      (?:that['’]?s|it['’]?s|all)\s+(?:clear|fine|good|understood|too (?:many|much))
    )\W*$
  `,
  'iu',
);
const THANKS = /^\W*(?:asante|ahsante|thanks|thank you)(?:\s+(?:sana|boss|very much))?\W*$/i;

/** "Hiyo nimeipata, na T 919 DBP": what follows a remark is asked. */
export function behindRemark(words: string): string | null {
  const [, remark = '', asked = ''] = REMARK_FIRST.exec(words.trim()) ?? [];
  if (THANKS.test(remark)) return behindRemark(asked);
  return HAS_IT.test(remark) || DONE_WITH_IT.test(remark) ? (behindRemark(asked) ?? asked) : null;
}

/** "Imekaa", "tuko": what begins so tells something; "usijali" orders nothing, either. */
const TELLS_OR_CALMS =
  /^(?:(?:i|zi|ya|li|ki|vi|u|m|a|wa|ni|tu|pa|ku)(?:me|na|li|ta|ko)\p{L}+|[mu]?si\p{L}{3,}|iko|ziko|yako|uko|tuko|niko)$/u;

/**
 * "Asante, imekaa vizuri", "hiyo nimeipata tayari, usijali": thanks, or that somebody has it already, with whatever he says
 * beside it. A word that nobody knows may order something where it stands first.
 */
export function onlyThanks({ words, says, names, plates, numbers, periods, left }: ReadRequest): boolean {
  const isThanks = CONTENT.test(words) || behindRemark(words) !== null;
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0 || /\d/.test(words);
  const clauses = words.toLowerCase().split(/[,.;!]\s*/);
  const mayOrder = clauses.some((clause) => {
    const [first = ''] = /\p{L}+/u.exec(clause) ?? [];
    return beginsWithVerb(clause) || (left.includes(first) && !TELLS_OR_CALMS.test(first));
  });
  const asksOrWants = words.includes('?') || hasQuestionWord(words) || left.some((word) => WANTS.test(word));
  return (
    isThanks && !isOfRecords && !mayOrder && !asksOrWants && [...says].every((said) => SAYS_NO_MORE.includes(said))
  );
}

/** "T 928 DVC amemaliza kushusha": how a trip goes on. */
const TRIP_GOES_ON = new RegExp(
  wrapped`
    (?<!\p{L})(?:a|i|li|wa|zi|ya|tu|ni|ka)(?:me|mesha|sha)(?:maliza ku)?(?:paki|shush|vuk|ondok|wasili|haribik)
    \p{L}*|\bhas (?:just )?(?:offloaded|loaded|crossed|cleared|left|arrived|broken)\b
  `,
  'iu',
);
const BEGINS_WITH_DEED = /^\W*(?:gari |lori |dereva )?(?:a|i|li|wa|tu|ni|ka)(?:me|mesha|sha)/i;
export const NOT_WRITTEN =
  'Kama unatoa taarifa, bado sijaiandika. Andika lori na mahali lilipo, mfano "T 103 DQC iko Tunduma".';
/** "Nimefika Tunduma": a driver's own. */
const I_AM_THERE = /^\W*(?:\p{L}+\W+){0,3}?(?:ni|tu)(?:me|mesha)(?:fik|ingi|vuk|pit|ondok|paki|shush)\p{L}*/iu;
const TOLD_HERE = 'Sawa. Hapa sijaandika hatua ya safari yako: tumia ukurasa wa Trips, au ijulishe ofisi.';
const OF_ROAD: readonly Meaning[] = ['arrived', 'crossed', 'loaded', 'offloaded', 'wentOut', 'atBorder', 'trips'];

function isOnlyOfRoad({ says, names, plates, numbers }: ReadRequest): boolean {
  const isOfPlaces = names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  return isOfPlaces && plates.length + numbers.length === 0 && [...says].every((said) => OF_ROAD.includes(said));
}

const WHICH_TRUCK = 'Ni lori gani? Andika namba yake na mahali lilipo, mfano "T 103 DQC iko Tunduma".';

/** Whoever reports it asks nothing, but may also want to know whether it is so. */
export function tellsOfTrip({ words }: ReadRequest): boolean {
  return TRIP_GOES_ON.test(words) && !words.includes('?') && !hasQuestionWord(words);
}

/** "Kumbe ndo hivyo, nilidhani wameshalipa", "duh, hawa watu" */
const SIGHS = /^\W*(?:kumbe|duh|dah|loh|aisee|mungu wangu|oh my)\b/i;

/** "Leo kazi ni nyingi kweli": no trips are meant. */
const IS_BUSY =
  /(?<!\p{L})(?:kazi\s+(?:(?:ni|zipo|zilikuwa|imekuwa|zimekuwa)\s+)?nyingi|nimechoka|siku (?:\p{L}+ )?(?:ni )?ndefu|long day|so busy|busy day|bize)(?!\p{L})/iu;

/** "Nimelipa tayari", "haya nimeshaandika asante" */
const I_HAVE = new RegExp(
  `^\\W*(?:(?:${OF_COURSE}|${COURTESY})\\W+)*ni(?:me|mesha|sha)[a-z]{3,}(?:\\W+(?:tayari|leo|jana|pia|sasa|hivi|${COURTESY}))*\\W*$`,
  'i',
);

/** "Kwa taarifa yako Jengo huwa wanalipa tarehe 15" */
const FOR_YOU_TO_KNOW = /^\W*(?:kwa taarifa (?:yako|yenu)|fyi|for your information|just so you know)\b/i;
const NOT_KEPT = 'Sawa. Hapa sihifadhi taarifa kama hii: iandike kwenye rekodi yake, ili wengine waione.';

/** Somebody tells how it is, and wants nothing: never another mail, and no place of a truck. */
export function remarkIn(read: ReadRequest): string | null {
  const { words, says, names, plates, numbers, periods, left } = read;
  if (IS_FAREWELL.test(words)) return GOODBYE;
  const isOfRecords = names.length + plates.length + numbers.length > 0 || left.some((word) => /\d/.test(word));
  const asks = words.includes('?') || hasQuestionWord(words);
  if (FOR_YOU_TO_KNOW.test(words) && !asks && !tellsOfTrip(read)) return NOT_KEPT;
  if (I_AM_THERE.test(words) && !asks && isOnlyOfRoad(read)) return TOLD_HERE;
  if (tellsOfTrip(read) && !isOfRecords && left.length === 0 && BEGINS_WITH_DEED.test(words)) return WHICH_TRUCK;
  const isContent = CONTENT.test(words) && [...says].every((said) => SAYS_NO_MORE.includes(said));
  const wantsMore = words.split(/[,.;!]\s*/).some(beginsWithVerb) || left.some((word) => WANTS.test(word));
  if (isContent && !isOfRecords && !hasQuestionWord(words) && !wantsMore) return HEARD;
  const isPlain = !asks && !wantsMore && plates.length + numbers.length === 0 && !/\d/.test(words);
  const speaksOnlyOf = (told: readonly Meaning[]) => [...says].every((said) => told.includes(said));
  const isTalk =
    HAS_IT.test(words) ||
    (IS_BUSY.test(words) && names.length === 0 && speaksOnlyOf(['that', 'most', 'trips', 'howLong', 'longest'])) ||
    (SIGHS.test(words) && names.length === 0 && speaksOnlyOf(['that', 'most', 'received']));
  if (isPlain && isTalk) return HEARD;
  if (I_HAVE.test(words.trim()) && !isOfRecords && !words.includes('?')) return HEARD;
  const isAbout =
    names.length + plates.length + numbers.length + periods.length === 0 &&
    read.currency === undefined &&
    [...says].every((said) => said === 'that');
  if (!isAbout || words.includes('?')) return null;
  const said = textWords(words).map(({ word }) => word);
  const isTold = left.every((word) => DONE.test(word) || NOT_SO.test(word) || SO.test(word));
  if (!isTold || !(left.length > 0 || said.some((word) => DONE.test(word)))) return null;
  return said.some((word) => NOT_SO.test(word)) ? WRONG : HEARD;
}
