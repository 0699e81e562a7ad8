/*
 * Leads through an import line by line: shows a line, takes the answer, and moves to the next that
 * needs somebody. Answers go through answerRow, which changes or confirms but books nothing
 * itself; it sets awaitingConfirm, and postCurrent does the booking. In between, the session
 * carries everything: the index of the line, the counts, and which question is open. A session of
 * null in a reply means that the review has ended.
 */
import { areBooksFresh, BOOKS_NOT_WHOLE, refreshBooks } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { formatConfirmPost, formatRouteConfirmPrompt, formatRowPrompt } from '@/assistant/imports/importTexts';
import {
  changeRow,
  type ExpenseImportRow,
  type ExpenseImportSession,
  type ImportReply,
  isRowAlreadyPosted,
  type KeepImport,
  NOTHING_AWAITED,
} from '@/assistant/imports/importTypes';
import {
  isExpenseCheckIntent,
  isPostIntent,
  isRouteAckText,
  isSkipText,
  isStartReview,
} from '@/assistant/imports/importWords';
import { lacksPayer } from '@/assistant/imports/payers/paymentKnown';
import { applyRoutePick, routeById } from '@/assistant/imports/trucks/routeResolution';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { postRows } from './bulkPost';
import { review } from './bulkReview';
import { ASKS_PAYER, payerLines } from './payersAndDebts';

type Open = ExpenseImportSession;
type Reply = ImportReply;

const HINT = 'Bulk: sema "post zote" · mstari mmoja: ukaguzi wa moja moja · ruka: ruka mstari.';

export function promptOf({ rows, index }: Open): string {
  return formatRowPrompt(rows, index);
}

/** Nothing is left to do for it: it is in the books, or counts as one with another. */
export function isDone({ status, sameAs }: ExpenseImportRow): boolean {
  // Skipped lines aren't done in this sense, so callers that look for the next line test isSkipped
  // as well.
  return status === 'posted_ok' || sameAs !== undefined;
}

export function ended({ posted, skipped }: Open): string {
  return `Ukaguzi umekamilika — posted: ${posted}, skipped: ${skipped}.`;
}

export function finished({ posted, skipped }: Open): string {
  return `Ukaguzi umekamilika. Posted: ${posted}, skipped: ${skipped}.`;
}

/** On to the next line that needs somebody. `said` comes before its prompt, `last` in place of it at the end. */
export function advance(open: Open, said: string, last = `${said}\n${ended(open)}`): Reply {
  // The line at hand is left out even if it isn't done, so the review ends when no other line is
  // open.
  const left = open.rows.flatMap((row, at) => (isDone(row) || row.isSkipped || at === open.index ? [] : at));
  // Before this line, only "mstari 12" leaves any.
  const next = left.find((at) => at > open.index) ?? left[0];
  if (next === undefined) return { message: last.trim(), session: null };
  // Questions about the line that is left must not stay open, or a yes would be taken for the new
  // one.
  const session = { ...open, ...NOTHING_AWAITED, index: next };
  return { message: paragraphs(said, promptOf(session)), session };
}

/**
 * Marks the row and raises the count together: the mark keeps advance from coming back to it. The
 * closing words are a function because they need the count after this skip; without one, undefined
 * lets advance use its own.
 */
function skip(open: Open, said: string, last?: (skipped: Open) => string): Reply {
  const passed = changeRow(open, open.index, (row) => ({ ...row, isSkipped: true }));
  const skipped = { ...passed, skipped: open.skipped + 1 };
  return advance(skipped, said, last?.(skipped));
}

function skipRow(open: Open): Reply {
  return skip(open, 'Ruka.', (skipped) => `Imerukwa. ${ended(skipped)}`);
}

/**
 * Starts at the first line that is neither done nor skipped, unless a position is given. If none
 * is left, findIndex gives -1 and the index stays where it was.
 */
export function goOneByOne(
  open: Open,
  said: string,
  at = open.rows.findIndex((row) => !isDone(row) && !row.isSkipped),
): Reply {
  const session = { ...open, ...NOTHING_AWAITED, oneByOneMode: true, index: at < 0 ? open.index : at };
  return { message: paragraphs(said, promptOf(session)), session };
}

function pickRoute(open: Open, row: ExpenseImportRow, text: string): Reply {
  const { routeCandidates = [], file } = row;
  const said = normalizeAssistantText(text);
  // A bare number counts from 1: "2" takes routeCandidates[1], while "0" finds nothing and asks
  // again. Other words have to contain the first eight characters of a route's id, or its label.
  const candidate = /^\d+$/.test(said)
    ? routeCandidates[Number(said) - 1]
    : routeCandidates.find(
        ({ routeId, label }) =>
          said.includes(routeId.slice(0, 8).toLowerCase()) || said.includes(normalizeAssistantText(label)),
      );
  if (!candidate) return isSkipText(text) ? skipRow(open) : { message: promptOf(open), session: open };
  const route = routeById(open.routesCatalog, candidate.routeId);
  // A pick is refused if its route isn't in the catalogue or doesn't cover the day of the expense.
  // The session stays as it was, so the same choice is open again.
  if (!route || !dateInRouteRange(file.expenseDate, route)) {
    const refusal =
      `Route uliyochagua haiendani na tarehe ${file.expenseDate}.\n` +
      'Chagua namba ya route ambayo tarehe hiyo iko kati ya kuanza na kumalizika kwake.';
    return { message: paragraphs(refusal, promptOf(open)), session: open };
  }
  // The rows are analysed again with the new route in place, and the route still has to be
  // confirmed. The prompt is made from the row that comes out of this, not from the one passed in.
  const picked = analyseRows(
    changeRow(open, open.index, (old) => ({ ...applyRoutePick(old, route), routeConfirmed: false })),
  );
  const now = picked.rows[open.index] ?? row;
  return {
    message: paragraphs(formatRouteConfirmPrompt(now), 'Jibu ndio kuhakikisha route, kisha sema post.'),
    session: { ...picked, awaitingRouteConfirm: true },
  };
}

/** Books the line that is looked at. */
export async function postCurrent(open: Open, token: string, keep?: KeepImport): Promise<Reply> {
  // Stale books are read again before anything is posted, and without whole books nothing is:
  // awaitingConfirm goes off and the line stays.
  const current = areBooksFresh(open) ? open : await refreshBooks(open, token);
  if (!current.booksAreWhole) return { message: BOOKS_NOT_WHOLE, session: { ...current, awaitingConfirm: false } };
  const row = current.rows[open.index];
  // An earlier try got through. Tested before the next check, which would count the line as
  // skipped.
  if (row?.isBooked) return advance(current, '✓ Post expense — imefanikiwa: jaribio la awali lilifika.');
  if (!row || isRowAlreadyPosted(row)) return skip(current, 'Expense hii tayari imepost — hairudiwi tena.');
  // A line that equals another is not posted; its prompt is shown again with no yes awaited.
  if (row.sameAs !== undefined) return { message: promptOf(current), session: { ...current, awaitingConfirm: false } };
  const { session, outcomes } = await postRows({ ...current, awaitingConfirm: false }, [open.index], token, keep);
  const [outcome] = outcomes;
  if (outcome?.status === 'booked') {
    const done = '✓ Post expense — imefanikiwa.';
    const last = `Ukaguzi umekamilika — posted/updated: ${session.posted}, skipped: ${session.skipped}.`;
    // The closing words take their counts from the session that postRows gives back, not from the
    // one before it.
    return { ...advance(session, done, `${done}\n${last}`), booked: 1 };
  }
  if (outcome?.status === 'there before') return skip(session, 'Expense hii tayari imepost — hairudiwi tena.');
  // Stays on the line without a yes awaited, so its user reads the reason and can change something
  // first.
  if (outcome?.status === 'refused') {
    return { message: `✗ Post expense — imeshindikana.\nSababu: ${outcome.reason}`, session };
  }
  // Any other outcome, or none at all, leaves open whether the line was booked. It counts neither
  // as posted nor as skipped, and awaitingConfirm goes on again so that a yes can settle it.
  const message =
    'Haijulikani kama imerekodiwa: jibu la server halikufika. Andika ndio: vitabu vitasomwa tena, na mstari utarekodiwa ' +
    'mara moja tu.';
  return { message, session: { ...session, awaitingConfirm: true } };
}

/** Whether it is said of the line that is looked at, and not of the list. */
export function answersRow({ status }: ExpenseImportRow, text: string): boolean {
  const tests = [isSkipText, isPostIntent, isRouteAckText, isExpenseCheckIntent, isStartReview];
  // A bare number belongs to the line just while it asks for a route.
  return tests.some((test) => test(text)) || (status === 'pick_route' && /^\d+$/.test(text));
}

/**
 * The order carries meaning: what the status demands comes first, then a route that waits for its
 * yes, then skipping, then posting. On the usual way, "post" asks for the route, a yes confirms
 * it, a second "post" sets awaitingConfirm.
 */
export async function answerRow(open: Open, row: ExpenseImportRow, text: string, token: string): Promise<Reply> {
  const prompt = promptOf(open);
  const confirmRoute = (said: string): Reply => {
    const confirmed = changeRow(open, open.index, (old) => ({ ...old, routeConfirmed: true }));
    return { message: paragraphs(said, promptOf(confirmed)), session: { ...confirmed, awaitingRouteConfirm: false } };
  };
  const askForRoute = (): Reply => ({
    message: formatRouteConfirmPrompt(row),
    session: { ...open, awaitingRouteConfirm: true },
  });

  if (row.status === 'posted_ok') return advance(open, '', finished(open));
  // Goes before the test for skip words, as pickRoute handles those itself.
  if (row.status === 'pick_route') return pickRoute(open, row, text);
  if (isExpenseCheckIntent(text)) {
    const checked = analyseRows(open);
    const said = `Ukaguzi — expense ${open.index + 1} / ${open.rows.length}:`;
    return { message: paragraphs(said, promptOf(checked)), session: checked };
  }
  // While the route waits for its yes, anything but a yes or a skip, "post" included, brings the
  // same question again.
  if (open.awaitingRouteConfirm && !row.routeConfirmed) {
    if (isRouteAckText(text)) return confirmRoute('Sawa — route imethibitishwa.');
    return isSkipText(text) ? skipRow(open) : askForRoute();
  }
  if (isSkipText(text)) return skipRow(open);
  if (row.status === 'file_math_error') {
    return {
      message: paragraphs(prompt, 'Rekebisha thamani (badilisha idadi/bei/jumla) au sema "ruka".'),
      session: open,
    };
  }
  // From here on the row is not_posted, so the checks below needn't look at its status.
  if (row.status !== 'not_posted') {
    return { message: paragraphs(prompt, 'Rekebisha file (route/type) au sema "ruka".'), session: open };
  }
  // Outside of one by one, a word to post is meant for the whole list and leads to the bulk
  // review.
  if (!open.oneByOneMode && isPostIntent(text)) return review(open, token);
  if (isPostIntent(text)) {
    // Three things stand before the question to confirm: the line must not equal another, its
    // payer must be known, and its route must be confirmed. The first that fails decides the
    // reply.
    if (row.sameAs !== undefined) return { message: prompt, session: open };
    if (lacksPayer(row)) return { message: paragraphs(prompt, ASKS_PAYER), session: { ...open, asksPayer: true } };
    return row.routeConfirmed
      ? { message: formatConfirmPost(row, payerLines([row])), session: { ...open, awaitingConfirm: true } }
      : askForRoute();
  }
  if (isRouteAckText(text) && !row.routeConfirmed) return confirmRoute('Route imethibitishwa.');
  // Starting counts at the first line alone; further on, the same words get the hint at the end.
  if (isStartReview(text) && open.index === 0) {
    if (row.routeConfirmed) return { message: prompt, session: open };
    const asking = askForRoute();
    return { ...asking, message: paragraphs(prompt, asking.message) };
  }
  return { message: paragraphs(prompt, HINT), session: open };
}
