import { type Cover, readCover, readCoverAt } from './coverAmounts';
import type { CardCover } from './documentIntake';
import { createWholeWordRegex } from './documentWords';

function currencyCode(text: string): string | undefined {
  const named = [...text.matchAll(/\b(?:TZS|TSH|(USD))\b/gi)].map(([, dollars]) => (dollars ? 'USD' : 'TZS'));
  const [only, ...others] = new Set(named);
  return others.length === 0 ? only : undefined;
}

const LATRA = createWholeWordRegex('latra');
const YELLOW_CARD = createWholeWordRegex('comesa, yellow card');
const CARD_PARTS = createWholeWordRegex('policy, registration, premium, lorry, trailer');

/** Splits the text of several insurance cards, one below the other. Empty for a single card. */
export function cardRegions(text: string): readonly string[] {
  const cards = text
    .split(/^(?=[^\S\n]*(?:comesa|yellow\s+card)\b)/im)
    .map((piece) => piece.trim())
    .filter((piece) => CARD_PARTS.test(piece));
  if (cards.length >= 2) return cards;
  if ([...text.matchAll(/\bvehicle\s+type\b/gi)].length < 2) return [];
  const [first = '', second, ...rest] = text
    .split(/^(?=[^\S\n]*vehicle\s+type\b)/im)
    .map((piece) => piece.trim())
    .filter(Boolean);
  if (second === undefined) return [];
  // The text above the first vehicle belongs to the first card.
  const pieces = /\bvehicle\s+type\b/i.test(first) ? [first, second, ...rest] : [`${first}\n${second}`, ...rest];
  const vehicles = pieces.filter((piece) => CARD_PARTS.test(piece));
  return vehicles.length >= 2 ? vehicles : [];
}

/** Kind, amounts and insurer of one of the `count` insurance cards in a text. */
export function cardCover(text: string, index: number, count: number): CardCover {
  const regions = cardRegions(text);
  const region = regions.length > 0 ? (regions[index] ?? '') : text;
  const isAlone = regions.length > 0 || count === 1;
  const read = isAlone ? readCover : (whole: string) => readCoverAt(whole, index, count);
  const cover: Cover = region ? read(region) : {};
  const titled = region || text;
  const category = LATRA.test(titled) ? 'LATRA' : YELLOW_CARD.test(titled) ? 'COMESA Yellow Card' : undefined;
  const currency = cover.premium || cover.levy || cover.totalAmount ? currencyCode(region) : undefined;
  return { category, ...cover, currency };
}
