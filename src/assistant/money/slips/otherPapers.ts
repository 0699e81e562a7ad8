import { factsOfSlip } from '@/records/documents/slipsInText';
import { costKindIn } from '@/records/expenses/costKind';

import { beginsWithCommand } from '../../language/commandWords';
import { hasQuestionWord } from '../../language/questionTests';
import { readAnswer } from '../../reading/readAnswer';
import { namesStandingCost } from '../../reading/standingCosts';
import { namePlacesIn } from '../../reading/wordAccount';
import { onlyOpenWork } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { closedDraftNote, closing } from '../../turn/waitingAnswers';
import { bookedElsewhere, costsTruck, leadElsewhere, movesBetweenAccounts } from '../bookedElsewhere';
import { type PartyNames, partyNames } from '../knownNames';
import { accountIn } from '../namedParties';
import { movesOrPays } from '../orderTests';
import { clausesOf } from '../talk/clausesOf';
import { paragraphs } from '../talk/moneyTexts';
import { isTill } from '../withdrawal/withdrawalDraft';
import { withPapersHeld } from './heldPapers';
import type { SlipBatchDraft, SlipBatchItem } from './slipBatch';
import {
  accountNamed,
  comesFrom,
  isInFull,
  isSamePayee,
  namesIn,
  payingAccount,
  receivingAccount,
} from './slipPurpose';

/** "Mafuta 938", "posho ya Frank 810 DVD" */
const NAMES_TRUCK = /(?<![\d,.])\d{3}(?![\d,.])/;

/** "Mafuta ya 938" says what a paper was for, and orders nothing. */
export function namesTruckCost(words: string): boolean {
  const isOfTruck = NAMES_TRUCK.test(words) || costsTruck(words, []);
  return isOfTruck && isCostOnly(words);
}

/** "Gharama ya lori", "trip expenses" */
const COST_OF_TRUCK =
  /\b(?:gharama|matumizi|expenses?|costs?) (?:ya|za|of|for) (?:the )?(?:lori|gari|malori|magari|safari|trip|truck)\b|\b(?:truck|trip|route) (?:expenses?|costs?)\b/i;

/** "Hatujalipa bado" orders no payment. */
const NOT_PAID = /\bha\w*ja\w*lip\w*/gi;

function isCostOnly(words: string): boolean {
  const isCost = costKindIn(words) !== null || COST_OF_TRUCK.test(words);
  return isCost && !hasQuestionWord(words) && !movesOrPays(words.replace(NOT_PAID, ' '));
}

const IS_DEPOSIT = /\bdeposit\b[\s,.;]*/i;

/**
 * "Deposit, mauzo ya tairi", beside what came into an account of the company, and is for none of its invoices: its user
 * hears where it is recorded, and with what. `before` is what he had said already.
 */
export function tellDeposit(
  [slip, another]: readonly SlipBatchItem[],
  turn: Turn,
  before = '',
): AssistantTurnResult | null {
  const isDeposit = slip?.into && !another && !slip.invoices?.length && IS_DEPOSIT.test(`${before} ${turn.words}`);
  if (!isDeposit) return null;
  const elsewhere = leadElsewhere('cash-deposits', turn);
  const purpose = (readAnswer(turn.words) === 'yes' ? before : turn.words).replace(IS_DEPOSIT, '').trim();
  const facts = [slip.into, factsOfSlip(slip.hints), purpose].filter(Boolean).join(' · ');
  return { ...elsewhere, message: `${elsewhere.message} Ya kuandika huko: ${facts}.` };
}

/** "Tumeuza tairi chakavu", below a deposit that was led to its module: it tells what for, and asks nothing. */
export async function goesOnAboutDeposit(
  { items, said = '' }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, text } = turn;
  const { customers, owner, supplier } = await partyNames(turn);
  const isOther =
    hasQuestionWord(words) ||
    beginsWithCommand(text) ||
    readAnswer(words) === 'no' ||
    !/\p{L}{3}/u.test(words) ||
    movesOrPays(words) ||
    [customers, owner, supplier].some((names) => namePlacesIn(words, names).length > 0);
  const told = isOther || !IS_DEPOSIT.test(said) ? null : tellDeposit(items, turn, said);
  if (!told) return null;
  const isYes = readAnswer(words) === 'yes';
  const batch = { ...turn.session.slipBatchDraft, said: isYes ? said : `deposit, ${words}` };
  return { ...told, session: { ...turn.session, slipBatchDraft: batch } };
}

/** "Malipo ya ile order SO-0122" */
export async function tellOrder(turn: Turn): Promise<AssistantTurnResult | null> {
  const elsewhere = bookedElsewhere(turn.words, await partyNames(turn));
  return elsewhere === 'order-payments' ? leadElsewhere(elsewhere, turn) : null;
}

/** "Ipo kwenye petty cash ya Dar", "tumeiweka collections", "iingie petty cash Tunduma": where the money of a slip is, or goes */
const IS_IN =
  /(?<!\p{L})(?:(?:i|zi|ya)(?:po|ko|me(?:ingi|fik)\p{L}+|ingie|ende|(?:wek|ingiz|pelek)we)|(?:ni|tu|a|ka|wa)\p{L}*(?:wek|ingiz|pelek)a|(?:is|went|came|put it) (?:now )?in(?:to)?)\s+(?:(?:yote|zote|kwenye|katika|kwa|in|into|the)\s+)*/giu;

const ONLY_SIDES = /^(?:(?:ni|(?:ku)?toka|from|kwenda|to)\s+)*$/i;

/** "Kwenda fuel float", behind "transfer petty cash Tunduma". "Miamala ya …" asks for others. */
export function goesOnMoving(words: string, said: string | undefined, names: PartyNames): boolean {
  const account = accountIn(words, names);
  return (
    account !== '' &&
    ONLY_SIDES.test(words.replace(account, '')) &&
    [`hamisha ${words}`, `${said ?? ''} ${words}`].some((whole) => movesBetweenAccounts(whole, names))
  );
}

/**
 * "Transfer, fuel float kwenda petty cash Dar", "SO-0118, nusu iliyobaki": no draft can have the slips of that. What has left
 * one account of the company, `from`, and lies in another one was only moved. `said` is what was said of them before.
 */
export async function tellElsewhere(turn: Turn, from = '', said?: string): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  if (hasQuestionWord(words)) return null;
  const names = await partyNames(turn);
  const isMoved =
    movesBetweenAccounts(words, names) ||
    goesOnMoving(words, said, names) ||
    (from !== '' &&
      clausesOf(words).some(
        (clause) =>
          clause.search(IS_IN) >= 0 &&
          movesBetweenAccounts(
            `hamisha kutoka ${from} ${clause.slice(clause.search(IS_IN)).replace(IS_IN, 'kwenda ')}`,
            names,
          ),
      ));
  const moduleId = isMoved
    ? 'cash-transfers'
    : bookedElsewhere(words, names) === 'order-payments'
      ? 'order-payments'
      : null;
  if (!moduleId) return null;
  const elsewhere = leadElsewhere(moduleId, { ...turn, session: onlyOpenWork(turn.session) });
  return { ...elsewhere, message: elsewhere.message + closedDraftNote(closing(turn)) };
}

/**
 * "Cash kwa ajili ya petty cash Tunduma", said of what has left another account of the company, or "ilitoka petty cash", of
 * what has come into one: nobody else has got it.
 */
export async function tellMovedBetween(
  items: readonly SlipBatchItem[],
  turn: Turn,
  isCalledTransfer = false,
): Promise<AssistantTurnResult | null> {
  const names = await partyNames(turn);
  const own = payingAccount(items) || receivingAccount(items);
  const other = accountNamed(turn.words, names);
  const isOther = own !== '' && other !== '' && !isSamePayee(other, own);
  const isOfSupplier = namesIn(turn.words, names.supplier).some(isInFull);
  if (!isOther || isOfSupplier) return null;
  const [from, into] = payingAccount(items) ? [own, other] : [other, own];
  // "Imetoka petty cash" puts right which account has paid.
  const isPutRight = into === other && comesFrom(turn.words, other);
  if (!isCalledTransfer && (isPutRight || !isOfTill(turn.words, other))) return null;
  const told = await tellElsewhere(createTurn(`hamisha kutoka ${from} kwenda ${into}`, turn.session, turn.options));
  const facts = [`kutoka ${from} kwenda ${into}`, ...items.map(({ hints }) => factsOfSlip(hints))].join(' · ');
  if (!told) return null;
  const session = withPapersHeld(told.session, items, turn.words);
  return { ...told, session, message: paragraphs(`Ni uhamisho ${facts}.`, told.message) };
}

/** "Hela ya petty cash Tunduma"; "petty cash ilikuwa haina kitu" only tells why. */
function isOfTill(words: string, account: string): boolean {
  const behind = words.slice(words.indexOf(account) + account.length);
  return isTill(account) && /^\W*(?:$|[,.;])/.test(behind);
}

const NOBODY: ReadonlySet<string> = new Set();

/** Other money, and that of customers: "Cheque ya Pwani Clearing" pays for no border. */
const NO_COST =
  /\b(?:top-? ?up|salio|balance|float|withdraw\w*|transfer|personal|binafsi|monthly|kila mwezi|invoices?|ankara|che(?:que|ck|ki)|hundi|(?:wa)?teja|customers?|wame\w+)\b/i;
/** "Matengenezo ya ofisi" is of no truck, unless one is named. */
const OF_OFFICE = /\b(?:ofisi(?:ni)?|office)\b/i;

/** "Parking ya 103 DQC imelipwa petty cash", "fundi amebadilisha hose, weka kwenye gari": what a receipt was for. */
export function isTruckCost(said: string, { account = NOBODY, supplier = NOBODY }: Partial<PartyNames> = {}): boolean {
  // "Imelipwa fuel float" and "iringa garage" name somebody, and no cost.
  const names = [...namePlacesIn(said, account), ...namePlacesIn(said, supplier)];
  const words = names
    .filter(({ from, to }) => /\s/.test(said.slice(from, to)))
    .reduce((rest, { from, to }) => rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to), said);
  const isCost =
    (costKindIn(words) !== null || COST_OF_TRUCK.test(words)) &&
    !hasQuestionWord(said) &&
    !NO_COST.test(words) &&
    !namesStandingCost(words);
  if (OF_OFFICE.test(words) && !NAMES_TRUCK.test(words)) return false;
  return isCost && (costsTruck(words, []) || NAMES_TRUCK.test(words) || !movesOrPays(words));
}

/**
 * "Mafuta ya 938" says what a slip was for, and costs of trucks have a module of their own. Null for any other text. The
 * truck may stand on the slip, or in what was `said` beside it.
 */
export function tellTruckCost(slips: readonly SlipBatchItem[], turn: Turn, said = ''): AssistantTurnResult | null {
  const { words } = turn;
  const isKnown = slips.some(({ hints }) => hints.truckPlate) || NAMES_TRUCK.test(said);
  const isOfTruck = isKnown && isCostOnly(words);
  if (!isOfTruck && !namesTruckCost(words)) return null;
  const elsewhere = leadElsewhere('expenses', turn);
  return { ...elsewhere, message: `${elsewhere.message} Gharama za kila mwezi ninaweza: gusa "Monthly expense".` };
}
