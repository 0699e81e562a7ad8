import { levenshtein } from '@/records/matching/editDistance';

/** None that a letter turns into something else: "tumelipa" and "tumelipwa" are opposites. */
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

/** "invoce hazijalpwa" as it was meant. A word that may be several others stays as it was typed. */
export function withCorrectSpelling(text: string): string {
  return text.replace(/(?<![\w'-])[a-z]+(?![\w'-])/gi, correctly);
}

/** The same for the verb or noun with which an order begins: behind it stand names. */
export function correctOpening(words: string): string {
  return words.replace(/^[a-z]+(?![\w'-])/i, correctly);
}
