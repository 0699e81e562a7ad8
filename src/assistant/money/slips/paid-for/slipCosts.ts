import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { isTruckCost } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { isTruckPaper, saysPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { withoutOtherWay } from '@/assistant/money/slips/on-papers/slipDoubts';
import { accountNamed, payingAccount } from '@/assistant/money/slips/said-beside/accountTold';
import { purposeSaid } from '@/assistant/money/slips/said-beside/slipPurpose';
import {
  AS_MONTHLY,
  asTyped,
  labelsOf,
  onlyMeant,
  type SlipBatchDraft,
  type SlipBatchItem,
} from '@/assistant/money/slips/slipBatch';
import { areOnOnePicture } from '@/assistant/money/slips/which-slips/meantSlips';
import { truckOfEachSlip } from '@/assistant/money/slips/which-slips/truckOfEachSlip';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { namesOldDebt } from '@/assistant/reading/costs/oldDebt';
import { paidForIn } from '@/assistant/reading/costs/paidFor';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { costOfGoods, costOfSlip } from '@/records/documents/receiptCosts';
import { fineOn, standingCostOn } from '@/records/documents/receipts/boughtOnReceipt';
import { costsOfTrucks } from '@/records/documents/receipts/costsOfTrucks';
import { costKindIn } from '@/records/expenses/costKind';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { allSaidOf, isCostOfTruck } from './costOfTruck';

const imports = lazyCode(async () => await import('@/assistant/imports/from-files/receiptImport'));

const TEXTS = { signIn: '', refusal: '' };

/** What a truck has cost is recorded before anybody pays it: a bill says as much as a receipt. */
export function asCosts(slips: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  return slips.map((slip) => {
    const { isUnpaid, amountNeedsReview, amountsFound = [], ...hints } = slip.hints;
    const [amount = hints.amount, another] = amountsFound;
    return isUnpaid && amount && !another ? { ...slip, hints: { ...hints, amount } } : slip;
  });
}

/** Nothing but their amounts is open. */
export function areCosts(slips: readonly SlipBatchItem[], turn: Turn): true | undefined {
  const isOpen = slips.some(({ hints }) => !hints.amount || hints.isAmountGuessed);
  return (isOpen && !slips.some(cameIn) && moneyRefusal(turn, ['expenses'], TEXTS) === null) || undefined;
}

function cameIn({ hints, into, invoices = [] }: SlipBatchItem): boolean {
  return into !== undefined || invoices.length > 0 || hints.isReceived === true;
}

/** Its insurance, licence or card, or the receipt for one, costs a truck by the month. */
export const isStandingCost = ({ hints }: SlipBatchItem) =>
  isTruckPaper(hints) || (hints.truckPlate !== undefined && standingCostOn(hints) !== '');

/** They tell themselves what was bought for which truck. */
export function areOfTrucks(items: readonly SlipBatchItem[]): boolean {
  return items.every(
    (slip) =>
      slip.hints.truckPlate &&
      !slip.from &&
      (isStandingCost(slip) || costKindIn(costOfSlip(slip.hints, 0)?.expenseTypeName ?? '') !== null),
  );
}

/**
 * "Toa kwenye salio lao", "bima ya gari, kutoka operations", beside receipts that tell themselves what was bought for which
 * truck: only who has paid was open.
 */
export function saysWhoPaid(words: string, items: readonly SlipBatchItem[], names: PartyNames): boolean {
  const clauses = words.split(/[,;.]\s+/).filter(Boolean);
  const isPayer = (clause: string) =>
    takesFromFunds(clause) || (accountNamed(clause, names) !== '' && purposeSaid(clause, names) === '');
  const isCost = (clause: string) => isTruckCost(clause, names) || namesStandingCost(clause);
  return areOfTrucks(items) && clauses.some(isPayer) && clauses.every((clause) => isPayer(clause) || isCost(clause));
}

/** "Akaunti ya …" */
const CALLS_IT_SO = /(?<!\p{L})(?:akaunti|account)\s+(?:(?:ya|yetu|of|our|the)\s+)*$/iu;

/** By its first word alone, an account is known only where one is spoken of: "toka operations". */
export function withAccountCalled(words: string, names: PartyNames): string {
  const account = accountNamed(words, names);
  const [before = '', ...behind] = account ? words.split(account) : [words];
  return account ? [`${before.replace(CALLS_IT_SO, '')}account `, ...behind].join(account) : words;
}

/** What is said of slips that are costs of trucks; nothing for any others. */
function saidOfCost({ said, items, isCost }: SlipBatchDraft, words: string, names: PartyNames): string | undefined {
  const cost = [words, said ?? ''].find((each) => isTruckCost(each, names)) ?? (isCost && (said ?? words));
  if (isCost || !saysWhoPaid(words, items, names)) return cost || undefined;
  const paid = withAccountCalled(words, names);
  // A fine belongs to the trip on which its driver got it.
  if (items.every((slip) => isStandingCost(slip) && fineOn(slip.hints) === '')) {
    const called = clausesOf(said ?? '').find((clause) => namesStandingCost(clause) && !/[\d?]{4}/.test(clause));
    const [slip] = items;
    return asMonthly([called ?? (slip && standingCostOn(slip.hints)), paid].filter(Boolean).join(', '));
  }
  return cost && cost !== words ? `${cost}, ${paid}` : paid;
}

/** "Fund transfer" says nothing of the diesel that the books have as owed. */
function asInBooks(cost: ExpenseFileRow, { cost: paid }: SlipBatchItem): ExpenseFileRow {
  if (!paid?.called) return cost;
  const { called, supplier } = paid;
  return { ...cost, description: called, expenseTypeName: called, supplierName: supplier };
}

/**
 * What slips were for may be a cost of a truck: they are reviewed like the receipts of any other, and a yes books them.
 * Null while an amount is open, and for whoever may not record costs.
 */
export async function recordTruckCost(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const names = await partyNames(turn);
  const isTold = (await isCostOfTruck(batch, turn)) ? allSaidOf(batch, turn.words) : undefined;
  const said = isTold ?? saidOfCost(batch, turn.words, names);
  if (said === undefined || moneyRefusal(turn, ['expenses'], TEXTS) !== null) return null;
  // "Hiyo 250,000 ni posho" is about one of them, and what has come in beside it has cost nothing.
  const items = asTyped(withoutOtherWay(onlyMeant(batch)));
  if (items.some(cameIn)) return null;
  const { trucks, rest } = truckOfEachSlip(said, items);
  const words = [rest, ...platesIn(turn.words).filter((plate) => !said.includes(plate))].join(' ');
  const costs = items.flatMap((slip, place) => {
    const ofEach = costsOfTrucks(slip.hints);
    const [cost] = ofEach.length > 0 ? ofEach : [costOfSlip(slip.hints, place) ?? costOfGoods(slip.hints, place)];
    const paidFrom = payingAccount([slip]) || cost?.paidFrom;
    const { rawText = '', beneficiary } = slip.hints;
    const paidFor = paidForIn(rawText, beneficiary !== undefined);
    // Money that a bank or a wallet has sent is owed no more. What a truck costs by the month may be written down before.
    const isSent = beneficiary !== undefined && !slip.hints.isUnpaid && !/\bmonthly expense\b/i.test(said);
    const isPaid = paidFrom || isSent || saysPaid(turn.words) || namesOldDebt(words);
    const twice = slip.isTwice && { isTwice: true as const };
    const known = { ...twice, ...paidFor, ...(paidFrom && { paidFrom }), ...(isPaid && { isPaid: true as const }) };
    if (ofEach.length > 0) return ofEach.map((each) => ({ ...each, ...known }));
    return cost
      ? { ...asInBooks(cost, slip), ...known, truckHint: trucks[place] ?? (cost.truckHint || slip.cost?.truck || '') }
      : [];
  });
  if (costs.length === 0 || costs.length < items.length) return null;
  // What proves it may be cut off one of two slips that lie side by side.
  const arePaid =
    areOnOnePicture(items) && costs.some(({ isPaid }) => isPaid) && !items.some(({ hints }) => hints.isUnpaid);
  const paid = arePaid ? costs.map((cost) => ({ ...cost, isPaid: true as const })) : costs;
  const { importReceipts } = await imports.load();
  return importReceipts(labelsOf(items), paid, words, { ...turn, session: onlyOpenWork(turn.session) });
}

export const asMonthly = (words: string) => AS_MONTHLY + words;

/** What a truck costs by the month is recorded before anybody pays it: its policy or card says as much as a receipt. */
export async function recordMonthlyCost(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const items = asCosts(batch.items);
  if (!items.every(({ hints }) => hints.truckPlate)) return null;
  const said = asMonthly(withAccountCalled(turn.words, await partyNames(turn)));
  return recordTruckCost({ ...batch, items, isCost: true, said }, turn);
}
