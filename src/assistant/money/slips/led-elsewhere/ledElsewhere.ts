import { isTown } from '@/assistant/answers/logistics/places';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { findAccount } from '@/assistant/money/names/accounts';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { accountIn, sideOfAccount } from '@/assistant/money/names/namedParties';
import { costsTruck, leadElsewhere, movedBetween, type OwnSides } from '@/assistant/money/orders/bookedElsewhere';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { isInFull, namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { factsToWrite } from '@/assistant/money/slips/on-papers/noPayment';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { accountNamed, accountTold } from '@/assistant/money/slips/said-beside/accountTold';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { isTill, namesTill } from '@/assistant/reading/names/till';
import { withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { onlyOpenWork, openDraft } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { isCashDrawn } from '@/records/documents/slipHints';
import { factsOfSlip } from '@/records/documents/slips/slipsInText';
import { costKindIn } from '@/records/expenses/costKind';
import { changedAt } from './rateOfTransfer';

/** "Mafuta 938", "posho ya Frank 810 DVD" */
const NAMES_TRUCK = /(?<![\d,.])\d{3}(?![\d,.])/;

/** "Mafuta ya 938" says what a paper was for, and orders nothing. */
export function namesTruckCost(words: string): boolean {
  const isOfTruck = NAMES_TRUCK.test(words) || costsTruck(words, []);
  return isOfTruck && isCostOnly(words);
}

/** "Gharama ya lori", "expense of T 105 DYL", "trip expenses" */
const COST_OF_TRUCK =
  /\b(?:gharama|matumizi|expenses?|costs?) (?:ya|za|of|for) (?:the )?(?:lori|gari|malori|magari|safari|trip|truck|t ?\d{3} ?[a-z]{3})\b|\b(?:truck|trip|route) (?:expenses?|costs?)\b/i;

/** "Hatujalipa bado" orders no payment. */
const NOT_PAID = /\bha\w*ja\w*lip\w*/gi;

function isCostOnly(words: string): boolean {
  const isCost = costKindIn(words) !== null || COST_OF_TRUCK.test(words);
  return isCost && !hasQuestionWord(words) && !movesOrPays(words.replace(NOT_PAID, ' '));
}

const IS_DEPOSIT = /\bdeposit\b[\s,.;]*/i;

/**
 * "Tumeuza betri chakavu", "dereva karudisha hela ya njia", "gave back 85,000 of his road money": what came in for that pays no
 * invoice, and is no cost, whatever it was for before.
 */
const SOLD_OR_RETURNED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|ni)(?:me|li)(?:sha)?uza\p{L}*|mauzo|sold|sales? of|
      (?:
        (?:ka|(?:a|wa|i|zi)(?:me|li)(?:sha)?)(?:tu|i)?rudish\p{L}*|returned|refunded|(?:gave|brought|handed) (?:\p{L}+ ){0,3}back
      )(?=(?:[^,;.]|[,.]\d)*(?:(?<!\p{L})(?:hela|pesa|fedha|chenji|cash|money|change)(?!\p{L})|\d{3}))
    )(?!\p{L})
  `,
  'iu',
);

/** What the company has written a receipt for has come in, whatever is said of it. */
function isDepositOf({ hints, into }: SlipBatchItem, said: string): boolean {
  const cameIn = into !== undefined || hints.isReceived === true || hints.transactionKind === 'deposit';
  return (
    hints.isReceiptOfOurs === true ||
    (into !== undefined && IS_DEPOSIT.test(said)) ||
    (cameIn && SOLD_OR_RETURNED.test(said))
  );
}

/**
 * "Deposit, mauzo ya tairi", beside what came into an account of the company, and is for none of its invoices: its user
 * hears where it is recorded, and with what. `before` is what he had said already.
 */
export function tellDeposit(
  [slip, another]: readonly SlipBatchItem[],
  turn: Turn,
  before = '',
): AssistantTurnResult | null {
  const isDeposit = slip && !another && !slip.invoices?.length && isDepositOf(slip, `${before} ${turn.words}`);
  if (!isDeposit) return null;
  const elsewhere = leadElsewhere('cash-deposits', turn);
  const purpose = (readAnswer(turn.words) === 'yes' ? before : turn.words).replace(IS_DEPOSIT, '').trim();
  const facts = [slip.into, factsOfSlip(slip.hints), purpose].filter(Boolean).join(' · ');
  return { ...elsewhere, message: `${elsewhere.message} Ya kuandika huko: ${facts}.` };
}

/** "Nimeiweka petty cash Dar", "I put it in the Dar petty cash": where it lies now */
const PUTS_IT_IN = /(?<!\p{L})(?:\p{L}{0,5}i(?:wek|ingiz)\p{L}+|put (?:it|that|them)|banked it)(?!\p{L})/iu;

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
    (movesOrPays(words) && !PUTS_IT_IN.test(words)) ||
    [customers, owner, supplier].some((names) => namePlacesIn(words, names).length > 0);
  const account = isOther ? null : await accountTold(turn).catch(() => null);
  const known = account ? items.map((slip) => ({ ...slip, into: slip.into ?? account })) : items;
  const isDeposit = !isOther && items.every((slip) => isDepositOf(slip, said));
  const told = isDeposit ? tellDeposit(known, account ? { ...turn, words: said } : turn, said) : null;
  if (!told) return null;
  if (account)
    return { ...told, session: { ...turn.session, slipBatchDraft: { ...turn.session.slipBatchDraft, items: known } } };
  const isYes = readAnswer(words) === 'yes';
  const batch = { ...turn.session.slipBatchDraft, said: isYes ? said : `deposit, ${words}` };
  return { ...told, session: { ...turn.session, slipBatchDraft: batch } };
}

const ONLY_SIDES = /^(?:(?:ni|(?:ku)?toka|from|kwenda|to)\s+)*$/i;

/** "Kwenda fuel float": nothing but an account, and its side. "Miamala ya …" asks for others. */
export function onlyNamesSide(words: string, names: PartyNames): boolean {
  const account = accountIn(words, names);
  return account !== '' && ONLY_SIDES.test(words.replace(account, ''));
}

/** What is known of money before somebody says where it went */
export interface KnownOfMoney extends OwnSides {
  readonly items?: readonly SlipBatchItem[];
  /** Beside its slips */
  readonly said?: string;
  /** Which accounts may be the other side without a word for it: "hela ya petty cash Tunduma" */
  readonly unsaid?: 'till' | 'any';
}

/** "Hela ya petty cash Tunduma"; "petty cash ilikuwa haina kitu" only tells why. */
function isOfTill(words: string, account: string): boolean {
  const behind = words.slice(words.indexOf(account) + account.length);
  return isTill(account) && /^\W*(?:$|[,.;]|\p{L}*mewek)/u.test(behind);
}

/** The till of a place that a text names: "cash ya ofisi ya Tunduma", "it went up to Tunduma, so put it in the petty cash there" */
function tillOfPlace(words: string, { account }: PartyNames): string {
  const said = withoutShortForms(withoutDenied(words))
    .toLowerCase()
    .split(/[^\p{L}\d]+/u);
  const isThere = (name: string) => {
    const place = name.toLowerCase().split(' ').at(-1) ?? '';
    return isTill(name) && isTown(place) && said.includes(place);
  };
  return [...account].find(isThere) ?? '';
}

/** "Petty cash Dar ilikuwa haina kitu" */
const IS_EMPTY = /\b(?:ha(?:i|ku)?(?:na|kuwa na)|empty|ran out|(?:ime|ili)(?:isha|kwisha|kauka))\b/i;

/** "Nimepeleka cash ya petty ya Dar benki": what somebody has paid into an account of ours was taken from the till that he names. */
function tillBanked(words: string, names: PartyNames): string {
  return namesTill(withoutShortForms(words)) && !IS_EMPTY.test(words) ? tillOfPlace(words, names) : '';
}

/** Each town has a petty cash: the one that is named only so is that of the town that stands elsewhere in the text. */
function withTown(moved: Required<OwnSides> | null, words: string, names: PartyNames): Required<OwnSides> | null {
  const whole = (name: string) => (isTill(name) && (tillOfPlace(name, names) || tillOfPlace(words, names))) || name;
  return moved && { from: whole(moved.from), into: whole(moved.into) };
}

/** "Karanga wamelipa cash Dar" */
const PAID_US = /\b(?:wa|a)me(?:sha)?lipa\b|\b(?:has|have) paid\b/i;

/** Between which of the company's accounts a text says that money went, or leaves it to be understood. */
function movedSaid(words: string, names: PartyNames, { said, unsaid, from, into }: KnownOfMoney) {
  if ((into && PAID_US.test(words)) || namesIn(words, names.supplier).some(isInFull)) return null;
  const whole = said && onlyNamesSide(words, names) ? [`${said} ${words}`] : [];
  const texts = [words, ...clausesOf(words), ...whole];
  const [moved] = texts.flatMap((text) => movedBetween(text, names, { from, into }) ?? []);
  const office = unsaid === 'any' && OF_OFFICE.test(words) ? tillOfPlace(words, names) : '';
  if (!moved && office && from) return movedBetween(`kwenda ${office}`, names, { from, into });
  const till = unsaid && into && !from ? tillBanked(words, names) : '';
  if (!moved && till) return movedBetween(`kutoka ${till}`, names, { into });
  const other = accountNamed(words, names) || accountIn(words, names);
  if (moved || !unsaid || !other || (unsaid === 'till' && !isOfTill(words, other))) return moved ?? null;
  // "Imetoka petty cash" puts right which account has paid.
  const isPutRight = sideOfAccount(words.slice(0, words.indexOf(other))) === 'from';
  return isPutRight ? null : movedBetween(from ? `kwenda ${other}` : `kutoka ${other}`, names, { from, into });
}

/** As the books call them */
async function inFull({ from, into }: Required<OwnSides>, turn: Turn): Promise<Required<OwnSides>> {
  const accounts = await loadBanks(turn.options.token ?? '').catch(() => []);
  const labelOf = (name: string) => findAccount(accounts, name)?.label ?? name;
  return { from: labelOf(from), into: labelOf(into) };
}

/** "Ni uhamisho kutoka …": what its user writes down elsewhere */
function factsOfMove({ from, into }: Required<OwnSides>, items: readonly SlipBatchItem[]): string {
  const facts = items.map(({ hints }) => factsToWrite(hints)).filter(Boolean);
  return `Ni uhamisho ${[`kutoka ${from} kwenda ${into}`, ...facts].join(' · ')}.`;
}

export const ledElsewhere = (moduleId: 'cash-transfers' | 'order-payments', turn: Turn): AssistantTurnResult => {
  const elsewhere = leadElsewhere(moduleId, { ...turn, session: onlyOpenWork(turn.session) });
  return { ...elsewhere, message: elsewhere.message + closedDraftNote(closing(turn)) };
};

/**
 * "Transfer, fuel float kwenda petty cash Dar", "cash kwa ajili ya petty cash Tunduma" below a withdrawal, "ilitoka petty cash"
 * below a deposit: what has left one account of the company and lies in another one was only moved.
 */
export async function tellMoved(turn: Turn, known: KnownOfMoney): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  const names = await partyNames(turn);
  const moved = hasQuestionWord(words) ? null : withTown(movedSaid(words, names, known), words, names);
  if (!moved) return null;
  const { items = [] } = known;
  const told = ledElsewhere('cash-transfers', turn);
  const sides = await inFull(moved, turn);
  const between = items.map((slip) => ({ ...slip, ...sides }));
  const session = items.length > 0 ? withPapersHeld(told.session, between, words) : told.session;
  return { ...told, session, message: paragraphs(told.message, factsOfMove(sides, items), changedAt(items, words)) };
}

/**
 * "Cash ya Tunduma", beside cash that somebody has drawn at an agent: a till pays nothing out there, so it has got that. Which account
 * had filled his telephone, only he knows.
 */
export async function tellTillFilled(
  batch: SlipBatchDraft,
  { words, ...turn }: Turn,
): Promise<AssistantTurnResult | null> {
  const isOpen = batch.items.every(({ hints, from, into }) => isCashDrawn(hints) && !from && !into);
  const said = isOpen ? accountNamed(words, await partyNames({ ...turn, words })) : '';
  if (!isTill(said) || sideOfAccount(words.slice(0, words.indexOf(said))) === 'from') return null;
  const { into } = await inFull({ from: '', into: said }, { ...turn, words });
  const told = leadElsewhere('cash-deposits', { ...turn, words });
  const facts = [`kwenda ${into}`, ...batch.items.map(({ hints }) => factsToWrite(hints))].join(' · ');
  const items = batch.items.map((slip) => ({ ...slip, into }));
  return {
    ...told,
    message: `${told.message} Ya kuandika huko: ${facts}. Kama simu ilijazwa kutoka akaunti ya kampuni, andika "kutoka …" na jina lake.`,
    session: openDraft(turn.session, 'slipBatchDraft', { ...batch, items }),
  };
}

const NOBODY: ReadonlySet<string> = new Set();

/** Other money, and that of customers: "Cheque ya Pwani Clearing" pays for no border. */
const NO_COST = new RegExp(
  wrapped`
    \b(?:
      top-? ?up|salio|balance|float|withdraw\w*|transfer|personal|binafsi|monthly|kila mwezi|invoices?|ankara|
      che(?:que|ck|ki)|hundi|(?:wa)?teja|customers?|wame\w+
    )\b
  `,
  'i',
);
/** "Matengenezo ya ofisi" is of no truck, unless one is named. */
export const OF_OFFICE = /\b(?:ofisi(?:ni)?|office)\b/i;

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
    !SOLD_OR_RETURNED.test(said) &&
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

async function tillsOf({ options }: Turn): Promise<readonly string[]> {
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  return [...new Set(accounts.map(({ account_name }) => fieldText(account_name)).filter(isTill))];
}

/** What was taken out in cash went into a till, or was spent: a transfer between suppliers it is none. */
export async function askWhereCashWent(from: string, turn: Turn): Promise<Omit<AssistantTurnResult, 'session'>> {
  return {
    message: `Pesa taslimu imetoka ${from}. Imeingia petty cash ipi? Kama ilitumika, gusa "Cash withdraw".`,
    suggestions: [...(await tillsOf(turn)), 'Cash withdraw'],
  };
}

/** From which till a float may have been filled, for its user to tap */
export async function tillsThatFilled({ isFilling }: SlipBatchItem, turn: Turn): Promise<readonly string[]> {
  return isFilling ? (await tillsOf(turn)).map((till) => `kutoka ${till}`) : [];
}
