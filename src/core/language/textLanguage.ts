import type { DriverLang } from './driverTexts';

/** Names say nothing of the language, and begin with a capital. */
const WORD = /\b[a-z]{2,}\b/g;
const OPEN = /[aiou]$/;

/**
 * Which language a sentence is in: all Swahili words end in a vowel, and hardly any English ones in a, i, o or u, even
 * with the English words that people here put between. Null where too few words tell.
 */
export function textLanguage(text: string): DriverLang | null {
  const words = text.match(WORD) ?? [];
  const open = words.filter((word) => OPEN.test(word)).length;
  if (words.length < 2) return null;
  if (open === words.length || (open >= 3 && open >= words.length / 2)) return 'sw';
  return open <= words.length / 3 ? 'en' : null;
}
