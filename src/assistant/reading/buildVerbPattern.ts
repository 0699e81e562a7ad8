const BEFORE = '(?:(?:ku|ni|tu|u|a|wa|i|li|ya|zi)?(?:na|me|li|ka)?(?:ku|ni|tu|m[uw]?|wa|i|zi|li|ya)?)';
const AFTER = '(?:[iel]{0,2}(?:[ae](?:ni)?|wa|we)|ek[ae])';

/**
 * Source of a regular expression for Swahili verbs in all forms: "to-" matches "toa", "utoe" and "nimetoa". Entries
 * without a "-" match only as they are.
 */
export function buildVerbPattern(stems: string): string {
  return `${BEFORE}(?:${stems.replaceAll('-', AFTER).split(', ').join('|')})\\b`;
}
