import { isNearWord, type KnownName } from '@/records/matching/mentions';

/** "Pwani C&F", "Mlima S & P" */
const INITIALS = /(?<!\p{L})(\p{L}{3,})\s+((?:\p{L}\s?&\s?)+\p{L})(?!\p{L})/gu;

/** A firm that is called by its first word and the initials of the others gets its whole name. */
export const withNamesOfInitials = (words: string, names: readonly KnownName[]): string =>
  words.replace(INITIALS, (typed, first: string, letters: string) => {
    const initials = letters.toLowerCase().replace(/[^\p{L}]/gu, '');
    const isCalled = ({ words: [own = '', ...others] }: KnownName) =>
      isNearWord(first.toLowerCase(), own) && others.map((word) => word[0]).join('') === initials;
    return names.find(isCalled)?.name ?? typed;
  });
