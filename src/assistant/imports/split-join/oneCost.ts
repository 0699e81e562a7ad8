import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from '@/assistant/imports/importTypes';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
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
