import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { isTown } from '../../answers/logistics/places';
import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '../importTypes';
import { isCalled } from './sharesWord';

type Rows = readonly ExpenseImportRow[];

const PLATE = String.raw`T \d{3} [A-Z]{3}`;
const ORDINALS = ['kwanza|first', 'pili|second', 'tatu|third', 'nne|fourth', 'tano|fifth', 'mwisho|last'];
/** "The second one of T 381 DZB", "ya mwisho ya T 381 DZB" */
const OF_TRUCK = new RegExp(
  String.raw`(?<!\p{L})(?:(?:[ywl]a|the)\s+)?(?:${ORDINALS.map((names) => `(${names})`).join('|')})(?:\s+(?:one|line|fill|mstari))?\s+(?:[ywzl]a|of|for|on)\s+(${PLATE})(?!\p{L})`,
  'giu',
);

/** Of the lines of a truck, the one at that place. */
function withPlacesOfTruck(words: string, rows: Rows): string {
  return words.replace(OF_TRUCK, (said, ...found: readonly string[]) => {
    const place = found.slice(0, ORDINALS.length).findIndex(Boolean);
    const truck = found[ORDINALS.length] ?? '';
    const lines = rows.flatMap((row, at) => (truckPlatesMatch(plateOfLine(row.file), truck) ? lineAt(rows, at) : []));
    const line = place === ORDINALS.length - 1 ? lines.at(-1) : lines[place];
    return line === undefined ? said : `mstari ${line}`;
  });
}

const LACKS = String.raw`(?:(?:(?:the\s+)?(?:one|line)\s+)?(?:without|with no|(?:that|which) has no)(?:\s+an?)?|(?:ile\s+|mstari\s+)?(?:i|u|li)si(?:yo|o|lo)\s+na|amba(?:yo|lo|o)\s+ha(?:i|u|li)na|(?:ile\s+)?(?:i|u|ha)?(?:me|na)?kosa)`;
const FACTS: readonly (readonly [RegExp, (row: ExpenseImportRow) => boolean])[] = [
  [
    new RegExp(String.raw`(?<!\p{L})${LACKS}\s+(?:gari|lori|truck|plate)(?!\p{L})`, 'iu'),
    ({ file }) => !plateOfLine(file),
  ],
  [
    new RegExp(String.raw`(?<!\p{L})${LACKS}\s+(?:tarehe|siku|date|day)(?!\p{L})`, 'iu'),
    ({ file }) => file.isUndated === true,
  ],
  [
    new RegExp(String.raw`(?<!\p{L})${LACKS}\s+(?:kiasi|bei|amount|price)(?!\p{L})`, 'iu'),
    ({ file }) => file.total === 0,
  ],
];

/** "Isiyo na gari ni ya T 742 DZG": what a line lacks names it, where no other lacks it. */
function withLackingNamed(words: string, rows: Rows): string {
  return FACTS.reduce((said, [called, lacks]) => {
    const lacking = rows.flatMap((row, at) => (!row.isSkipped && lacks(row) ? { row, line: lineAt(rows, at) } : []));
    // Of "T 103", at least a part is there.
    const bare = lacking.filter(({ row }) => !row.file.truckHint);
    const [only, another] = lacking.length > 1 ? bare : lacking;
    return !only || another ? said : said.replace(called, `mstari ${only.line}`);
  }, words);
}

const DIGITS =
  /(?<![\p{L}\d.,/+:-]|\b(?:elfu|laki|mia|tsh|tzs|sh|usd|dola|rate)\s+|\d\s)(?:T\s?)?(\d{3})(?![\d\p{L}]|[.,/%-]\d|\s?(?:[A-Z]{3}|k|elfu|laki|lita|litres?|ltrs?|l|tzs|usd)(?!\p{L}))/gu;

/** "Cash for 379", "ya 315 ilikuwa tarehe 28": the only truck of the list with these digits, where no figure has them. */
function withDigitsOfTrucks(words: string, rows: Rows): string {
  const trucks = [...new Set(rows.map(({ file }) => formatSystemTruckPlate(plateOfLine(file))).filter(Boolean))];
  const figures = new Set(
    rows.flatMap(({ file, dollars }) =>
      [file.total, file.unitPrice, dollars?.total ?? 0].flatMap((size) => [size, size / 1000]).concat(file.qty),
    ),
  );
  return words.replace(DIGITS, (said, digits: string) => {
    // A line may say no more than "T 103" itself.
    const asWritten = rows.flatMap(({ file }, at) =>
      !plateOfLine(file) && file.truckHint.replace(/\D+/g, '') === digits ? lineAt(rows, at) : [],
    );
    if (asWritten.length > 0) return asWritten.length === 1 ? `mstari ${asWritten[0]}` : said;
    const [truck, another] = trucks.filter((plate) => plate.includes(` ${digits} `));
    return truck && !another && !figures.has(Number(digits)) ? truck : said;
  });
}

const PAPER = 'slip|vocha|vouchers?|receipts?|risiti|docket|note';

/** "PV 304 iwe 140,000", "vocha 304": the only line whose document has that number. */
function withDocumentsNamed(words: string, rows: Rows): string {
  return rows.reduce((said, { file }, at) => {
    const [, letters = '', digits = ''] = /^\W*([A-Z]*)[ /-]*(\d{2,})$/i.exec(file.documentNumber ?? '') ?? [];
    const isOnly = rows.filter(({ file: { documentNumber = '' } }) => documentNumber.endsWith(digits)).length === 1;
    if (!digits || !isOnly) return said;
    const called = [letters, PAPER].filter(Boolean).join('|');
    const named = new RegExp(
      String.raw`(?<!\p{L})(?:${called})(?:\s+(?:no\.?|namba))?[ /-]*${digits}(?![\d\p{L}]|[.,]\d)`,
      'giu',
    );
    return said.replace(named, `mstari ${lineAt(rows, at)}`);
  }, words);
}

const PRODUCT = /(?<![\d.,])(\d[\d,.]*)\s*[x×*@]\s*(\d[\d,.]*)\s*(?:=|ni|is)\s*(\d[\d,]*)(?![\d.,]*\d)/giu;
const numberOf = (figure = '') => Number(figure.replaceAll(',', ''));

/** "2 x 640 = 1,280,000" says the total, and how it comes about. */
const withProducts = (words: string) =>
  words.replace(PRODUCT, (said, one: string, other: string, whole: string) => {
    const product = numberOf(one) * numberOf(other);
    return [product, product * 1000].includes(numberOf(whole)) ? `jumla ${whole}` : said;
  });

/** "Hiyo fine ni …", "the fine was …", "police fine: …": what a clause is about */
const SUBJECT =
  /(?<=^\W*|[,;.]\s+|(?<!\p{L})(?:na|and|halafu|kisha|then)\s+)((?:(?:hiyo|hii|ile|that|the|this)\s+)?)(\p{L}+(?:\s+(?!ni\s)\p{L}+){0,4}?)(?=\s*[:=]\s|\s+(?:ni|iwe|ilikuwa|i?weke|is|was)\s)/giu;
const IS_PAYER = /(?<!\p{L})(?:cash|petty|float|till|benki?|bank|akaunti|account|supplier)(?!\p{L})/iu;

const MOST_WORDS = 3;
const JOINT = /\s+(?:na|and)\s+/iu;

/**
 * "Fine ni ya T 876 DPT": a word that no other line has names its line, whichever truck that gets. Of "chai na boda", each has to name
 * one.
 */
const withWordsNamed = (words: string, rows: Rows) =>
  words.replace(SUBJECT, (said, _, subject: string) => {
    const names = subject.split(JOINT);
    // "Fan belt na brake fluid" are both spare parts, and two lines.
    const areQuoted = names.length > 1 && names.every((name) => /\p{L}\s+\p{L}/u.test(name));
    const isKind = !areQuoted && costKindIn(subject) !== null;
    const each = subject.split(/\s+/);
    const isLong = !areQuoted && each.length > MOST_WORDS;
    const isOther = IS_PAYER.test(subject) || isKind || isLong || each.some(isTown);
    const isMeant = (name: string, description: string) =>
      areQuoted ? description.toLowerCase().includes(name.toLowerCase()) : isCalled(name, description);
    const named = names.map((name) =>
      rows.flatMap(({ file }, at) => (isMeant(name, file.description) ? lineAt(rows, at) : [])),
    );
    return isOther || named.some(({ length }) => length !== 1) ? said : `mstari ${named.flat().join(' na mstari ')}`;
  });

const OF_ITS_TRUCK = new RegExp(
  String.raw`(?<=^\W*|[,;.]\s+|(?<!\p{L})(?:na|and)\s+)(?:(?:hiyo|ile|that|the)\s+)?(\p{L}+(?:\s+\p{L}+){0,2}?)\s+(?:[ywl]a|of|for|on)\s+(?:(?:gari|lori|truck)\s+)?(${PLATE})(?!\p{L})`,
  'giu',
);

/** "The yard fee of T 315 DXS is parking": of the lines of that truck, the one that has these words, whatever the others are. */
const withWordsOfTruck = (words: string, rows: Rows) =>
  words.replace(OF_ITS_TRUCK, (said, name: string, truck: string) => {
    const own = rows.flatMap((row, at) =>
      truckPlatesMatch(plateOfLine(row.file), truck) ? { row, line: lineAt(rows, at) } : [],
    );
    const [called, another] = own.filter(({ row }) => isCalled(name, row.file.description));
    return own.length > 1 && called && !another ? `mstari ${called.line}` : said;
  });

/** A sentence whose lines are named as people call them: by their place, document, their truck's digits, or what they lack. */
export function withLinesCalled(words: string, { rows }: ExpenseImportSession): string {
  if (rows.length < 2) return withProducts(words);
  const called = withDigitsOfTrucks(withDocumentsNamed(withProducts(words), rows), rows);
  return withWordsNamed(withLackingNamed(withWordsOfTruck(withPlacesOfTruck(called, rows), rows), rows), rows);
}
