/**
 * Turns pattern matches into spans whose `to` is exclusive, and compares spans.
 */
export interface Place {
  readonly from: number;
  readonly to: number;
}

export interface PlacedText extends Place {
  readonly text: string;
}

/**
 * matchAll throws unless `form` has the g flag.
 */
export const placesOf = (form: RegExp, words: string): readonly PlacedText[] =>
  [...words.matchAll(form)].map(({ 0: text, index }) => ({ text, from: index, to: index + text.length }));

/**
 * Partial overlap is enough; 0–3 and 3–5 only touch, giving false.
 */
export const isInside = (places: readonly Place[], { from, to }: Place) =>
  places.some((place) => from < place.to && place.from < to);
