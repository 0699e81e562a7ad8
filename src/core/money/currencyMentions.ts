import { memoizeByText } from '@/core/text/memoizeByText';

/**
 * Finds the currencies that a text names, in Swahili and English. If there is none, the column, the file's header or
 * the account decides, and otherwise it is Tanzanian shillings. If there are several, a single number next to them may
 * be in any of them.
 */
export type Currency = (typeof CURRENCIES)[number];

export const CURRENCIES = [
  ...(['TZS', 'USD', 'ZMW', 'CDF', 'KES', 'UGX', 'RWF', 'BIF', 'MWK', 'MZN', 'ZAR', 'EUR', 'GBP'] as const),
  ...(['CNY', 'AED', 'INR'] as const),
];

export interface CurrencyMention {
  readonly currency: Currency;
  readonly from: number;
  readonly to: number;
  /** Several countries use this name, and the text names none of them. */
  readonly isShared?: true;
}

/** "Shilingi za Kenya" (shillings of Kenya), "shilingi elfu tano za Kenya" (five thousand of them) */
const shillingsOf = (country: string) => `(?:shs?|shilingi)(?=(?: [\\w,.]+){0,8} [yz]a ${country})`;

type Forms = readonly (readonly [Currency, form: string])[];

/**
 * Names with their country come first. "Kwacha" or "franc" alone means the currency on the routes to Zambia and Congo.
 */
const WORDS: Forms = [
  ['KES', `kes|k\\.?shs?|kenyan? sh(?:s|illings?)?|${shillingsOf('kenya')}`],
  ['UGX', `ugx|u\\.?shs?|ugandan? sh(?:s|illings?)?|${shillingsOf('uganda')}`],
  ['TZS', 'tzs|tz?[./]?shs?|tanzanian? sh(?:s|illings?)?|(?:[yz]a )?kitanzania'],
  ['USD', 'usd|(?:(?:us|united states) )?dollars?|dola'],
  ['MWK', 'mwk|malawi(?:an)? kwachas?|kwacha [yz]a malawi'],
  ['ZMW', 'zm[wk]|(?:zambian )?kwachas?'],
  ['RWF', 'rwf|frw|rwandan? francs?|francs? rwandais|faranga [yz]a rwanda'],
  ['BIF', 'bif|fbu|burundi(?:an)? francs?|francs? burundais|faranga [yz]a burundi'],
  ['CDF', 'cdf|(?:congolese )?francs?|franka|faranga'],
  ['MZN', 'mzn|metical|meticais'],
  ['ZAR', 'zar|rands?|randi'],
  ['EUR', 'eur|euros?|yuro'],
  ['GBP', 'gbp|pounds?|pauni'],
  ['CNY', 'cny|rmb|yuan'],
  ['AED', 'aed|dirhams?'],
  ['INR', 'inr|rupees?'],
];

const FIGURE = String.raw`\d[\d,.]*(?![\w/-])`;
const PRICE = String.raw`(?:\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d+\.\d\d)(?![\w/-])`;

const HEADED = String.raw`(?<=\b(?:[Mm]ontant|[Aa]mount|[Tt]otal|[Pp]rix|[Pp]rice|[Kk]iasi) )`;

/**
 * Letters are a currency sign only next to a number, alone, or after a heading of amounts: "250K" means thousands,
 * "R500" is a truck. A "K" between two numbers belongs to the second if it touches it, or if that number is written as
 * a price.
 */
const SIGNS: Forms = [
  ['USD', String.raw`(?:[Uu][Ss]?)?\$`],
  ['EUR', '€'],
  ['GBP', '£'],
  ['MWK', String.raw`\bMK(?=\s?${FIGURE})|${HEADED}MK\b`],
  [
    'ZMW',
    String.raw`\bZK\b|\bZK(?=\d)|\bK(?=${FIGURE}|\s${PRICE})|(?<!\d\s)\bK(?=\s${FIGURE})|(?<=^|\()K(?=$|\))|${HEADED}K$`,
  ],
  ['ZAR', String.raw`\bR(?=\s?${PRICE})`],
  ['CDF', String.raw`\bFC(?=\s?${FIGURE})|(?<=\d\s?)(?:FC|fc)\b|(?<=^|\()FC(?=$|\))|${HEADED}FC\b`],
];

/** "Sh" and "/=" are used for the shillings of any country. */
const ANY_SHILLINGS = String.raw`(?<![a-z])(?:shs?|shilingi|shillings?)(?![a-z])|(?<=\d\s?)/[=-](?!\w)|(?<=\d)=(?!\s*[\d=])`;

const groupsOf = (forms: Forms) => forms.map(([, form]) => `(${form})`).join('|');
const EACH_WORD = new RegExp(`(?<![a-z])(?:${groupsOf(WORDS)})(?![a-z])|${ANY_SHILLINGS}`, 'gi');
const EACH_SIGN = new RegExp(groupsOf(SIGNS), 'g');

function placesOf(text: string, each: RegExp, forms: Forms): readonly CurrencyMention[] {
  return [...text.matchAll(each)].map((match) => {
    const [currency] = forms[match.slice(1).findIndex(Boolean)] ?? ['TZS'];
    return { currency, from: match.index, to: match.index + match[0].length };
  });
}

type Countries = readonly (readonly [Currency, country: string])[];

/** Names that several countries use. By default, the first country is meant. */
const SHARED: readonly (readonly [name: RegExp, ...Countries])[] = [
  [
    /^(?:k|kwachas?)$/i,
    ['ZMW', 'zambian?|lusaka|ndola|kitwe|chingola|solwezi|kabwe|nakonde|kapiri|chirundu'],
    ['MWK', 'malawi(?:an)?|lilongwe|blantyre|mzuzu|karonga|songwe'],
  ],
  [
    /^(?:francs?|franka|faranga)$/i,
    ['CDF', 'congo|kongo|drc|congolais|lubumbashi|kolwezi|likasi|kasumbalesa|sakania|goma|bukavu'],
    ['RWF', 'rwandan?|rwandais|kigali|rusumo'],
    ['BIF', 'burundi(?:an)?|burundais|bujumbura|gitega|kobero'],
  ],
];

function ownerNamed(countries: Countries, text: string): Currency | undefined {
  const each = countries.map(([, names]) => `(${names})`).join('|');
  const named = new RegExp(String.raw`(?<!\p{L})(?:${each})(?!\p{L})`, 'iu').exec(text);
  return countries[(named?.slice(1) ?? []).findIndex(Boolean)]?.[0];
}

/**
 * Looks for a country in the same line or clause, then in the whole text, where the first one counts: documents begin
 * with their sender.
 */
function ownerOf({ from, to }: CurrencyMention, text: string, countries: Countries): Currency | undefined {
  const start = Math.max(...['\n', ',', ';'].map((end) => text.lastIndexOf(end, from))) + 1;
  const [rest = ''] = text.slice(to).split(/\n|[,;](?!\d)/, 1);
  return ownerNamed(countries, text.slice(start, to) + rest) ?? ownerNamed(countries, text);
}

/**
 * In "TOTAL PAID (MWK) K 120,000", the code "MWK" says whose currency "K" is. Without a code, a country in the text
 * decides.
 */
function withOwners(places: readonly CurrencyMention[], text: string): readonly CurrencyMention[] {
  return places.map((place) => {
    const [, ...countries] = SHARED.find(([name]) => name.test(text.slice(place.from, place.to))) ?? [];
    if (countries.length === 0) return place;
    const codes = places.filter(({ currency, from, to }) => text.slice(from, to).toUpperCase() === currency);
    const [coded, another] = new Set(
      codes.flatMap(({ currency }) => (countries.some(([own]) => own === currency) ? currency : [])),
    );
    const owner = coded && !another ? coded : ownerOf(place, text, countries);
    return { ...place, ...(owner ? { currency: owner } : { isShared: true as const }) };
  });
}

const OTHER_SHILLINGS: readonly Currency[] = ['KES', 'UGX'];

/** In the order of the text. The "/=" in "KES 500/=" isn't a second currency. */
export const findCurrencyMentions = memoizeByText((text): readonly CurrencyMention[] => {
  // Files have thousands of numbers and dates, which name no currency.
  if (!/[a-z$€£=]|\/-/i.test(text)) return [];
  const places = [...placesOf(text, EACH_WORD, WORDS), ...placesOf(text, EACH_SIGN, SIGNS)];
  places.sort((a, b) => a.from - b.from);
  return withOwners(places, text).filter(({ currency, from, to }, index) => {
    const before = places[index - 1];
    const isAny = currency === 'TZS' && /^(?:s|\/|=)/i.test(text.slice(from, to));
    return !(
      isAny &&
      before &&
      OTHER_SHILLINGS.includes(before.currency) &&
      !/[a-z]/i.test(text.slice(before.to, from))
    );
  });
});

export function findCurrencies(text: string): readonly Currency[] {
  return [...new Set(findCurrencyMentions(text).map(({ currency }) => currency))];
}
