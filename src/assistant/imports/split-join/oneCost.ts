import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
  rowOf,
} from '@/assistant/imports/importTypes';
import { spokenLines } from '@/assistant/imports/line-orders/lineCommand';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { withUnheard } from '@/assistant/imports/unheard/remarkHeld';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { linesTouched } from '@/assistant/uploads/which-line/readerOfLines';
import { wrapped } from '@/core/text/wrapped';
import { wholeFigures } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';

/** "Zote mbili pamoja", "as one entry", "pamoja na kufunga". Whoever orders to book them together may mean one after the other. */
const TOGETHER = new RegExp(
  wrapped`
    ^(?:(?:ni|ziwe|iwe|it'?s|make (?:it|them))\s+)?(?:(?:zote|yote|hizi|all|both)\s+)?
    (?:(?:mbili|tatu|nne|two|three|four|of them)\s+)?(?:
      (?:kwa\s+)?pamoja|together|
      (?:(?:as|in|into|kwenye|kama)\s+)?(?:(?:one|single|a single) (?:entry|cost|expense)|(?:entry|gharama) moja)
    )(?:\s+(?:na|with)\s+(\p{L}.*))?\W*$
  `,
  'iu',
);

/** "Weka yote pamoja", "jumlisha iwe moja", "as one border cost": all of it, whatever it lists. But "weka zote pamoja" books each. */
const AS_A_WHOLE = new RegExp(
  wrapped`
    ^\W*(?:(?:weka|iwe|andika|rekodi|ingiza|put|book|make|post)\s+)?(?:it\s+)?(?:
      yote\s+(?:kwa\s+)?pamoja|(?:all\s+)?as\s+(?:one|a\s+single)(?:(?:\s+\p{L}+)?\s+(?:cost|expense|entry|line))?|
      (?:(?:jumlisha|unganisha|jumuisha)\s*)(?:(?:[yz]ote|hizi|gharama)\s*)*(?:(?:(?:i|zi)we|kuwa)\s+(?:(?:gharama|mstari)\s+)?m?moja)?|
      (?:(?:[yz]ote|hizi|gharama)\s+)*(?:i|zi)we\s+(?:(?:gharama|mstari)\s+)?m?moja|gharama\s+moja
    )(?:\s+(?:tu|only|please|tafadhali|pls))*\W*$
  `,
  'iu',
);

const SAYS_COST = /\b(?:entry|cost|expense|gharama)\b/i;

const sumOf = (amounts: readonly number[]) => amounts.reduce((sum, amount) => sum + amount, 0);

/** The lines of a bill as one; it goes by the largest of them. */
export function asOneCost(rows: readonly ExpenseImportRow[], main: ExpenseImportRow): ExpenseImportRow {
  const alike = rows.filter(({ expenseTypeId }) => expenseTypeId === main.expenseTypeId);
  const counts = alike.map(({ file }) => file.qty);
  // Two fees are no two pieces.
  const qty = counts.every((count) => count === 1) ? 1 : sumOf(counts);
  const total = sumOf(rows.map(({ file }) => file.total));
  return {
    ...main,
    file: {
      ...main.file,
      ...wholeFigures({ qty, unitPrice: total / qty, total }, main.file.currency),
      description: [...new Set(rows.map(({ file }) => file.description))].join(', '),
    },
    ...(main.dollars && {
      dollars: { ...main.dollars, total: sumOf(rows.map(({ dollars }) => dollars?.total ?? 0)) },
    }),
  };
}

/** The lines of one bill as a single cost, where its user wants that; `rest` is what else was said. */
export function withOneCostSaid(open: ExpenseImportSession, words: string) {
  const { rows } = open;
  const unchanged = { open, rest: words };
  const clauses = clausesOf(words);
  const together = clauses.find((clause) => TOGETHER.test(clause) || AS_A_WHOLE.test(clause));
  const kind = costKindIn(words);
  const isCalled = ({ expenseTypeLabel }: ExpenseImportRow) => kind !== null && costKindIn(expenseTypeLabel) === kind;
  const [main, another] = rows.toSorted(
    (one, other) => Number(isCalled(other)) - Number(isCalled(one)) || other.file.total - one.file.total,
  );
  const isInOneMoney = new Set(rows.map(({ file, dollars }) => `${file.currency} ${dollars?.rate}`)).size === 1;
  if (!together || !main || !another || !areOfOneBill(rows) || !isInOneMoney || rows.some(isRowAlreadyPosted))
    return unchanged;
  const named: readonly string[] = wordsIn(TOGETHER.exec(together)?.[1] ?? '');
  // A toll beside the diesel is another cost, unless it is named.
  const isPartOfIt = ({ expenseTypeId, file }: ExpenseImportRow) =>
    SAYS_COST.test(together) ||
    AS_A_WHOLE.test(together) ||
    expenseTypeId === main.expenseTypeId ||
    wordsIn(file.description).some((word) => named.includes(word));
  if (!rows.every(isPartOfIt)) return unchanged;
  return {
    open: analyseRows({ ...open, rows: [asOneCost(rows, main)], index: 0 }),
    rest: clauses.filter((clause) => clause !== together).join(', '),
  };
}

/** "… ziwe mstari mmoja", "… ni kitu kimoja", "put … as one line", "unganisha …" */
const AS_ONE = new RegExp(
  wrapped`
    [\s,;]*(?<!\p{L})(?:
      (?:(?:na|and)\s+)?(?:(?:zi|ya|i)(?:we|wekwe|andikwe|weke|andike|unganishwe|unganishe)|ni)\s+(?:(?:kwenye|kama|kuwa|katika)\s+)?
      (?:(?:mstari|gharama|entry|line)\s+m?moja|kitu\s+kimoja)|
      (?<=[,;]\s*)(?:one\s+(?:line|entry)|mstari\s+mmoja(?=\W*$))|
      (?:(?:and\s+)?(?:put|make|book|write|enter|join)\s+(?:them\s+)?)?(?:(?:into?|on)\s+(?:one|a\s+single)\s+(?:line|entry|cost|expense|row)|as\s+(?:one|a\s+single)(?:\s+(?:line|entry|cost|expense|row))?)
    )(?!\p{L})
  `,
  'iu',
);
const NUMBERED =
  /(?<!\p{L})((?:mi?stari|lines?|rows?)\s+\d+)(?:\s*(?:,|na|and|&|\+)\s*(?:(?:mstari|line|row)\s+)?\d+)+/giu;

const IS = /\s(?:ni|iwe|ziwe|yawe|zilikuwa|are|were|is|=)\s/iu;

const numbersIn = (words: string) =>
  [...words.matchAll(NUMBERED)].flatMap(({ 0: said }) => said.match(/\d+/g)?.map(Number) ?? []);

const VERB = /^\W*(?:put|make|book|write|enter|join|weka|andika)\s/iu;

/** Which lines are named, and what they shall be. */
function partsOf(words: string) {
  const at = AS_ONE.exec(words);
  const before = words.slice(0, at?.index).replace(VERB, '');
  const [names = '', ...told] = before.split(IS);
  const behind = words
    .slice((at?.index ?? 0) + (at?.[0].length ?? 0))
    .replace(/^[\s,;]*(?:(?:[yzw]a|kama|of|for|as)\s+)?/iu, '');
  const said = [told.join(' ni '), behind].filter((part) => /\p{L}/u.test(part)).join(', ');
  return { names, said };
}

/** "Chakula na vocha ni posho, ziwe mstari mmoja tarehe 28": what they shall be, and have afterwards, names no others. */
function linesNamed(words: string, open: ExpenseImportSession): readonly number[] {
  const { names } = partsOf(words);
  return numbersIn(names).length > 0 ? numbersIn(names) : linesTouched(withoutDays(names), spokenLines(open));
}

/** Several lines shall be one, and nobody knows which, or they can't be: those that are named wait. */
export const withOthersHeld = (open: ExpenseImportSession, words: string): ExpenseImportSession | null =>
  AS_ONE.test(words) && !words.includes('?')
    ? { ...withUnheard(open, words, linesNamed(words, open)), awaitingBulkConfirm: false }
    : null;

/** "Chakula na vocha ziwe mstari mmoja": lines of one truck become the first of them; `rest` is what else was said. */
export function withLinesJoined(open: ExpenseImportSession, words: string) {
  const unchanged = { open, rest: words };
  if (!AS_ONE.test(words)) return unchanged;
  const lines = linesNamed(words, open);
  const rows = lines.flatMap((line) => rowOf(open.rows, line) ?? []);
  const [first] = rows;
  const areAlike =
    new Set(rows.map(({ file, dollars }) => `${plateOfLine(file)} ${file.currency} ${dollars?.rate}`)).size === 1;
  const areOpen = rows.every((row) => !isRowAlreadyPosted(row) && !row.isSkipped);
  if (!first || rows.length < 2 || rows.length < lines.length || !areAlike || !areOpen) return unchanged;
  const joined = { ...asOneCost(rows, first), unheard: undefined };
  const left = open.rows.flatMap((row, at) => {
    // The others keep their numbers.
    const line = lineAt(open.rows, at);
    return row === first ? { ...joined, line } : rows.includes(row) ? [] : { ...row, line };
  });
  const { said } = partsOf(words);
  const isOfField = /^(?:tarehe|siku|date|lori|bei|jumla)(?!\p{L})/iu.test(said);
  return {
    open: analyseRows({ ...open, rows: left, index: 0 }),
    rest: said && `mstari ${lineAt(open.rows, open.rows.indexOf(first))} ${isOfField ? '' : 'ni '}${said}`,
  };
}
