import { askForRate, inShillings, rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { allRight, withAmountsTaken } from '@/assistant/imports/amounts/provenLines';
import { ratesOfLines, withRatesOfLines } from '@/assistant/imports/amounts/ratesOfLines';
import { isInDoubt } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { changeSupplier, editRow } from '@/assistant/imports/line-orders/editRow';
import { withListNumbers } from '@/assistant/imports/line-orders/fileNumbers';
import {
  commandIn,
  isLineOrder,
  namesLine,
  ordersIn,
  sortedIn,
  unclearOrder,
} from '@/assistant/imports/line-orders/lineCommand';
import { readRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { paidBy, paidSomewhere } from '@/assistant/imports/payers/paidAsSaid';
import { executeBulkPost } from '@/assistant/imports/review/bulkPost';
import {
  advance,
  answerRow,
  answersRow,
  ended,
  finished,
  goOneByOne,
  isDone,
  postCurrent,
  promptOf,
} from '@/assistant/imports/review/oneByOne';
import { costsAdded } from '@/assistant/imports/split-join/addedCosts';
import { withCostsAdded } from '@/assistant/imports/split-join/addLines';
import { withBothOnPicture } from '@/assistant/imports/split-join/bothOnPicture';
import { splitsIn } from '@/assistant/imports/split-join/sharedCost';
import { splitIntoKinds, splitLines, withSharersNamed } from '@/assistant/imports/split-join/splitLine';
import { saysNoTrip, withNoTripSaid } from '@/assistant/imports/trucks/noTripSaid';
import {
  askForLine,
  askWhich,
  askWhoseNumber,
  heldBack,
  noSuchLine,
  notUnderstood,
  WHICH,
} from '@/assistant/imports/unheard/askedBack';
import { withClearedUp, withUnheard } from '@/assistant/imports/unheard/remarkHeld';
import { deniesTruck, paidSomehow } from '@/assistant/imports/whole-file/saidOfBill';
import {
  ADDS_COSTS,
  ALL_RIGHT,
  KIND_OF_ALL,
  OF_DAY,
  PAID_BY,
  PAID_SOMEHOW,
  POST_ALL,
  saidOfFile,
  TRUCK_OF_ALL,
} from '@/assistant/imports/whole-file/saidOfFile';
import { withKindOfAll, withTruckOfAll } from '@/assistant/imports/whole-file/setForAll';
import type { PartsTold } from '@/assistant/uploads/which-line/partsTold';
import { parseApiError } from '@/core/http/errorSentences';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { moduleTitle } from '../actions/moduleAccess';
import { paragraphs } from '../money/talk/moneyTexts';
import { letsGo } from './heardOfCosts';
import { nameOfLine } from './importTexts';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  type ImportReply,
  isRowAlreadyPosted,
  type KeepImport,
  lineAt,
  NOTHING_AWAITED,
  positionOf,
  rowOf,
} from './importTypes';
import {
  isBulkPostIntent,
  isCancel,
  isConfirm,
  isOneByOneIntent,
  isPostAllIntent,
  isPostIntent,
  readLineNumber,
  readPayerCommand,
  readSupplierCommand,
  readTypeCommand,
  readUnwantedLines,
} from './importWords';
import { isReview, review } from './review/bulkReview';
import { isTwice } from './told/linesTold';

type Open = ExpenseImportSession;
type Reply = ImportReply;

const SIGN_IN = 'Please sign in again.';
const CANCELLED = 'Ukaguzi wa expenses umefutwa. Unaweza kupakia file tena wakati wowote.';
const WAITS = 'Bado nasubiri uthibitisho wa mwisho. Jibu ndio kuchapisha, ghairi kuacha.';
const WHICH_TRUCK = 'Sawa, ni lori gani? Andika namba yake, mf. "T 123 ABC".';

/** "SO-0121 nimeilipa leo": the books have the order, and its payment is written down elsewhere. */
function tellOrdersOwed(rows: readonly ExpenseImportRow[]): string {
  const owed = rows.flatMap(({ order }) => (order && order.unpaid > 0 ? order : []));
  const texts = owed.map(({ number, unpaid }) => `• Order ${number}: bado inadaiwa ${formatMoneyWhole(unpaid)}`);
  return owed.length > 0
    ? [...texts, `Malipo ya order yanarekodiwa kwenye ${moduleTitle('order-payments')}.`].join('\n')
    : '';
}

/** Passes over the lines that a reply names; without the review, the one that is shown stays. */
async function skipLines(open: Open, lines: readonly number[], token: string): Promise<Reply> {
  if (lines.some((line) => !rowOf(open.rows, line))) return noSuchLine(open);
  const isMeant = (row: ExpenseImportRow, at: number) =>
    lines.includes(lineAt(open.rows, at)) && (!row.isSkipped || row.isLater) && !isRowAlreadyPosted(row);
  const rows = open.rows.map((row, at) =>
    isMeant(row, at) ? { ...row, isSkipped: true as const, isLater: undefined } : row,
  );
  const left = { ...open, rows, skipped: open.skipped + open.rows.filter(isMeant).length };
  const named = open.rows.filter((_, at) => lines.includes(lineAt(open.rows, at)));
  const said = named.every(isRowAlreadyPosted)
    ? [`✓ Mstari ${lines.join(', ')}: tayari kwenye vitabu, haurudiwi.`, tellOrdersOwed(named)]
        .filter(Boolean)
        .join('\n')
    : '';
  if (!open.oneByOneMode) return review(left, token, said);
  if (lines.includes(lineAt(open.rows, open.index))) return advance(left, 'Ruka.', `Imerukwa. ${ended(left)}`);
  return { message: paragraphs('Ruka.', promptOf(left)), session: left };
}

/** What waits for its rate is asked about again. */
async function book(open: Open, token: string, keep?: KeepImport): Promise<Reply> {
  const reply = await executeBulkPost(open, token, keep);
  const rate = reply.session && (await askForRate(reply.session, token));
  return rate && reply.session
    ? {
        ...reply,
        message: paragraphs(reply.message, rate.message),
        session: { ...reply.session, askedRate: rate.askedRate },
      }
    : reply;
}

/** While the review waits for its yes. */
async function answerReview(open: Open, text: string, token: string, keep?: KeepImport): Promise<Reply> {
  if (isCancel(text) && !namesLine(text)) {
    const isFile = open.behind === undefined;
    const file = { ...open, awaitingBulkConfirm: false, heldEdit: undefined };
    return { message: 'Bulk post imeghairiwa.', session: isFile ? file : null };
  }
  if (isConfirm(text)) return book(open, token, keep);
  if (isOneByOneIntent(text)) return goOneByOne(open, 'Sawa — ukaguzi wa mstari mmoja.');

  const asked = readLineNumber(text);
  const said = asked?.rest ?? text;
  const current = { ...open, heldEdit: undefined, heldWords: undefined, heldLines: undefined };
  const position = asked ? positionOf(open.rows, asked.line) : undefined;
  if (position !== undefined && !open.rows[position]) return noSuchLine(open);
  if (asked && !said) return goOneByOne(current, '', position);
  const supplier = readSupplierCommand(said);
  if (supplier) {
    const { said: done, session } = await changeSupplier(current, supplier, token, position);
    return asked && session === current ? heldBack(current, done) : review(session, token, done);
  }
  const isType = readTypeCommand(said, open.rows[position ?? -1]?.expenseTypeId === undefined) !== null;
  if (!isType && !readRowEdit(said) && !readPayerCommand(said) && !(asked && paidSomehow(said)?.isSaid)) {
    if (!said || isPostAllIntent(said)) return review(current, token);
    return notUnderstood(current, said, token, asked?.line);
  }
  const only = open.rows.length === 1 ? 0 : position;
  if (only === undefined) return askForLine(open, said, token);
  const change = await editRow(current, only, said, token);
  return change
    ? review(change.session, token, `Mstari ${lineAt(open.rows, only)}. ${change.said}`)
    : notUnderstood(current, said, token, asked?.line);
}

/** What was done, without the review below it */
export const notesAbove = (message: string) => {
  const paragraphsOf = message.split('\n\n');
  const at = paragraphsOf.findIndex(isReview);
  return at < 0 ? message : paragraphsOf.slice(0, at).join('\n\n');
};

const FIGURE = /^mstari \d+ (?:lita|idadi|bei|jumla) [\d.,]+$/;

/** One order after the other; the last reply shows what all of them have changed. */
export async function carryOut(
  [first = '', ...others]: readonly string[],
  open: Open,
  token: string,
  keep?: KeepImport,
): Promise<Reply> {
  try {
    // A yes doesn't tell which line is meant.
    if (isConfirm(first) && (open.heldEdit ?? open.heldWords)) return { message: WHICH, session: open };
    // Nor does an order to book them all, where any of them may be.
    const isOfAny = open.heldEdit !== undefined && open.rows.every(({ unheard }) => unheard === undefined);
    if (isOfAny && isPostAllIntent(first)) return { message: WHICH, session: { ...open, heldEdit: undefined } };
    const heard = [first, ...others].flatMap((order) =>
      isLineOrder(order) ? (readLineNumber(order)?.line ?? []) : [],
    );
    // Whoever names a line that isn't there may mean any of them: nothing is summed up past it.
    if (others.length > 0 && heard.some((line) => !rowOf(open.rows, line)))
      return heldBack(open, noSuchLine(open).message);
    // Where it was asked which of several was meant, the answer clears up the others. Whatever else is said of one leaves them as they are.
    const asked = [open.heldWords, open.heldEdit];
    const settledWords = heard
      .flatMap((line) => rowOf(open.rows, line)?.unheard ?? [])
      .filter((each) => asked.includes(each));
    const rows = open.rows.map((row, at) =>
      heard.includes(lineAt(open.rows, at)) || settledWords.includes(row.unheard ?? '')
        ? { ...row, unheard: undefined }
        : row,
    );
    const settled = { ...open, rows, heldEdit: undefined, heldWords: undefined, heldLines: undefined };
    let reply = await answer(first, settled, token, keep);
    for (const other of others) {
      if (!reply.session) break;
      // "Iache" among other orders lets go of something, and never of the whole file.
      const isOfSome = isCancel(other) && !namesLine(other);
      const next = isOfSome
        ? await notUnderstood(reply.session, other, token)
        : await answer(other, reply.session, token, keep);
      const [done = ''] = reply.message.split('\n\n');
      // The last review shows all.
      reply = { ...next, message: paragraphs(isReview(done) ? '' : done, next.message) };
    }
    const lastOrder = [first, ...others].map((order) => commandIn(order, open)).findLast((order) => FIGURE.test(order));
    return reply.session ? { ...reply, session: { ...reply.session, lastOrder } } : reply;
  } catch (error) {
    return { message: parseApiError(error), session: open };
  }
}

/** A line that was several costs becomes as many lines; one that their amounts don't come to waits. */
export async function tellKinds(told: PartsTold, said: string, open: Open, token: string): Promise<Reply> {
  const { line, parts } = told;
  const total = formatMoneyWhole(rowOf(open.rows, line)?.file.total ?? 0);
  const short = `Sehemu ulizosema hazifiki ${total}, kwa hiyo mstari ${line} unasubiri. Kila sehemu ni kiasi gani, na ya nini?`;
  if (parts.length === 0) return heldBack(withUnheard(open, said, [line]), short);
  return review(
    await splitIntoKinds(open, told, token),
    token,
    `✓ Mstari ${line} umegawanywa: gharama ${parts.length}.`,
  );
}

/** One message for an open import; the first step that applies answers it. */
export async function handleExpenseImportTurn(
  typed: string,
  held: Open,
  token: string,
  keep?: KeepImport,
): Promise<Reply> {
  if (!token) return { message: SIGN_IN, session: null };
  const both = withBothOnPicture(typed, held);
  if (both) return review(both, token, '✓ Sawa, ni gharama mbili.');
  if (letsGo(typed, held)) return cancel(held);
  if (deniesTruck(typed, held)) return { message: WHICH_TRUCK, session: held };
  const { words: said, unclear: maybe } = withListNumbers(typed, held);
  if (maybe.length > 0) return askWhoseNumber(held, maybe, said);
  const shared = await withSharersNamed(held, said, token);
  const splits = splitsIn(said, shared);
  const [words, open] = saysNoTrip(said, shared)
    ? [POST_ALL, await withNoTripSaid(said, shared, token)]
    : [said, shared];
  if (splits.length > 0) {
    const lines = splits.map(({ position }) => lineAt(open.rows, position)).join(', ');
    return review(await splitLines(open, splits, said, token), token, `✓ Mstari ${lines} umegawanywa kwa malori yake.`);
  }
  // How much is each one's is asked.
  if (shared !== held) return review(open, token);
  const rates = ratesOfLines(words, open);
  if (rates.length > 0) return review(withRatesOfLines(open, rates), token);
  const ofFile = saidOfFile(words.trim(), open) ?? [];
  if (ofFile.length === 0 && sortedIn(words, open)?.unknown.length) return notUnderstood(open, words, token);
  const unclear = ofFile.length > 0 ? null : unclearOrder(words.trim(), open);
  if (unclear) return askWhich(open, unclear.lines, words);
  const isOfFile = ofFile.length > 0;
  const orders = isOfFile ? ofFile : ordersIn(words.trim(), open);
  if (isTwice(orders)) return notUnderstood(open, words, token);
  return carryOut(orders, isOfFile ? withClearedUp(words, open) : open, token, keep);
}

function cancel({ rows }: Open): Reply {
  const doubtful = rows.flatMap((row, at) => (isInDoubt(row) ? lineAt(rows, at) : [])).join(', ');
  const doubt =
    doubtful && `Mistari ${doubtful} huenda imerekodiwa: jibu la server halikufika. Iangalie kwenye Expenses.`;
  return { message: paragraphs(CANCELLED, doubt), session: null };
}

/** "Hizi za jana": the lines to which nothing has given a day. */
function ofDay(open: Open, expenseDate: string): Open {
  const rows = open.rows.map((row): ExpenseImportRow => {
    const { isUndated, ...file } = row.file;
    const doubt = file.doubt === 'no day' ? undefined : file.doubt;
    return isUndated && !isRowAlreadyPosted(row) ? { ...row, file: { ...file, expenseDate, doubt } } : row;
  });
  return { ...open, rows };
}

/** "Ongeza na parking 10,000": a line of its own, which the summary shows. */
async function addCosts(open: Open, said: string, token: string): Promise<Reply> {
  const now = await withCostsAdded(open, costsAdded(said, open)?.costs ?? [], said, token);
  const added = now.rows.flatMap((row, at) =>
    at < open.rows.length ? [] : `${lineAt(now.rows, at)}. ${nameOfLine(row)}`,
  );
  return review(now, token, `✓ Nimeongeza: ${added.join('; ')}.`);
}

async function answer(words: string, imported: Open, token: string, keep?: KeepImport): Promise<Reply> {
  if (words === ALL_RIGHT) return review(allRight(imported), token);
  for (const [before, change] of [
    [TRUCK_OF_ALL, withTruckOfAll],
    [KIND_OF_ALL, withKindOfAll],
  ] as const) {
    if (!words.startsWith(before)) continue;
    const { said, session } = await change(imported, words.slice(before.length), token);
    return review(session, token, said);
  }
  if (words.startsWith(OF_DAY)) return review(ofDay(imported, words.slice(OF_DAY.length)), token);
  if (words.startsWith(PAID_SOMEHOW)) return review(paidSomewhere(imported, words.slice(PAID_SOMEHOW.length)), token);
  if (words.startsWith(PAID_BY)) return review(paidBy(imported, words.slice(PAID_BY.length)), token);
  if (words.startsWith(ADDS_COSTS)) return addCosts(imported, words.slice(ADDS_COSTS.length), token);
  const unwanted = readUnwantedLines(words);
  if (unwanted.length > 0) return skipLines({ ...imported, heldEdit: undefined }, unwanted, token);
  // Where nothing else waits for it, a yes takes the rate that was proposed.
  const isRate = !imported.awaitingBulkConfirm && imported.askedRate && isConfirm(words);
  const proposed = isRate ? { currency: 'USD' as const, rate: imported.askedRate ?? 0 } : null;
  const rate = proposed ?? rateFor(words, imported);
  if (rate) return review(inShillings(imported, rate), token);
  if (imported.awaitingBulkConfirm) return answerReview(imported, words, token, keep);
  if (isCancel(words) && !namesLine(words)) return cancel(imported);
  const isOneByOne = imported.oneByOneMode || imported.awaitingConfirm || imported.awaitingRouteConfirm;
  // Right below what was read, a yes goes on with all of it.
  const goesOn = isBulkPostIntent(words) || isConfirm(words) || isPostIntent(words);
  if (isOneByOne ? isPostAllIntent(words) : goesOn)
    return review(isConfirm(words) ? analyseRows(withAmountsTaken(imported)) : imported, token);
  if (isOneByOneIntent(words)) return goOneByOne(imported, 'Ukaguzi wa mstari mmoja.');

  const asked = readLineNumber(words);
  const position = asked ? positionOf(imported.rows, asked.line) : imported.index;
  if (asked && !imported.rows[position]) return noSuchLine(imported);
  if (asked && !asked.rest) return goOneByOne(imported, '', position);
  const open = asked ? { ...imported, ...NOTHING_AWAITED, index: position } : imported;
  const text = asked?.rest ?? words;

  const row = open.rows[open.index];
  if (!row) return { message: finished(open), session: null };
  const supplier = readSupplierCommand(text);
  if (supplier) {
    const { said, session } = await changeSupplier(open, supplier, token, asked ? open.index : undefined);
    if (session === open) return { message: said, session };
    return isOneByOne ? { message: paragraphs(said, promptOf(session)), session } : review(session, token, said);
  }
  // Of several lines, none is meant by itself.
  const isOfSome = !asked && !isOneByOne && open.rows.filter((each) => !isDone(each) && !each.isSkipped).length > 1;
  if (isOfSome && readRowEdit(text)) return askForLine(open, text, token);
  const edited = await editRow(open, open.index, text, token);
  // Unless one is looked at after the other, all that is ready stands there again.
  if (edited && (!isOneByOne || imported.rows.length === 1)) return review(edited.session, token, edited.said);
  if (edited) return { message: `${edited.said}\n${promptOf(edited.session)}`, session: edited.session };
  if (open.awaitingConfirm) {
    return isConfirm(text) ? postCurrent(open, token, keep) : { message: WAITS, session: open };
  }
  // One at a time, whatever isn't understood brings the line back that is looked at.
  const isLookedAt = isOneByOne && !asked;
  return isLookedAt || answersRow(row, text)
    ? answerRow(open, row, text, token)
    : notUnderstood(imported, text, token, asked?.line);
}
