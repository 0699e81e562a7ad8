/*
 * Runs the conversation about costs that a customer paid and that come off their invoice, from
 * typed words as well as from an uploaded form. The session slot customerInvoiceExpenseDraft holds
 * the cost on screen, with the costs behind it in next, and replyWith stores or clears it. An
 * answer first passes through asMeant and then through a fixed order of cases, where orders for a
 * list come before a plain correction. The lazily loaded expenseTurn makes the previews and the
 * bookings, and withList adds the rest of the list to its message. An upload fills the same slot,
 * so later messages go on as after typed words.
 */
import { calledIn, orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { isRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { DAY_WORDS } from '@/assistant/reading/amounts-days/readReplyDate';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { currencySaid } from '@/assistant/statements/listed-lines/statementCurrency';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { isSameData } from '@/core/json/isSameData';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import type { ExpenseDocumentHints } from '@/records/documents/customer-papers/fuelFormHints';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { beginsWithCommand } from '../../language/commandWords';
import { barely } from '../../language/phrases';
import { hasQuestionWord } from '../../language/questionTests';
import type { Conversation } from '../../turn/conversation';
import { askToConfirm, openDraft } from '../../turn/draftSlots';
import { noteInTrail } from '../../turn/finishTurn';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import type { Upload, UploadResult } from '../../uploads/upload';
import { handOverSupplierStatement } from '../expenseImport';
import { importIn } from '../importState';
import {
  type CustomerExpenseDraft,
  draftIn,
  hintsInLine,
  isCustomerInvoiceExpenseStart,
  isOnlyStart,
  mergeCustomerInvoiceExpenseFromText,
} from './expenseDraft';
import type { ExpenseReply } from './expenseTurn';
import { withInvoiceSaid } from './invoiceSaid';
import { withoutRateSaid } from './knownRate';
import {
  asksWhatStaysOwed,
  isForAll,
  notHeard,
  type SaidOfList,
  saidOfList,
  tellOfList,
  withLineMeant,
} from './laterFills';
import { comesOffLater } from './offLater';
import { pricesSaid } from './pricesSaid';
import { isAnyUnheard } from './unheardOfFills';

const MODULES = ['expenses'];
const TEXTS = {
  signIn: 'Please sign in again.',
  refusal: 'Role yako hairuhusu kurekodi expenses. / Your role may not record expenses.',
};
const SKIPS = barely('ruka, iruke, skip, next, inayofuata');
const POSTS = barely('post, chapisha, fanya, weka, ndio post, ndio chapisha');

/** "Nisaidie leo" is no date. */
const ONLY_DAY = barely(DAY_WORDS.flatMap((word) => [word, `tarehe ${word}`]).join(','));

const NONE_LEFT = 'Hakuna iliyobaki kwenye orodha.';
const MAY_BE_OTHER = 'Kama hii ni nyingine, sahihisha tarehe, lori au lita. La sivyo, sema "ghairi".';
const MORE = (left: number) => `Lori linalofuata kwenye orodha${left > 0 ? ` (bado ${left} baada yake)` : ''}:`;

/** They come with the first fuel. */
const turns = lazyCode(async () => await import('./expenseTurn'));
const forms = lazyCode(async () => await import('@/records/documents/customer-papers/fuelForm'));
const balances = lazyCode(async () => await import('./whatStaysOwed'));
const lists = lazyCode(async () => await import('@/records/documents/customer-papers/givenCosts'));

function hold(session: AssistantSession, draft: CustomerExpenseDraft): AssistantSession {
  const held = openDraft(session, 'customerInvoiceExpenseDraft', draft);
  // Only a draft that waits for a yes also goes through askToConfirm; one that still lacks
  // something is just kept open.
  return draft.awaitingConfirmation ? askToConfirm(held, 'customerInvoiceExpenseDraft') : held;
}

/** "Ndio, ni ya HC-0371", "ya HC-0371 ndio", which is what the summary says, too. */
function answerIn(words: string, draft: CustomerExpenseDraft | null): 'yes' | 'no' | null {
  const [number, another] = invoiceNumbersIn(words);
  // Two numbers leave it unclear which invoice is meant, so exactly one is needed, and the
  // summary's invoice has to contain it. From "Ndio, ni ya HC-0371" the replacements leave
  // "Ndio,", which is then read as an answer of its own.
  const isSame = number && !another && fieldText(draft?.request?.invoice).includes(number);
  const saysSame =
    isSame &&
    readAnswer(
      words
        .replace(/\b(?:ni|ya|za|ile|invoice|ankara|it'?s|for)\b/gi, ' ')
        .replace(number, ' ')
        .trim(),
    ) === 'yes';
  return POSTS.test(words) || saysSame ? 'yes' : readAnswer(words);
}

/**
 * A reply that surely has a draft, as withList needs one to put the list on. Callers check this
 * before they call it.
 */
type ShownReply = ExpenseReply & { readonly draft: CustomerExpenseDraft };

/** A yes is for all of the list that can be booked: one that has to wait, for its invoice say, holds up no other. */
async function withList(token: string, { message, draft }: ShownReply, isAnyReady = true): Promise<ShownReply> {
  if (!draft.next?.length) return { message, draft };
  const { tellOthers } = await turns.load();
  // If something can be booked, the draft waits for a yes even where the cost on screen can't be
  // booked itself. isAllOffered records that this yes is for the whole list, and answer looks at
  // it in the next turn.
  const shown = isAnyReady ? { ...draft, isAllOffered: true as const, awaitingConfirmation: true } : draft;
  return { message: message + (await tellOthers(token, shown)), draft: shown };
}

/** "Badilisha idadi 280" is "lita 280", as in all other files. */
function correctionIn(words: string, draft: CustomerExpenseDraft): string {
  const { quantity = 0, unitPrice = 0, totalAmount = 0 } = draft;
  // An empty correction stands for "nothing to change": isMeant accepts it, and the turn then only
  // shows or books what is there.
  if (isForAll(words, draft)) return '';
  // Prices may be said for several lines at once. Here only the one for the line on screen counts,
  // whose number is place, or 1 without a list.
  const price = pricesSaid(words, draft).find(({ line }) => line === (draft.place ?? 1));
  if (price) return `bei ${price.price}`;
  const figures = { qty: quantity, unitPrice, total: totalAmount };
  // In a list, "ya Salum ilikuwa 70,000" is only said of a line that has the name.
  const ofAny = draft.next?.length && calledIn(words) ? null : orderIn(words, figures);
  // "Pesa ya dereva 70,000 sio 80,000"
  const order = hasQuestionWord(words) ? null : (ofAny ?? saidOfList(words, draft)?.ofShown[0]);
  // To leave a cost out is no correction of it, so "ruka" gives back the words as they were typed,
  // as does a message without an order. The turn expects "lita", hence "idadi 280" becomes "lita
  // 280".
  return order && order !== 'ruka' ? order.replace(/^(?:idadi|qty|quantity)\b/, 'lita') : words;
}

/** Where no line waits for what wasn't understood, it may be about any of them: the next order to book them asks. */
const unheardOfAny = (words: string, draft: CustomerExpenseDraft) =>
  isAnyUnheard(draft) || !mayChangeLine(words) ? {} : { unheard: words };

function toldOfList({ told, unread }: SaidOfList): string {
  // Each line ends in a line break, so the text can stand straight before another message, and
  // with nothing to tell it is empty. What was changed comes before what wasn't understood.
  return [...told, ...unread.map((why) => `❔ ${why}`)].map((line) => `${line}\n`).join('');
}

/** "Hati 999 ni lita 102": with several on the list, what doesn't only say a figure may be said of any of them. */
function isUnclearInList(correction: string, { next = [] }: CustomerExpenseDraft): boolean {
  // A bare number such as "2" isn't held back, because it can pick one of the route candidates.
  return next.length > 0 && /\d/.test(correction) && !/^\d+$/.test(correction) && !isRowEdit(correction);
}

/** "Mafuta waliyotoa Twiga, yatakatwa kwenye invoice": what the form is, and what becomes of it. */
const SAYS_WHAT = new RegExp(
  wrapped`
    \b(?:
      (?:i|y|w|z|zi|ya|wa|tu)?a?(?:ta|na)?kat(?:a|e|wa|we)|deduct(?:ed|s)?|take (?:it|them|this|these) off|
      wali(?:yo|zo)?(?:toa|lipa|mjazia|wapa|mpa|tupa)|they (?:paid|gave|will)
    )\b
  `,
  'i',
);
/** "…, lakini hayakatwi", "… ila ya Jumanne" */
const LIMITS_IT = /\b(?:ila|isipokuwa|kasoro|lakini|except|but|only|tu)\b/i;
const NAMES_COLUMN = /\b(?:columns?|kolamu|safu|tumia|use|ziko|zote|all|are)\b/i;

/** "Tumia ile column ya TZS, sio kwacha", where all lines are in shillings. */
function isInCurrencySaid(words: string, { expenseCurrency, otherCurrency, next = [] }: CustomerExpenseDraft): boolean {
  const said = NAMES_COLUMN.test(words) ? currencySaid(words)?.toLowerCase() : undefined;
  // A later cost without a currency counts as shillings. A second currency on any cost, shown or
  // later, rules the match out, since then the words could ask for a change.
  const isOfAll = next.every(({ currency = 'tzs', other_currency }) => currency === said && !other_currency);
  return said === expenseCurrency && !otherCurrency && isOfAll;
}

function isOnlyDescribed(words: string, draft: CustomerExpenseDraft): boolean {
  const saysWhat = SAYS_WHAT.test(words) || isCustomerInvoiceExpenseStart(words);
  const isSaid = (saysWhat && !LIMITS_IT.test(words)) || isInCurrencySaid(words, draft);
  // What is only described changes nothing and just brings the summary back. A digit may carry a
  // correction and a question word wants an answer, so neither may end up here.
  return isSaid && !/\d/.test(words) && !hasQuestionWord(words);
}

/**
 * Decides whether a message is for the open draft. Clear signs such as an invoice, a price or an
 * order for the list are tested first, and free text last, where a trial merge has to show an
 * effect. answer relies on this test too, so a new kind of message has to be let in here before
 * answer can handle it.
 */
function isMeant(draft: CustomerExpenseDraft, { words: said }: Turn): boolean {
  if (isOnlyDescribed(said, draft)) return true;
  if (withInvoiceSaid(said, draft) !== null || pricesSaid(said, draft).length > 0) return true;
  const words = correctionIn(said, draft);
  if (draft.next?.length && (SKIPS.test(said) || saidOfList(said, draft))) return true;
  if (words === '' || answerIn(words, draft) !== null) return true;
  // A number of one or two digits picks a route candidate. While none are offered it means nothing
  // to this draft.
  if (/^\d{1,2}$/.test(words)) return draft.routeCandidates !== undefined;
  if (hasQuestionWord(words) || beginsWithCommand(words)) return false;
  // A trial merge, whose result is only compared. A new type or description is enough to claim the
  // message; other differences count only with a digit or a day word in it, so that a chance word
  // doesn't take the message from another conversation.
  const changed = mergeCustomerInvoiceExpenseFromText(draft, words, Boolean(draft.request));
  const isOfType = changed.expenseTypeLabel !== draft.expenseTypeLabel || changed.description !== draft.description;
  return isOfType || ((/\d/.test(words) || ONLY_DAY.test(words)) && !isSameData(changed, draft));
}

/**
 * "Fuel form ya Karanga, wametupa kwenye depot yao", while a list lies open, says what that is: another cost has a truck and a
 * figure of its own.
 */
function startsAnew({ words, session }: Turn): boolean {
  if (!isCustomerInvoiceExpenseStart(words) || hasQuestionWord(words)) return false;
  const isListOpen = Boolean(draftIn(session)?.next?.length) || importIn(session) !== null;
  const { truck_plate: truck, quantity, total_amount: total } = hintsInLine(words);
  // Without an open list a start phrase is enough. With one, the message has to be nothing but a
  // start, or name a truck together with a quantity or a total.
  return !isListOpen || isOnlyStart(words) || (truck !== undefined && (quantity ?? total) !== undefined);
}

/** "Mstari 3 …", said of a list: whatever it is, nobody else is meant. */
function speaksOfLine(draft: CustomerExpenseDraft | null, { words }: Turn): boolean {
  return Boolean(draft?.next?.length) && namesLineNumber(words) && !asksOfLines(words);
}

function replyWith({ session }: Turn, { message, draft }: ExpenseReply): AssistantTurnResult {
  // A reply without a draft means that the matter is closed, so the slot is emptied and no
  // suggestions are made.
  if (!draft) return { message, session: { ...session, customerInvoiceExpenseDraft: null } };
  const numbers = draft.routeCandidates?.map((_, at) => String(at + 1)) ?? [];
  const invoice = draft.unbilledRouteId ? ['Unda invoice'] : [];
  const types = draft.awaitingConfirmation ? [] : (draft.typeChoices ?? []).map((name) => `aina ${name}`);
  const more = draft.next?.length ? ['ruka'] : [];
  // "Ndio" is offered only while the draft waits for it. Before that come the numbers of the route
  // candidates, counted from 1, and the types to choose from, since one of these is what the draft
  // still needs.
  const suggestions = [
    ...(draft.awaitingConfirmation ? ['ndio'] : [...numbers, ...types]),
    ...invoice,
    ...more,
    'ghairi',
  ];
  return { message, session: hold(session, draft), suggestions };
}

type Start = Awaited<ReturnType<typeof turns.load>>['startCustomerInvoiceExpenseFromDocument'];

/** Whoever is promised that a yes books something has to find that it does. */
async function isAnyReady(fills: readonly ExpenseDocumentHints[], token: string, start: Start): Promise<boolean> {
  // Starts the costs in turn and stops at the first that waits for a yes. The drafts are thrown
  // away, as only that state matters here. An empty list gives false.
  for (const fill of fills) {
    if ((await start(token, fill, '')).draft.awaitingConfirmation) return true;
  }
  return false;
}

/** The next truck of a list. */
async function goToNext(turn: Turn, { next: [fill = {}, ...next] = [] }: CustomerExpenseDraft, start: Start) {
  const token = turn.options.token ?? '';
  const { message, draft } = await start(token, fill, '');
  // The fresh draft knows only its own cost, so what remains of the list has to be put on it here,
  // or it would be lost with this step.
  const shown = { message: `${MORE(next.length)}\n${message}`, draft: { ...draft, next } };
  // The later costs are tried only if the shown one isn't ready, which spares a start for each of
  // them.
  const isReady = draft.awaitingConfirmation || (await isAnyReady(next, token, start));
  return replyWith(turn, await withList(token, shown, isReady));
}

/** One after the other. Those that need their user wait, the first of them on view. */
async function postList(turn: Turn, first: CustomerExpenseDraft): Promise<AssistantTurnResult> {
  const { handleCustomerInvoiceExpenseTurn, startCustomerInvoiceExpenseFromDocument } = await turns.load();
  const token = turn.options.token ?? '';
  const told: string[] = [];
  // What couldn't be booked, in the order of the list. The fill is kept beside the draft because
  // next holds fills, and the list is built again from them.
  const left: { readonly draft: CustomerExpenseDraft; readonly fill: ExpenseDocumentHints; readonly why: string }[] =
    [];
  const fills = first.next ?? [];
  let draft: CustomerExpenseDraft | undefined = first;
  // Position 0 is the cost on screen and position n is fills[n - 1]. A cost is started only after
  // the one before it has been dealt with, and the loop ends when fills has no more, which leaves
  // draft undefined.
  for (let at = 0; draft; at++) {
    const reply: ExpenseReply = await handleCustomerInvoiceExpenseTurn('', draft, token, 'yes');
    // A cost that the books have already counts as done, even if its reply still has a draft. The
    // empty fill at position 0 is never used: if the first cost is left over, it is the one shown,
    // and only the fills of the others go back into the list.
    if (reply.draft && !reply.isKnown)
      left.push({ draft: reply.draft, fill: fills[at - 1] ?? {}, why: reply.blocked ?? '' });
    else told.push(reply.message);
    const fill: ExpenseDocumentHints | undefined = fills[at];
    draft = fill && (await startCustomerInvoiceExpenseFromDocument(token, fill, '')).draft;
  }
  // Of three costs where only the second gets booked, the first comes on view and the third stays
  // in next.
  const [shown, ...others] = left;
  if (!shown) return replyWith(turn, { message: told.join('\n\n'), draft: null });
  // The reply in the loop was one to a yes. Here the cost on view is asked for again without an
  // answer, which gives the preview that its user has to react to.
  const { message } = await handleCustomerInvoiceExpenseTurn('', shown.draft, token, null);
  const next = others.map(({ fill }) => fill);
  const waiting = others.map(
    ({ draft: { truckPlate, expenseDate }, why }) => `  • ${expenseDate} ${truckPlate}: ${why}`,
  );
  const rest = waiting.length > 0 ? [`Nyingine zinazosubiri:\n${waiting.join('\n')}`] : [];
  return replyWith(turn, { message: [...told, message, ...rest].join('\n\n'), draft: { ...shown.draft, next } });
}

/** "They will cut it from what they owe us" asks nothing. */
const OFF_WHAT_IS_OWED = /\b(?:from|off|against|out of) what (?:they|he|she) (?:still )?owes?(?: us)?\b/i;

/** The turn with the line that was meant, and without what it says of the dollar's rate. Where that was another one, all is summed up anew. */
function asMeant(turn: Turn): { readonly turn: Turn; readonly note: string } {
  const draft = draftIn(turn.session);
  if (!draft) return { turn, note: '' };
  // The phrase is put in other words before anything else reads the message, since its "what"
  // could make a statement look like a question.
  const said = turn.words.replace(OFF_WHAT_IS_OWED, 'from their invoice');
  const { words, note } = withoutRateSaid(withLineMeant(said, draft), draft);
  // A note means that a figure may have changed. With the summary marked as past, a yes in the
  // same message brings the new summary instead of booking from the old one.
  return { turn: { ...turn, words, ...(note && { session: { ...turn.session, isSummaryPast: true } }) }, note };
}

/** Fuel that a customer paid is taken off their invoice. */
export const customerExpense: Conversation<unknown> = {
  slot: 'customerInvoiceExpenseDraft',
  starts: startsAnew,
  async hearsOfAll(_, turn) {
    const draft = draftIn(turn.session);
    // Where the right to book is lacking, this gives null, while answer gives the refusal as its
    // message.
    if (!draft || !comesOffLater(turn.words) || moneyRefusal(turn, MODULES, TEXTS)) return null;
    return (await turns.load()).asPlainCosts(turn, draft);
  },
  continues: (_, heard) => {
    // The words go through asMeant as they do in answer, so that both judge the same text. What is
    // claimed here should also find its case there.
    const { turn } = asMeant(heard);
    const draft = draftIn(turn.session);
    const isAsked = asksWhatStaysOwed(turn.words);
    return draft !== null && (isAsked || isMeant(draft, turn) || tellOfList(turn, draft) !== null);
  },
  speaksOf: (_, turn) => speaksOfLine(draftIn(turn.session), turn),
  async answer(heard) {
    const { turn, note } = asMeant(heard);
    if (note) {
      // The rewritten turn goes through answer once more, and the note is put before its reply.
      // This ends only when withoutRateSaid gives no note, so it has to take out of the words
      // whatever it tells about.
      const answered = await this.answer(turn);
      return answered && { ...answered, message: `${note}\n\n${answered.message}` };
    }
    const { words, session, options } = turn;
    const held = draftIn(session);
    // An offer to book the whole list is good for one answer. The working draft loses it, so it
    // isn't stored again by accident, while held still tells whether this yes was given to such an
    // offer.
    const draft = held && { ...held, isAllOffered: undefined };
    const isStart = startsAnew(turn);
    const said = answerIn(words, draft);
    const stays =
      draft && asksWhatStaysOwed(words)
        ? await (await balances.load()).tellWhatStaysOwed(words, draft, options.token ?? '')
        : null;
    const told = stays ?? (draft && !isMeant(draft, turn) ? tellOfList(turn, draft) : null);
    // Such an answer leaves the session as it is, so the draft and an offer made before stay open.
    if (told) return { message: told, session };
    // A message that names a line of the list but says nothing that isMeant can read. It is kept
    // here and answered with notHeard further down, instead of being passed on with null.
    const isUnclear = !(draft && isMeant(draft, turn)) && speaksOfLine(draft, turn);
    if (!isStart && !isUnclear && !(draft && isMeant(draft, turn))) return null;
    // What was previewed since then is what a yes or no is for.
    if (said !== null && session.pendingAction) return null;
    const refusal = moneyRefusal(turn, MODULES, TEXTS);
    // The refusal comes before anything is previewed or booked, and it drops the draft, so the
    // next message finds nothing open to continue.
    if (refusal) return { message: refusal, session: { ...session, customerInvoiceExpenseDraft: null } };

    const { handleCustomerInvoiceExpenseTurn, startCustomerInvoiceExpenseFromDocument } = await turns.load();
    const token = options.token ?? '';
    if (isStart || !draft) {
      // The new cost takes over the slot, whatever was in it before.
      const started = await startCustomerInvoiceExpenseFromDocument(token, hintsInLine(words), '');
      const result = replyWith(turn, started);
      return { ...result, message: result.message + closedDraftNote(closing(turn, 'work')) };
    }
    // Goes on from the list as it was before this message. Cases that change the list pass their
    // own draft to goToNext instead.
    const onward = () => goToNext(turn, draft, startCustomerInvoiceExpenseFromDocument);
    if (draft.next?.length && SKIPS.test(words)) return onward();
    // A yes that repeats the invoice of the summary is an answer and no change of invoice, so this
    // is tried only when no yes or no was read.
    const withInvoice = said === null && !isUnclear ? withInvoiceSaid(words, draft) : null;
    if (withInvoice) {
      const shown = await handleCustomerInvoiceExpenseTurn('', withInvoice, token, null);
      return replyWith(turn, shown.draft ? await withList(token, { ...shown, draft: shown.draft }) : shown);
    }
    const ofList = draft.next?.length ? saidOfList(words, draft) : null;
    if (ofList) {
      const told = toldOfList(ofList);
      // The changed list goes onto the draft first, so that each way out of this block keeps the
      // changes.
      const open = { ...draft, next: ofList.next, unheard: ofList.unheard };
      // When the shown cost is left out, the first of the changed list takes its place. With none
      // behind it the conversation ends.
      if (ofList.ofShown.includes('ruka')) {
        if (open.next.length === 0) return replyWith(turn, { message: `${told}${NONE_LEFT}`, draft: null });
        const next = await goToNext(turn, open, startCustomerInvoiceExpenseFromDocument);
        return { ...next, message: `${told}\n${next.message}` };
      }
      const ofShown = ofList.ofShown.join(' ');
      // Orders for the cost on screen go in as one text. If all were for later lines the text is
      // empty, and the cost is only shown again.
      const { message, draft: shown } = await handleCustomerInvoiceExpenseTurn(ofShown, open, token, null);
      const all = await withList(token, { message: told ? `${told}\n${message}` : message, draft: shown ?? open });
      // withList may just have set the draft to wait for a yes. A part that wasn't understood
      // takes this back, so with costs still in the list the next "ndio" shows the summary again
      // and books nothing.
      const isSure = ofList.unread.length === 0 && all.draft.awaitingConfirmation;
      const result = replyWith(turn, { ...all, draft: { ...all.draft, awaitingConfirmation: isSure } });
      return ofList.unread.length > 0 ? { ...result, ...unheardOfAny(words, open) } : result;
    }
    // A plain yes is for the whole list only if the last reply offered that; otherwise it is for
    // the cost on screen.
    const isAll = isForAll(words, draft) || (said === 'yes' && held?.isAllOffered);
    // "Post zote" sums up, as with any other file. Behind what wasn't understood, the list comes back first, too.
    const isYes = said === 'yes' || readOpening(words).says === 'yes';
    // If the yes, the waiting draft or a current summary is missing, an order for all costs falls
    // through to the next case, which shows the list and offers it, so that a yes can follow.
    if (isAll && isYes && draft.next?.length && draft.awaitingConfirmation && !session.isSummaryPast)
      return postList(turn, draft);
    // "Post" is as much of a yes: below another answer, it only brings the summary back.
    if (
      words === '' ||
      (said === 'yes' && session.isSummaryPast) ||
      isOnlyDescribed(words, draft) ||
      (isAll && draft.next?.length)
    ) {
      const shown = await handleCustomerInvoiceExpenseTurn('', draft, token, null);
      return replyWith(turn, shown.draft ? await withList(token, { ...shown, draft: shown.draft }) : shown);
    }
    const correction = correctionIn(words, draft);
    if (isUnclear || (said === null && isUnclearInList(correction, draft))) {
      // The figure isn't tried on the cost on screen, because it may belong to another line.
      const waiting = notHeard(words, draft);
      return { ...replyWith(turn, waiting), ...unheardOfAny(words, waiting.draft) };
    }
    const reply = await handleCustomerInvoiceExpenseTurn(correction, draft, token, said);
    // What the books have already is passed over, and the list goes on.
    if (reply.isKnown && draft.next?.length) {
      const next = await onward();
      return { ...next, message: `${reply.message}\n\n${next.message}` };
    }
    // With nothing behind it, a cost that the books have already stays on view with a hint how to
    // tell it apart, in case it is a second one of the same kind.
    const shown = reply.isKnown ? { ...reply, message: `${reply.message}\n${MAY_BE_OTHER}` } : reply;
    const result = replyWith(turn, shown.draft ? await withList(token, { ...shown, draft: shown.draft }) : shown);
    if (!reply.isBooked) return result;
    const booked = `${draft.truckPlate ?? ''} ${draft.expenseDate}`;
    const noted = noteInTrail(result.session, booked, 'customer_expense', 'executed', options);
    if (!draft.next?.length) return { ...result, session: noted };
    const next = await onward();
    return { ...next, message: `${result.message}\n\n${next.message}` };
  },
  /** Its trip may have got the invoice that it waited for. */
  async goesOn(_, turn) {
    const draft = draftIn(turn.session);
    const { token } = turn.options;
    if (!draft || !token) return { message: '', session: turn.session };
    const { handleCustomerInvoiceExpenseTurn } = await turns.load();
    // The cost is previewed anew, because the draft was made before the other conversation changed
    // the records. Without a draft or a token the message is empty and the session stays as it
    // was.
    const shown = await handleCustomerInvoiceExpenseTurn('', draft, token, null);
    return replyWith(turn, shown.draft ? await withList(token, { ...shown, draft: shown.draft }) : shown);
  },
};

const NOT_READ =
  'Fomu hii ina malori kadhaa, na sikuweza kusoma kila moja ni kiasi gani: sijaweka kitu. Andika moja moja, mf. "mteja amelipa mafuta T 123 ABC lita 200 bei 3100".';

/** A fuel form as a PDF or a photo. */
export async function handOverFuelForm(upload: Upload): Promise<UploadResult> {
  const {
    files: [file],
    session,
    options,
  } = upload;
  // The turn has no words and only carries the session and options for the helpers. What was
  // written beside the file is read from upload.words.
  const turn = createTurn('', session, options);
  const refusal = moneyRefusal(turn, MODULES, TEXTS);
  // An upload reports a refusal by throwing, and does so before the file is read.
  if (refusal) throw new Error(refusal);
  const token = options.token ?? '';
  const [{ extractCustomerExpenseFromAsset }, { readGivenCosts }] = await Promise.all([forms.load(), lists.load()]);
  const { text, hints } = await extractCustomerExpenseFromAsset(file, token);
  const { startCustomerInvoiceExpenseFromDocument, supplierOfPaper, payerOnPaper, formatRestOfList } =
    await turns.load();
  // The set drops repeats, so a number that stands on the paper twice still counts as one. With
  // two different numbers no invoice is taken for the whole form.
  const [invoice, another] = new Set(invoiceNumbersIn(`${text}\n${upload.words}`));
  const payer = {
    customer_name: await payerOnPaper(token, `${file.name}\n${text}\n${upload.words}`, hints.customer_name),
    ...(invoice && !another && { invoice_number: invoice }),
  };
  const list = await readGivenCosts(file, text);
  const { costs, left } = list;
  const said = `Customer expense upload: ${file.name || 'fuel-form.pdf'}`;
  // Lines were found, but none with a cost that could be read. Going on with the hints would turn
  // a list into one single cost, so no draft is opened.
  if (costs.length === 0 && left.length > 0) return { message: NOT_READ + formatRestOfList(list), session, said };
  // The payer is spread after the cost, so its customer replaces the line's own, and so does its
  // invoice where the paper names exactly one. place numbers the lines from 1 in the order of the
  // list.
  const [first, ...next] = costs.map((cost, at) => ({ ...cost, ...payer, place: at + 1 }));
  const supplier = await supplierOfPaper(token, text);
  // Of a whole list nobody else has paid anything.
  if (supplier && next.length > 0) return handOverSupplierStatement({ ...upload, words: supplier });
  // Without a list the hints from the text are used. A supplier found on the paper is spread last
  // and so replaces the customer name.
  const read = { ...(first ?? { ...hints, ...payer }), ...(supplier && { customer_name: supplier }) };
  const started = await startCustomerInvoiceExpenseFromDocument(token, read, first ? '' : file.name);
  const isReady =
    started.draft.awaitingConfirmation || (await isAnyReady(next, token, startCustomerInvoiceExpenseFromDocument));
  // The rest of the list is put on the draft before withList runs, which would otherwise see a
  // single cost and offer only that.
  const whole = { ...started, draft: { ...started.draft, next } };
  const result = replyWith(turn, await withList(token, whole, isReady));
  return {
    ...result,
    said,
    message: result.message + formatRestOfList(list) + closedDraftNote(closing(turn, 'work')),
  };
}
