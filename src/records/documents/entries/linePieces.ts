import { type Currency, currencyPlacesIn } from '@/core/money/namedCurrency';
import { cellAmount } from '@/records/documents/sheets/sheetCells';
import { DAY_PIECE, MONTH_OF_YEAR } from '@/records/documents/sheets/sheetDays';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** What a figure of a line is. Of a "figure", nothing beside it tells whether it is money. */
export type PieceKind =
  | 'phone'
  | 'time'
  | 'period'
  | 'day'
  | 'month'
  | 'truck'
  | 'number'
  | 'price'
  | 'count'
  | 'money'
  | 'denied'
  | 'figure';

/** Longer files come out of programs, whose columns hold what their headings say. */
export const MOST_LINES = 2000;

/** Between the cells of a row */
export const CELL_BORDER = ' | ';

export interface Piece {
  readonly kind: PieceKind;
  readonly text: string;
  readonly at: number;
  /** 0 for what is no amount, below 0 for what is taken off. */
  readonly value: number;
  readonly currency?: Currency;
}

const AMOUNT = String.raw`\d{1,3}(?:[,.]\d{3})+(?:\.\d\d)?|\d+(?:\.\d+)?`;
const CODE = '(?:tzs|tshs?|usd|us\\$|\\$)';
/** "500 TZS", "20 LTR" */
const NO_PLATE =
  '(?!(?:TZS|TSH|USD|ZMW|CDF|KES|LTR|LTS|LIT|AGO|PCS|KGS|KMS|DAY|JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEP|OCT|OKT|NOV|DEC|DES|PMS|PAX|BAG|BOX|SET|NOS)\\b)';
const UNIT = '(?:lita|lit(?:re|er)s?|litr|ltrs?|lts?|l)';

/** "14 - 19 October 2026", "tar 8-19", "1 to 15/10" */
const PERIOD = new RegExp(
  String.raw`(?:\btar(?:ehe)? )?(?<![\w.,/-])\d{1,2}(?:[/.]\d{1,2})?\s?(?:-|–|to|hadi|mpaka)\s?(?:\d{1,2}(?=\s*$)|${DAY_PIECE.source})`,
  'gi',
);

/** "Voucher 5521" */
export const PAPERS = 'inv|invoice|ref|lpo|dn|note|slip|voucher|hati';
/** "K350" are kwacha, and no number. In this order: what one has taken, no later one takes. */
const FORMS: readonly (readonly [PieceKind, RegExp])[] = [
  ['phone', /(?<![\w.,])(?:\+?255|0)\s?[67]\d{2}[ -]?\d{3}[ -]?\d{3}(?!\d)/g],
  ['time', /(?<![\w.,/])\d{1,2}:\d{2}(?::\d{2})?(?!\d)/g],
  ['truck', new RegExp(String.raw`\b(?:[Tt] ?\d{3}\s*[A-Za-z]{3}|(?<!\d[.,])\d{3} ?${NO_PLATE}[A-Z]{3})\b`, 'g')],
  ['period', PERIOD],
  ['day', DAY_PIECE],
  ['month', MONTH_OF_YEAR],
  ['month', /\b20[2-5]\d\b(?![,.]?\d)/g],
  [
    'number',
    new RegExp(
      String.raw`(?<![\w,.])(?!tzs|tshs?|usd|k\d+\b(?![/-]))[a-z]{1,5}[-/]?\d[\w/-]*\d(?![\w,.]*\d)|\b(?:no|number|namba|jc|job(?: ?card)?|${PAPERS})\b[.:#]{0,2} ?\d+(?![\d.,])`,
      'gi',
    ),
  ],
  [
    'count',
    new RegExp(
      String.raw`(?<![\w.,])(?:${AMOUNT})(?=\s?${UNIT}\b|\s?[x×*@]\s?(?:${CODE}\s?)?\d)|(?<=(?<!\d\s?)\b${UNIT}\s)(?:${AMOUNT})(?![\w,.]*\d)`,
      'gi',
    ),
  ],
  ['price', new RegExp(String.raw`(?<=(?<![a-z])[x×*@]\s?(?:${CODE}\s?)?|\bat\s(?:${CODE}\s?)?)(?:${AMOUNT})`, 'gi')],
  [
    'money',
    /(?<![\w.,/]|\w-)\d{1,3}(?:,\d{3})+(?:\.\d+)?(?![\w,]*\d)k?|(?<![\w.,/])\d{4,9}(?:\.\d+)?(?![\w/]*\d)|(?<![\w.,/])\d+(?:\.\d+)?k\b/gi,
  ],
  ['figure', /(?<![\w.,/])\d+(?:\.\d+)?(?![\w/]*\d)/g],
];

/** "USD 240.00", "1500 USD", "3,045/=" */
function currencyBeside(line: string, from: number, to: number): Currency | undefined {
  return currencyPlacesIn(line).find(
    (place) =>
      (place.to <= from && /^[\s.:]*$/.test(line.slice(place.to, from))) ||
      (place.from >= to && /^\s*$/.test(line.slice(to, place.from))),
  )?.currency;
}

function pieceOf(line: string, kind: PieceKind, text: string, at: number): Piece {
  const end = at + text.length;
  if (kind === 'truck') return { kind, text: formatSystemTruckPlate(text), at, value: 0 };
  if (['phone', 'time', 'period', 'day', 'month', 'number'].includes(kind)) return { kind, text, at, value: 0 };
  const currency = currencyBeside(line, at, end);
  const isTakenOff =
    /(?:^|[\s|(])[-–−]\s?(?:tzs|usd)?\s?$/i.test(line.slice(0, at)) || /^\s?cr\b/i.test(line.slice(end));
  const value = cellAmount(text) * (isTakenOff && kind === 'money' ? -1 : 1);
  const isMoney = kind === 'money' || (kind === 'figure' && currency !== undefined);
  // "Ni 45,000 sio 35,000"
  const isDenied = isMoney && /\b(?:sio|siyo|si|not|badala ya|instead of)\W*$/i.test(line.slice(0, at));
  return { kind: isDenied ? 'denied' : isMoney ? 'money' : kind, text, at, value, ...(currency && { currency }) };
}

/** Every figure of a line, as what it is; all else are words. */
export function piecesIn(line: string): readonly Piece[] {
  let left = line;
  const pieces = FORMS.flatMap(([kind, form]) =>
    [...left.matchAll(form)].map(({ 0: text, index }) => {
      left = left.slice(0, index) + '¤'.repeat(text.length) + left.slice(index + text.length);
      return pieceOf(line, kind, text, index);
    }),
  );
  return pieces.toSorted((one, other) => one.at - other.at);
}

const LABELS_TRUCK = /(?<!\S)(?:gari|lori|truck)\W*$/i;

/** Without its figures, but for those that count something: "air hose 4 pcs". The "x" of "2 x 35,000" goes with them. */
export function wordsBetween(line: string, pieces: readonly Piece[]): string {
  return pieces
    .filter(({ kind }, at) => kind !== 'figure' || at === 0)
    .reduceRight((left, { at, text, kind }) => {
      const length = kind === 'truck' ? (/^T? ?\d{3} ?[A-Z]{3}/i.exec(left.slice(at))?.[0].length ?? 0) : text.length;
      // "Gari T 105 DYL", but not "Fundi Truck Spares"
      const before = kind === 'truck' ? left.slice(0, at).replace(LABELS_TRUCK, '') : left.slice(0, at);
      return `${before} ${left.slice(at + length)}`;
    }, line)
    .replace(/(?<!\S)(?:[^\p{L}\d]+|[xX])(?!\S)|\/=|\|/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}
