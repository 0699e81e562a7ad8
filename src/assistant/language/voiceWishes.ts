/*
 * Recognises when a message asks for spoken or silent replies, and removes those requests so that
 * the actual question remains. Two checks only answer yes or no, while the stripping uses wider
 * patterns of its own. A phrase added for one purpose may therefore have to be added for the other
 * too.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { collapseWhitespace, createPhraseRegex, phrasePattern } from './phrases';

const SPOKEN = createPhraseRegex(
  'jibu kwa sauti, nijibu kwa sauti, nisomee, nisomee hii, soma kwa sauti, soma hii, niamkie, sema kwa sauti, ongea nami, ' +
    'ongea na mimi, speak to me, read aloud, read it aloud, say it aloud, say it out loud, with voice, use voice, kwa sauti',
);
const SILENT_PHRASES =
  "usiseme, acha sauti, bila sauti, nyamaza, don't speak, do not speak, stop speaking, mute replies, " +
  'turn off voice, volume off';
const SILENT = createPhraseRegex(SILENT_PHRASES);
/**
 * Separate from the one above because test() on a regex with "g" remembers its position between
 * calls and could miss a match. This one is used only for replacing.
 */
const SILENT_EACH = createPhraseRegex(SILENT_PHRASES, 'gi');
/** "Silent" only mutes replies if it stands alone. "Silent Ocean" is a name. */
const SILENT_ALONE = /(?:^|[,;–—-])\s*silent(?=\s*(?:$|[,;.!–—-]))/i;
const READS = /^soma\b/i;
const CONTROL = new RegExp(
  `\\b(?:(?:jibu|nijibu|nisaidie)\\s*)?${phrasePattern(
    'kwa sauti, nisomee, nisomee hii, soma hii, soma kwa sauti, soma hii kwa sauti, niamkie, sema kwa sauti, ' +
      'ongea na mimi, ongea nami, speak to me, read aloud, read it aloud, say it, say it aloud, say it out loud, ' +
      'with voice, use voice',
  )}\\b`,
  'gi',
);

export function userWantsVoiceReply(text: string): boolean {
  return SPOKEN.test(normalizeAssistantText(text));
}

export function userWantsSilentReply(text: string): boolean {
  // The second pattern needs the original text, since punctuation shows whether "silent" stands
  // alone.
  return SILENT.test(normalizeAssistantText(text)) || SILENT_ALONE.test(text.trim());
}

/** The message without requests to read replies aloud or stay silent. */
export function stripVoiceControlPhrases(text: string): string {
  // Whole phrases go first. If a leading "soma" were cut before them, "soma hii" would leave "hii"
  // behind.
  const rest = text
    .trim()
    .replace(CONTROL, ' ')
    .replace(SILENT_EACH, ' ')
    .replace(SILENT_ALONE, ' ')
    .replace(READS, ' ');
  // Removes punctuation that now dangles at either end: "Nitumie report - nisomee" becomes
  // "Nitumie report". A full stop directly after a word stays.
  return collapseWhitespace(rest.replace(/\s+[,;.-]+\s*$/, '').replace(/^\s*[,;.-]+\s+/, ''));
}

export function voiceOnlyRequestMessage(): string {
  return [
    'Sawa — nitajibu kwa sauti unapohitaji.',
    '',
    'Washa sauti kwa kitufe cha spika juu, au sema pamoja na ombi lako — mfano:',
    '"Habari yako — jibu kwa sauti" au "Nitumie truck owner report ya Tuvi — nisomee".',
  ].join('\n');
}
