/** Whether an amount is for each truck or for all together. */
export type CostSharing = 'each' | 'whole';

const OF_EACH =
  /@|\b(?:(?:kwa\s+)?kila\s+(?:moja|mmoja|gari|lori|truck)|kwa\s+(?:gari|lori|truck)(?!\s+(?:t\b|namba|la|ya))|each(?:\s+(?:one|truck))?|apiece|per\s+truck|every\s+truck)(?![\p{L}\d])/iu;
const OF_ALL =
  /\b(?:i?gawa(?:nywe|nya)?|mgawanyo|split|shared?|(?:kwa )?pamoja|(?:kwa )?jumla|total|in all|equally|between|kati ya)\b(?:\s+(?:kwa|kwenye|magari|malori|lori|gari|trucks?|yote|zote|hizi)\b)*/i;

export function readCostSharing(words: string): CostSharing | null {
  // Words for each truck are looked for first, so a reply with both kinds, such as "split 50k
  // each", gives 'each'. Null means that neither was said.
  if (OF_EACH.test(words)) return 'each';
  return OF_ALL.test(words) ? 'whole' : null;
}

export function removeSharingWords(words: string): string {
  // Both patterns are rebuilt with the g flag, since replace would otherwise drop the first match
  // only.
  return words.replace(new RegExp(OF_EACH, 'giu'), ' ').replace(new RegExp(OF_ALL, 'gi'), ' ');
}
