import { normalizeAssistantText } from '@/records/matching/assistantText';
import { collapseWhitespace, createExactPhraseRegex, createStartPhraseRegex } from './phrases';

/** Greetings and other phrases that ask for nothing. */
const SMALL_TALK = createExactPhraseRegex(
  'habari, habari yako, habari za, habari za asubuhi, habari za mchana, habari za jioni, hujambo, shikamoo, mambo, ' +
    'mambo vip, mambo vipi, vipi, hello, hi, hey, good morning, good afternoon, good evening, good night, goodmorning, ' +
    'goodafternoon, goodevening, goodnight, how are you, thank, thanks, thank you, thanks you, thank sana, thanks sana, ' +
    'asante, asante sana, ok, okay, sawa, poa, cheers, nice, nice to meet you, nashukuru, hongera, bariki, salama, ' +
    'sijambo, mzima, uko poa, uko sawa, uko mzima',
);
/**
 * Matches questions about the assistant itself, such as "habari yako, uko tayari kwa kazi?" (how are you, are you ready
 * to work?).
 */
const ASKS_AFTER_YOU =
  /^(?:(?:habari(?: yako)?|hello|hi|hey|mambo|vipi|hujambo|shikamoo)\s+)*(?:uko|upo|are you)\s+(?:tayari|hapo|ready|there)(?:\s+(?:(?:kwa|to|for)\s+(?:kazi|work)|kunisaidia|to help(?: me)?|leo|today))*$/i;
const GREETING = createStartPhraseRegex('habari, hello, hi, hey, mambo, vipi, hujambo, shikamoo');

function spokenWords(text: string): string {
  return collapseWhitespace(normalizeAssistantText(text).replace(/[!?.,]+/g, ' '));
}

export function isSmallTalk(text: string): boolean {
  const words = spokenWords(text);
  return SMALL_TALK.test(words) || ASKS_AFTER_YOU.test(words);
}

/** Whether the text begins with a greeting and has at most four words. */
export function isShortGreeting(text: string): boolean {
  const words = spokenWords(text);
  return words.split(' ').length <= 4 && GREETING.test(words);
}

export function countSpokenWords(text: string): number {
  return spokenWords(text).split(' ').filter(Boolean).length;
}
