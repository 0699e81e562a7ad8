import { asksForRecords, hasQuestionWord } from '@/assistant/language/questionTests';
import { corrects } from '@/assistant/money/draft-changes/additions';
import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { namesNoBank } from '@/assistant/money/order-frame/orderWords';
import type { Piece } from '@/assistant/money/order-frame/pieces';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { hasFacts } from '@/assistant/money/talk/clauses/clauseFacts';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { deniesMoney } from '@/assistant/money/talk/names-notes/wrongFields';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { namesTripCost } from '@/assistant/reading/costs/standingCosts';
import { isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { asMeant } from '@/assistant/reading/moneyWords';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { isAnythingOpen, onlyOpenWork } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { leadElsewhere } from './bookedElsewhere';
import { answerFramed, type MoneyStage } from './framedOrders';
import { hasMoney } from './orderTests';

export const WHICH_KIND =
  'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani, au imetoka wapi. Chagua aina, kisha taja kiasi na majina.';

/** Of more messages, the first are about something else. */
const MOST_BEFORE = 2;

/** "Mafuta Tunduma, ya mkopo. Uploaded slip: note.jpg" was said of that paper. */
const OF_FILE = /\.(?:jpe?g|png|heic|webp|pdf|xlsx?|csv)(?!\w)/i;

/** What was said right before, the last message first. A yes, a no, a question and a file belong to nothing that follows. */
function saidBefore({ options }: Turn): readonly string[] {
  const said = (options.conversationContext ?? []).flatMap(({ role, text }) => (role === 'user' ? text : [])).reverse();
  const end = said.findIndex((text) => readAnswer(text) !== null || hasQuestionWord(text) || OF_FILE.test(text));
  return said.slice(0, Math.min(end < 0 ? said.length : end, MOST_BEFORE));
}

/** "T 617 DAR mizani ya mwezi", and then "60,000": an order that comes in several messages. */
export async function answerWithBefore(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  // What is said beside a draft completes nothing that was said before it.
  if (isAnythingOpen(turn.session) || turn.isBeside || hasQuestionWord(turn.words)) return null;
  let words = turn.words;
  for (const before of saidBefore(turn)) {
    words = `${before.replace(/[\s.,;!]+$/, '')}, ${words}`;
    const answered = await answerFramed({ ...turn, words, text: words }, stages, { isOrder: true });
    if (answered) return answered;
  }
  return null;
}

const IS_MISTAKEN = new RegExp(
  wrapped`
    ^(?:(?:a+h*|o+h*|oops|samahani|sorry|pole|hapana|no)[\s,.!]+)*
    (?:(?:ni|tu)(?:me|li)kosea|i (?:made a mistake|was wrong|mean|meant)|(?:nili|nime|na)maanisha)(?!\p{L})
  `,
  'iu',
);

/** "Aah nimekosea, petty cash Tunduma", where nothing is open: what it puts right was no order, and so it is none either. */
export function correctedBefore(turn: Turn): string | null {
  if (isAnythingOpen(turn.session) || !IS_MISTAKEN.test(turn.words)) return null;
  return saidBefore(turn)[0] ?? null;
}

/** "Service T 160 DXJ 180,000 Morogoro Diesel Clinic" may be either. */
export const WHICH_COST =
  'Sijarekodi kitu: ni gharama ya kila mwezi ya lori, au ya safari yake? Ya safari inarekodiwa kwenye Expenses.';

/** Kinds of money, to be tapped. */
export const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

type Said = NonNullable<Turn['options']['conversationContext']>[number];
const QUESTIONS = [WHICH_KIND, WHICH_COST];
const questionOf = (reply: string) => QUESTIONS.find((question) => reply.startsWith(question));

/** The talk without the questions that somebody has asked in between, and their answers. */
function withoutQuestions(talk: readonly Said[]): readonly Said[] {
  const isAside = (at: number) => talk[at]?.role === 'user' && hasQuestionWord(talk[at].text);
  return talk.filter(({ role }, at) => !isAside(at) && !(role === 'assistant' && isAside(at - 1)));
}

/** The order whose kind is asked for, with what was said of it since. */
function orderAsked(talk: readonly Said[]): { readonly question: string; readonly said: readonly string[] } | null {
  const question = questionOf(talk.findLast(({ role }) => role === 'assistant')?.text ?? '');
  const end = talk.findLastIndex(({ role, text }) => role === 'assistant' && !questionOf(text));
  // A yes to the question says nothing of the order, and must book nothing once that is summed up.
  const said = talk
    .slice(end + 1)
    .flatMap(({ role, text }) => (role === 'user' && readAnswer(text) !== 'yes' ? text : []));
  return question ? { question, said } : null;
}

/** "Garage ni ya Iringa", "tarehe 17/10", but not "salio la Mkuki" */
async function addsToOrder(words: string, turn: Turn): Promise<boolean> {
  const { pieces } = await readOrderInPieces({ ...turn, words }, words);
  return pieces.every(({ is }) => is !== 'topic' && is !== 'verb') && hasFacts(words, {}, turn);
}

/** "5m, itoke fuel float" lacks who gets it; "Kibaha 2m kutoka operations" and "toa 5m fuel float" are orders of their own. */
async function onlyAddsMoney(words: string, turn: Turn): Promise<boolean> {
  const { pieces } = await readOrderInPieces({ ...turn, words }, words);
  return pieces.every((piece) => piece.is !== 'name' || piece.named.account) && addsToOrder(words, turn);
}

/** "Cash withdraw" below "900k, permits": the account that it still lacks is asked for. */
async function answerAsKind(
  order: string,
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const kind = stages.find(({ conversation }) => conversation.starts(turn));
  const words = `${turn.words} ${order}`;
  const answered = await kind?.conversation.answer({ ...turn, words, text: words, message: {} });
  return answered ? { ...answered, answeredBy: kind?.name } : null;
}

/** Below the question what kind of money it is, "Supplier topup" completes the order; what else is said of it waits for that. */
export async function answerWhichKind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const talk = options.conversationContext ?? [];
  // Behind another answer, "operations" may be about that.
  const isKind = KINDS.some((kind) => kind.toLowerCase() === words.toLowerCase());
  const asked = orderAsked(talk) ?? (isKind ? orderAsked(withoutQuestions(talk)) : null);
  if (
    !asked ||
    !words ||
    readAnswer(words) === 'no' ||
    // What had no amount gets it now; beside an amount, another one is an order of its own, or puts it right.
    (hasMoney(words) && asked.said.some((each) => hasMoney(each)) && !corrects(words)) ||
    asksForRecords(turn) ||
    hasQuestionWord(words)
  )
    return null;
  const { question, said } = asked;
  const again = (lines: readonly string[]) => ({
    message: `${question}\n\n${lines.join('\n')}`,
    session,
    suggestions: question === WHICH_COST ? ['Monthly expense'] : KINDS,
  });
  // "Ndio" chooses none.
  if (readAnswer(words) === 'yes') return again(said);
  // "Morogoro Diesel Clinic" is who did it.
  const unnamed = withoutNames(words, await partyNames(turn));
  if (question === WHICH_COST && namesTripCost(unnamed)) return leadElsewhere('expenses', turn);
  // "Hapana, ni milioni mbili": which of the two counts is said with the kind.
  if (hasMoney(words) && said.some((each) => hasMoney(each)))
    return (await addsToOrder(words, turn)) ? again([...said, words]) : null;
  if (hasMoney(words) && !(await onlyAddsMoney(words, turn))) return null;
  const [order = '', ...changes] = said;
  const whole = `${order.replace(/[\s.,;!]+$/, '')}, ${readOpening(words).rest}`;
  let answered =
    (await answerFramed({ ...turn, words: whole, text: whole }, stages, { isOrder: true })) ??
    (isKind ? await answerAsKind(order, turn, stages) : null);
  const kind = stages.find(({ name }) => name === answered?.answeredBy);
  for (const change of answered && kind ? changes : []) {
    const reply = createTurn(change, answered?.session ?? session, turn.options);
    answered = (await kind?.conversation.answer(reply)) ?? answered;
  }
  if (answered) return answered;
  return (await addsToOrder(words, turn)) ? again([...said, words]) : answerWithBefore(turn, stages);
}

const withoutNames = (words: string, { supplier }: PartyNames) =>
  namePlacesIn(words, supplier).reduceRight((rest, { from, to }) => rest.slice(0, from) + rest.slice(to), words);

/** "Ni kuongeza salio lao", "ilikuwa topup sio withdraw": nothing but the kind of money that was meant. */
async function namesOnlyKind(said: string, turn: Turn): Promise<boolean> {
  const { meant: words, denied } = readCorrection(said);
  // "Invoice sio hiyo, ni HC-0193" says more.
  if (/\d/.test(denied)) return false;
  const { pieces = [], note } = (await readOrderInPieces({ ...turn, words }, words).catch(() => null)) ?? {};
  const topics = pieces.flatMap((piece) => (piece.is === 'topic' ? piece.topic : []));
  const hasDeed = pieces.some(({ is }) => is === 'verb');
  const isOnly = pieces.every(({ is }) => ['topic', 'verb', 'small', 'stop', 'label'].includes(is));
  const [topic, another] = new Set(topics);
  // "Salio" alone asks for it, "funds bila benki" doesn't.
  const isAsked = topic === 'balance' && !hasDeed && !namesNoBank(words);
  return topic !== undefined && !another && isOnly && note === null && !isAsked;
}

const isAccount = (piece: Piece | undefined) => piece?.is === 'name' && (piece.named.account?.doubt ?? 2) < 2;

/** An order without what it was called, and without its account where no bank has a part in it. */
async function withoutKind(order: string, isWithoutBank: boolean, turn: Turn): Promise<string> {
  const { words, pieces, note } = await readOrderInPieces({ ...turn, words: order, message: {} }, order);
  const leadsToAccount = ({ is }: Piece, at: number) =>
    (is === 'side' || is === 'label') &&
    isAccount(pieces.slice(at + 1).find((each) => each.is !== 'small' && each.is !== 'label'));
  const isOut = (piece: Piece, at: number) =>
    piece.is === 'topic' || (isWithoutBank && (isAccount(piece) || leadsToAccount(piece, at)));
  const kept = pieces.reduceRight(
    (rest, piece, at) => (isOut(piece, at) ? `${rest.slice(0, piece.from)} ${rest.slice(piece.to)}` : rest),
    words,
  );
  return note === null ? kept : `${kept} maelezo ${note}`;
}

/** What of a reply names the kind; the other clauses only tell why. */
async function kindNamedIn(turn: Turn, draft: JsonRecord): Promise<string | null> {
  if (await namesOnlyKind(turn.words, turn)) return turn.words;
  let named: string | null = null;
  for (const clause of clausesOf(turn.words)) {
    if (named === null && (await namesOnlyKind(clause, turn))) named = clause;
    else if (await hasFacts(clause, draft, turn)) return null;
  }
  return named;
}

/** "No bank, it's a discount" is no "no". */
const NO_BANK = /(?<!\p{L})no(?=\s+(?:benki?|bank|account|akaunti)(?!\p{L}))/giu;

/** "…, sio bank", but not "sio bank ya Pwani" */
const NOT_BANK =
  /(?:^|[,;.]\s*)(?:sio|siyo|si|not)\s+(?:(?:kwa|kwenye|kutoka|ya|from|the)\s+)*(?:benki?|bank)(?=\s*(?:$|[,;.]))/giu;

/** "Toka balance ya QIM" below a top-up: no account pays it, but what another supplier holds. */
async function answerFromFunds(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { supplierLabel = '', amount = '', date, description } = turn.session.supplierTopupDraft ?? {};
  if (!supplierLabel || !isPaidFromFunds(turn.words)) return null;
  const day = dayPlacesIn(turn.words).length > 0 ? '' : ` tarehe ${date}`;
  const note = description ? ` maelezo ${description}` : '';
  const words = `Hamisha ${amount} kwenda ${supplierLabel}${day}, ${turn.words.replace(NOT_BANK, '')}${note}`;
  const order = { ...turn, words, text: words, message: {}, session: onlyOpenWork(turn.session) };
  const answered = await answerFramed(order, stages, { isOrder: true });
  return answered?.answeredBy === 'balance transfer' ? answered : null;
}

/** The order that is open was understood as another kind of money than was meant. */
export async function answerOtherKind(asked: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { session } = asked;
  const said = asked.words.replace(NO_BANK, 'bila');
  // "Hapana, benki haihusiki: …"
  const words = afterNo(said) || said;
  const turn = { ...asked, words };
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  if (!open || !words || hasQuestionWord(words) || readAnswer(words) !== null) return null;
  const fromFunds = await answerFromFunds(turn, stages);
  if (fromFunds) return fromFunds;
  // What was changed since would be lost.
  const [before = ''] = saidBefore(turn);
  const ordered = asMeant(before);
  const named = hasMoney(ordered) ? await kindNamedIn(turn, session[open.conversation.slot] ?? {}) : null;
  if (!named) return null;
  const kept = await withoutKind(ordered, namesNoBank(named), turn);
  const order = `${kept}, ${readCorrection(named).meant}`;
  const asOrder = (each: string) => answerFramed({ ...turn, words: each, text: each }, stages, { isWhole: true });
  // "Bila benki, ni credit note yao"
  const why = clausesOf(words).filter((clause) => clause !== named && !named.includes(clause));
  const answered = (why.length > 0 ? await asOrder([order, ...why].join(', ')) : null) ?? (await asOrder(order));
  if (answered?.answeredBy !== open.name) return answered;
  // It is that kind already; a revenue may still be an expense.
  const kindIn = (held: AssistantSession) => held[open.conversation.slot]?.kind;
  // What a reply says besides has to be heard, or named.
  const isSame = kindIn(answered.session) === kindIn(session) && named === words && !deniesMoney(words);
  return isSame ? open.conversation.answer({ ...turn, words: '', text: '' }) : null;
}
