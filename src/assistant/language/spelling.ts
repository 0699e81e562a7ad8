import { levenshtein } from '@/records/matching/editDistance';

/**
 * Words that are corrected if one letter is wrong. "Tumelipa" (we paid) is missing, because "tumelipwa" means "we were
 * paid".
 */
const WORDS = (
  'invoice invoices ankara summary muhtasari unpaid supplier suppliers customer customers wateja wasambazaji balance ' +
  'balances transfer transfers statement statements withdraw withdraws deposit deposits expense expenses matumizi ' +
  'gharama hazijalipwa haijalipwa zisizolipwa zilizolipwa tunadaiwa tunamdai imechelewa zimechelewa yamechelewa ' +
  'installment installments reconciliation linganisha fungua ushauri dashboard hamisha'
).split(' ');
const SHORTEST = 6;

function correctly(word: string): string {
  const typed = word.toLowerCase();
  if (typed.length < SHORTEST || WORDS.includes(typed)) return word;
  const near = WORDS.filter((known) => known[0] === typed[0] && levenshtein(typed, known, 1) === 1);
  const [first] = near;
  return first && near.every((known) => known.startsWith(first)) ? first : word;
}

/** Corrects misspelt words, such as "invoce". A word that could mean several others stays as it is. */
export function withCorrectSpelling(text: string): string {
  return text.replace(/(?<![\w'-])[a-z]+(?![\w'-])/gi, correctly);
}

/** Corrects only the first word, because names may follow. */
export function correctFirstWord(words: string): string {
  return words.replace(/^[a-z]+(?![\w'-])/i, correctly);
}
