/** Amounts as people say them: "laki 5", "500k", "milioni mbili na laki tano". */

export const NUMBER = String.raw`\d{1,3}(?: \d{3})+(?!\d)|\d[\d,.]*`;

const THOUSAND = 1_000;
const HUNDRED_THOUSAND = 100_000;
const MILLION = 1_000_000;
const UNITS: Readonly<Record<string, number>> = {
  ...{ milioni: MILLION, million: MILLION, millioni: MILLION, milion: MILLION, mil: MILLION, m: MILLION },
  ...{ laki: HUNDRED_THOUSAND, lakh: HUNDRED_THOUSAND, lak: HUNDRED_THOUSAND },
  ...{ elfu: THOUSAND, thousand: THOUSAND, k: THOUSAND },
};
export const UNIT = Object.keys(UNITS).join('|');
/** In Swahili the number follows: "laki 5". */
const LEADING = 'milioni|million|laki|elfu';

const HUNDRED = 'mia';
const COUNTS: Readonly<Record<string, number>> = {
  ...{ moja: 1, mbili: 2, tatu: 3, nne: 4, tano: 5, sita: 6, saba: 7, nane: 8, tisa: 9, kumi: 10 },
  ...{ ishirini: 20, thelathini: 30, arobaini: 40, hamsini: 50, sitini: 60, sabini: 70, themanini: 80, tisini: 90 },
  ...{ [HUNDRED]: 100, nusu: 0.5, robo: 0.25 },
};
const COUNT = String.raw`(?:${Object.keys(COUNTS).join('|')})\b`;
const SPOKEN = String.raw`${COUNT}(?:\s+(?:na\s+)?${COUNT})*`;
const PART = String.raw`\s+na\s+(?:nusu|robo)\b`;
const TERM =
  String.raw`(?:(?:${NUMBER})\s*(?:${UNIT})\b(?:${PART})?` +
  String.raw`|\b(?:${LEADING})\s*(?:(?:${NUMBER})(?!\w)(?:${PART})?|${SPOKEN})|\b(?:nusu|robo)\s+(?:${LEADING})\b)`;
/** An amount with its units, as the source of an expression. */
export const SPOKEN_AMOUNT = String.raw`${TERM}(?:[\s,]*(?:\bna\s+)?${TERM})*`;

const EACH_TERM = new RegExp(TERM, 'gi');

function numberOf(digits: string): number {
  const plain = digits.replace(/ |[,.]+$/g, '');
  // "1,5 milioni" has a comma where others write a dot.
  return Number(/^\d+,\d\d?$/.test(plain) ? plain.replace(',', '.') : plain.replaceAll(',', ''));
}

function termOf(text: string) {
  let [unit, count, before] = [1, 0, ''];
  for (const [word] of text.toLowerCase().matchAll(/[a-z]+|\d[\d,. ]*/g)) {
    if (UNITS[word]) unit = UNITS[word];
    else if (before === HUNDRED && word !== 'na') count += 100 * ((COUNTS[word] ?? 1) - 1);
    else count += COUNTS[word] ?? (/^\d/.test(word) ? numberOf(word) : 0);
    before = word;
  }
  return { unit, amount: count * unit };
}

/** What a text adds up to: each part is counted in a smaller unit than the one before. Null without a unit. */
export function readSpokenAmount(text: string): number | null {
  let [sum, smallest] = [0, Number.POSITIVE_INFINITY];
  for (const [term] of text.matchAll(EACH_TERM)) {
    const { unit, amount } = termOf(term);
    if (unit >= smallest) break;
    [sum, smallest] = [sum + amount, unit];
  }
  return Number.isFinite(sum) && sum > 0 ? Math.round(sum) : null;
}
