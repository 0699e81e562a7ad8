/** Builds a regular expression that matches any phrase of a comma-separated list, the longest first. */
export function phrasePattern(list: string): string {
  const phrases = list
    .split(',')
    .map((phrase) => phrase.trim())
    .filter(Boolean)
    .sort((a, b) => b.length - a.length)
    .map(escapeRegExp)
    // "Benk" also matches "benki", because people write both.
    .map((phrase) => phrase.replace(/\bbenk\b/g, 'benki?'));
  return `(?:${phrases.join('|')})`;
}

/** Escapes a text for use in a regular expression. */
export function escapeRegExp(phrase: string): string {
  return phrase.replace(/[$()*+./?[\\\]^{|}]/g, '\\$&');
}

/** Matches any of these phrases as whole words, anywhere in a text. */
export function createPhraseRegex(list: string, flags = 'i'): RegExp {
  return new RegExp(`\\b${phrasePattern(list)}\\b`, flags);
}

export function createStartPhraseRegex(list: string): RegExp {
  return new RegExp(`^${phrasePattern(list)}\\b`, 'i');
}

/** Matches texts that consist of one of these phrases. */
export function createExactPhraseRegex(list: string): RegExp {
  return new RegExp(`^${phrasePattern(list)}$`, 'i');
}

/** Matches texts that consist of one of these phrases, possibly with "please" or "now" at the end. */
export function createPoliteExactPhraseRegex(list: string): RegExp {
  return new RegExp(`^${phrasePattern(list)}(?: ${phrasePattern('tafadhali, please, sasa, now')})?[.!?]*$`, 'i');
}

/** Whether the text contains any piece of a comma-separated list, even inside a longer word. */
export function containsAny(text: string, list: string): boolean {
  return list.split(',').some((piece) => text.includes(piece.trim()));
}

/** Trims a text and replaces line breaks and repeated blanks with one blank. */
export function collapseWhitespace(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}
