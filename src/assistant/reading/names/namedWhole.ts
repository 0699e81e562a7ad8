const inWords = (text: string) => ` ${(text.toLowerCase().match(/[\p{L}\d]+/gu) ?? []).join(' ')} `;

/** Does a text have all of a name of several words, whatever stands around it? */
export function isNamedWhole(name: string, text: string): boolean {
  const whole = inWords(name);
  return whole.trim().includes(' ') && inWords(text).includes(whole);
}
