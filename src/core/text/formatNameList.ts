const NAMED = 8;

/** Lists names for a sentence. Only the first eight are named, the others are counted. */
export function formatNameList(names: readonly string[]): string {
  const more = names.length > NAMED ? `, and ${names.length - NAMED} more` : '';
  return names.slice(0, NAMED).join(', ') + more;
}
