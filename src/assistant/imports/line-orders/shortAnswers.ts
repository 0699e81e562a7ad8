import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { payerNamed } from '@/assistant/imports/payers/linePayer';
import { lacksPayer, possiblePayers } from '@/assistant/imports/payers/paymentKnown';
import { kindOfLine } from '@/assistant/imports/told/partsOfLine';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { saysSamePaper } from '@/assistant/money/slips/on-papers/slipTwins';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { anotherCost } from './readRowEdit';

/** "Ile ya Dar", "nimetoa ya Tunduma", "it was the Dar one" */
const LEADS_TO_NAME = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ni|ile|hiyo|hela|pesa|ilikuwa|\p{L}*(?:toa|toka|lipa|lipwa|tumia)|it|was|is|that|of|in|one|taken|used|
      (?:ya|kwa) (?:huko|kule|pale)
    )(?!\p{L})|[,.!]
  `,
  'giu',
);

/** "Ya Tunduma", "cash, Dar", where it was asked which account has paid: the only one of those that it may be. */
function payerAnswered(words: string, { rows, payers = [] }: ExpenseImportSession): string | null {
  const [row] = rows.filter((each) => !each.isSkipped && lacksPayer(each));
  if (!row || /[\d?]/.test(words)) return null;
  const possible = possiblePayers(row, payers);
  const name = words.replace(LEADS_TO_NAME, ' ');
  const inCash = possible.filter(({ isCash }) => isCash);
  const payer = payerNamed(inCash, name) ?? payerNamed(possible, name);
  return payer ? `imelipwa na ${payer.label}` : null;
}

const CREDITOR =
  /^\W*(?:(?:ni|hizo|hizi|zote|it['’]?s|they['’]?re|are)\s+)*(?:deni\s+(?:la|kwa)|tunadaiwa\s+na|owed\s+to|we\s+owe)\s+(\p{L}[^,;.?\d]*)$/iu;

/** "Ndio, hii ni mpya", "ile ya jana ilikuwa ya kwenda": what was that one is none of this one. */
const IS_ANOTHER = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ny|z|mw|m)?ingine|mengine|mpya|tofauti|ya pili|mbili|second|another|different|new|separate|two|both|
      (?:ile|hiyo|that|the other)(?: one)?(?: (?:ya|of|from))? (?:jana|juzi|yesterday|before|kwanza|first)\b.* (?:ilikuwa|was)
    )(?!\p{L})
  `,
  'iu',
);
const IS_SAME =
  /(?<!\p{L})(?:ile ?ile|hiyo ?hiyo|yale ?yale|moja tu|same|tayari|already|\p{L}*mesha\p{L}+|duplicate|no|not|si|sio|siyo)(?!\p{L})/iu;
/** "Zingine weka", "ongeza nyingine ya 20,000" */
const ORDERS =
  /(?<!\p{L})(?:z?ote|all|rest|\p{L}?wek\p{L}+|post\p{L}*|ongeza|add|put|book|ruka|skip|toa|acha|andika|badilisha|change|lipa|pay)(?!\p{L})/iu;
const MOST_WORDS = 12;

/** "Parking za 491 ni mbili kweli": what names the line, by its truck, is no figure. */
function withoutTruck(words: string, { file }: ExpenseImportRow): string {
  const [digits = '-'] = /\d{3}/.exec(plateOfLine(file)) ?? [];
  return words.replace(
    new RegExp(String.raw`(?<![\d.,])(?:T\s?)?${digits}(?:\s?[A-Z]{3}(?![\p{L}]))?(?![\d]|[.,]\d)`, 'gu'),
    ' ',
  );
}

/** "Ni nyingine?", asked of the only line that the books, the file or another picture may have already */
function twinAnswered(typed: string, { rows }: ExpenseImportSession): string | null {
  const [at, another] = rows.flatMap(({ file, sameAs, status, isSkipped }, place) =>
    (sameAs !== undefined || status === 'maybe_posted' || file.doubt === 'seen before') && !isSkipped ? place : [],
  );
  const row = rows[at ?? -1];
  if (at === undefined || !row || another !== undefined) return null;
  const words = withoutTruck(typed, row);
  const kind = costKindIn(words);
  const isOfOther = kind !== null && rows.length > 1 && kind !== kindOfLine(row);
  if (isOfOther || /[\d?]/.test(words) || words.split(' ').length > MOST_WORDS) return null;
  const line = lineAt(rows, at);
  const isOfPicture = row.file.doubt === 'seen before';
  if (isOfPicture && (saysSamePaper(words) || IS_SAME.test(words))) return `mstari ${line} ruka`;
  const isOther =
    IS_ANOTHER.test(words) && !ORDERS.test(words) && !IS_SAME.test(words.replace(/^\W*(?:no|hapana)\b/i, ''));
  if (!isOther) return null;
  return isOfPicture ? `mstari ${line} ni gharama` : anotherCost(line);
}

/** "Ni deni la Morogoro Diesel", "we owe Iringa garage", where it was asked who is owed */
export function creditorAnswered(words: string, { asksPayer }: ExpenseImportSession): string | null {
  const [, name] = CREDITOR.exec(words) ?? [];
  return asksPayer && name ? `supplier ${name}` : null;
}

/** What answers the question that stands below a review, in as few words as people take for it; null for anything else. */
export const shortAnswer = (words: string, open: ExpenseImportSession) =>
  creditorAnswered(words, open) ?? payerAnswered(words, open) ?? twinAnswered(words, open);
