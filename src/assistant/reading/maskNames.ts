import { findNameRanges } from './findUnexplainedWords';

interface Place {
  readonly from: number;
  readonly to: number;
}

/** Stands for each letter that must not be read. */
export const MASK = '\u00a4';

/** Replaces some places with filler of the same length, so that all positions stay valid. */
export function maskPlaces(words: string, places: readonly Place[]): string {
  return places.reduce((rest, { from, to }) => rest.slice(0, from) + MASK.repeat(to - from) + rest.slice(to), words);
}

/**
 * Masks names of several words, so that "kopa" (borrow) in "Kopa Ridge Mining" and "tatu" (three) in "Tatu Bora" lose
 * their ordinary meaning.
 */
export function maskNames(words: string, names: ReadonlySet<string>): string {
  const isLong = ({ from, to }: Place) => /\s/.test(words.slice(from, to));
  return maskPlaces(words, findNameRanges(words, names).filter(isLong));
}
