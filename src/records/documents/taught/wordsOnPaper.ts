/** Endings differ, and photos spoil them. */
const LONGEST_STEM = 7;

/** What its words begin with */
export const stemsOf = (text = '', longest = LONGEST_STEM): readonly string[] =>
  (
    text
      .toLowerCase()
      .normalize('NFKD')
      .match(/[a-z']{2,}/g) ?? []
  ).map((word) => word.slice(0, longest));
