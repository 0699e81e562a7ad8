/** Finds any of these phrases as whole words; a blank in one stands for any blanks, line breaks too. */
export function wholeWords(list: string): RegExp {
  const phrases = list.split(',').map((phrase) => phrase.trim().replaceAll(' ', '\\s+'));
  return new RegExp(`\\b(?:${phrases.join('|')})\\b`, 'i');
}
