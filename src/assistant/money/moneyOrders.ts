import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { correctOpening } from '../language/spelling';
import { withWholePlates } from '../lists/wholePlates';
import { movesMoney, tellsIncome } from '../reading/moneyVerbs';
import { asMeant } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { endOfPurpose, readNote } from '../reading/readNote';
import { verbForms } from '../reading/verbStems';
import { namePlacesIn } from '../reading/wordAccount';
import { hasClosableDraft, onlyOpenWork } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import { bookedElsewhere, costsTruck, leadElsewhere, ordersSalary } from './bookedElsewhere';
import { unpaidInvoicesFor } from './invoice-payment/invoicePayment';
import { withNumbersAsWritten } from './invoice-payment/typedNumbers';
import { knownNames, partyNames } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { accountIn, goesIntoAccount, paysSupplier } from './namedParties';
import { COMPARES, hasMoney, IS_CONDITIONAL, paysSomebody, paysWhole } from './orderTests';
import { withOwnerNamed } from './personal/ownerOfTruck';
import type { ReadOrder } from './talk/orderReader';

interface MoneyStage {
  readonly name: string;
  readonly conversation: MoneyConversation<unknown>;
}

/** What an order may be instead. */
interface OtherRequests {
  /** A draft that isn't money's. */
  start(turn: Turn): boolean;
  /** An action, but for the opening of one of these modules. */
  ask(turn: Turn, modules: readonly string[]): boolean;
}

const WHICH_KIND =
  'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani, au imetoka wapi. Chagua aina, kisha taja kiasi na majina.';
const NO_CHANGE =
  'Sijaelewa hilo kama badiliko wala agizo jipya. Anza na unachobadilisha, mfano "kiasi 600000" au "kutoka benk …".';
const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

const PAYS_FOR = new RegExp(`^(${verbForms('lip-, p-, pay, paid, give, gave')}\\s+)(\\p{L}+)`, 'iu');
/** "Ok, toa 500000 NMB" */
const AGREES = /^(?:okay|ok|sawa|poa|haya)\b[\s,.]*/i;

/** "Toa -50000 NMB": nobody knows which way it shall go. */
const BELOW_ZERO = /(?<=\s)[-–−](?=\d)/;
const NO_CONDITIONS =
  'Sijarekodi kitu: siwezi kusubiri sharti litimie. Angalia kwanza, kisha andika agizo lenyewe bila "kama".';
const NO_AMOUNT = 'Sijarekodi kitu: kiasi hakiwezi kuwa chini ya sifuri. Unamaanisha hivi?';

const BEGINS_TO_PAY = new RegExp(`^(?:${verbForms('lip-, p-, pay')})\\s`, 'i');

/** As many faults has an order that is understood, and not complete. */
const ONLY_LACKING = 2;

/** Two names are enough to start a transfer; with one of these words, a kind of money is called by its name. */
const CALLS_KIND = anywhere(
  'personal, monthly, indirect, expense, expenses, revenue, matumizi, mapato, gharama, transfer, withdraw, withdrawal, topup, ' +
    'top up, balance, salio, invoice, ankara, malipo, payment',
);

/** "Lipa weighbridge ya T 103 DQC kutoka NMB" pays what is owed for it, before it is any money taken out. */
function workFirst(stages: readonly MoneyStage[]): readonly MoneyStage[] {
  return stages.toSorted((a, b) => Number(b.conversation.paysWork) - Number(a.conversation.paysWork));
}

/** Those kinds of money that an order may be by whom it names. */
async function ordersByName(turn: Turn, words: string, stages: readonly MoneyStage[], started: readonly MoneyStage[]) {
  const names = await partyNames(turn);
  const found: { readonly name: string; readonly order: ReadOrder }[] = [];
  for (const { name, conversation } of stages) {
    const isStarted = started.some((each) => each.name === name);
    const meant = conversation.asNamedOrder(words.replace(/\btop[ -]up\b/i, 'topup'), names, isStarted);
    // The phrase of another kind is no note.
    if (!meant || (started.length > 0 && !isStarted && readNote(meant).note !== null)) continue;
    const order = await conversation.readOrder({ ...turn, words: meant, text: meant });
    found.push({ name, order });
  }
  return found;
}

/** "Lipa fundi 100000": he is paid for his work, and no company that has the word in its name. */
async function withWorkNoted(turn: Turn, words: string): Promise<string> {
  const { note, rest } = readNote(words);
  const [, paying = '', work = ''] = PAYS_FOR.exec(rest) ?? [];
  if (note !== null || !isOrdinaryWord(work)) return words;
  const from = paying.length;
  if (namePlacesIn(rest, await knownNames(turn)).some((place) => place.from === from)) return words;
  const end = endOfPurpose(rest, from);
  return `${paying}${rest.slice(end)} maelezo ${rest.slice(from, end).trim()}`;
}

/**
 * An order with an amount: "toa 500000 NMB", "topup PUMA 2m kutoka NMB". Of the kinds of money that its words or its verb
 * allow, it goes to the one that takes every word of it.
 */
export async function answerMoneyOrder(
  asked: Turn,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const written = await withNumbersAsWritten(correctOpening(asMeant(asked.words.replace(AGREES, ''))), () =>
    unpaidInvoicesFor(asked),
  );
  const token = asked.options.token ?? '';
  const words = await withOwnerNamed(await withWholePlates(written, token), token);
  const { rest } = readNote(words);
  if (hasQuestionWord(rest) || asksForRecords({ text: rest, words: rest })) return null;
  const names = await partyNames(asked);
  const isWhole = hasMoney(rest) || paysWhole(rest, names);
  if (isWhole && IS_CONDITIONAL.test(rest)) return { message: NO_CONDITIONS, session: asked.session };
  const elsewhere = bookedElsewhere(rest, names);
  if (elsewhere && (isWhole || ordersSalary(rest) || BEGINS_TO_PAY.test(rest))) return leadElsewhere(elsewhere, asked);
  if (!isWhole && !paysSomebody(rest, names)) return null;
  const isBelowZero = BELOW_ZERO.test(rest) && readNamedAmounts(rest).every(({ value }) => value === null);
  if (isBelowZero && movesMoney(rest)) {
    const meant = asked.words.replace(BELOW_ZERO, '');
    return { message: `${NO_AMOUNT} "${meant}"`, session: asked.session, suggestions: [meant] };
  }
  const turn = { ...asked, words, text: asMeant(asked.text) };
  const started = stages.filter(({ conversation }) => conversation.starts(turn));
  const noted = await withWorkNoted(turn, words);
  // "Agnes Maro amelipa 500000" pays nothing to her.
  const isIncome = tellsIncome(rest) || goesIntoAccount(rest, await partyNames(turn));
  const paying = isIncome ? stages.filter(({ conversation }) => conversation.takesIn) : stages;
  const allowed = workFirst(paying).flatMap(({ name, conversation }) =>
    conversation.asOrders(conversation.paysWork ? words : noted).map(({ words: meant, hasVerb }) => {
      return { name, conversation, hasVerb, turn: { ...turn, words: meant, text: meant } };
    }),
  );
  const closed = hasClosableDraft(turn.session) ? closing(turn) : turn;
  const session = closed === turn ? turn.session : onlyOpenWork(turn.session);
  const answer = async (name: string, order: ReadOrder) => {
    const result = await order.answer(session);
    return result && { ...result, message: result.message + closedDraftNote(closed), answeredBy: name };
  };
  const begun = await Promise.all(
    started.map(async ({ name, conversation }) => ({ name, order: await conversation.readOrder(turn) })),
  );
  const byName = await ordersByName(turn, words, stages, CALLS_KIND.test(words) ? started : []);
  const named = byName.filter(({ order }) => order.isWhole || order.isUnderstood);
  const sure = [...begun, ...(named.length === 1 ? named : [])].find(({ order }) => order.isWhole);
  const meant = sure ?? begun.find(({ order }) => order.isUnderstood);
  if (meant && started.length > 0) return answer(meant.name, meant.order);
  const orders: { readonly stage: MoneyStage; readonly order: ReadOrder }[] = [];
  for (const stage of allowed) {
    const order = await stage.conversation.readOrder(stage.turn);
    const isExact = !order.isWhole || (await order.isExact());
    if (order.isInBooks || (order.isWhole && isExact)) return answer(stage.name, order);
    if ((stage.hasVerb || order.isWhole) && (isExact || !order.namesSeveral)) orders.push({ stage, order });
  }
  const [only, another] = named;
  if (only && !another) return answer(only.name, only.order);
  const whole = orders.find(({ order }) => order.isWhole);
  if (whole) return answer(whole.stage.name, whole.order);
  const lacking = byName.find(({ order }) => order.faults <= ONLY_LACKING);
  if (lacking && begun.length === 0) return answer(lacking.name, lacking.order);
  const [nearest] = orders.sort((a, b) => a.order.faults - b.order.faults);
  const [first] = begun;
  if (first) return answer(first.name, first.order);
  if (others.start(turn)) return null;
  const isService =
    !beginsWithCommand(rest) &&
    rest.split(/\s+/).some(isOrdinaryWord) &&
    accountIn(rest, names) === '' &&
    paysSupplier(rest, names);
  if (isWhole && (costsTruck(rest) || isService)) return leadElsewhere('expenses', asked);
  const modules = orders.flatMap(({ stage }) => stage.conversation.modules);
  const isMoved = movesMoney(words) && namePlacesIn(words, await knownNames(turn)).length > 0;
  const isCost = nearest?.stage.conversation.paysWork === true;
  if (!(isWhole && (isMoved || isCost)) && others.ask(turn, modules)) return null;
  if (nearest && (isWhole || nearest.order.faults <= ONLY_LACKING)) return answer(nearest.stage.name, nearest.order);
  // What is no order of its own is a reply to the draft.
  if (hasClosableDraft(turn.session)) return null;
  if (turn.isBeside) return { message: NO_CHANGE, session: turn.session };
  return COMPARES.test(words) ? null : { message: WHICH_KIND, session: turn.session, suggestions: KINDS };
}
