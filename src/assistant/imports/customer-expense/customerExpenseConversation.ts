/*
 * Handles messages about costs that a customer paid and that are deducted from their invoice. The
 * session keeps one draft for the cost on screen, with the file's other costs in its next field.
 * belongsToDraft claims a message, answer acts on it, and goesOn shows the draft again after
 * another conversation. In answer the cases run from a new start, a skip and changes to the list
 * down to a plain correction or yes, so an earlier case wins. Previews and bookings come from the
 * lazily loaded expenseTurn, and handleFuelFormUpload opens the same kind of draft from a file.
 */
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseDocumentHints } from '@/records/documents/fuelFormHints';
import { readCostKind } from '@/records/expenses/costKind';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { beginsWithCommand } from '../../language/commandWords';
import { createPoliteExactPhraseRegex } from '../../language/phrases';
import { isQuestionMessage } from '../../language/questionChecks';
import { missingPermissionMessage } from '../../money/missingPermissionMessage';
import { RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import type { FileConversation } from '../../turn/conversation';
import { clearOtherConfirmations, withOpenDraft } from '../../turn/draftSlots';
import { withAuditEntry } from '../../turn/finishTurn';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { closedDraftNote, withClosedDraft } from '../../turn/waitingAnswers';
import { isOnlyBookingRequest } from '../../uploads/fileBookingRequest';
import { TODAY_USED_WARNING, type Upload, type UploadResult } from '../../uploads/upload';
import { handleSupplierStatementUpload } from '../expenseImport';
import { isPostAllIntent } from '../importCommands';
import { readCorrectionCommand } from '../lineCorrections';
import { changeListedCosts, readCurrentCostCorrection } from './changeListedCosts';
import { isCustomerExpenseStart } from './customerExpenseStart';
import { type CustomerExpenseDraft, mergeCustomerInvoiceExpenseFromText, readTypedExpenseHints } from './expenseDraft';
import type { ExpenseReply } from './expenseTurn';

const MODULES = ['expenses'] as const;
const TEXTS = {
  signIn: 'Please sign in again.',
  refusal: 'Role yako hairuhusu kurekodi expenses. / Your role may not record expenses.',
};
const SKIPS = createPoliteExactPhraseRegex('ruka, iruke, skip, next, inayofuata');
const POSTS = createPoliteExactPhraseRegex('post, chapisha, fanya, weka, ndio post, ndio chapisha');

const OF_LIST = /^(?:makato|deductions?|advances?|lists?|orodha|customers?|mteja|wateja)$/;
/**
 * The callback names the words that may stand beside an order to book without making it more
 * specific: names for the list or its payer, and words that readCostKind knows as a kind of cost.
 */
const isForAll = (words: string) =>
  isOnlyBookingRequest(words, (word) => OF_LIST.test(word) || readCostKind(word) !== null) || isPostAllIntent(words);

/** Only a day, such as "leo" (today). "Nisaidie leo" (help me today) isn't a date. */
const ONLY_DAY = createPoliteExactPhraseRegex(RELATIVE_DAY_WORDS.flatMap((word) => [word, `tarehe ${word}`]).join(','));

const ALL_AT_ONCE = 'Kuweka zote kwa pamoja, sema **post zote**.';
const YES_TO_ALL = 'Jibu **ndio** kuweka zote zilizo tayari; zisizo tayari zitasubiri.';
const MORE = (left: number) => `Lori linalofuata kwenye orodha${left > 0 ? ` (bado ${left} baada yake)` : ''}:`;

/** Loaded with the first customer expense. */
const turns = lazyCode(async () => await import('./expenseTurn'));
const forms = lazyCode(async () => await import('@/records/documents/fuelFormText'));
const lists = lazyCode(async () => await import('@/records/documents/customerPaidCosts'));

/** Only this app stores drafts, so two fields are enough to recognise one. */
function isDraft(stored: JsonRecord | null): stored is CustomerExpenseDraft {
  return typeof stored?.postingId === 'string' && typeof stored.expenseDate === 'string';
}

function draftIn({ customerInvoiceExpenseDraft: stored }: AssistantSession): CustomerExpenseDraft | null {
  // A stored value of another shape counts as no draft, so the code below never works on half a
  // draft.
  return isDraft(stored) ? stored : null;
}

function hold(session: AssistantSession, draft: CustomerExpenseDraft): AssistantSession {
  const held = withOpenDraft(session, 'customerInvoiceExpenseDraft', draft);
  return draft.awaitingConfirmation ? clearOtherConfirmations(held, 'customerInvoiceExpenseDraft') : held;
}

/** "Ndio, ni ya HC-0371" (yes, it's for HC-0371) is a plain yes if the summary has the same invoice. */
function answerIn(words: string, draft: CustomerExpenseDraft | null): 'yes' | 'no' | null {
  const [number, another] = findInvoiceNumbers(words);
  // Only a single number that is part of the summary's invoice qualifies. It is then cut out with
  // the filler words, to see whether a bare yes remains; a different number is left for the
  // correction to read.
  const isSame = number && !another && fieldText(draft?.request?.invoice).includes(number);
  const saysSame =
    isSame &&
    readYesOrNo(
      words
        .replace(/\b(?:ni|ya|za|ile|invoice|ankara|it'?s|for)\b/gi, ' ')
        .replace(number, ' ')
        .trim(),
    ) === 'yes';
  return POSTS.test(words) || saysSame ? 'yes' : readYesOrNo(words);
}

/** Lists the file's other costs, and says how to book them all. */
function listText({ next = [], isAllOffered }: CustomerExpenseDraft): string {
  // A missing date or truck is joined as an empty text, so the line still appears. A cost without
  // an amount is listed with 0.
  const lines = next.map(({ truck_plate, expense_date, description, expense_type_hint, total_amount = 0, currency }) =>
    [
      ...['  •', expense_date, truck_plate, description ?? expense_type_hint],
      formatMoneyWhole(total_amount, currency?.toUpperCase()),
    ].join(' '),
  );
  // An empty list gives an empty text, so withList can add it to any message. The last line tells
  // which words book everything: a yes if that was offered, otherwise "post zote".
  return lines.length === 0
    ? ''
    : `\n\nZinazofuata kwenye orodha:\n${lines.join('\n')}\n${isAllOffered ? YES_TO_ALL : ALL_AT_ONCE}`;
}

/** If the cost on screen can't be booked yet, a yes books the rest of the list. */
function withList(
  { message, draft }: ExpenseReply & { draft: CustomerExpenseDraft },
  isOrdered = false,
): ExpenseReply & { draft: CustomerExpenseDraft } {
  // isOrdered means that the user has already asked for all costs. If they haven't and the cost on
  // screen is ready, no offer is made, and a yes is for that cost alone.
  const isOffered = Boolean(draft.next?.length) && (isOrdered || !draft.awaitingConfirmation);
  const shown = isOffered ? { ...draft, isAllOffered: true as const, awaitingConfirmation: true } : draft;
  return { message: message + listText(shown), draft: shown };
}

/** "Badilisha idadi 280" (change the quantity to 280) is the command "lita 280" here. */
function correctionIn(words: string, draft: CustomerExpenseDraft): string {
  const { quantity = 0, unitPrice = 0, totalAmount = 0 } = draft;
  // An empty correction tells the turn that no figure changes, which fits an order to book
  // everything.
  if (isForAll(words)) return '';
  // The figures on screen are handed along, so that an order can be read against the present
  // quantity, price and total.
  const figures = { qty: quantity, unitPrice, total: totalAmount };
  const order = isQuestionMessage(words)
    ? null
    : (readCorrectionCommand(words, figures) ?? readCurrentCostCorrection(words, draft));
  // "Ruka" leaves a cost out and doesn't correct it, so the typed words are given back, as they
  // are when no order is found. "Idadi" becomes "lita", the word used for the quantity here.
  return order && order !== 'ruka' ? order.replace(/^(?:idadi|qty|quantity)\b/, 'lita') : words;
}

/** "Mafuta waliyotoa Twiga" (fuel that Twiga has given) only describes the form. */
const SAYS_WHAT =
  /\b(?:[iywz]a?(?:ta)?kat(?:a|wa|we)|deduct(?:ed|s)?|wali(?:yo|zo)?(?:toa|lipa|mjazia|wapa|mpa)|they (?:paid|gave|will))\b/i;
/**
 * Such a message only brings the summary back. With a digit it could hold a correction, and a
 * question needs an answer, so both are kept out.
 */
const isOnlyDescribed = (words: string) => SAYS_WHAT.test(words) && !/\d/.test(words) && !isQuestionMessage(words);

/**
 * Decides whether a message is for the open draft. The sure cases come first, and what is left has
 * to change the draft in a trial merge. answer returns null for whatever fails here, so a new kind
 * of message needs a case in both.
 */
function isMeant(draft: CustomerExpenseDraft, { typedText: said }: Turn): boolean {
  if (isOnlyDescribed(said)) return true;
  const words = correctionIn(said, draft);
  // changeListedCosts runs here only to see whether it finds a change. answer runs it again for
  // the result, which works because it leaves the draft untouched.
  if ((draft.next?.length && SKIPS.test(said)) || changeListedCosts(said, draft)) return true;
  if (words === '' || answerIn(words, draft) !== null) return true;
  // A short bare number chooses a route candidate, so it is for this draft only while candidates
  // are offered.
  if (/^\d{1,2}$/.test(words)) return draft.routeCandidates !== undefined;
  if (isQuestionMessage(words) || beginsWithCommand(words)) return false;
  // The merged draft is compared and then dropped. A new type or description claims the message at
  // once, while other differences also need a digit or a day word, so that small talk isn't taken
  // for a correction.
  const changed = mergeCustomerInvoiceExpenseFromText(draft, words, Boolean(draft.request));
  const isOfType = changed.expenseTypeLabel !== draft.expenseTypeLabel || changed.description !== draft.description;
  return isOfType || ((/\d/.test(words) || ONLY_DAY.test(words)) && !isSameData(changed, draft));
}

function replyWith({ session }: Turn, { message, draft }: ExpenseReply): AssistantTurnResult {
  // No draft in the reply means that the cost is finished or given up, and the slot is emptied.
  if (!draft) return { message, session: { ...session, customerInvoiceExpenseDraft: null } };
  const numbers = draft.routeCandidates?.map((_, at) => String(at + 1)) ?? [];
  const invoice = draft.unbilledRouteId ? ['Unda invoice'] : [];
  const types = draft.awaitingConfirmation ? [] : (draft.typeChoices ?? []).map((name) => `aina ${name}`);
  const more = draft.next?.length ? ['ruka'] : [];
  // A draft that waits for a yes offers "ndio". One that doesn't offers what it may still need:
  // numbers of route candidates, counted from 1, or types as "aina …", which can be sent as they
  // stand.
  const suggestions = [
    ...(draft.awaitingConfirmation ? ['ndio'] : [...numbers, ...types]),
    ...invoice,
    ...more,
    'ghairi',
  ];
  return { message, session: hold(session, draft), suggestions };
}

type Start = Awaited<ReturnType<typeof turns.load>>['startCustomerInvoiceExpenseFromDocument'];

async function goToNext(
  turn: Turn,
  { place = 1, next: [fill = {}, ...next] = [] }: CustomerExpenseDraft,
  start: Start,
) {
  const { message, draft } = await start(turn.options.token ?? '', fill, '');
  const shown = { message: `${MORE(next.length)}\n${message}`, draft: { ...draft, next, place: place + 1 } };
  // A cost that is ready is shown without the list, so that a yes is for this one. Only one that
  // isn't ready comes with the offer to book the others.
  return replyWith(turn, draft.awaitingConfirmation ? shown : withList(shown));
}

/** Books the costs one after the other. The first one that needs an answer is shown afterwards. */
async function postList(turn: Turn, first: CustomerExpenseDraft): Promise<AssistantTurnResult> {
  const { handleCustomerInvoiceExpenseTurn, startCustomerInvoiceExpenseFromDocument } = await turns.load();
  const token = turn.options.token ?? '';
  const told: string[] = [];
  // Costs that need an answer, each with the fill it was started from, since next is made of fills
  // and not of drafts.
  const left: { readonly draft: CustomerExpenseDraft; readonly fill: ExpenseDocumentHints; readonly why: string }[] =
    [];
  const fills = first.next ?? [];
  let draft: CustomerExpenseDraft | undefined = first;
  // Position 0 is the cost on screen, and position n has its fill at fills[n - 1]. The next cost
  // is started after the present one is done, and a missing fill makes draft undefined, which ends
  // the loop.
  for (let at = 0; draft; at++) {
    const reply: ExpenseReply = await handleCustomerInvoiceExpenseTurn('', draft, token, 'yes');
    // A reply that still has a draft means that the cost isn't finished. The first cost has no
    // fill, but if it is left over it comes first in left and is shown from its draft, so the
    // empty object never gets into next.
    if (reply.draft) left.push({ draft: reply.draft, fill: fills[at - 1] ?? {}, why: reply.blocked ?? '' });
    else told.push(reply.message);
    const fill: ExpenseDocumentHints | undefined = fills[at];
    draft = fill && (await startCustomerInvoiceExpenseFromDocument(token, fill, '')).draft;
  }
  // If the first and third of three costs can't be booked, the first is shown and the third
  // becomes the new list.
  const [shown, ...others] = left;
  if (!shown) return replyWith(turn, { message: told.join('\n\n'), draft: null });
  // Asked for once more without an answer, because the reply in the loop was to a yes and the user
  // now needs the preview.
  const { message } = await handleCustomerInvoiceExpenseTurn('', shown.draft, token, null);
  const next = others.map(({ fill }) => fill);
  const waiting = others.map(
    ({ draft: { truckPlate, expenseDate }, why }) => `  • ${expenseDate} ${truckPlate}: ${why}`,
  );
  const rest = waiting.length > 0 ? [`Nyingine zinazosubiri:\n${waiting.join('\n')}`] : [];
  // What was booked comes first, then the cost that needs an answer, then the others with the
  // reason why each of them waits.
  return replyWith(turn, { message: [...told, message, ...rest].join('\n\n'), draft: { ...shown.draft, next } });
}

/** The conversation about fuel that a customer has paid for. It is deducted from their invoice. */
export const customerExpenseConversation: FileConversation = {
  belongsToDraft: (_, turn) => {
    const draft = draftIn(turn.session);
    return draft !== null && isMeant(draft, turn);
  },
  async answer(turn) {
    const { typedText, session, options } = turn;
    const held = draftIn(session);
    // The offer to book everything holds for one message. It is taken off the working draft, while
    // held still shows whether this message answers it.
    const draft = held && { ...held, isAllOffered: undefined };
    const isStart = isCustomerExpenseStart(typedText);
    const said = answerIn(typedText, draft);
    // A message that neither starts a cost nor fits the draft isn't answered here, and null says
    // so.
    if (!isStart && !(draft && isMeant(draft, turn))) return null;
    // If another preview was shown since, a yes or no is for that preview.
    if (said !== null && session.pendingAction) return null;
    const refusal = missingPermissionMessage(turn, MODULES, TEXTS);
    // The right to book is checked before any preview or booking. A refusal also drops the draft,
    // so it isn't left open for someone who can't book it.
    if (refusal) return { message: refusal, session: { ...session, customerInvoiceExpenseDraft: null } };

    const { handleCustomerInvoiceExpenseTurn, startCustomerInvoiceExpenseFromDocument } = await turns.load();
    const token = options.token ?? '';
    if (isStart || !draft) {
      // A start opens a new draft even if one is open. The empty file name marks costs that were
      // typed or taken from a list.
      const started = await startCustomerInvoiceExpenseFromDocument(token, readTypedExpenseHints(typedText), '');
      const result = replyWith(turn, started);
      return { ...result, message: result.message + closedDraftNote(withClosedDraft(turn, 'work')) };
    }
    const onward = () => goToNext(turn, draft, startCustomerInvoiceExpenseFromDocument);
    // This comes before the list changes and the correction, because "ruka" alone means the cost
    // on screen.
    if (draft.next?.length && SKIPS.test(typedText)) return onward();
    const later = changeListedCosts(typedText, draft);
    if (later) {
      // A change further down the list leaves the cost on screen alone. That cost is only
      // previewed again, and the new list is put on the draft that comes back, or on the present
      // one if none does.
      const { message, draft: shown } = await handleCustomerInvoiceExpenseTurn('', draft, token, null);
      return replyWith(turn, {
        message: `${later.message}\n\n${message}`,
        draft: { ...(shown ?? draft), next: later.next },
      });
    }
    const isAll = isForAll(typedText) || (said === 'yes' && held?.isAllOffered);
    // Everything is booked at once only from a current summary. When the summary is past, the same
    // words go on to the next case, which shows the list again and offers it for a yes.
    if (isAll && draft.next?.length && !session.isSummaryPast) return postList(turn, draft);
    if (typedText === '' || isOnlyDescribed(typedText) || (isAll && draft.next?.length)) {
      const shown = await handleCustomerInvoiceExpenseTurn('', draft, token, null);
      return replyWith(
        turn,
        shown.draft ? withList({ ...shown, draft: shown.draft }, isAll || held?.isAllOffered) : shown,
      );
    }
    // said goes along with the correction, so the turn can tell a yes or no from new figures. A
    // yes reaches this line only for the cost on screen or where no list follows.
    const reply = await handleCustomerInvoiceExpenseTurn(correctionIn(typedText, draft), draft, token, said);
    const result = replyWith(turn, reply);
    // An expense that is already in the books is skipped, and the list continues.
    const isKnown = said === 'yes' && !reply.draft && !reply.isBooked;
    // The skipped cost keeps its message, and the next one is shown below it in the same reply.
    if (isKnown && draft.next?.length) {
      const next = await onward();
      return { ...next, message: `${result.message}\n\n${next.message}` };
    }
    // A correction or a question back to the user ends here. Only a booked cost goes on to the
    // steps below.
    if (!reply.isBooked) return result;
    const booked = `${draft.truckPlate ?? ''} ${draft.expenseDate}`;
    const noted = withAuditEntry(result.session, booked, 'customer_expense', 'executed', options);
    if (!draft.next?.length) return { ...result, session: noted };
    const next = await onward();
    return { ...next, message: `${result.message}\n\n${next.message}` };
  },
  /** The conversation that has just ended may have created the missing invoice. */
  async goesOn(_, turn) {
    const draft = draftIn(turn.session);
    if (!draft || !turn.options.token) return { message: '', session: turn.session };
    const { handleCustomerInvoiceExpenseTurn } = await turns.load();
    // The preview is asked for again, since the draft was made before the other conversation
    // changed the records.
    return replyWith(turn, await handleCustomerInvoiceExpenseTurn('', draft, turn.options.token, null));
  },
};

/**
 * Lines that couldn't be turned into a cost are told to the user word for word, so that none goes
 * missing unnoticed. Without such lines the text is empty and the reply stays as it is.
 */
function leftText(left: readonly string[]): string {
  return left.length === 0
    ? ''
    : `\n\n⚠ Mistari hii kwenye faili haijaingizwa kwenye mfumo. Iangalie:\n${left.map((text) => `  • ${text}`).join('\n')}`;
}

/**
 * Reads the text and hints of a form, then its list of costs, and opens a draft for the first cost
 * with the others in next. The words sent with the file are searched for the customer and the
 * invoice, too.
 */
export async function handleFuelFormUpload(upload: Upload): Promise<UploadResult> {
  const {
    files: [file],
    session,
    options,
  } = upload;
  const turn = createTurn('', session, options);
  const refusal = missingPermissionMessage(turn, MODULES, TEXTS);
  // Thrown before the file is read. In a typed conversation the same refusal is given as a
  // message.
  if (refusal) throw new Error(refusal);
  const token = options.token ?? '';
  const [{ extractCustomerExpenseFromAsset }, { readCustomerPaidCosts }] = await Promise.all([
    forms.load(),
    lists.load(),
  ]);
  const { text, hints } = await extractCustomerExpenseFromAsset(file, token);
  const { startCustomerInvoiceExpenseFromDocument, findLetterheadSupplier, findDocumentCustomer } = await turns.load();
  // The set removes repeats, so an invoice number printed twice counts once. If two different ones
  // are found, none is taken for the form as a whole.
  const [invoice, another] = new Set(findInvoiceNumbers(`${text}\n${upload.words}`));
  // A customer name from the form's hints comes first; the search through file name, text and
  // words runs only if there is none.
  const payer = {
    customer_name: hints.customer_name ?? (await findDocumentCustomer(token, `${file.name}\n${text}\n${upload.words}`)),
    ...(invoice && !another && { invoice_number: invoice }),
  };
  const { costs, left } = await readCustomerPaidCosts(file, text);
  // The payer is spread first, so a customer or invoice given with a single cost wins over that of
  // the whole paper.
  const [first, ...next] = costs.map((cost) => ({ ...payer, ...cost }));
  const supplier = await findLetterheadSupplier(token, text);
  // A list of several costs from a supplier is a supplier's statement.
  if (supplier && next.length > 0) return handleSupplierStatementUpload({ ...upload, words: supplier });
  // The first cost of the list is used if there is one, otherwise the hints. A supplier on the
  // letterhead comes last and replaces the customer name.
  const read = { ...payer, ...(first ?? hints), ...(supplier && { customer_name: supplier }) };
  const started = await startCustomerInvoiceExpenseFromDocument(token, read, first ? '' : file.name);
  // The other costs are put on the draft before withList, which lists them and decides whether a
  // yes is for all.
  const result = replyWith(turn, withList({ ...started, draft: { ...started.draft, next } }));
  // The draft has today's date although the paper gave none, so the user is told and can correct
  // it. A form that really bears today's date gives no warning.
  const isOfToday = started.draft.expenseDate === businessDay() && !read.expense_date;
  const undated = isOfToday ? `${TODAY_USED_WARNING}. Kama siyo, andika "tarehe …".\n\n` : '';
  return {
    ...result,
    said: `Customer expense upload: ${file.name || 'fuel-form.pdf'}`,
    message: undated + result.message + leftText(left) + closedDraftNote(withClosedDraft(turn, 'work')),
  };
}
