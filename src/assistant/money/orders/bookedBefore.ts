import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { tidy } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { comesBesides } from '@/assistant/money/draft-changes/additions';
import type { MoneyConversation } from '@/assistant/money/moneyConversation';
import { type PartySort, partyNames } from '@/assistant/money/names/knownNames';
import type { Party, Piece } from '@/assistant/money/names/namedParties';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { partiesAndTrucksIn } from '@/assistant/money/several-orders/severalOrders';
import { withOrderHeard } from '@/assistant/money/talk/unheard/orderHeard';
import { monthIn } from '@/assistant/reading/amounts-days/months';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { asMeant } from '@/assistant/reading/moneyWords';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { mayBePurpose, purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { deedPutRight, undoingIn } from '@/assistant/reading/yes-no/undoing';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { recordedIn } from '@/assistant/turn/trail';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { answerFramed, type MoneyStage } from './framedOrders';
import { hasMoney } from './orderTests';

const SAME =
  /\b(?:vile ?vile|hivyo ?hivyo|hicho ?hicho|hiyo ?hiyo|hizo ?hizo|kama (?:hiyo|hizo|hicho|hivyo)|(?:the )?same|likewise)\b/i;
const TAKES_BACK =
  /\b(?:[iu]|ni|zi|ku)?(?:rudish|fut|batilish|ondo)(?:a|e|ie|eni)\b|\b(?:reverse|undo|delete|cancel|void|remove)\b/i;
/** "Naomba ufute transfer …", "topup ya PUMA irudishwe", "… should be deleted": nothing is ordered like that. */
const SHALL_BE_UNDONE = [
  /^(?:\S+\s+){0,2}(?:(?:ku|[mt]?u)?(?:i|zi|ya|ki)?(?:fut|batilish)(?:a|e|eni)|delete|undo|void|reverse)\b/i,
  /\b(?:[iu]|zi|ya|ki|vi)(?:rudish|rejesh|fut|batilish|ondo)(?:le)?we\b/i,
  /\b(?:be|(?:have|get)\b.*)\s(?:reversed|undone|deleted|cancell?ed|voided|removed)\b/i,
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
const UNDOES_LAST = new RegExp(
  wrapped`
    ^(?:(?:wait|no|hapana|samahani|sorry|a+h*|oh|kumbe|oops|subiri)\b[\s,.!]*)*(?:
      (?:nime|nili)kosea|i made a mistake|i was wrong|
      (?:tafadhali |please )?(?:i?fut[ae](?:ni)?|i?rudish[ae]|undo|delete|cancel|reverse)
      (?:\s+(?:hiyo|hii|it|that|this|ile))?(?!\s+\p{L}*(?:mteja|trip|safari))
    )\b|\bifut(?:e|we)(?:\s+hiyo)?\W*$|
    ^(?:rekebisha|badilisha|sahihisha|correct|change)\s+(?:it\s+)?(?:iwe|kiasi|to|the amount)\b
  `,
  'iu',
);
/** "Oops ilikuwa 57k" */
const CORRECTS_LAST = new RegExp(
  wrapped`
    ^(?:(?:wait|no|hapana|samahani|sorry|a+h*|oh|kumbe|oops|ops)\b[\s,.!]*)+
    (?:ilikuwa|ilikua|it was|it should (?:be|have been)|ni|iwe)\s+(?:tzs\s+)?
    (?:\d[\d.,]*\s?(?:k|m|elfu|laki|mil\p{L}*)?|(?:elfu|laki|milioni)\s+\p{L}+)\W*$
  `,
  'iu',
);
/** Nothing but the wish for the same once more. */
const ONCE_MORE = /^(?:(?:fanya|rudia|weka|toa|tuma|do it|repeat)\s+)?(?:tena|again|once more|rudia|repeat)\W*$/i;
const TWICE = 'Hii ni sawa kabisa na iliyorekodiwa sasa hivi: ndio itairekodi mara ya pili.';
const asksOnceMore = ({ words, session }: Turn) =>
  session.lastOrder?.isNew === true && ONCE_MORE.test(words.trim()) && !isAnythingOpen(session);

const MODULE_OF: Partial<Record<string, string>> = {
  balanceTransferDraft: 'bank-transfers',
  supplierTopupDraft: 'supplier-topups',
  cashWithdrawDraft: 'cash-withdraws',
  monthlyExpenseDraft: 'monthly-expenses',
  supplierBalanceAddDraft: 'supplier-balances',
  invoicePaymentDraft: 'transactions',
};

const MODULE_OF_DEED: Partial<Record<string, string>> = {
  to: 'cash-withdraws',
  wek: 'supplier-topups',
  ongez: 'supplier-topups',
  tum: 'supplier-topups',
  hamish: 'bank-transfers',
};

const PARTY_MODULES: Partial<Record<string, string>> = { customer: 'customers', supplier: 'suppliers' };

/** Who was just entered, or where a truck was just said to be. */
function moduleWritten({ conversationMemory: { lastActionKind, lastAsked } }: AssistantSession): string | undefined {
  if (lastActionKind === 'post_position') return 'routes-open';
  return lastActionKind === 'crud_create' ? PARTY_MODULES[lastAsked?.names[0]?.kind ?? ''] : undefined;
}

function moduleOfLast({ lastOrder }: AssistantSession): string | undefined {
  if (lastOrder?.slot !== 'personalFinanceDraft') return MODULE_OF[lastOrder?.slot ?? ''];
  return lastOrder.draft.kind === 'revenue' ? 'personal-revenues' : 'personal-expenses';
}

const ASKS_WHETHER = new RegExp(
  wrapped`
    ^(?:je[\s,]+)?(?:hiyo\s+)?(?:
      (?:ime|zime)(?:sha)?(?:rekodi|ingi|fik|hifadhi|lip|post|pit)|
      [um](?:me(?:sha)?|sha)(?:rekodi|wek|andik|ingiz|hifadhi|post)
    )\w*(?:\s+(?:kweli|tayari))?\s*\?*$|
    ^(?:is|was|did|has) (?:it|that)\b.*\b(?:recorded|saved|booked|posted|through|done)\s*\?*$
  `,
  'i',
);

/** "Na ile ya mwezi wa 8" */
const OF_MONTH_TOO =
  /^(?:na|and|pia|also)\s+(?:(?:ile|hiyo|that|the one|one)\s+)?(?:[yz]a|of|for)\s+\p{L}+(?:\s+\S+){0,2}$/iu;
const isOfMonthToo = ({ words, session }: Turn) =>
  session.lastOrder?.slot === 'monthlyExpenseDraft' && OF_MONTH_TOO.test(words.trim()) && monthIn(words) !== null;

/** "Na ya 790 DAW pia", "HL-0321 pia": the same for another truck or invoice. */
const FOR_OTHER_TOO: Partial<Record<string, RegExp>> = {
  monthlyExpenseDraft: new RegExp(
    wrapped`
      ^(?:na|and|pia|also|kisha|halafu)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:[yz]a|of|for)\s+
      (?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3}(?:\s?[a-z]{3})?(?:\s+(?:pia|nayo|too|also|as well))?\W*$
    `,
    'i',
  ),
  invoicePaymentDraft: new RegExp(
    wrapped`
      ^(?:
        (?:na|and|pia|also)\s+(?:(?:ile|hiyo|ya|the|invoice)\s+)*[a-z]{1,6}-?\d{3,}|
        [a-z]{1,6}-?\d{3,}\s+(?:pia|nayo|too|also|as well)
      )(?:\s+(?:pia|nayo|too))?(?:,?\s+(?:hiyo ?hiyo|same)(?:\s+(?:akaunti|account|benki?))?)?\W*$
    `,
    'i',
  ),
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
  asksOnceMore(turn) ||
  (turn.session.lastOrder !== null && SAME.test(turn.words)) ||
  isForSomebodyToo(turn) ||
  isOfMonthToo(turn) ||
  isForOtherToo(turn) ||
  goesOnWithCost(turn);

function moduleTakenBack({ words, session }: Turn): string | undefined {
  const told = TAKES_BACK.test(words) || WRONG.test(words) ? recordIn(words, TOLD) : undefined;
  const named = told ?? (SHALL_BE_UNDONE.some((undone) => undone.test(words)) ? recordIn(words) : undefined);
  if (named || isAnythingOpen(session)) return named;
  const deed = deedPutRight(words);
  if (deed) return MODULE_OF_DEED[deed] ?? 'bank-accounts';
  const { isNew = false, isBooked = false } = session.lastOrder ?? {};
  const written = isNew ? undefined : moduleWritten(session);
  const undoes = undoingIn(words) !== undefined;
  if (written && undoes) return written;
  const isAboutLast = UNDOES_LAST.test(words.trim()) || (isNew && (undoes || CORRECTS_LAST.test(words.trim())));
  return isAboutLast && isBooked ? moduleOfLast(session) : undefined;
}

/** "Imerekodiwa?", "umeweka?" */
export function tellWhetherBooked({ words, session }: Turn): AssistantTurnResult | null {
  const [newest] = recordedIn(session.auditTrail);
  if (!session.lastOrder?.isBooked || !newest || !ASKS_WHETHER.test(words.trim())) return null;
  return { message: `Ndiyo, imerekodiwa: ${newest.command}.`, session };
}

/** Is a text about what is in the books already: the same once more, or to be taken back? */
export function speaksOfBooked(turn: Turn): boolean {
  return !hasQuestionWord(turn.words) && (asksAgain(turn) || moduleTakenBack(turn) !== undefined);
}

/** "Gurudumu nao 700k", "8000 nyingine ya bahasha", "kama ile tena petty Tunduma ila 25,000" */
const ONE_MORE = new RegExp(
  wrapped`
    \b(?:
      rudia|repeat|(?:the )?same|vile ?vile|hivyo ?hivyo|hicho ?hicho|kiasi hicho|kama (?:ile|hiyo|hivyo)(?: ile)?|
      pia|na[oy]e?|nayo|nao|tena|nyingine|kingine|huyo ?huyo|(?:kazi )?hiyo ?hiyo|ile ?ile|hapo ?hapo|another|also|
      too|again|as well
    )\b
  `,
  'gi',
);

/** "Gharama kama hiyo hiyo, garage hiyo hiyo", "same garage": they only point at what the one before had. */
const SAME_THING = new RegExp(
  wrapped`
    \b(?:gharama|garage|garaji|duka|supplier|akaunti|account|benki?|bank|kazi|huduma|sehemu)\s+(?:kama\s+)?
    (?:hiyo ?hiyo|ile ?ile|hilo ?hilo|lile ?lile|hapo ?hapo)\b|
    \b(?:the )?same\s+(?:customer|thing|cost|expense|garage|shop|supplier|account|bank|job|service|place)\b
  `,
  'gi',
);

/** "Halafu ya T 744 DBK, 480,000": it has no noun of its own, and means that of the cost before. */
const OF_THE_SAME = new RegExp(
  wrapped`
    ^(?:(?:weka|lipa|ongeza|add|pay)\s+)?(?:na|and|pia|also|plus|kisha|halafu|then|sasa|now)\s+
    (?:(?:ile|hiyo|that|the one)\s+)?(?:[yl]a|of|for)\s+(?=(?:(?:gari|lori|truck)\s+)?(?:T\s?)?\d{3})
  `,
  'i',
);
/** Right behind a booking, what joins on to it leaves out what is the same. */
const goesOnWithCost = ({ words, session: { lastOrder } }: Turn) =>
  lastOrder?.slot === 'monthlyExpenseDraft' && lastOrder.isNew && OF_THE_SAME.test(words.trim());

async function likeLast(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  const ofSame = goesOnWithCost(turn);
  const words = asMeant(turn.words.replace(ofSame ? OF_THE_SAME : '', ''));
  const isJoined = ofSame || (lastOrder?.isNew === true && comesBesides(turn.words));
  if (!lastOrder || !conversation || (!isJoined && words.search(ONE_MORE) < 0)) return null;
  const { rest: said, note } = readNote(words);
  const rest = said.replace(SAME_THING, ' ');
  // "Kama ile", "hivyo hivyo" and "Kassim Kapinga pia" are for the same, "nyingine" for something else.
  const isForOwner = lastOrder.slot === 'personalFinanceDraft' && /\b(?:pia|naye|too|also|as well)\b/i.test(turn.words);
  const isForSame = isForOwner || /\b(?:kama|same|hivyo ?hivyo)\b/i.test(words);
  // "Another 500 usd, same purpose" brings a note of its own.
  const noted = isForSame && note === null ? {} : { notes: note ?? undefined, description: note ?? undefined };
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
  const [day] = dayPlacesIn(rest);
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
  /** "Same ila kwa Gurudumu 2m": either side of a transfer may be any supplier. */
  const ofSupplier = ({ side }: Party) =>
    lastOrder.slot !== 'balanceTransferDraft' ? 'supplier' : side === 'from' ? 'kutoka' : 'kwenda';
  const labelOf = ({ party }: Piece) =>
    party ? { account: 'benk', supplier: ofSupplier(party), owner: 'mmiliki' }[party.sorts[0] as PartySort] : 'lori';
  const change = [
    ...parties.map((piece) => `${labelOf(piece)} ${textOf(piece)}`),
    amount && `kiasi ${textOf(amount)}`,
    day && `tarehe ${day.day}`,
    purpose && `maelezo ${[purpose, note].filter(Boolean).join(', ')}`,
  ]
    .filter(Boolean)
    .join(' ');
  return conversation.like(before, { ...turn, words: change, text: change });
}

/** An order that leaves out what stays as it was in the one before: null where it doesn't say so. */
export async function orderLikeLast(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const result = await likeLast(turn, conversations);
  return result && withOrderHeard(result, turn, conversations);
}

/** "Na Salum Macha 500k, shop rent pia", right behind an owner's revenue, is another one: it says nothing else. */
export async function orderForOwnerToo(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const { slot, isNew, draft = {} } = turn.session.lastOrder ?? {};
  const isNext = isNew && slot === 'personalFinanceDraft' && comesBesides(turn.words) && !isAnythingOpen(turn.session);
  if (!isNext) return null;
  const { words, pieces } = await readOrderInPieces(turn, turn.words);
  const noted = fieldText(draft.description).toLowerCase();
  // "Hospitali" and "from QIM funds" are of no revenue.
  const tellsKind = ({ is, from, to }: (typeof pieces)[number]) => {
    const said = words.slice(from, to).toLowerCase();
    return ['verb', 'topic', 'side'].includes(is) || (is !== 'name' && isOrdinaryWord(said) && !noted.includes(said));
  };
  const isForOwner = pieces.some((piece) => piece.is === 'name' && piece.named.owner);
  return isForOwner && !pieces.some(tellsKind) ? orderLikeLast(turn, conversations) : null;
}

/** What was paid of one invoice is no part of another. */
const ONLY_OF_LAST = { typedAmount: undefined, typedCurrency: undefined, amount: undefined, amountUsd: undefined };

const HAS_TWO_SIDES: readonly unknown[] = ['balance transfer', 'supplier top-up'];
/** "Hamisha 2.2m hiyohiyo ya Fundi iende Gurudumu" says itself who gives it and who gets it, whoever did before. */
async function ownOrder(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const own = movesMoney(turn.words) ? await answerFramed(turn, stages, { isWhole: true }) : null;
  return HAS_TWO_SIDES.includes(own?.answeredBy) ? own : null;
}

/** "Gurudumu nao kiasi hicho hicho" is ordered for somebody else, and "futa ile transfer" led to where it can be done. */
export async function answerOfBooked(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  if (!speaksOfBooked(turn)) return null;
  const conversations = stages.map(({ conversation }) => conversation);
  const moduleId = moduleTakenBack(turn);
  if (moduleId) {
    const title = moduleTitle(moduleId);
    const message = `Sijabadilisha kitu: kilichorekodiwa tayari hakifutwi wala kurudishwa hapa kwenye chat. Kirekebishe kwenye ${title}.`;
    return { message, session: turn.session, suggestions: [`Fungua ${title}`] };
  }
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  if (lastOrder && conversation && asksOnceMore(turn)) {
    const again = await conversation.like(lastOrder.draft, { ...turn, words: '', text: '' });
    return lastOrder.isBooked ? { ...again, message: `${TWICE}\n\n${again.message}` } : again;
  }
  // "Same kwa Amani Ndunguru ila 250k"
  // What says how much is never booked with the amount of the one before.
  if (hasMoney(turn.words)) return (await ownOrder(turn, stages)) ?? orderLikeLast(turn, conversations);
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
  // "Gurudumu pia, akaunti ile ile", "728 DWS nayo, bima ile ile": what the one before has says nothing new.
  const isSame = ({ from, to }: Piece) => {
    const said = words.slice(from, to).toLowerCase();
    return Object.values(lastOrder?.draft ?? {}).some((value) => fieldText(value).toLowerCase().includes(said));
  };
  const parties = partiesAndTrucksIn(words, await partyNames(turn)).filter(({ is }) => is === 'party');
  const [one, another] = parties.filter((each) => !isSame(each));
  if (!lastOrder || !conversation || another) return null;
  if (one) return conversation.again(lastOrder.draft, words.slice(one.from, one.to), turn);
  // "Kiasi hicho hicho kwa Mizani": an ordinary word is a name only beside an order.
  const other = tidy(words.replace(SAME, ' ').replace(/\b(?:kiasi|amount)\b/i, ' '));
  return conversation.likeInPieces(lastOrder.draft, { ...turn, words: other, text: other });
}
