import type { DriverLang } from './driverTexts';

/** Without names, which begin with a capital. */
const WORD = /\b[a-z]{2,}\b/g;
const OPEN = /[aiou]$/;

/**
 * Guesses the language of a sentence. All Swahili words end in a vowel, but hardly any English words end in a, i, o or
 * u. A Swahili sentence may also contain English words. Null if there are too few words to tell.
 */
export function detectLanguage(text: string): DriverLang | null {
  const words = text.match(WORD) ?? [];
  const open = words.filter((word) => OPEN.test(word)).length;
  if (words.length < 2) return null;
  if (open === words.length || (open >= 3 && open >= words.length / 2)) return 'sw';
  return open <= words.length / 3 ? 'en' : null;
}
