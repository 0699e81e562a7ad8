/** The meaning of a word in an amount, in Swahili or English, as users type it or as speech recognition writes it. */
export type NumberWord =
  | { readonly kind: 'number' | 'hundred' | 'part'; readonly value: number }
  /** `canPrecedeNumber` means that the unit may come before its number, as in "laki 5" (500,000). */
  | { readonly kind: 'unit'; readonly value: number; readonly canPrecedeNumber: boolean }
  | { readonly kind: 'and' | 'one' | 'of' | 'point' | 'less' | 'or' };

/**
 * Filled by the `learn` calls below while the module loads, and only read after that.
 */
const MEANINGS = new Map<string, NumberWord>();

/**
 * Gives one meaning to several words, separated by single spaces. They must be in lowercase,
 * because `readNumberWord` lowercases its input before the lookup. A word that is learned twice
 * keeps its last meaning.
 */
function learn(words: string, meaning: NumberWord): void {
  for (const word of words.split(' ')) MEANINGS.set(word, meaning);
}

/**
 * Swahili says 11 to 19 in several words, such as "kumi na moja" (ten and one), so those rows have
 * only English words. Common misspellings stand beside the usual forms.
 */
const NUMBERS: readonly (readonly [number, string])[] = [
  ...([
    [1, 'moja mmoja one'],
    [2, 'mbili two'],
    [3, 'tatu three'],
    [4, 'nne four'],
    [5, 'tano five'],
  ] as const),
  ...([
    [6, 'sita six'],
    [7, 'saba seven'],
    [8, 'nane eight'],
    [9, 'tisa kenda nine'],
    [10, 'kumi ten'],
  ] as const),
  ...([
    [11, 'eleven'],
    [12, 'twelve'],
    [13, 'thirteen'],
    [14, 'fourteen'],
    [15, 'fifteen'],
    [16, 'sixteen'],
  ] as const),
  ...([
    [17, 'seventeen'],
    [18, 'eighteen'],
    [19, 'nineteen'],
    [20, 'ishirini ishrini twenty'],
  ] as const),
  ...([
    [30, 'thelathini thelasini thalathini thirty'],
    [40, 'arobaini arubaini arobain forty fourty'],
  ] as const),
  ...([
    [50, 'hamsini hamsin fifty'],
    [60, 'sitini sixty'],
    [70, 'sabini seventy'],
  ] as const),
  ...([
    [80, 'themanini thamanini eighty'],
    [90, 'tisini ninety'],
  ] as const),
];
for (const [value, words] of NUMBERS) learn(words, { kind: 'number', value });

learn('mia hundred hundreds', { kind: 'hundred', value: 100 });
learn('elfu efu elf alfu buku', { kind: 'unit', value: 1e3, canPrecedeNumber: true });
// Same value as "elfu", but learned separately because these words may not come before their
// number.
learn('k thousand thousands thou', { kind: 'unit', value: 1e3, canPrecedeNumber: false });
learn('laki lakhi lakh lak laks lakhs', { kind: 'unit', value: 1e5, canPrecedeNumber: true });
learn('milioni millioni milion million millions mil mill mln', { kind: 'unit', value: 1e6, canPrecedeNumber: true });
learn('m mn', { kind: 'unit', value: 1e6, canPrecedeNumber: false });
learn('bilioni billioni bilion billion billions', { kind: 'unit', value: 1e9, canPrecedeNumber: true });
learn('bn', { kind: 'unit', value: 1e9, canPrecedeNumber: false });
learn('nusu unusu half ½', { kind: 'part', value: 0.5 });
learn('robo quarter quarters ¼', { kind: 'part', value: 0.25 });
learn('¾', { kind: 'part', value: 0.75 });
learn('na and', { kind: 'and' });
learn('a an u', { kind: 'one' });
learn('ya of', { kind: 'of' });
learn('nukta pointi point', { kind: 'point' });
learn('kasoro less minus', { kind: 'less' });
learn('au ama or hadi mpaka to', { kind: 'or' });

export function readNumberWord(word: string): NumberWord | undefined {
  return MEANINGS.get(word.toLowerCase());
}

/** Reads "5" and "tano" (five), also with a prefix: "watano" (five people), "mitatu" (three months). */
export function readCountWord(word: string): number | undefined {
  // Removes a prefix only if one of these roots follows, so "milioni" stays whole although it
  // begins with "mi". "mitatu" becomes "tatu", and "wawili" becomes "wili".
  const root = word.toLowerCase().replace(/^(?:wa|ma|vi|mi)(?=wili|tatu|nne|tano|nane)/, '');
  // "wili" is only what remains of "wawili" or "mawili". The map knows the number as "mbili".
  const said = readNumberWord(root === 'wili' ? 'mbili' : root);
  // Hundreds, units and parts are no counts: "mia" gives undefined. Digits must fill the whole
  // word, so "12" gives 12, but "1,500" gives undefined.
  return said?.kind === 'number' ? said.value : /^\d+$/.test(word) ? Number(word) : undefined;
}

/**
 * Has to stay below the last `learn` call, because it copies the unit words once. The empty array
 * makes `flatMap` drop the other words.
 */
export const NUMBER_UNITS = [...MEANINGS].flatMap(([word, { kind }]) => (kind === 'unit' ? word : []));
