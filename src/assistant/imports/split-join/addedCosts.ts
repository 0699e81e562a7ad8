import { feesAdded } from '@/assistant/imports/cost-kinds/tillCharges';
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { CALLED, kindOfLine } from '@/assistant/imports/told/partsOfLine';
import { JOINING } from '@/assistant/language/commandWords';
import { tidy } from '@/assistant/language/phrases';
import { comesBesides } from '@/assistant/money/draft-changes/additions';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { capitalized } from '@/core/text/codeWords';
import { wrapped } from '@/core/text/wrapped';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** A cost that its user tells, and the file doesn't have. */
export interface AddedCost {
  readonly description: string;
  /** Empty where nobody has named any. */
  readonly truck: string;
  readonly day: string | null;
  readonly qty: number;
  readonly total: number;
  readonly currency?: Exclude<Currency, 'TZS'>;
}

interface Added {
  readonly costs: readonly AddedCost[];
  /** What is said of other lines. */
  readonly rest: string;
}

/** "Ongeza na parking 10,000", "usisahau toll 15,000" */
const ADDS =
  /(?<!\p{L})(?:(?:ku|tu|u|ni|mu)?(?:i|zi|u|li)?ongez(?:a|e|ee|ea)|usisahau|add|include|don'?t forget)(?!\p{L})/giu;
/** "…, wamesahau kuandika", "haimo kwenye list", "it was left out" */
const LACKS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:wa|a|tu|ni|u|m)(?:me|li)(?:i|zi)?sahau|ha(?:wa|tu|i|zi|ku|ja|ki)+(?:andik|wek|ingiz|rekod|orodhesh)\p{L}+|
      ha(?:i|zi)[mp]o|forgot(?:ten)?|
      (?:is |was |are |were )?(?:missing|left out|not (?:on|in) (?:the|this|their|your) (?:list|sheet|file))
    )(?!\p{L})
  `,
  'giu',
);
/** "Ongeza salio la Puma" fills up what the company has with them. */
const OF_FUNDS = /(?<!\p{L})(?:salio|balance|funds?|deposit|top ?up|akaunti|account)(?!\p{L})/iu;
/** "Kuna nyingine", "there's one more" */
const MORE = /(?<!\p{L})(?:nyingine|one more|another)(?!\p{L})/iu;
const CORRECTS = /(?<!\p{L})(?:iwe|ziwe|ifike|hadi|mpaka|si[yo]*|badala|not|instead|up to|becomes?)(?!\p{L})/iu;
const IS = /(?<!\p{L})(?:ni|ilikuwa|is|was)(?!\p{L})/giu;
/** They join, or point at the file. */
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ku)?(?:andika|weka|ingiza)|(?:ku|i|zi|a|wa|tu)(?:li|me)(?:sha)?(?:kuwa|lip(?:a|ia|wa)|toa|tumia)|kuna|pia|
      also|too|as well|there(?:['’]s| is| was| were)?|one more|another|nyingine|moja|(?:(?:he|they|we) )?paid|hii|hiyo|hilo|
      lile|hapo|humu|(?:kwenye|on|in)\s+(?:the\s+|this\s+|hii\s+)?(?:list|orodha|sheet|file|faili)|lori|gari|truck|
      please|tafadhali
    )(?!\p{L})
  `,
  'giu',
);
const JOINS_AT_ENDS =
  /^(?:(?:na|ya|za|wa|la|kwa|and|a|an|the|of|for|with|[,.;:=-])(?:\s+|$))+|(?:(?:^|\s+)(?:na|ya|za|wa|la|kwa|and|a|of|for|at|with|@|[,.;:=-]+))+$|[,.;:=-]+$/giu;
const LITRES = /(?<![\p{L}\d])(?:(?:lita|lit(?:re|er)s?)\s*\d*|\d+\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?))(?!\p{L})/giu;
const PARTS = /(?:[;!]|[,.](?!\d))\s*|\s+(?:na|and|plus)\s+/i;

/** Does somebody want more than the file has? Whoever does so leaves out none of its lines. */
export const addsToFile = (words: string) =>
  words.search(/(?<!\p{L})(?:\p{L}{0,4}ongez[ae]+|also add|add\b.*\b(?:also|too|as well))(?!\p{L})/iu) >= 0 &&
  !/\b(?:tu|pekee|only|just)\b/i.test(words);

function descriptionIn(text: string, amounts: readonly { readonly from: number; readonly to: number }[]): string {
  const named = amounts.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, text);
  const said = [ADDS, LACKS, BESIDE, IS, LITRES].reduce((left, words) => left.replace(words, ' '), withoutPlate(named));
  return tidy(tidy(withoutDays(said)).replace(JOINS_AT_ENDS, ' '));
}

/** Each amount with the words up to it: what it was for may stand a clause before. */
function upToAmounts(parts: readonly string[]): readonly string[] {
  const texts: string[] = [];
  let before = '';
  for (const part of parts) {
    before = `${before} ${part}`.trim();
    if (readNamedAmounts(part).length === 0) continue;
    texts.push(before);
    before = '';
  }
  return texts;
}

const isOrder = (words: string) => words.search(ADDS) >= 0;

/** The file has a line that may be meant. */
function mayBeLine(words: string, { truck, description, total }: AddedCost, { rows }: ExpenseImportSession): boolean {
  const kind = costKindIn(description);
  const isAlike = ({ file, expenseTypeLabel }: ExpenseImportRow) =>
    kind === (costKindIn(expenseTypeLabel) ?? costKindIn(file.description));
  const ofTruck = rows.filter(({ file }) => truckPlatesMatch(file.truckHint, truck));
  if (!isOrder(words)) return ofTruck.some((row) => isAlike(row) || row.file.total === total);
  return ofTruck
    .filter(isAlike)
    .some(({ file, isSkipped }) => words.search(IS) >= 0 || (isSkipped && file.total === total));
}

interface Said {
  /** What leads up to one amount. */
  readonly text: string;
  readonly words: string;
  /** "Parking ya T 103 DQC 10,000 na ya T 879 DTL 5,000" */
  readonly before?: AddedCost;
}

/** "Ongeza Jackson Shirima T 103 DQC 50,000", of a list of allowances: another truck gets what all the others get. */
function withKindOfAll(description: string, text: string, rows: readonly ExpenseImportRow[]): string {
  const [kind, other] = new Set(rows.map(kindOfLine));
  const [truck] = platesIn(text);
  const isNew = truck !== undefined && !rows.some(({ file }) => truckPlatesMatch(file.truckHint, truck));
  const isMore = costKindIn(description) === null && isOrder(text) && isNew && rows.length > 1;
  return isMore && kind && !other ? `${capitalized(CALLED[kind])} ${description}`.trim() : description;
}

function costIn({ text, words, before }: Said, { rows }: ExpenseImportSession): AddedCost | null {
  const amounts = readNamedAmounts(text);
  const [total, another] = amounts.flatMap(({ value }) => value ?? []);
  const said = capitalized(descriptionIn(text, amounts)) || (before?.description ?? '');
  const description = withKindOfAll(said, text, rows);
  if (!total || another || costKindIn(description) === null) return null;
  const named = [platesIn(text), platesIn(words), [...new Set(rows.map(({ file }) => file.truckHint))]];
  const [truck = '', other] = named.find(({ length }) => length > 0) ?? [];
  const [currency = 'TZS'] = currenciesIn(text);
  const qty = (costKindIn(description) === 'fuel' && extractLitersFromText(text)) || 1;
  // "Lita 100 kwa 3,100"
  const isPrice = qty > 1 && isLitrePrice(total, currency === 'TZS' ? undefined : currency);
  return {
    ...{ description, truck: other ? '' : truck, day: readReplyDate(text) ?? readReplyDate(words) },
    ...{ qty, total: isPrice ? qty * total : total, ...(currency !== 'TZS' && { currency }) },
  };
}

/**
 * "Ongeza …", "… wamesahau"; with its truck, "pia kulikuwa na …" says as much. With an account of its own, too, it is a cost
 * by itself, which a yes books alone.
 */
function tellsOfMore(words: string, { payers = [] }: ExpenseImportSession): boolean {
  const isSaid = isOrder(words) || words.search(LACKS) >= 0;
  const isOfFile = platesIn(words).length > 0 && payerPlacesIn(words, payers).length === 0;
  const isBeside = isOfFile && (comesBesides(words) || MORE.test(words));
  return (isSaid || isBeside) && !asksOfLines(words) && !OF_FUNDS.test(words);
}

/**
 * "T 726 DLK ongeza na parking 10,000, wamesahau kuandika": costs that the file lacks, each with what it was for and how much.
 * Null where words tell of none, or may as well be about a line that is there.
 */
export function costsAdded(words: string, open: ExpenseImportSession): Added | null {
  const fees = feesAdded(words, open.rows);
  if (fees.length > 0) return { costs: fees, rest: '' };
  if (!tellsOfMore(words, open)) return null;
  const parts = words.split(PARTS).filter((part) => part.trim());
  const isOfOther = (part: string) => namesLineNumber(part) || leaves(part.replace(ADDS, ' '));
  const own = parts.filter((part) => !isOfOther(part));
  const texts = upToAmounts(own.filter((part) => payerPlacesIn(part, open.payers ?? []).length === 0));
  const costs: AddedCost[] = [];
  for (const text of texts) {
    const cost = CORRECTS.test(text) ? null : costIn({ text, words: own.join(', '), before: costs.at(-1) }, open);
    if (!cost || mayBeLine(words, cost, open)) return null;
    costs.push(cost);
  }
  const rest = parts.filter(isOfOther).map((part) => part.replace(JOINING, ''));
  return costs.length > 0 ? { costs, rest: rest.join(', ') } : null;
}
