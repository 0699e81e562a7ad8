import { levenshtein } from '@/records/matching/editDistance';

/** None that a letter turns into something else: "tumelipa" and "tumelipwa" are opposites. */
const WORDS = (
  'invoice invoices ankara summary muhtasari unpaid supplier suppliers customer customers wateja wasambazaji balance ' +
  'balances transfer transfers statement statements withdraw withdraws withdrawal withdrawals deposit deposits ' +
  'expense expenses matumizi gharama hazijalipwa haijalipwa zisizolipwa zilizolipwa tunadaiwa tunamdai ' +
  'imechelewa zimechelewa yamechelewa installment installments reconciliation linganisha fungua ushauri dashboard hamisha'
).split(' ');
const SHORTEST = 6;

function correctly(word: string): string {
  const typed = word.toLowerCase();
  if (typed.length < SHORTEST || WORDS.includes(typed)) return word;
  const near = WORDS.filter((known) => known[0] === typed[0] && levenshtein(typed, known, 1) === 1);
  const [first] = near;
  return first && near.every((known) => known.startsWith(first)) ? first : word;
}

const WORD = /(?<![\w'-])[a-z]+(?![\w'-])/gi;

/** "invoce hazijalpwa" as it was meant. A word that may be several others stays as it was typed. */
export function withCorrectSpelling(text: string): string {
  return text.replace(WORD, correctly);
}

/** The same for the verb or noun with which an order begins: behind it stand names. */
export function correctOpening(words: string): string {
  return words.replace(/^[a-z]+(?![\w'-])/i, correctly);
}

/** With which people say what shall become of an open list or statement, as its replies propose it. */
const OF_LISTS = (
  'post posti weka iweke ziweke ingiza rekodi chapisha book zote yote zisizokuwa zilizobaki missing mstari mistari ' +
  'mmoja line lines onyesha show ruka iruke ziruke skip rudisha irudishe acha iache ziache itoe puuza ghairi cancel ' +
  'linganisha ilinganisha salio balance tena again bank benki charge charges deposit deposits withdraw withdraws malipo ' +
  'yaliyotajwa endelea tumekubaliana ruhusa yangu rekebisha safisha duplicate duplicates kagua sasa sawa tafadhali ' +
  'please posta'
).split(' ');
/** Shorter ones join others, or are parts of plates. */
const SHORTEST_OF_LISTS = 4;
const consonants = (word: string) => word.replace(/[aeiou]|(.)(?=\1)/g, '');

/** "Hvyo", "hio", "ivyo"; of a word that lacks more, nobody knows which it is: "nmb" is a bank, and no "naomba". */
const lacksSoftLetter = (typed: string, known: string) =>
  typed.length === known.length - 1 &&
  [...known].some((letter, at) => /[aeiouhy]/.test(letter) && known.slice(0, at) + known.slice(at + 1) === typed);

/** Typed in haste: a letter is missing, twice there or swapped. Another vowel may make another word: "pia", "poa". */
export function isInHaste(typed: string, known: string): boolean {
  const isSwapped = [...typed].some(
    (letter, at) => typed.slice(0, at) + (typed[at + 1] ?? '') + letter + typed.slice(at + 2) === known,
  );
  return isSwapped || typed.replace(/(.)\1+/g, '$1') === known || lacksSoftLetter(typed, known);
}

/** With another consonant, a short word is another one. */
function isNearly(typed: string, known: string): boolean {
  const isSame = known.length >= SHORTEST || consonants(typed) === consonants(known);
  return isInHaste(typed, known) || (typed[0] === known[0] && isSame && levenshtein(typed, known, 1) === 1);
}

const undoubled = (word: string) => word.replace(/(.)\1+/g, '$1');

/** "Puuzaa", "puzza", "wekaaa": a letter of an order is held, or another one doubled, whatever stands beside it. */
const withDoublesRight = (words: string) =>
  words.replace(WORD, (word) => {
    const typed = word.toLowerCase();
    const isPlain = undoubled(typed) === typed || OF_LISTS.includes(typed);
    return (isPlain ? undefined : OF_LISTS.find((known) => undoubled(known) === undoubled(typed))) ?? word;
  });

/**
 * "Post zoote", "msatri 4 iruke": an order to an open list as it was meant. Beside a word that no such order has, it stays
 * as it was typed: it may name somebody. So does a short word alone.
 */
export function asOrderOfList(written: string): string {
  const words = withDoublesRight(written);
  const typed = words.toLowerCase().match(WORD) ?? [];
  const shortest = typed.length > 1 ? SHORTEST_OF_LISTS : SHORTEST;
  const meant = new Map(
    typed.map((word) => {
      const [first, ...others] = OF_LISTS.includes(word) ? [word] : OF_LISTS.filter((known) => isNearly(word, known));
      const isOne = first && others.every((other) => other.startsWith(first));
      return [word, isOne ? first : word.length < shortest ? word : undefined];
    }),
  );
  if ([...meant.values()].includes(undefined)) return words;
  return words.replace(WORD, (word) => {
    const order = meant.get(word.toLowerCase()) ?? word;
    return order === word.toLowerCase() ? word : order;
  });
}
