/*
 * Chooses the phrases that speech recognition should expect, at most 20 and in order of
 * importance. The user's own names, plates, customers and learned phrases come first and take up
 * to ten places. The general list fills what is left, so a user without any data still gets a full
 * set.
 */
import { ASSISTANT_EXAMPLE_SPEAKER_NAME } from '../help/capabilities';
import { uniqueLimited } from './speechStyle';
import type { VoiceProfile } from './voiceProfile';
import type { VoiceVocabulary } from './voiceVocabulary';

const [EXAMPLE_FIRST = '', EXAMPLE_LAST = ''] = ASSISTANT_EXAMPLE_SPEAKER_NAME.split(' ');

/** Phrases that users often say. Speech recognition prefers them, especially the first ones. */
export const ASSISTANT_SPEECH_CONTEXT_PHRASES: readonly string[] = (
  'Jumla ya installment mwezi huu, Long due orders, Order hazijalipwa, Naweza kulipa, installment, long due, ' +
  'KORVEL TYRE, HARBO, QIM, SELCOM, PUMA, Total, NMB, CRDB, Amana, Velmora, balance transfer, balance report, ' +
  'supplier balance, bank balance, truck owner, truck owner report, track owner report, mmiliki wa lori, ' +
  'ripoti ya mmiliki, invoice, ankara, hazijalipwa, salio, wasambazaji, benk, lori, ndio, ghairi, nisaidie leo, ' +
  'nipe ushauri, cargo delay, gawa lori, hati inaisha, angalia safari, gharama za zambia, umesahau gharama, ' +
  'nipe summary ya leo, summary ya leo, gari gani liko free, magari gani yako free, nipe hali ya, hali ya mteja, ' +
  'nani anatudai, nani tunamdai, invoice hazijalipwa, tumetumia kiasi gani leo, linganisha gharama, smart alerts, ' +
  'diesel, mafuta, mpakani, Tunduma, Nakonde, Kasumbalesa, Lusaka, Ndola, Lubumbashi, Dar es Salaam, ' +
  `jibu kwa sauti, export, ripoti, TZS, million, milioni, Tuvi, ${EXAMPLE_FIRST}, ${ASSISTANT_EXAMPLE_SPEAKER_NAME}, ` +
  `${EXAMPLE_LAST} amri, ${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri, hifadhi sauti yangu, amri, Admin`
).split(', ');

const MOST_PHRASES = 20;
const LONGEST_PHRASE = 48;

/** The phrases for speech recognition. Half of them belong to the user: names, plates and customers in turn. */
export function buildPersonalizedSpeechContextPhrases(
  profile: VoiceProfile | null,
  displayName: string,
  { plates, names }: VoiceVocabulary,
): readonly string[] {
  // The first four are taken before duplicates are removed, so a voice phrase equal to the name
  // uses up one of them.
  const called = [profile?.voicePhrase ?? displayName, displayName, ...(profile?.speechStyle.nameVariants ?? [])];
  // Learned phrases stand behind the turns, so they get a place just when names, plates and
  // customers leave some of the ten free.
  const own = [...inTurns(called.slice(0, 4), plates, names), ...(profile?.speechStyle.customPhrases ?? [])];
  const fitting = (phrases: readonly string[]) => phrases.filter((phrase) => phrase.trim().length <= LONGEST_PHRASE);
  // Long phrases are removed before counting, so they cost no place. The outer call also drops
  // general phrases that the user's half already contains.
  return uniqueLimited(
    [...uniqueLimited(fitting(own), MOST_PHRASES / 2), ...fitting(ASSISTANT_SPEECH_CONTEXT_PHRASES)],
    MOST_PHRASES,
  );
}

/** Takes the first text of each list, then the second of each, and so on. */
function inTurns(...lists: readonly (readonly string[])[]): readonly string[] {
  // A list that has run out adds nothing: [a, b] and [x] give a, x, b. Twenty rounds are enough,
  // since no more phrases than that are kept.
  return Array.from({ length: MOST_PHRASES }, (_, at) => lists.flatMap((list) => list[at] ?? [])).flat();
}
