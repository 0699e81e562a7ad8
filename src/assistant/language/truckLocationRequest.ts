import { normalizeAssistantText } from '@/records/matching/assistantText';
import { extractTruckPlateFromText } from '@/records/trucks/plates';
import { createPhraseRegex, createStartPhraseRegex } from './phrases';
import { isQuestionMessage } from './questionChecks';

const PLACE_WORDS =
  'location, mahali, wapi, gps, gprs, posted, position, fuatilia, tracking, live, wialon, iko wapi, where is, ' +
  "where's, last posted";
const TRUCK_WORDS = 'lori, truck, gari, plate, namba ya lori';
const PLACE = createPhraseRegex(PLACE_WORDS);
const TRUCK = createPhraseRegex(TRUCK_WORDS);
const WHERE = /\bwhere\b/;
/** These match only lower case, because capital letters may belong to the plate. */
const QUESTION_WORDS = [createPhraseRegex(PLACE_WORDS, ''), createPhraseRegex(TRUCK_WORDS, ''), /[?.,!]/g];

/** Matches the beginning of a plate, such as "T 103", which is enough to find a truck. */
const BEGINNING = /\bT\s?\d{3}\b(?![.,]?\d)/i;

function plateIn(text: string): string | null {
  return extractTruckPlateFromText(text) ?? BEGINNING.exec(text)?.[0].toUpperCase() ?? null;
}

export function isTruckLocationQuery(text: string): boolean {
  const said = normalizeAssistantText(text);
  const [place, truck] = [PLACE.test(said), TRUCK.test(said)];
  return (place && truck) || (plateIn(text) !== null && (place || truck || WHERE.test(said)));
}

/** The plate in a question about a truck's position, even if its letters and digits are separated by blanks. */
export function parseTruckLocationPlateQuery(text: string): string | null {
  const named = plateIn(text);
  if (named) return named;
  const rest = QUESTION_WORDS.reduce((left, words) => left.replace(words, ' '), text).trim();
  const spelled = /^([A-Z])(\d{2,4})([A-Z]{2,4})([A-Z]?)$/.exec(rest.replace(/\s+/g, '').toUpperCase());
  return extractTruckPlateFromText(rest) ?? (spelled ? spelled.slice(1).filter(Boolean).join(' ') : null);
}

/**
 * Whether a question isn't about a truck's position, such as "… limetumia diesel kiasi gani?" (how much diesel has it
 * used?).
 */
export function isNonLocationQuestion(text: string): boolean {
  return !PLACE.test(text) && isQuestionMessage(text);
}

/** Matches "wapi" (where) with typing errors: "wap", "wpi", "ikowapi", "wer". */
const WHERE_LIKE = /\b(?:[iyl]+[iu]?[kp]o|zi[kp]o|ya[kp]o|wa[kp]o)?(?:w+[aeiu]*p+[iey]*|wh?e+re?s?)\b/gi;

/** Whether the text asks where something or somebody is, even with typing errors. */
export function isWhereQuestion(text: string): boolean {
  return text.search(WHERE_LIKE) >= 0;
}

const CHANGES = createStartPhraseRegex(
  'sasisha, badilisha, rekebisha, edit, update, change, weka, post, rekodi, record, andika, ondoa, futa, delete',
);

/**
 * The plate of the truck that the user wants to find. Null if the text only mentions a truck, or tells its position.
 */
export function readPlateToLocate(typed: string): string | null {
  const text = typed.replace(WHERE_LIKE, 'wapi');
  const isAsked = isTruckLocationQuery(text) && PLACE.test(text) && !CHANGES.test(text.trim());
  return isAsked ? parseTruckLocationPlateQuery(text) : null;
}
