/**
 * Tests for words and phrases, given as one text with commas between them. They match as whole words in any letter
 * case; ASCII letters, digits and "_" make up words. A blank in a phrase is exactly one.
 */
export function oneOf(list: string): string {
  const phrases = list
    .split(',')
    .map((phrase) => phrase.trim())
    .filter(Boolean)
    .sort((a, b) => b.length - a.length)
    .map(literally)
    // People write both.
    .map((phrase) => phrase.replace(/\bbenk\b/g, 'benki?'));
  return `(?:${phrases.join('|')})`;
}

/** For one phrase as it stands, whatever characters it has. */
export function literally(phrase: string): string {
  return phrase.replace(/[$()*+./?[\\\]^{|}]/g, '\\$&');
}

/** The longest phrase that fits at a place is taken. */
export function anywhere(list: string, flags = 'i'): RegExp {
  return new RegExp(`\\b${oneOf(list)}\\b`, flags);
}

export function atStart(list: string): RegExp {
  return new RegExp(`^${oneOf(list)}\\b`, 'i');
}

/** The whole text is one of them. */
export function wholly(list: string): RegExp {
  return new RegExp(`^${oneOf(list)}$`, 'i');
}

/** The whole text is one of them, at most with a word of courtesy. */
export function barely(list: string): RegExp {
  return new RegExp(`^${oneOf(list)}(?: ${oneOf('tafadhali, please, sasa, now')})?[.!?]*$`, 'i');
}

/** For pieces that may also lie inside longer words. */
export function containsAny(text: string, list: string): boolean {
  return list.split(',').some((piece) => text.includes(piece.trim()));
}

/** Runs of blanks become one. */
export function tidy(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}
