/** What the words of a text begin with, up to so many letters */
export const beginningsIn = (text: string, longest: number): readonly string[] =>
  (
    text
      .toLowerCase()
      .normalize('NFKD')
      .match(/[a-z']{2,}/g) ?? []
  ).map((word) => word.slice(0, longest));

/** Endings differ, and photos spoil them. */
const LONGEST_STEM = 7;

export const stemsOf = (text = ''): readonly string[] => beginningsIn(text, LONGEST_STEM);
