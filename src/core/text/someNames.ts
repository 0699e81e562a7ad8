const NAMED = 8;

/** For a sentence: of hundreds, the first few are named and the others counted. */
export function someNames(names: readonly string[]): string {
  const more = names.length > NAMED ? `, and ${names.length - NAMED} more` : '';
  return names.slice(0, NAMED).join(', ') + more;
}
