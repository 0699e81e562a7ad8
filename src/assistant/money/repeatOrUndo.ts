import type { ModuleId } from '@/core/navigation/moduleIds';

import { moduleTitle } from '../actions/moduleAccess';
import { collapseWhitespace } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { completeShortPlates } from '../lists/completePlates';
import { canBePurpose, readPurposeText } from '../reading/canBePurpose';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import { hasOpenDraftOrAction } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isAdditionalCommand } from './additionalCommands';
import { mentionsAmount } from './commandChecks';
import { loadPartyNames, type PartyType } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { readMonthNumber } from './monthly-expense/months';
import type { CommandPart } from './namedParties';
import { findPartiesAndTrucks } from './splitIntoRequests';

const SAME =
  /\b(?:vile ?vile|hivyo ?hivyo|hicho ?hicho|hiyo ?hiyo|hizo ?hizo|kama (?:hiyo|hizo|hicho|hivyo)|(?:the )?same|likewise)\b/i;
const TAKES_BACK =
  /\b(?:[iu]|ni|zi|ku)?(?:rudish|fut|batilish|ondo)(?:a|e|ie|eni)\b|\b(?:reverse|undo|delete|cancel|void|remove)\b/i;
/** Requests to undo a booking: "naomba ufute transfer …" (please delete the transfer …). */
const SHALL_BE_UNDONE = [
  /^(?:\S+\s+){0,2}(?:(?:ku|[mt]?u)?(?:i|zi|ya|ki)?(?:fut|batilish)(?:a|e|eni)|delete|undo|void|reverse)\b/i,
  /\b(?:[iu]|zi|ya|ki|vi)(?:rudish|rejesh|fut|batilish|ondo)(?:le)?we\b/i,
  /\b(?:be|(?:have|get)\b.*)\s(?:reversed|undone|deleted|cancell?ed|voided|removed)\b/i,
  // "Topup ya jana ilikuwa 2m sio 3m" (yesterday's top-up was 2m, not 3m)
  /\b(?:ilikuwa|was)\b.*\b(?:sio|siyo|badala ya|not|instead of|rekebisha)\b|^(?:nimekosea|nilikosea)\b/i,
];
const WRONG = /\b(?:ki)?makosa\b|\b(?:nimekosea|nilikosea|by mistake|wrong(?:ly)?)\b/i;
/** Words for booked records, and the module that lists them. */
const RECORDS: readonly (readonly [said: string, moduleId: ModuleId])[] = [
  ['transfer|uhamisho', 'bank-transfers'],
  ['top-?up', 'supplier-topups'],
  ['withdraw(?:al)?', 'cash-withdraws'],
  ['(?:personal )?(?:revenue|mapato)', 'personal-revenues'],
  ['(?:monthly expense|gharama ya mwezi)', 'monthly-expenses'],
  ['(?:personal )?(?:expense|matumizi)', 'personal-expenses'],
  ['malipo|payment|muamala|transaction', 'transactions'],
];
const TOLD = String.raw`(?:ile|hiyo|that|the|last)\s+`;
const recordIn = (words: string, before = '') =>
  RECORDS.find(([said]) => new RegExp(`\\b${before}(?:${said})\\b`, 'i').test(words))?.[1];

/** Right after a booking, "samahani ifute" (sorry, delete it) or "wait no, undo that" means that booking. */
const UNDOES_LAST =
  /^(?:(?:wait|no|hapana|samahani|sorry|a+h*|oh|kumbe|oops|subiri)\b[\s,.!]*)*(?:(?:nime|nili)kosea|i made a mistake|i was wrong|(?:tafadhali |please )?(?:i?fut[ae](?:ni)?|i?rudish[ae]|undo|delete|cancel|reverse)(?:\s+(?:hiyo|hii|it|that|this|ile))?(?!\s+\p{L}*(?:mteja|trip|safari)))\b|\bifut(?:e|we)(?:\s+hiyo)?\W*$|^(?:rekebisha|badilisha|sahihisha|correct|change)\s+(?:it\s+)?(?:iwe|kiasi|to|the amount)\b/iu;
const MODULE_OF: Partial<Record<string, ModuleId>> = {
  balanceTransferDraft: 'bank-transfers',
  supplierTopupDraft: 'supplier-topups',
  cashWithdrawDraft: 'cash-withdraws',
  monthlyExpenseDraft: 'monthly-expenses',
  supplierBalanceAddDraft: 'supplier-balances',
  invoicePaymentDraft: 'transactions',
};

function moduleOfLast({ lastOrder }: AssistantSession): ModuleId | undefined {
  if (lastOrder?.slot !== 'personalFinanceDraft') return MODULE_OF[lastOrder?.slot ?? ''];
  return lastOrder.draft.kind === 'revenue' ? 'personal-revenues' : 'personal-expenses';
}

const ASKS_WHETHER =
  /^(?:je[\s,]+)?(?:hiyo\s+)?(?:ime|zime)(?:sha)?(?:rekodi|ingi|fik|hifadhi|lip|post|pit)\w*(?:\s+(?:kweli|tayari))?\s*\?*$|^(?:is|was|did|has) (?:it|that)\b.*\b(?:recorded|saved|booked|posted|through|done)\s*\?*$/i;

/** The same cost for another month: "na ile ya mwezi wa 8" (and the one for August). */
const OF_MONTH_TOO =
  /^(?:na|and|pia|also)\s+(?:(?:ile|hiyo|that|the one|one)\s+)?(?:[yz]a|of|for)\s+\p{L}+(?:\s+\S+){0,2}$/iu;
const isOfMonthToo = ({ typedText, session }: Turn) =>
  session.lastOrder?.slot === 'monthlyExpenseDraft' &&
  OF_MONTH_TOO.test(typedText.trim()) &&
  readMonthNumber(typedText) !== null;

/** The same for another truck or invoice: "HL-0321 pia" (HL-0321 too). */
const FOR_OTHER_TOO: Partial<Record<string, RegExp>> = {
  monthlyExpenseDraft:
    /^(?:na|and|pia|also|kisha|halafu)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:[yz]a|of|for)\s+(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3}(?:\s?[a-z]{3})?(?:\s+(?:pia|nayo|too|also|as well))?\W*$/i,
  invoicePaymentDraft:
    /^(?:(?:na|and|pia|also)\s+(?:(?:ile|hiyo|ya|the|invoice)\s+)*[a-z]{1,6}-?\d{3,}|[a-z]{1,6}-?\d{3,}\s+(?:pia|nayo|too|also|as well))(?:\s+(?:pia|nayo|too))?(?:,?\s+(?:hiyo ?hiyo|same)(?:\s+(?:akaunti|account|benki?))?)?\W*$/i,
};
/** "Na 876 DGX" (and 876 DGX) orders the same only right after a booking. Later, it may ask where that truck is. */
const NEXT_TRUCK =
  /^(?:na|and|pia|also|kisha|halafu)\s+(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3}\s?[a-z]{3}(?:\s+(?:pia|nayo|too|also|as well))?[\s.!]*$/i;
function isForOtherToo({ typedText, session }: Turn): boolean {
  const { slot = '', isNew = false } = session.lastOrder ?? {};
  const isNextTruck =
    isNew && slot === 'monthlyExpenseDraft' && NEXT_TRUCK.test(typedText.trim()) && !mentionsAmount(typedText);
  return (isNextTruck || FOR_OTHER_TOO[slot]?.test(typedText.trim()) === true) && !hasOpenDraftOrAction(session);
}

/** The same for somebody else, right after a booking: "Gurudumu pia" (Gurudumu too). */
const SOMEBODY_TOO = /^(?:na\s+|and\s+)?\p{L}+(?:\s+\p{L}+){0,2}\s+(?:pia|nao|naye|too|also|as well)\W*$/iu;
const isForSomebodyToo = ({ typedText, session }: Turn) =>
  session.lastOrder?.isNew === true && SOMEBODY_TOO.test(typedText.trim()) && !hasOpenDraftOrAction(session);

const asksAgain = (turn: Turn) =>
  (turn.session.lastOrder !== null && SAME.test(turn.typedText)) ||
  isForSomebodyToo(turn) ||
  isOfMonthToo(turn) ||
  isForOtherToo(turn) ||
  goesOnWithCost(turn);

function moduleTakenBack({ typedText, session }: Turn): ModuleId | undefined {
  const told = TAKES_BACK.test(typedText) || WRONG.test(typedText) ? recordIn(typedText, TOLD) : undefined;
  const named = told ?? (SHALL_BE_UNDONE.some((undone) => undone.test(typedText)) ? recordIn(typedText) : undefined);
  return (
    named ?? (UNDOES_LAST.test(typedText.trim()) && !hasOpenDraftOrAction(session) ? moduleOfLast(session) : undefined)
  );
}

/** Answers "imerekodiwa?" (has it been recorded?). */
export function answerBookingStatus({ typedText, session }: Turn): AssistantTurnResult | null {
  const [newest] = session.auditTrail;
  if (!session.lastOrder || !newest || !ASKS_WHETHER.test(typedText.trim())) return null;
  return { message: `Ndiyo, imerekodiwa: ${newest.command}.`, session };
}

/** Is this about something already booked, to repeat it or to undo it? */
export function isRepeatOrUndoRequest(turn: Turn): boolean {
  return !isQuestionMessage(turn.typedText) && (asksAgain(turn) || moduleTakenBack(turn) !== undefined);
}

/** Words that ask for something like the last order: "8000 nyingine ya bahasha" (another 8000 for envelopes). */
const ONE_MORE =
  /\b(?:rudia|repeat|(?:the )?same|vile ?vile|hivyo ?hivyo|hicho ?hicho|kiasi hicho|kama (?:ile|hiyo|hivyo)(?: ile)?|pia|na[oy]e?|nayo|nao|tena|nyingine|kingine|huyo ?huyo|(?:kazi )?hiyo ?hiyo|ile ?ile|hapo ?hapo|another|also|too|again|as well)\b/gi;

/** Phrases that stand for a value of the last order, such as "garage hiyo hiyo" (the same garage). */
const SAME_THING =
  /\b(?:gharama|garage|garaji|duka|supplier|akaunti|account|benki?|bank|kazi|huduma|sehemu)\s+(?:kama\s+)?(?:hiyo ?hiyo|ile ?ile|hilo ?hilo|lile ?lile|hapo ?hapo)\b|\b(?:the )?same\s+(?:customer|thing|cost|expense|garage|shop|supplier|account|bank|job|service|place)\b/gi;

/** "Halafu ya T 744 DBK" (then the one for T 744 DBK) means the same kind of cost as before. */
const OF_THE_SAME =
  /^(?:(?:weka|lipa|ongeza|add|pay)\s+)?(?:na|and|pia|also|plus|kisha|halafu|then)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:[yl]a|of|for)\s+(?=(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3})/i;
/** Does the message order the cost that was just booked for another truck? */
const goesOnWithCost = ({ typedText, session: { lastOrder } }: Turn) =>
  lastOrder?.slot === 'monthlyExpenseDraft' && lastOrder.isNew && OF_THE_SAME.test(typedText.trim());

/** Repeats the last order with the changes that the message names. Null if the message doesn't refer to that order. */
export async function repeatLastCommand(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  const ofSame = goesOnWithCost(turn);
  const words = standardizeMoneyWords(turn.typedText.replace(ofSame ? OF_THE_SAME : '', ''));
  const isJoined = ofSame || (lastOrder?.isNew === true && isAdditionalCommand(turn.typedText));
  if (!lastOrder || !conversation || (!isJoined && words.search(ONE_MORE) < 0)) return null;
  const { rest: said } = readNote(words);
  const rest = said.replace(SAME_THING, ' ');
  // "Kama ile" (like that one) keeps the note of the last order, "nyingine" (another) doesn't.
  const noted = /\b(?:kama|same)\b/i.test(words) ? {} : { notes: undefined, description: undefined };
  const before = { ...lastOrder.draft, ...noted };
  const other = collapseWhitespace(rest.replace(ONE_MORE, ' ').replace(/\b(?:ila|lakini|but)\b/gi, ' '));
  // To pay a cost of another truck, that truck's own unpaid cost has to be found first.
  const isLookedFor = lastOrder.draft.mode === 'pay' && ofSame;
  const changed = isLookedFor
    ? null
    : await conversation.likeInPieces(before, { ...turn, typedText: other, normalizedText: other });
  if (changed) return changed;
  const pieces = findPartiesAndTrucks(rest, await loadPartyNames(turn));
  const textOf = ({ from, to }: CommandPart) => rest.slice(from, to);
  const parties = pieces.filter(({ is }) => is === 'party');
  const [amount] = pieces.filter(({ is }) => is === 'amount');
  const left = pieces.reduce((said, piece) => said.replace(textOf(piece), ' '), rest).replace(ONE_MORE, ' ');
  // In "make another one for dinner", the purpose is "dinner".
  const [, introduced = left] = /\s(?:for|kwa ajili ya|[yz]a)\s+(\p{L}.*)$/iu.exec(left) ?? [];
  const purpose = readPurposeText(
    introduced
      // Removes the verb of "toa na 100000 ya dawa" (take another 100000 for medicine).
      .replace(
        /\b(?:ila|lakini|but|iwe|kwa|for)\b(?!\s+ajili)|^\s*(?:(?:na|and|toa|lipa|weka|ongeza|take|pay|add)\s+)+/gi,
        ' ',
      ),
  );
  if (parties.length > 1 || (!amount && parties.length === 0) || (purpose && !canBePurpose(purpose))) return null;
  const labelOf = ({ party }: CommandPart) =>
    party ? { account: 'benk', supplier: 'supplier', owner: 'mmiliki' }[party.sorts[0] as PartyType] : 'lori';
  const change = [
    ...parties.map((piece) => `${labelOf(piece)} ${textOf(piece)}`),
    amount && `kiasi ${textOf(amount)}`,
    purpose && `maelezo ${purpose}`,
  ]
    .filter(Boolean)
    .join(' ');
  return conversation.like(before, { ...turn, typedText: change, normalizedText: change });
}

/** The amount paid on one invoice says nothing about the next one. */
const ONLY_OF_LAST = { typedAmount: undefined, typedCurrency: undefined, amount: undefined, amountUsd: undefined };

/** Repeats the last order for somebody else, or says in which module a booking can be undone. */
export async function answerRepeatOrUndoRequest(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  if (!isRepeatOrUndoRequest(turn)) return null;
  const moduleId = moduleTakenBack(turn);
  if (moduleId) {
    const title = moduleTitle(moduleId);
    const message = `Sijabadilisha kitu, kwa sababu rekodi haiwezi kufutwa hapa kwenye chat. Irekebishe kwenye ${title}.`;
    return { message, session: turn.session, suggestions: [`Fungua ${title}`] };
  }
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  // "Same kwa Amani ila 250k" (the same for Amani, but 250k) has an amount of its own.
  if (mentionsAmount(turn.typedText)) return repeatLastCommand(turn, conversations);
  if (lastOrder && conversation && isOfMonthToo(turn)) return conversation.like(lastOrder.draft, turn);
  const words = await completeShortPlates(standardizeMoneyWords(turn.typedText), turn.options.token);
  if (lastOrder && conversation && isForOtherToo(turn)) {
    const [invoice = words] = lastOrder.slot === 'invoicePaymentDraft' ? findAllInvoiceReferences(words) : [];
    // The same cost for another truck keeps its amount.
    const isCost = lastOrder.draft.mode === 'create' && lastOrder.draft.target === 'truck';
    return conversation.like(
      { ...lastOrder.draft, ...(isCost ? {} : ONLY_OF_LAST) },
      { ...turn, typedText: invoice, normalizedText: invoice },
    );
  }
  const [one, another] = findPartiesAndTrucks(words, await loadPartyNames(turn)).filter(({ is }) => is === 'party');
  if (!lastOrder || !conversation || another) return null;
  if (one) return conversation.again(lastOrder.draft, words.slice(one.from, one.to), turn);
  // "Mizani" also means weighbridge. It's a name only within an order, as in "kiasi hicho hicho kwa Mizani" (the same
  // amount for Mizani).
  const other = collapseWhitespace(words.replace(SAME, ' ').replace(/\b(?:kiasi|amount)\b/i, ' '));
  return conversation.likeInPieces(lastOrder.draft, { ...turn, typedText: other, normalizedText: other });
}
