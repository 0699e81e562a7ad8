import { tidy } from '../../language/phrases';

const NUMBERED = /\b(?:month|mwezi)\s*(?:wa\s+)?[:-]?\s*(1[0-2]|[1-9])\b/i;
/** The first of them that stands anywhere counts; short forms, too. */
const NAMES = [
  ['january', 'jan', 'januari'],
  ['february', 'feb', 'februari'],
  ['march', 'mar', 'machi'],
  ['april', 'apr', 'aprili'],
  ['may', 'mei'],
  ['june', 'jun', 'juni'],
  ['july', 'jul', 'julai'],
  ['august', 'aug', 'agosti'],
  ['september', 'sep', 'septemba'],
  ['october', 'oct', 'oktoba'],
  ['november', 'nov', 'novemba'],
  ['december', 'dec', 'desemba'],
].map((names) => new RegExp(`\\b(?:for\\s+|ya\\s+|wa\\s+)?(?:${names.join('|')})\\b`, 'i'));

/** The month that a reply names, from 1 to 12. */
export function monthIn(words: string): number | null {
  const numbered = NUMBERED.exec(words)?.[1];
  if (numbered) return Number(numbered);
  const named = NAMES.findIndex((name) => name.test(words));
  return named < 0 ? null : named + 1;
}

export function withoutMonth(words: string): string {
  return tidy(NAMES.reduce((left, name) => left.replace(name, ' '), words.replace(NUMBERED, ' ; ')));
}
