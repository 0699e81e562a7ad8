const BEFORE = '(?:(?:ku|ni|tu|u|a|wa|i|li|ya|zi)?(?:na|me|li|ka)?(?:ku|ni|tu|m[uw]?|wa|i|zi|li|ya)?)';
const AFTER = '(?:[iel]{0,2}(?:[ae](?:ni)?|wa|we)|ek[ae])';

/**
 * Verbs in all their forms, as the source of an expression: "to-" is "toa", "utoe" and "nimetoa". Those without a "-"
 * stand as they are.
 */
export function verbForms(stems: string): string {
  return `${BEFORE}(?:${stems.replaceAll('-', AFTER).split(', ').join('|')})\\b`;
}
