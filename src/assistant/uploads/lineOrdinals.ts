/**
 * Turns ordinals into line numbers where a clause starts or one of the listed words precedes them.
 */
const ORDINALS = ['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'];
const NAMED = new RegExp(
  String.raw`(?<=^|[,;.]\s*|\b(?:na|mstari|mistari|line|ruka|acha|weka|puuza|post|rudisha|isipokuwa|kasoro|badilisha|rekebisha)\s+)(?:mstari\s+)?(?:ya|wa)\s+(${ORDINALS.join('|')}|\d{1,3}(?![.,]?\d))\b`,
  'gi',
);

/** Replaces words such as "ya pili" (the second one) by "mstari 2" (line 2). */
export function replaceOrdinalsByLineNumbers(words: string): string {
  return words
    .replace(NAMED, (_, named: string) => `mstari ${Number(named) || ORDINALS.indexOf(named.toLowerCase()) + 1}`)
    .replace(/\b(mstari|line)\s+mstari\b/gi, '$1');
}
