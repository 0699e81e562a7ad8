/** Matches any of the comma-separated phrases as whole words. A space also matches line breaks. */
export function createWholeWordRegex(list: string): RegExp {
  const phrases = list.split(',').map((phrase) => phrase.trim().replaceAll(' ', '\\s+'));
  return new RegExp(`\\b(?:${phrases.join('|')})\\b`, 'i');
}
