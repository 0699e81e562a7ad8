/*
 * Builds the one message that shows a whole import at once, and the session that waits for its
 * answer. The rows are first brought up to date, then sorted into a plan; message, flags and
 * positions all come from that same plan. Going through review adds what must happen around it:
 * fresh books before, and the question about an exchange rate after.
 */
import { askForRate, rateText } from '@/assistant/imports/amounts/exchangedLines';
import { withTotalsProven } from '@/assistant/imports/amounts/provenLines';
import { areBooksFresh, BOOKS_NOT_WHOLE, refreshBooks } from '@/assistant/imports/books/books';
import { reResolveRoutesInSession } from '@/assistant/imports/books/expenseComparison';
import { lacksOnlyTrip, offTripOrder } from '@/assistant/imports/cost-kinds/monthlyLines';
import { officeText } from '@/assistant/imports/cost-kinds/officeCosts';
import { feesText } from '@/assistant/imports/cost-kinds/tillCharges';
import { withinFunds } from '@/assistant/imports/payers/withinFunds';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { paragraphs } from '../../money/talk/moneyTexts';
import { DOUBTS, nameOfBooked, otherAmounts } from '../importTexts';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  type ImportReply,
  lineAt,
  NOTHING_AWAITED,
} from '../importTypes';
import { type BulkReviewPlan, buildBulkReviewPlan, countIssuesByStatus, rowsAt } from './bulkPlan';
import { readyLines } from './linesReady';
import { issueLines, repeatedLines, typesOffered } from './linesWaiting';
import { asksPayer, owedLines, payerAsked } from './payersAndDebts';

const IF_RIGHT = '    Kama jumla ya faili ndiyo yenye kosa, sema "mistari yote ni sahihi".';
const OF_NO_TRIP = '  Ni gharama ya lori tu, ya nje ya safari?';
/**
 * Offered from two waiting lines without a day upwards; a single one has its own sentence in its
 * reason.
 */
const OF_ONE_DAY = '  Kama zote ni za siku moja, sema mf. "zote ni za tarehe 18" au "zote ni za leo".';
const HEAD = 'Ukaguzi wa pamoja';

/**
 * Knows a review by its opening words, so the text built below has to keep HEAD at its very start.
 */
export function isReview(message: string): boolean {
  return message.startsWith(HEAD);
}

const MOST_BOOKED = 3;

/** Of a few papers, their user reads which of them the books have. */
const bookedLines = (all: readonly ExpenseImportRow[]): readonly string[] => {
  // Nothing is listed where otherAmounts has something to tell of these rows, or where there are
  // more than three: of 4 booked lines, the count at the top has to do.
  const booked = otherAmounts({ rows: all }).length > 0 ? [] : all;
  return booked.length > 0 && booked.length <= MOST_BOOKED
    ? ['', ...booked.map((row) => `✓ Ipo kwenye vitabu tayari: ${nameOfBooked(row)}`)]
    : [];
};

/**
 * The plan has to be built from this same session, as its positions are looked up in open.rows.
 * Sections with nothing to say give an empty list and leave no gap. Repeated and skipped lines
 * aren't in the counts at the top: of 10 lines with 2 booked, 5 ready, 1 repeated, 1 skipped and 1
 * issue, it shows 10, 2, 5 and 1.
 */
function formatBulkReviewMessage(open: ExpenseImportSession, plan: BulkReviewPlan): string {
  const { alreadyPosted, ready, repeated, skipped, issues } = plan;
  const readyRows = rowsAt(open, ready);
  const sum = readyRows.reduce((total, { file }) => total + file.total, 0);
  const other = otherAmounts(open);
  const numbers = (isRefused: boolean) =>
    skipped
      .filter((at) => (open.rows[at]?.file.doubt === 'refused') === isRefused)
      .map((at) => lineAt(open.rows, at))
      .join(', ');
  const leftOut = [numbers(false), numbers(true) && `${numbers(true)} (${DOUBTS.refused})`].filter(Boolean).join('; ');
  return [
    `${HEAD} — ${open.fileName}`,
    `Mistari: ${open.rows.length} · ✓ tayari imepost (mfumo/DONE): ${alreadyPosted.length} · → zinaweza kuchapishwa: ` +
      `${ready.length} · ⚠ tatizo: ${issues.length}`,
    ...(ready.length > 0
      ? [
          `Jumla ya zisizokuwa: ${formatMoneyWhole(sum)}`,
          '',
          'Zitachapishwa (route + tarehe sahihi):',
          ...readyLines(open, ready),
          ...feesText(readyRows),
        ]
      : ['', 'Hakuna zisizokuwa zinazoweza kuchapishwa kiotomatiki.']),
    ...bookedLines(rowsAt(open, alreadyPosted)),
    ...owedLines(open),
    ...rateText(open),
    ...(other.length > 0 ? ['', ...other] : []),
    ...repeatedLines(open, repeated),
    ...(skipped.length > 0 ? ['', `Imerukwa, haitachapishwa: ${leftOut}.`] : []),
    ...(issues.length > 0
      ? [
          '',
          `Mistari yenye tatizo (${countIssuesByStatus(open, issues)}):`,
          ...issueLines(open, issues),
          ...(rowsAt(open, issues).filter(({ file }) => file.doubt === 'no day').length > 1 ? [OF_ONE_DAY] : []),
          ...(rowsAt(open, issues).some(({ file }) => file.doubt === 'total') ? [IF_RIGHT] : []),
          ...offTripOrder(open.rows).map(
            (order) => `${OF_NO_TRIP} ${ready.length > 0 ? 'Sema' : 'Jibu ndio, au sema'} "${order}".`,
          ),
          ...typesOffered(open, issues),
        ]
      : []),
    ...officeText(open),
    ...payerAsked(open, issues),
    ...(ready.length > 0
      ? ['', 'Jibu **ndio** kuchapisha zote mara moja. **mstari mmoja** = ukaguzi wa moja moja. **ghairi** = acha.']
      : []),
  ].join('\n');
}

/** Finds all trips anew and shows what one yes will book. */
export function startBulkReview(imported: ExpenseImportSession): ImportReply & { session: ExpenseImportSession } {
  // Both passes come before the plan: what they change in a row decides its group, and message and
  // session must speak of the same rows.
  const open = reResolveRoutesInSession(withTotalsProven(imported));
  const plan = buildBulkReviewPlan(open);
  // Decides what a yes means. With something ready it books, otherwise it can answer whether a
  // cost was off trip, so awaitingBulkConfirm and asksIfOffTrip are never on together.
  const hasReady = plan.ready.length > 0;
  return {
    message: formatBulkReviewMessage(open, plan),
    session: {
      ...open,
      ...NOTHING_AWAITED,
      awaitingBulkConfirm: hasReady,
      asksIfOffTrip: !hasReady && open.rows.some(lacksOnlyTrip),
      asksPayer: rowsAt(open, plan.issues).some(asksPayer),
      oneByOneMode: false,
      index: hasReady ? 0 : (plan.issues[0] ?? 0),
    },
  };
}

/** The review, on books that are whole. */
export async function review(open: ExpenseImportSession, token: string, said = ''): Promise<ImportReply> {
  const current = areBooksFresh(open) ? open : await refreshBooks(open, token);
  // Stops before any line is sorted, so no yes to a booking is asked for on books that are known
  // in part.
  if (!current.booksAreWhole) {
    return { message: paragraphs(said, BOOKS_NOT_WHOLE), session: { ...current, ...NOTHING_AWAITED } };
  }
  // Comes before the plan, as the rows it gives back are the ones that are sorted and shown.
  const { message, session } = startBulkReview(await withinFunds(current, token));
  // Asked of the finished review, so its question stands last. Where there is none, askedRate
  // becomes undefined and an earlier question is forgotten.
  const rate = await askForRate(session, token);
  return {
    message: paragraphs(said, message, rate?.message ?? ''),
    session: { ...session, askedRate: rate?.askedRate },
  };
}
