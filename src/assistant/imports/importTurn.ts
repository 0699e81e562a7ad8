/*
 * Answers one chat message during an expense import and returns the reply with the next session; a
 * null session ends the import. `handleExpenseImportTurn` splits the message into commands and
 * passes them one by one to `answer`, each with the session that the one before has left. `answer`
 * takes orders about the whole file first, then goes to `answerReview` while the bulk review waits
 * for a yes, and otherwise edits the current line or hands it to `answerRow`. The awaiting flags
 * in the session decide what a plain yes means. Posting happens only in `book` and `postCurrent`,
 * each reached by a yes to its own question.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { readCostKind } from '@/records/expenses/costKind';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { moduleTitle } from '../actions/moduleAccess';
import { unconfirmedMessage } from '../money/unconfirmedMessages';
import type { AmbiguousLineCommand } from '../uploads/spokenLine';
import { isBankChargeRow } from './bankChargeRows';
import { LIMITING_WORDS } from './bookFileRequest';
import { areBooksFresh, INCOMPLETE_BOOKS_MESSAGE, isRowUnconfirmed, reloadBooks } from './books';
import { executeBulkPost, postRows } from './bulkPost';
import { formatPayersAndDebts, isBulkReviewMessage, startBulkReview } from './bulkReview';
import { updateImportRowStatuses } from './expenseComparison';
import {
  isBulkPostIntent,
  isExpenseCheckIntent,
  isImportCancellation,
  isImportConfirmation,
  isOneByOneIntent,
  isPostAllIntent,
  isPostIntent,
  isRouteAckText,
  isSkipText,
  isStartReview,
  readLineNumber,
  readLinesToSkip,
  readPayerCommand,
  readSupplierCommand,
  readTypeCommand,
} from './importCommands';
import { askForImportRate, convertImportToShillings, readImportExchangeRate } from './importExchangeRates';
import { formatConfirmPost, formatImportRow, formatRouteConfirmPrompt, formatRowPrompt } from './importTexts';
import {
  changeRow,
  type ExpenseImportRow,
  type ExpenseImportSession,
  type ImportReply,
  isRowAlreadyPosted,
  type SaveImport,
} from './importTypes';
import { convertToLineCommand, findAmbiguousLineCommand, mentionsLineOrPlate, splitLineCommands } from './lineCommand';
import { changeSupplier, editRow } from './lineEdits';
import { findPayerForLine } from './linePayer';
import { DATE_COMMAND_PREFIX, PAYER_COMMAND_PREFIX, readFileCommands } from './readFileCommands';
import { applyRoutePick, routeById } from './routeResolution';
import { applyRowEdit, readRowEdit } from './rowEdits';

type Open = ExpenseImportSession;
type Reply = ImportReply;

const SIGN_IN = 'Please sign in again.';
const CANCELLED = 'Ukaguzi wa expenses umefutwa. Unaweza kupakia file tena wakati wowote.';
const WAITS = 'Bado nasubiri uthibitisho wa mwisho. Jibu ndio kuchapisha, ghairi kuacha.';
const HINT = 'Bulk: sema "post zote" · mstari mmoja: ukaguzi wa moja moja · ruka: ruka mstari.';
const WHICH = 'Ni mstari upi? Andika namba yake, mf. "3" — au "mstari 3 bei 2600". Kwa mistari yote: "zote bei 2600".';
/**
 * Spread into the session when another line or step takes over, so that a later yes can't answer a
 * question that is no longer on screen.
 */
const NOTHING_AWAITED = { awaitingBulkConfirm: false, awaitingRouteConfirm: false, awaitingConfirm: false } as const;

/**
 * Drops empty texts, so callers can pass '' for a part that doesn't apply. The blank line between
 * parts matters: `handleExpenseImportTurn` splits replies there to find what was done.
 */
function paragraphs(...texts: readonly string[]): string {
  return texts.filter(Boolean).join('\n\n');
}

function promptOf({ rows, index }: Open): string {
  const row = rows[index];
  // An index without a row gives an empty text, which `paragraphs` leaves out.
  return row ? formatRowPrompt(row, index, rows.length) : '';
}

/** True if the line is in the books, or is a duplicate. */
function isDone({ status, sameAs }: ExpenseImportRow): boolean {
  // `sameAs` is 0 for a duplicate of the first line, so it is compared with undefined and not
  // tested for truth.
  return status === 'posted_ok' || sameAs !== undefined;
}

function ended({ posted, skipped }: Open): string {
  return `Ukaguzi umekamilika — posted: ${posted}, skipped: ${skipped}.`;
}

function finished({ posted, skipped }: Open): string {
  return `Ukaguzi umekamilika. Posted: ${posted}, skipped: ${skipped}.`;
}

/** Shows the next line that needs an answer, below `said`. If none is left, shows `last`. */
function advance(open: Open, said: string, last = `${said}\n${ended(open)}`): Reply {
  const left = open.rows.flatMap((row, at) => (isDone(row) || row.isSkipped || at === open.index ? [] : at));
  // Earlier lines are only left after a jump such as "mstari 12" (line 12).
  const next = left.find((at) => at > open.index) ?? left[0];
  // Nothing is left, so the import ends. The trim removes the line break that the default `last`
  // starts with if `said` is empty.
  if (next === undefined) return { message: last.trim(), session: null };
  const session = { ...open, ...NOTHING_AWAITED, index: next };
  return { message: paragraphs(said, promptOf(session)), session };
}

/**
 * `last` is a function because its text shows the number of skipped lines, which is known only
 * after the increment below. If 2 were skipped before, it gets a session with 3.
 */
function skip(open: Open, said: string, last?: (skipped: Open) => string): Reply {
  const passed = changeRow(open, open.index, (row) => ({ ...row, isSkipped: true }));
  const skipped = { ...passed, skipped: open.skipped + 1 };
  return advance(skipped, said, last?.(skipped));
}

function skipRow(open: Open): Reply {
  return skip(open, 'Ruka.', (skipped) => `Imerukwa. ${ended(skipped)}`);
}

/** Leaves out the lines that a message names. In the review line by line, the current line stays on screen. */
async function skipLines(open: Open, lines: readonly number[], token: string): Promise<Reply> {
  // One number without a row refuses the whole order before anything is changed.
  if (lines.some((line) => !open.rows[line - 1])) return noSuchLine(open);
  // Lines already skipped or posted don't match, so naming a line twice doesn't raise the skipped
  // count twice.
  const isMeant = (row: ExpenseImportRow, at: number) =>
    lines.includes(at + 1) && !row.isSkipped && !isRowAlreadyPosted(row);
  const rows = open.rows.map((row, at) => (isMeant(row, at) ? { ...row, isSkipped: true as const } : row));
  // Counts in `open.rows`, the rows before the change. In the new `rows` the lines are already
  // marked as skipped, and `isMeant` would find none.
  const left = { ...open, rows, skipped: open.skipped + open.rows.filter(isMeant).length };
  // In the bulk review there is no current line to return to, so the whole review is shown again.
  if (!open.oneByOneMode) return review(left, token);
  if (lines.includes(open.index + 1)) return advance(left, 'Ruka.', `Imerukwa. ${ended(left)}`);
  return { message: paragraphs('Ruka.', promptOf(left)), session: left };
}

function goOneByOne(
  open: Open,
  said: string,
  at = open.rows.findIndex((row) => !isDone(row) && !row.isSkipped),
): Reply {
  // `findIndex` gives -1 if no line is open; the index then stays where it was.
  const session = { ...open, ...NOTHING_AWAITED, oneByOneMode: true, index: at < 0 ? open.index : at };
  return { message: paragraphs(said, promptOf(session)), session };
}

/** Shows the review. Outdated books are reloaded first. */
async function review(open: Open, token: string, said = ''): Promise<Reply> {
  // The review says what is in the books already, so it must not be built on an outdated copy.
  const current = areBooksFresh(open) ? open : await reloadBooks(open, token);
  if (!current.booksAreWhole) {
    // Clears all awaiting flags, so that no yes can post while duplicates can't be checked against
    // the whole books.
    return { message: paragraphs(said, INCOMPLETE_BOOKS_MESSAGE), session: { ...current, ...NOTHING_AWAITED } };
  }
  const { message, session } = await startBulkReview(current);
  // Uses the session that the review returns. Its `askedRate` is then set even if there is nothing
  // to ask, which removes an older proposal that a yes could still accept.
  const rate = await askForImportRate(session, token);
  return {
    message: paragraphs(said, message, rate?.message ?? ''),
    session: { ...session, askedRate: rate?.askedRate },
  };
}

/** Posts the lines, then asks for missing exchange rates. */
async function book(open: Open, token: string, keep?: SaveImport): Promise<Reply> {
  const reply = await executeBulkPost(open, token, keep);
  // If posting has ended the import, the session is null, no rate is asked for and the reply goes
  // out unchanged.
  const rate = reply.session && (await askForImportRate(reply.session, token));
  return rate && reply.session
    ? {
        ...reply,
        message: paragraphs(reply.message, rate.message),
        session: { ...reply.session, askedRate: rate.askedRate },
      }
    : reply;
}

/**
 * Reads a message while the bulk review waits for a yes. Cancelling, confirming and going line by
 * line come first; after that the words are tried as a change of supplier, type, figure or payer.
 */
async function answerReview(open: Open, text: string, token: string, keep?: SaveImport): Promise<Reply> {
  // A cancelling word together with a line or plate is about that line, so it goes on to the tests
  // below. Unlike `cancel`, this keeps the session and only withdraws the question.
  if (isImportCancellation(text) && !mentionsLineOrPlate(text)) {
    return { message: 'Bulk post imeghairiwa.', session: { ...open, awaitingBulkConfirm: false, heldEdit: undefined } };
  }
  // After a message that wasn't understood, a yes shows the review again instead of posting,
  // because the change the user asked for was not made.
  if (isImportConfirmation(text)) return open.isUnclear ? review(open, token) : book(open, token, keep);
  if (isOneByOneIntent(text)) return goOneByOne(open, 'Sawa — ukaguzi wa mstari mmoja.');

  const asked = readLineNumber(text);
  const said = asked?.rest ?? text;
  const current = { ...open, heldEdit: undefined, heldWords: undefined, heldLines: undefined };
  // Undefined means that no line was named, which differs from 0, the first line.
  const position = asked ? asked.line - 1 : undefined;
  if (position !== undefined && !open.rows[position]) return noSuchLine(open);
  // A line number with nothing after it opens that line in the review line by line.
  if (asked && !said) return goOneByOne(current, '', position);
  const supplier = readSupplierCommand(said);
  if (supplier) {
    const { said: done, session } = await changeSupplier(current, supplier, token, position);
    // Getting the same session object back is taken to mean that nothing was changed. If a line
    // was named, the pending yes is then withdrawn, so that it can't post the line with its old
    // supplier.
    return asked && session === current ? heldBack(current, done) : review(session, token, done);
  }
  // Without a named line, index -1 finds no row, so the second argument is true, just as for a row
  // that has no type yet.
  const isType = readTypeCommand(said, open.rows[position ?? -1]?.expenseTypeId === undefined) !== null;
  if (!isType && !readRowEdit(said) && !readPayerCommand(said)) {
    // "Post all" only repeats the review here; the yes to it does the posting. If the message also
    // matches `LIMITING_WORDS`, it doesn't mean all lines and is reported as not understood.
    if (!said || (isPostAllIntent(said) && !LIMITING_WORDS.test(said))) return review(current, token);
    const unread = asked ? `Mstari ${asked.line} haujabadilika: sikuelewa` : 'Sikuelewa';
    const { message, session } = await review(current, token, `${unread} "${said}". Mfano: "mstari 3 bei 2600".`);
    // Makes the next yes show the review again, see the confirmation test above.
    return { message, session: session && { ...session, isUnclear: true } };
  }
  // In a file with a single line, an edit needs no line number.
  const only = open.rows.length === 1 ? 0 : position;
  if (only === undefined) {
    // Keeps the words of the edit while asking for the line. As long as they are held,
    // `handleExpenseImportTurn` answers a yes with the same question.
    return { message: WHICH, session: { ...open, heldEdit: said } };
  }
  const change = await editRow(current, only, said, token);
  return change ? review(change.session, token, `Mstari ${only + 1}. ${change.said}`) : review(current, token);
}

/** Says why nothing was changed. The next yes only shows the review again. */
function heldBack(open: Open, why: string): Reply {
  const next = 'Bado sijarekodi chochote. Rekebisha, au sema "post zote" kuona muhtasari tena.';
  return { message: paragraphs(why, next), session: { ...open, awaitingBulkConfirm: false } };
}

function noSuchLine(open: Open): Reply {
  return { message: `Faili ina mistari ${open.rows.length} tu.`, session: open };
}

/**
 * Reads the answer to a list of routes. A valid choice is stored but not yet confirmed: the user
 * has to accept the route before the line can be posted.
 */
function pickRoute(open: Open, row: ExpenseImportRow, text: string): Reply {
  const { routeCandidates = [], file } = row;
  const said = normalizeAssistantText(text);
  // A bare number is the one-based place in the list: "2" takes index 1, while "0" gives index -1
  // and so no candidate. Other words must contain the first eight characters of a route id, or a
  // label.
  const candidate = /^\d+$/.test(said)
    ? routeCandidates[Number(said) - 1]
    : routeCandidates.find(
        ({ routeId, label }) =>
          said.includes(routeId.slice(0, 8).toLowerCase()) || said.includes(normalizeAssistantText(label)),
      );
  // Skipping is tested only after no route has matched; any other text repeats the prompt.
  if (!candidate) return isSkipText(text) ? skipRow(open) : { message: promptOf(open), session: open };
  const route = routeById(open.routesCatalog, candidate.routeId);
  // The choice is checked against the catalogue and the date once more. A refusal leaves the row
  // as it was.
  if (!route || !dateInRouteRange(file.expenseDate, route)) {
    const refusal =
      `Route uliyochagua haiendani na tarehe ${file.expenseDate}.\n` +
      'Chagua namba ya route ambayo tarehe hiyo iko kati ya siku ilipoanza na siku ilipoisha.';
    return { message: paragraphs(refusal, promptOf(open)), session: open };
  }
  // Sets `routeConfirmed` to false, as an earlier yes belonged to another route, and then works
  // out the statuses again with the new one.
  const picked = updateImportRowStatuses(
    changeRow(open, open.index, (old) => ({ ...applyRoutePick(old, route), routeConfirmed: false })),
  );
  // The question must show the route just picked, so it takes the updated row and not the `row`
  // passed in.
  const now = picked.rows[open.index] ?? row;
  return {
    message: paragraphs(formatRouteConfirmPrompt(now), 'Jibu ndio kuhakikisha route, kisha sema post.'),
    session: { ...picked, awaitingRouteConfirm: true },
  };
}

/**
 * Posts the current line after the last yes. The checks run on reloaded books if the old ones are
 * outdated, so an expense recorded in the meantime is noticed before anything is sent.
 */
async function postCurrent(open: Open, token: string, keep?: SaveImport): Promise<Reply> {
  const current = areBooksFresh(open) ? open : await reloadBooks(open, token);
  if (!current.booksAreWhole)
    return { message: INCOMPLETE_BOOKS_MESSAGE, session: { ...current, awaitingConfirm: false } };
  const row = current.rows[open.index];
  // Comes before the general test for posted lines. A booked row was recorded by an earlier
  // attempt of this import, so it is reported as a success and not counted as skipped.
  if (row?.isBooked) return advance(current, '✓ Post expense — imefanikiwa: ilirekodiwa ulipoituma mara ya kwanza.');
  if (!row || isRowAlreadyPosted(row)) return skip(current, 'Expense hii tayari imepost — hairudiwi tena.');
  if (row.sameAs !== undefined) return { message: promptOf(current), session: { ...current, awaitingConfirm: false } };
  // The flag is cleared before posting, so that a yes is not awaited again unless the outcome
  // below turns out unknown. One index goes in, so the first outcome is the one for this line.
  const { session, outcomes } = await postRows({ ...current, awaitingConfirm: false }, [open.index], token, keep);
  const [outcome] = outcomes;
  if (outcome?.status === 'booked') {
    const done = '✓ Post expense — imefanikiwa.';
    // Takes the counts from the session that `postRows` returned, since the line just posted is
    // not in those of `current`.
    const last = `Ukaguzi umekamilika — posted/updated: ${session.posted}, skipped: ${session.skipped}.`;
    return { ...advance(session, done, `${done}\n${last}`), booked: 1 };
  }
  // The expense was in the books before this attempt, so it counts as skipped.
  if (outcome?.status === 'there before') return skip(session, 'Expense hii tayari imepost — hairudiwi tena.');
  // The session stays on this line without an awaited yes; after a correction the user has to say
  // "post" again.
  if (outcome?.status === 'refused') {
    return { message: `✗ Post expense — imeshindikana.\nSababu: ${outcome.reason}`, session };
  }
  // What remains is an unknown result. The message names the page where the entry would be, which
  // for bank charges is the withdrawals page.
  const place = moduleTitle(isBankChargeRow(row) ? 'cash-withdraws' : 'expenses');
  const message = unconfirmedMessage(`${session.postingId}:${open.index}`, place);
  // Keeps waiting for a yes, so that the user can try the same line again. The next attempt starts
  // with the checks at the top of this function.
  return { message, session: { ...session, awaitingConfirm: true } };
}

const MOST_ASKED = 10;

/**
 * Asks which line is meant and keeps the original words with the matching lines for the next
 * message. An older held edit is dropped, so that only one question is open.
 */
function askWhich(open: Open, { lines }: AmbiguousLineCommand, heldWords: string): Reply {
  // Shows at most ten lines, but all of them are kept in `heldLines`.
  const shown = lines.slice(0, MOST_ASKED).map((line) => `  ${line}. ${formatImportRow(open.rows[line - 1])}`);
  const message = ['Ni mstari upi? Sema namba yake, au "zote".', ...shown].join('\n');
  return { message, session: { ...open, heldEdit: undefined, heldWords, heldLines: lines } };
}

const FIGURE = /^mstari \d+ (?:lita|idadi|bei|jumla) [\d.,]+$/;

export async function handleExpenseImportTurn(
  words: string,
  open: Open,
  token: string,
  keep?: SaveImport,
): Promise<Reply> {
  if (!token) return { message: SIGN_IN, session: null };
  // Commands about the whole file win: if there are any, the message is neither searched for an
  // unclear line nor split into line commands.
  const ofFile = readFileCommands(words.trim(), open) ?? [];
  const unclear = ofFile.length > 0 ? null : findAmbiguousLineCommand(words.trim(), open);
  if (unclear) return askWhich(open, unclear, words);
  const [first = '', ...others] = ofFile.length > 0 ? ofFile : splitLineCommands(words.trim(), open);
  try {
    // We have asked which line is meant, and a yes doesn't answer that.
    if (isImportConfirmation(first) && (open.heldEdit ?? open.heldWords)) return { message: WHICH, session: open };
    // The held words were still in `open` when the message was split above. From here on they
    // count as dealt with.
    const settled = { ...open, heldEdit: undefined, heldWords: undefined, heldLines: undefined };
    let reply = await answer(first, settled, token, keep);
    // Each command works on the session of the one before, so "mstari 3 bei 2600" and "mstari 4
    // bei 2500" in one message both take effect. The loop stops once a command has ended the
    // import.
    for (const other of others) {
      if (!reply.session) break;
      const next = await answer(other, reply.session, token, keep);
      // The first paragraph says what was done. The rest is a prompt or review that the next
      // command makes outdated, so it is dropped.
      const [done = ''] = reply.message.split('\n\n');
      // Only the last review includes all changes.
      reply = { ...next, message: paragraphs(isBulkReviewMessage(done) ? '' : done, next.message) };
    }
    // Remembers the last order in this message that set a figure. If there is none, `lastOrder`
    // becomes undefined and the one from an earlier message is forgotten.
    const lastOrder = [first, ...others]
      .map((order) => convertToLineCommand(order, open))
      .findLast((order) => FIGURE.test(order));
    return reply.session ? { ...reply, session: { ...reply.session, lastOrder } } : reply;
  } catch (error) {
    return { message: parseApiError(error), session: open };
  }
}

/**
 * Ends the import, but names the lines whose posting has no known result, since these may be in
 * the books although the import is cancelled.
 */
function cancel({ rows }: Open): Reply {
  const doubtful = rows.flatMap((row, at) => (isRowUnconfirmed(row) ? at + 1 : [])).join(', ');
  const doubt = doubtful && `Hatuna uhakika kama mistari hii imerekodiwa: ${doubtful}. Iangalie kwenye Expenses.`;
  return { message: paragraphs(CANCELLED, doubt), session: null };
}

/** "Zimelipwa na petty cash Tunduma" (paid from petty cash Tunduma) is about all lines that aren't booked yet. */
function paidBy(open: Open, said: string): Open {
  const rows = open.rows.map((row): ExpenseImportRow => {
    const { letterhead } = row.file;
    // The payer is looked up for each line, because letterhead and kind of cost can lead to
    // different accounts for the same words. A line without a match keeps the payer it had.
    const payer = findPayerForLine(said, { letterhead, kind: readCostKind(row.expenseTypeLabel) }, open.payers ?? []);
    return payer && !isRowAlreadyPosted(row) ? { ...row, paidBy: payer } : row;
  });
  // Bank charges are compared with the withdrawals of the account that has paid.
  return updateImportRowStatuses({ ...open, rows });
}

/** "Hizi za jana" (these are from yesterday) sets the date of all undated lines. */
function ofDay(open: Open, expenseDate: string): Open {
  const rows = open.rows.map((row) =>
    row.file.isUndated && !isRowAlreadyPosted(row) ? applyRowEdit(row, { expenseDate }) : row,
  );
  return { ...open, rows };
}

/**
 * Decides what a message is about, and the order of the tests is part of the rules. Dates, payers,
 * skipping and exchange rates stand above the test for the bulk review, so they also work while
 * that waits for a yes.
 */
async function answer(words: string, imported: Open, token: string, keep?: SaveImport): Promise<Reply> {
  // `readFileCommands` marks its orders with a prefix; what follows it is the date here, and the
  // words about the payer below.
  if (words.startsWith(DATE_COMMAND_PREFIX))
    return review(ofDay(imported, words.slice(DATE_COMMAND_PREFIX.length)), token);
  if (words.startsWith(PAYER_COMMAND_PREFIX))
    return review(paidBy(imported, words.slice(PAYER_COMMAND_PREFIX.length)), token);
  const unwanted = readLinesToSkip(words);
  if (unwanted.length > 0) return skipLines({ ...imported, heldEdit: undefined }, unwanted, token);
  // If nothing else waits for a yes, it accepts the proposed exchange rate.
  const isRate = !imported.awaitingBulkConfirm && imported.askedRate && isImportConfirmation(words);
  // Only reached with a rate that isn't 0, as `isRate` requires it; the 0 is there for the type.
  const proposed = isRate ? { currency: 'USD' as const, rate: imported.askedRate ?? 0 } : null;
  // A proposal accepted by a yes comes before a rate written in the message.
  const rate = proposed ?? readImportExchangeRate(words, imported);
  if (rate) return review(convertImportToShillings(imported, rate), token);
  if (imported.awaitingBulkConfirm) return answerReview(imported, words, token, keep);
  if (isImportCancellation(words) && !mentionsLineOrPlate(words)) return cancel(imported);
  // A pending question about one line also counts as checking line by line, even if that mode was
  // never chosen.
  const isOneByOne = imported.oneByOneMode || imported.awaitingConfirm || imported.awaitingRouteConfirm;
  // Directly after the file was read, a yes means all of its lines.
  const goesOn = isBulkPostIntent(words) || isImportConfirmation(words) || isPostIntent(words);
  // While checking line by line, a yes or "post" is about the current line, and only "post all"
  // leads to the whole review. Nothing is posted here in either case.
  if (isOneByOne ? isPostAllIntent(words) : goesOn) return review(imported, token);
  if (isOneByOneIntent(words)) return goOneByOne(imported, 'Ukaguzi wa mstari mmoja.');

  const asked = readLineNumber(words);
  if (asked && !imported.rows[asked.line - 1]) return noSuchLine(imported);
  if (asked && !asked.rest) return goOneByOne(imported, '', asked.line - 1);
  const open = asked ? { ...imported, ...NOTHING_AWAITED, index: asked.line - 1 } : imported;
  const text = asked?.rest ?? words;

  const row = open.rows[open.index];
  if (!row) return { message: finished(open), session: null };
  const supplier = readSupplierCommand(text);
  if (supplier) {
    // Passes a position only if a line was named; otherwise the change isn't tied to the current
    // line.
    const { said, session } = await changeSupplier(open, supplier, token, asked ? open.index : undefined);
    if (session === open) return { message: said, session };
    return isOneByOne ? { message: paragraphs(said, promptOf(session)), session } : review(session, token, said);
  }
  // Tried before the test for the last yes, so a correction typed at that point is applied and not
  // answered with `WAITS`.
  const edited = await editRow(open, open.index, text, token);
  // Unless the user is checking line by line, the whole review is shown again.
  if (edited && (!isOneByOne || imported.rows.length === 1)) return review(edited.session, token, edited.said);
  if (edited) return { message: `${edited.said}\n${promptOf(edited.session)}`, session: edited.session };
  if (open.awaitingConfirm) {
    // Anything other than a yes leaves the question open and posts nothing.
    return isImportConfirmation(text) ? postCurrent(open, token, keep) : { message: WAITS, session: open };
  }
  return answerRow(open, row, text, token);
}

/**
 * Handles what is neither an edit nor an answer to the last question. The tests rule out one
 * status after another, so that the part on posting at the end only sees rows that are
 * `not_posted`.
 */
async function answerRow(open: Open, row: ExpenseImportRow, text: string, token: string): Promise<Reply> {
  const prompt = promptOf(open);
  const confirmRoute = (said: string): Reply => {
    // The prompt is built from the changed session, so it already says that the route is
    // confirmed.
    const confirmed = changeRow(open, open.index, (old) => ({ ...old, routeConfirmed: true }));
    return { message: paragraphs(said, promptOf(confirmed)), session: { ...confirmed, awaitingRouteConfirm: false } };
  };
  const askForRoute = (): Reply => ({
    message: formatRouteConfirmPrompt(row),
    session: { ...open, awaitingRouteConfirm: true },
  });

  // There is nothing left to decide on a posted line, so any message moves on to the next one.
  if (row.status === 'posted_ok') return advance(open, '', finished(open));
  // Must come before the intents below, since an answer such as "1" only has a meaning as a choice
  // from the list.
  if (row.status === 'pick_route') return pickRoute(open, row, text);
  if (isExpenseCheckIntent(text)) {
    // Works out the statuses again from the books already loaded; it doesn't reload them.
    const checked = updateImportRowStatuses(open);
    const said = `Ukaguzi — expense ${open.index + 1} / ${open.rows.length}:`;
    return { message: paragraphs(said, promptOf(checked)), session: checked };
  }
  // While the route question is open, a message either confirms the route, skips the line or gets
  // the question again.
  if (open.awaitingRouteConfirm && !row.routeConfirmed) {
    if (isRouteAckText(text)) return confirmRoute('Sawa — route imethibitishwa.');
    return isSkipText(text) ? skipRow(open) : askForRoute();
  }
  // Stands above the status tests, so that a line with an error or without a route can be skipped
  // too.
  if (isSkipText(text)) return skipRow(open);
  if (row.status === 'file_math_error') {
    return {
      message: paragraphs(prompt, 'Rekebisha thamani (badilisha idadi/bei/jumla) au sema "ruka".'),
      session: open,
    };
  }
  if (row.status !== 'not_posted') {
    return { message: paragraphs(prompt, 'Rekebisha file (route/type) au sema "ruka".'), session: open };
  }
  // Outside the review line by line, "post" is about the whole file and shows the review.
  if (!open.oneByOneMode && isPostIntent(text)) return review(open, token);
  if (isPostIntent(text)) {
    if (row.sameAs !== undefined) return { message: prompt, session: open };
    // Posting takes two answers: first the route is confirmed, then the final text is shown and a
    // yes awaited. Only that yes reaches `postCurrent`.
    return row.routeConfirmed
      ? {
          message: formatConfirmPost(row, formatPayersAndDebts(open, [open.index])),
          session: { ...open, awaitingConfirm: true },
        }
      : askForRoute();
  }
  if (isRouteAckText(text) && !row.routeConfirmed) return confirmRoute('Route imethibitishwa.');
  // A word that starts the review is only understood on the first line; later it falls through to
  // the hint.
  if (isStartReview(text) && open.index === 0) {
    if (row.routeConfirmed) return { message: prompt, session: open };
    const asking = askForRoute();
    return { ...asking, message: paragraphs(prompt, asking.message) };
  }
  return { message: paragraphs(prompt, HINT), session: open };
}
