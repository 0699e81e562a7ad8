import { moduleTitle } from '../actions/moduleAccess';
import { tidy } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { withWholePlates } from '../lists/wholePlates';
import { mayBePurpose, purposeIn } from '../reading/mayBePurpose';
import { asMeant } from '../reading/moneyWords';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { comesBesides } from './additions';
import { type PartySort, partyNames } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { monthIn } from './monthly-expense/months';
import type { Piece } from './namedParties';
import { hasMoney } from './orderTests';
import { partiesAndTrucksIn } from './severalOrders';

const SAME =
  /\b(?:vile ?vile|hivyo ?hivyo|hicho ?hicho|hiyo ?hiyo|hizo ?hizo|kama (?:hiyo|hizo|hicho|hivyo)|(?:the )?same|likewise)\b/i;
const TAKES_BACK =
  /\b(?:[iu]|ni|zi|ku)?(?:rudish|fut|batilish|ondo)(?:a|e|ie|eni)\b|\b(?:reverse|undo|delete|cancel|void|remove)\b/i;
/** "Naomba ufute transfer …", "topup ya PUMA irudishwe", "… should be deleted" speak of what is booked, and order nothing. */
const SHALL_BE_UNDONE = [
  /^(?:\S+\s+){0,2}(?:(?:ku|[mt]?u)?(?:i|zi|ya|ki)?(?:fut|batilish)(?:a|e|eni)|delete|undo|void|reverse)\b/i,
  /\b(?:[iu]|zi|ya|ki|vi)(?:rudish|rejesh|fut|batilish|ondo)(?:le)?we\b/i,
  /\b(?:be|(?:have|get)\b.*)\s(?:reversed|undone|deleted|cancell?ed|voided|removed)\b/i,
  // "Topup ya jana ilikuwa 2m sio 3m", "nimekosea topup ya Mkuki, ni 2m"
  /\b(?:ilikuwa|was)\b.*\b(?:sio|siyo|badala ya|not|instead of|rekebisha)\b|^(?:nimekosea|nilikosea)\b/i,
];
const WRONG = /\b(?:ki)?makosa\b|\b(?:nimekosea|nilikosea|by mistake|wrong(?:ly)?)\b/i;
/** What was booked, by the module that lists it: "futa ile topup ya leo". */
const RECORDS: readonly (readonly [said: string, moduleId: string])[] = [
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

/** "Samahani ifute, nimekosea", "wait no, undo that": right behind a booking, it speaks of that one. */
const UNDOES_LAST =
  /^(?:(?:wait|no|hapana|samahani|sorry|a+h*|oh|kumbe|oops|subiri)\b[\s,.!]*)*(?:(?:nime|nili)kosea|i made a mistake|i was wrong|(?:tafadhali |please )?(?:i?fut[ae](?:ni)?|i?rudish[ae]|undo|delete|cancel|reverse)(?:\s+(?:hiyo|hii|it|that|this|ile))?(?!\s+\p{L}*(?:mteja|trip|safari)))\b|\bifut(?:e|we)(?:\s+hiyo)?\W*$|^(?:rekebisha|badilisha|sahihisha|correct|change)\s+(?:it\s+)?(?:iwe|kiasi|to|the amount)\b/iu;
const MODULE_OF: Partial<Record<string, string>> = {
  balanceTransferDraft: 'bank-transfers',
  supplierTopupDraft: 'supplier-topups',
  cashWithdrawDraft: 'cash-withdraws',
  monthlyExpenseDraft: 'monthly-expenses',
  supplierBalanceAddDraft: 'supplier-balances',
  invoicePaymentDraft: 'transactions',
};

function moduleOfLast({ lastOrder }: AssistantSession): string | undefined {
  if (lastOrder?.slot !== 'personalFinanceDraft') return MODULE_OF[lastOrder?.slot ?? ''];
  return lastOrder.draft.kind === 'revenue' ? 'personal-revenues' : 'personal-expenses';
}

const ASKS_WHETHER =
  /^(?:je[\s,]+)?(?:hiyo\s+)?(?:ime|zime)(?:sha)?(?:rekodi|ingi|fik|hifadhi|lip|post|pit)\w*(?:\s+(?:kweli|tayari))?\s*\?*$|^(?:is|was|did|has) (?:it|that)\b.*\b(?:recorded|saved|booked|posted|through|done)\s*\?*$/i;

/** "Na ile ya mwezi wa 8" */
const OF_MONTH_TOO =
  /^(?:na|and|pia|also)\s+(?:(?:ile|hiyo|that|the one|one)\s+)?(?:[yz]a|of|for)\s+\p{L}+(?:\s+\S+){0,2}$/iu;
const isOfMonthToo = ({ words, session }: Turn) =>
  session.lastOrder?.slot === 'monthlyExpenseDraft' && OF_MONTH_TOO.test(words.trim()) && monthIn(words) !== null;

/** "Na ya 790 DAW pia", "HL-0321 pia": the same for another truck or invoice. */
const FOR_OTHER_TOO: Partial<Record<string, RegExp>> = {
  monthlyExpenseDraft:
    /^(?:na|and|pia|also|kisha|halafu)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:[yz]a|of|for)\s+(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3}(?:\s?[a-z]{3})?(?:\s+(?:pia|nayo|too|also|as well))?\W*$/i,
  invoicePaymentDraft:
    /^(?:(?:na|and|pia|also)\s+(?:(?:ile|hiyo|ya|the|invoice)\s+)*[a-z]{1,6}-?\d{3,}|[a-z]{1,6}-?\d{3,}\s+(?:pia|nayo|too|also|as well))(?:\s+(?:pia|nayo|too))?(?:,?\s+(?:hiyo ?hiyo|same)(?:\s+(?:akaunti|account|benki?))?)?\W*$/i,
};
/** "Na 876 DGX": later on, it may ask where she is. */
const NEXT_TRUCK =
  /^(?:na|and|pia|also|kisha|halafu)\s+(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3}\s?[a-z]{3}(?:\s+(?:pia|nayo|too|also|as well))?[\s.!]*$/i;
function isForOtherToo({ words, session }: Turn): boolean {
  const { slot = '', isNew = false } = session.lastOrder ?? {};
  const isNextTruck = isNew && slot === 'monthlyExpenseDraft' && NEXT_TRUCK.test(words.trim()) && !hasMoney(words);
  return (isNextTruck || FOR_OTHER_TOO[slot]?.test(words.trim()) === true) && !isAnythingOpen(session);
}

/** "Gurudumu pia", right behind a booking */
const SOMEBODY_TOO = /^(?:na\s+|and\s+)?\p{L}+(?:\s+\p{L}+){0,2}\s+(?:pia|nao|naye|too|also|as well)\W*$/iu;
const isForSomebodyToo = ({ words, session }: Turn) =>
  session.lastOrder?.isNew === true && SOMEBODY_TOO.test(words.trim()) && !isAnythingOpen(session);

const asksAgain = (turn: Turn) =>
  (turn.session.lastOrder !== null && SAME.test(turn.words)) ||
  isForSomebodyToo(turn) ||
  isOfMonthToo(turn) ||
  isForOtherToo(turn) ||
  goesOnWithCost(turn);

function moduleTakenBack({ words, session }: Turn): string | undefined {
  const told = TAKES_BACK.test(words) || WRONG.test(words) ? recordIn(words, TOLD) : undefined;
  const named = told ?? (SHALL_BE_UNDONE.some((undone) => undone.test(words)) ? recordIn(words) : undefined);
  return named ?? (UNDOES_LAST.test(words.trim()) && !isAnythingOpen(session) ? moduleOfLast(session) : undefined);
}

/** "Imerekodiwa?" */
export function tellWhetherBooked({ words, session }: Turn): AssistantTurnResult | null {
  const [newest] = session.auditTrail;
  if (!session.lastOrder || !newest || !ASKS_WHETHER.test(words.trim())) return null;
  return { message: `Ndiyo, imerekodiwa: ${newest.command}.`, session };
}

/** Is a text about what is in the books already: the same once more, or to be taken back? */
export function speaksOfBooked(turn: Turn): boolean {
  return !hasQuestionWord(turn.words) && (asksAgain(turn) || moduleTakenBack(turn) !== undefined);
}

/** "Gurudumu nao 700k", "8000 nyingine ya bahasha", "kama ile tena petty Tunduma ila 25,000" */
const ONE_MORE =
  /\b(?:rudia|repeat|(?:the )?same|vile ?vile|hivyo ?hivyo|hicho ?hicho|kiasi hicho|kama (?:ile|hiyo|hivyo)(?: ile)?|pia|na[oy]e?|nayo|nao|tena|nyingine|kingine|huyo ?huyo|(?:kazi )?hiyo ?hiyo|ile ?ile|hapo ?hapo|another|also|too|again|as well)\b/gi;

/** "Gharama kama hiyo hiyo, garage hiyo hiyo", "same garage": they only point at what the one before had. */
const SAME_THING =
  /\b(?:gharama|garage|garaji|duka|supplier|akaunti|account|benki?|bank|kazi|huduma|sehemu)\s+(?:kama\s+)?(?:hiyo ?hiyo|ile ?ile|hilo ?hilo|lile ?lile|hapo ?hapo)\b|\b(?:the )?same\s+(?:customer|thing|cost|expense|garage|shop|supplier|account|bank|job|service|place)\b/gi;

/** "Halafu ya T 744 DBK, 480,000": it has no noun of its own, and means that of the cost before. */
const OF_THE_SAME =
  /^(?:(?:weka|lipa|ongeza|add|pay)\s+)?(?:na|and|pia|also|plus|kisha|halafu|then)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:[yl]a|of|for)\s+(?=(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3})/i;
/** Right behind a booking, what joins on to it leaves out what is the same. */
const goesOnWithCost = ({ words, session: { lastOrder } }: Turn) =>
  lastOrder?.slot === 'monthlyExpenseDraft' && lastOrder.isNew && OF_THE_SAME.test(words.trim());

/** An order that leaves out what stays as it was in the one before: null where it doesn't say so. */
export async function orderLikeLast(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  const ofSame = goesOnWithCost(turn);
  const words = asMeant(turn.words.replace(ofSame ? OF_THE_SAME : '', ''));
  const isJoined = ofSame || (lastOrder?.isNew === true && comesBesides(turn.words));
  if (!lastOrder || !conversation || (!isJoined && words.search(ONE_MORE) < 0)) return null;
  const { rest: said } = readNote(words);
  const rest = said.replace(SAME_THING, ' ');
  // "Kama ile" is for the same, "nyingine" for something else.
  const noted = /\b(?:kama|same)\b/i.test(words) ? {} : { notes: undefined, description: undefined };
  const before = { ...lastOrder.draft, ...noted };
  const other = tidy(rest.replace(ONE_MORE, ' ').replace(/\b(?:ila|lakini|but)\b/gi, ' '));
  // Another cost that is paid is looked for by its truck.
  const isLookedFor = lastOrder.draft.mode === 'pay' && ofSame;
  const changed = isLookedFor ? null : await conversation.likeInPieces(before, { ...turn, words: other, text: other });
  if (changed) return changed;
  const pieces = partiesAndTrucksIn(rest, await partyNames(turn));
  const textOf = ({ from, to }: Piece) => rest.slice(from, to);
  const parties = pieces.filter(({ is }) => is === 'party');
  const [amount] = pieces.filter(({ is }) => is === 'amount');
  const left = pieces.reduce((said, piece) => said.replace(textOf(piece), ' '), rest).replace(ONE_MORE, ' ');
  // "Make another one for dinner"
  const [, introduced = left] = /\s(?:for|kwa ajili ya|[yz]a)\s+(\p{L}.*)$/iu.exec(left) ?? [];
  const purpose = purposeIn(
    introduced
      // "Toa na 100000 hapohapo ya dawa"
      .replace(
        /\b(?:ila|lakini|but|iwe|kwa|for)\b(?!\s+ajili)|^\s*(?:(?:na|and|toa|lipa|weka|ongeza|take|pay|add)\s+)+/gi,
        ' ',
      ),
  );
  if (parties.length > 1 || (!amount && parties.length === 0) || (purpose && !mayBePurpose(purpose))) return null;
  const labelOf = ({ party }: Piece) =>
    party ? { account: 'benk', supplier: 'supplier', owner: 'mmiliki' }[party.sorts[0] as PartySort] : 'lori';
  const change = [
    ...parties.map((piece) => `${labelOf(piece)} ${textOf(piece)}`),
    amount && `kiasi ${textOf(amount)}`,
    purpose && `maelezo ${purpose}`,
  ]
    .filter(Boolean)
    .join(' ');
  return conversation.like(before, { ...turn, words: change, text: change });
}

/** What was paid of one invoice is no part of another. */
const ONLY_OF_LAST = { typedAmount: undefined, typedCurrency: undefined, amount: undefined, amountUsd: undefined };

/** "Gurudumu nao kiasi hicho hicho" is ordered for somebody else, and "futa ile transfer" led to where it can be done. */
export async function answerOfBooked(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  if (!speaksOfBooked(turn)) return null;
  const moduleId = moduleTakenBack(turn);
  if (moduleId) {
    const title = moduleTitle(moduleId);
    const message = `Sijabadilisha kitu: kilichorekodiwa tayari hakifutwi wala kurudishwa hapa kwenye chat. Kirekebishe kwenye ${title}.`;
    return { message, session: turn.session, suggestions: [`Fungua ${title}`] };
  }
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  // "Same kwa Amani Ndunguru ila 250k"
  // What says how much is never booked with the amount of the one before.
  if (hasMoney(turn.words)) return orderLikeLast(turn, conversations);
  if (lastOrder && conversation && isOfMonthToo(turn)) return conversation.like(lastOrder.draft, turn);
  const words = await withWholePlates(asMeant(turn.words), turn.options.token);
  if (lastOrder && conversation && isForOtherToo(turn)) {
    const [invoice = words] = lastOrder.slot === 'invoicePaymentDraft' ? invoiceRefsIn(words) : [];
    // What one truck costs, another does, too.
    const isCost = lastOrder.draft.mode === 'create' && lastOrder.draft.target === 'truck';
    return conversation.like(
      { ...lastOrder.draft, ...(isCost ? {} : ONLY_OF_LAST) },
      { ...turn, words: invoice, text: invoice },
    );
  }
  const [one, another] = partiesAndTrucksIn(words, await partyNames(turn)).filter(({ is }) => is === 'party');
  if (!lastOrder || !conversation || another) return null;
  if (one) return conversation.again(lastOrder.draft, words.slice(one.from, one.to), turn);
  // "Kiasi hicho hicho kwa Mizani": an ordinary word is a name only beside an order.
  const other = tidy(words.replace(SAME, ' ').replace(/\b(?:kiasi|amount)\b/i, ' '));
  return conversation.likeInPieces(lastOrder.draft, { ...turn, words: other, text: other });
}
