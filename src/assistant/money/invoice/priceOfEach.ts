import { roundedToCents } from '@/core/money/amounts';
import { groupedNumber } from '@/core/money/groupedMoney';
import { groupThousands } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

const OF_WEIGHT = 'tonnes?|tons?|tani';
/** What people call the same thing */
const UNITS = ['containers?|kontena', 'trucks?|lori|gari|malori|magari', 'trips?|safari', 'days?|siku', OF_WEIGHT];
/** Beside them, a price may be small: "dola 95 kwa tani". */
const DOLLARS = String.raw`(?:usd|us\$|\$|dola|dollars?)`;
const OF_EACH = new RegExp(
  wrapped`
    (?:(?<!\p{L})(?:bei|price|rate)\s+(?:(?:ya|ni|is|of|at)\s+)?)?
    (?:${DOLLARS}\s*(\d[\d,]*(?:\.\d\d?)?)|(?<![\d,.])(\d{1,3}(?:,?\d{3})+)\s*(?:\/=)?)
    (?:\s+(?:(?:tzs|tshs?|usd)\s+)?(?:kwa kila|kwa|kila|per|each|a)\s+|\s*\/\s*)(\p{L}{3,})(?!\p{L})
  `,
  'giu',
);

interface PriceOfEach {
  readonly said: string;
  readonly price: number;
  readonly isInDollars: boolean;
  /** As people call it */
  readonly unit: string;
  /** Where it is said beside the price */
  readonly count?: number;
  readonly isOnPaper?: true;
}

interface WithPrice {
  readonly words: string;
  /** A price of each, of which nobody says how many there were */
  readonly open: string;
  /** Such a price stands on the paper, too: it can't be the whole amount. */
  readonly isOnPaper?: true;
}

function pricesIn(text: string): readonly PriceOfEach[] {
  return [...text.matchAll(OF_EACH)].flatMap(([said, dollars = '', price = dollars, called = '']) => {
    const unit = UNITS.find((names) => new RegExp(`^(?:${names})$`, 'i').test(called));
    return unit ? { said, price: groupedNumber(price), isInDollars: dollars !== '', unit } : [];
  });
}

const TONNES_SAID = String.raw`(?:(?<!\p{L})(?:${OF_WEIGHT})\s+(\d+(?:\.\d+)?)|(?<![\d,.])(\d+(?:\.\d+)?)\s*(?:${OF_WEIGHT}))`;

/** "Tani 29.4 kwa dola 95", below a note of "USD 95.00 per tonne": no truck carries a single one, so that is never the whole amount. */
function pricedAsOnPaper(words: string, paper: string): PriceOfEach | undefined {
  const onPaper = pricesIn(paper).find(({ unit }) => unit === OF_WEIGHT);
  if (!onPaper) return undefined;
  const price = groupThousands(String(onPaper.price)).replaceAll(',', ',?');
  const saidSo = new RegExp(
    wrapped`
      (?:${TONNES_SAID}\s+(?:kwa|at|for|x|@)\s+)?(?:(?:${DOLLARS}|tzs|tshs?)\s*)?
      (?<![\d,.])${price}(?:\.00)?(?![,.]?\d)
    `,
    'iu',
  );
  const { 0: said, 1: behind, 2: count = behind } = saidSo.exec(words) ?? [];
  return said ? { ...onPaper, said, isOnPaper: true, ...(count && { count: Number(count) }) } : undefined;
}

/** "28.5 MT", "Net weight 28,500 kg" */
const TONNES = /(?<![\d,./-])(\d{1,3}(?:\.\d{1,3})?)\s*(?:mt|tonnes?|tons?|tani|t)\b/gi;
const KILOGRAMS = /(?<![\d,./-])(\d{1,3},?\d{3}(?:\.\d+)?)\s*kgs?\b/gi;
const KG_OF_TONNE = 1000;

const numbersIn = (paper: string, form: RegExp) =>
  new Set([...paper.matchAll(form)].map(([, number = '']) => groupedNumber(number)));

/** How many of them the paper has; 0 where it doesn't say, or says several. */
function countOf(unit: string, paper: string): number {
  const isWeight = /^t(?:on|an)/i.test(unit);
  const counted = isWeight ? TONNES : new RegExp(String.raw`(?<![\d,./-])(\d{1,3})\s+(?:x\s+)?(?:${unit})\b`, 'gi');
  const [count, another] = numbersIn(paper, counted);
  if (count || !isWeight) return count && !another ? count : 0;
  const [kilograms = 0, other] = numbersIn(paper, KILOGRAMS);
  return other ? 0 : kilograms / KG_OF_TONNE;
}

/**
 * "350,000 kila container", beside a note of 4 containers, is 1,400,000 in all. Where the paper doesn't say how many there were,
 * the price alone is no amount: what was said of it is left out, and told.
 */
export function withPriceOfEach(words: string, paper: string): WithPrice {
  const each = pricesIn(words)[0] ?? pricedAsOnPaper(words, paper);
  if (!each) return { words, open: '' };
  const { said, price, isInDollars, unit, count = countOf(unit, paper), isOnPaper } = each;
  const whole = isInDollars ? `USD ${roundedToCents(count * price)}` : Math.round(count * price);
  return count > 0
    ? { words: words.replace(said, `kiasi ${whole}`), open: '' }
    : { words: words.replace(said, ' ').replace(/^[\s,]+/, ''), open: said.trim(), isOnPaper };
}

export const askHowMany = (open: string) => `Sijajua ni ngapi kwa "${open}". Andika kiasi chote: "kiasi …".`;
