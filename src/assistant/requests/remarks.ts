import { findWordPositions } from '@/records/matching/mentions';

import { beginsWithVerb } from '../language/commandWords';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import type { UnderstoodRequest } from './readRequest';

const HEARD = 'Sawa. Ukihitaji kingine, sema tu.';
const WRONG = 'Samahani, nimekosea. Andika tena unachotaka, na utaje mteja, lori au benki.';
/** Reply to "Eleza tu unachotaka" (just say what you want), which the app itself suggests. */
export const LISTENING_REPLY = 'Nasikiliza. Andika unachotaka kwa maneno yako, na utaje mteja, lori au benki.';
/** What the user or the assistant did, as in "nimeipata" (I got it) and "umekosea" (you made a mistake). */
const DONE = /^(?:(?:ni|tu)(?:me|mesha|li)[a-z]{3,}|(?:u|m)me[a-z]{3,}|got|seen)$/;
const NOT_SO = /^(?:sio|siyo|si|not|wrong|ume(?:kosea|elewa).*)$/;
const SO = /^(?:sahihi|kweli|vizuri|safi|poa|hivyo|yenyewe|right|correct|good)$/;

/** Words of a user who is satisfied. */
const CONTENT = createPhraseRegex(
  'asante, ahsante, thanks, thank you, shukrani, nashukuru, kazi nzuri, good job, well done, hongera, nimeona, nimeelewa, ' +
    'nimekuelewa, got it, noted, sahihi, umejibu vizuri, umefanya vizuri, umenisaidia, endelea hivyo, endelea hivyo hivyo, ' +
    'safi sana, vizuri sana, uko vizuri, nimefurahi, no problem, all good, well answered',
);
/** Words of a user who wants more, such as "nikumbushe" (remind me) and "lakini" (but). */
const WANTS = /^(?:ni[a-z]{3,}e|lakini|ila|but|sio|siyo|not)$/;
const SAYS_NO_MORE: readonly Meaning[] = ['that', 'other', 'most'];

const COURTESY =
  'asante|ahsante|thanks|thank you|sana|basi|tu|boss|bosi|bwana|mkuu|kaka|dada|ndugu|nimeelewa|hakuna shida|hamna shida|haina shida|hazina shida';
const OF_COURSE = 'ok(?:ay)?|sawa|poa|haya|fine|safi|vizuri|cool|great|kumbe|duh|dah|aisee|wow|aha';
/** Remarks after an answer, with the reply to each. */
const SAID_TO_IT: readonly (readonly [written: RegExp, reply: string])[] = [
  [new RegExp(`^\\W*(?:${OF_COURSE})(?:\\W+(?:${OF_COURSE}|${COURTESY}))*\\W*$`, 'i'), HEARD],
  // "Sawa boss" (OK, boss), after the "OK" was removed
  [/^\W*(?:boss|bosi|mkuu|bwana|kaka|dada|ndugu)\W*$/i, HEARD],
  // "The total of both": we don't know which two are meant, so the reply asks for their names.
  [
    /^\W*(?:na\s+)?jumla ya (?:(?:zote|hizo|hizi) mbili|(?:wote|hao|hawa) wawili)\W*$/i,
    'Sijui ni zipi mbili. Taja majina yake kwenye ujumbe mmoja, nikujumlishie.',
  ],
  [/^\W*(?:endelea hivyo(?: hivyo)?|keep it up)\W*$/i, HEARD],
  // "Sawa, tutalipa kesho" (OK, we'll pay tomorrow)
  [
    /^\W*(?:(?:ok|sawa|poa|haya|basi|acha tu)\W+)?(?:ni|tu)ta[a-z]{3,}(?:\s+(?:kesho|leo|baadaye|mwenyewe|wenyewe|tena|basi|tu))*\W*$/i,
    HEARD,
  ],
  [
    /^\W*(?:(?:hapana|no|hebu)\W+)?(?:subiri|ngoja|wait|hold on)(?:\s+(?:kidogo|kwanza|tu|a bit))?\W*$/i,
    'Sawa, nasubiri.',
  ],
  [
    /^\W*(?:(?:(?:usiku|jioni|mchana|siku|kazi|safari|weekend|wikendi|wikiendi) (?:mwema|njema))|kwa ?heri|bye(?: bye)?|tutaonana|good night)(?:\W+(?:boss|bwana|kaka|dada|ndugu|kesho))*\W*$/i,
    'Asante, na kwako pia.',
  ],
];

/** The reply to a remark such as "poa" (fine) or "usiku mwema" (good night). Undefined for anything else. */
export function findRemarkReply(words: string): string | undefined {
  return SAID_TO_IT.find(([written]) => written.test(words))?.[1];
}

/** Progress of a trip, as in "T 928 DVC amemaliza kushusha" (has finished unloading). */
const TRIP_GOES_ON =
  /(?<!\p{L})(?:a|i|li|wa|zi|ya|tu|ni|ka)(?:me|mesha|sha)(?:maliza ku)?(?:paki|shush|vuk|ondok|wasili|haribik)\p{L}*|\bhas (?:just )?(?:offloaded|loaded|crossed|cleared|left|arrived|broken)\b/iu;
const BEGINS_WITH_DEED = /^\W*(?:gari |lori |dereva )?(?:a|i|li|wa|tu|ni|ka)(?:me|mesha|sha)/i;
export const UNSAVED_REPORT_WARNING =
  'Kama unatoa taarifa, bado sijaihifadhi. Andika namba ya lori na mahali lilipo, mfano "T 103 DQC iko Tunduma".';
/** A driver's own progress, as in "nimefika Tunduma" (I've arrived in Tunduma). */
const I_AM_THERE = /^\W*(?:\p{L}+\W+){0,3}?(?:ni|tu)(?:me|mesha)(?:fik|ingi|vuk|pit|ondok|paki|shush)\p{L}*/iu;
const TOLD_HERE = 'Sijahifadhi hatua ya safari yako. Ihifadhi kwenye ukurasa wa Trips, au ijulishe ofisi.';
const OF_ROAD: readonly Meaning[] = ['arrived', 'crossed', 'loaded', 'offloaded', 'wentOut', 'atBorder', 'trips'];

function isOnlyOfRoad({ says, names, plates, numbers }: UnderstoodRequest): boolean {
  const isOfPlaces = names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  return isOfPlaces && plates.length + numbers.length === 0 && [...says].every((said) => OF_ROAD.includes(said));
}

const WHICH_TRUCK = 'Ni lori gani? Andika namba yake na mahali lilipo, mfano "T 103 DQC iko Tunduma".';

/** True if the message reports the progress of a trip. The user may still mean it as a question. */
export function isTripProgressReport({ words }: UnderstoodRequest): boolean {
  return TRIP_GOES_ON.test(words) && !words.includes('?') && !isQuestionMessage(words);
}

/** "Nimelipa tayari" (I've already paid) */
const I_HAVE = /^ni(?:me|mesha|sha)[a-z]{3,}(?:\s+(?:tayari|leo|jana|pia|sasa|hivi))*\W*$/i;

/** The reply to a message that only tells something. Null for questions and orders. */
export function findStatementReply(read: UnderstoodRequest): string | null {
  const { words, says, names, plates, numbers, periods, left } = read;
  const isOfRecords = names.length + plates.length + numbers.length > 0 || left.some((word) => /\d/.test(word));
  const asks = words.includes('?') || isQuestionMessage(words);
  if (I_AM_THERE.test(words) && !asks && isOnlyOfRoad(read)) return TOLD_HERE;
  if (isTripProgressReport(read) && !isOfRecords && left.length === 0 && BEGINS_WITH_DEED.test(words))
    return WHICH_TRUCK;
  const isContent = CONTENT.test(words) && [...says].every((said) => SAYS_NO_MORE.includes(said));
  const wantsMore = words.split(/[,.;!]\s*/).some(beginsWithVerb) || left.some((word) => WANTS.test(word));
  if (isContent && !isOfRecords && !isQuestionMessage(words) && !wantsMore) return HEARD;
  if (I_HAVE.test(words.trim()) && !isOfRecords && !words.includes('?')) return HEARD;
  const isAbout = names.length + periods.length === 0 && [...says].every((said) => said === 'that');
  if (!isAbout || words.includes('?')) return null;
  const said = findWordPositions(words).map(({ word }) => word);
  const isTold = left.every((word) => DONE.test(word) || NOT_SO.test(word) || SO.test(word));
  if (!isTold || !(left.length > 0 || said.some((word) => DONE.test(word)))) return null;
  return said.some((word) => NOT_SO.test(word)) ? WRONG : HEARD;
}
