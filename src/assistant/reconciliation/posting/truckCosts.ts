import { canAccessModule } from '@/assistant/actions/moduleAccess';
import { expenseImport } from '@/assistant/imports/expenseImport';
import { tidy } from '@/assistant/language/phrases';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import {
  isTruckCost,
  supplierReader,
  tradeReader,
  truckCostIn,
} from '@/assistant/reconciliation/booked-as/namedPayments';
import { supplierSaid } from '@/assistant/reconciliation/booked-as/partySaid';
import { apart, reviewableFindings } from '@/assistant/reconciliation/reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  findingKey,
  type Proposal,
} from '@/assistant/reconciliation/reconciliationTypes';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { extractLitersFromText } from '@/records/documents/fuelWords';
import { litresOf } from '@/records/documents/receipts/boughtCount';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';
import type { PostedSeries } from './postLines';

const imports = lazyCode(async () => await import('@/assistant/imports/from-files/receiptImport'));

/** "Posho ya dereva wa", "posho ya gari", where the plate stood behind it; "kuosha gari" is a whole cost. */
const JOIN_AT_END = /(?:\s+(?:ni|ya|za|wa|la|kwa|is|for|of)(?:\s+(?:gari|lori|truck))?)+\s*(?=,|$)/gi;

/** "Posho ya njia 80,000" of a line of 80,000: its amount has a place of its own. */
const withoutOwnAmount = (text: string, amount: number) =>
  readNamedAmounts(text).reduceRight(
    (left, { value, from, to }) => (value === amount ? left.slice(0, from) + left.slice(to) : left),
    text,
  );

/** "Sent to AGNES MFINANGA (driver T402DAB)" says nothing else of what for. */
const TO_DRIVER = /\((?:driver|dereva)(?!\p{L})[^)]*\)|(?<!\p{L})(?:kwa|to)\s+(?:driver|dereva)(?!\p{L})/iu;

/** The words of the bank tell litres and seller, also where its user has said what it was. */
function costOf(
  finding: BankReconFinding,
  rowIndex: number,
  supplierName: string,
  isOfPump: boolean,
  isInDollars: boolean,
): ExpenseFileRow {
  const { date = '', debit = 0, narration = '', words: line = '', number, isToDriver } = finding.bankLine ?? {};
  const { plate, words } = truckCostIn(finding);
  const [description = words] = [words, narration]
    .map((text) => tidy(withoutPlate(withoutDays(withoutOwnAmount(text, debit)))))
    .map((text) => text.replace(JOIN_AT_END, '').replace(/^[\s,;:.-]+/, ''))
    .filter((text) => /\p{L}{3}/u.test(text));
  const kind = costKindIn(words);
  const said = `${words} ${narration}`;
  // A fuel card has columns for litres and price.
  const places = kind === null || kind === 'fuel' ? [said, line] : extractLitersFromText(said) ? [said] : [];
  // Only of shillings is it known what a litre may cost.
  const [litres = 1] = places
    .map((text) => (isInDollars ? (extractLitersFromText(text) ?? 1) : litresOf(text, debit, false)))
    .filter((count) => count > 1);
  const isFuel = litres > 1 || isOfPump;
  const isAllowance = isToDriver === true || TO_DRIVER.test(said);
  const expenseTypeName =
    kind !== null ? description : isFuel ? 'Diesel' : isAllowance ? 'Driver allowance' : description;
  return {
    rowIndex,
    ...(number !== undefined && { ownNumber: number }),
    expenseDate: date,
    ...{ description, expenseTypeName, routeHint: '', supplierName },
    ...{ qty: litres, unitPrice: debit / litres, total: debit },
    truckHint: formatSystemTruckPlate(plate),
    // It has left the account: as much may be owed for that truck.
    paidFor: { days: [], isSent: true },
  };
}

/** The costs of trucks that are booked with a statement's other lines: of some that were ordered, only those among them. */
export function truckCostsIn(
  { findings, unheard = [] }: BankReconDraft,
  { options: { role, showAllModules } }: Turn,
  ordered?: Proposal,
): readonly BankReconFinding[] {
  const mayBook = canAccessModule('expenses', role, showAllModules);
  const isWanted = (key: string) => !unheard.includes(key) && (!ordered?.areSome || ordered.lines.includes(key));
  return mayBook ? findings.filter((finding) => isTruckCost(finding) && isWanted(findingKey(finding))) : [];
}

/** They are reviewed as a sheet of costs is, under the numbers that they have on the statement. */
async function reviewCosts(
  found: readonly BankReconFinding[],
  { fileName, accountLabel, currency, rate }: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { importReceipts } = await imports.load();
  const suppliers = await loadSuppliersForAssistant(turn.options.token ?? '').catch(() => []);
  const [supplierOf, tradeOf] = [supplierReader(suppliers), tradeReader(suppliers)];
  const inOrder = found.toSorted((a, b) => (a.bankLine?.number ?? 0) - (b.bankLine?.number ?? 0));
  const costs = inOrder.map((finding, at) => {
    const ofBank = finding.bankLine ? supplierOf(finding.bankLine) : [];
    const { about = '', bankLine } = finding;
    // "Mafuta alichukua Mkuki Makambako", "ilikuwa Makambako": whoever bought it knows better than the bank.
    const told = supplierOf({ narration: about }).filter(({ isGuess }) => !isGuess);
    const isOfFirm = ofBank.some(({ isGuess }) => !isGuess);
    const branch = isOfFirm && told.length === 0 ? supplierSaid(suppliers, about, bankLine?.narration ?? '') : null;
    const sellers = branch ? [branch] : told.length === 1 ? told : ofBank;
    const [seller, another] = sellers;
    // Whichever of them it was, they all sell fuel; so does whoever is unknown, where the account is there for fuel.
    const isOfPump =
      sellers.length > 0 ? sellers.every((each) => tradeOf(each) === 'fuel') : costKindIn(accountLabel) === 'fuel';
    const supplierName = seller && !another && !seller.isGuess ? seller.label : '';
    return {
      ...costOf(finding, at, supplierName, isOfPump, currency === 'USD'),
      paidFrom: accountLabel.split(' · ').at(-1),
      ...(currency === 'USD' && { currency }),
    };
  });
  return importReceipts(fileName, costs, rate && currency === 'USD' ? `rate ${rate}` : '', turn);
}

/** What a yes to the statement's other lines would book on the trips of trucks; nothing where none is ready. */
export async function reviewTruckCosts(
  costs: readonly BankReconFinding[],
  draft: BankReconDraft,
  turn: Turn,
): Promise<readonly string[]> {
  if (costs.length === 0) return [];
  const { session } = await reviewCosts(costs, draft, turn);
  return (await imports.load()).reviewedIn(session);
}

/** The statement without the costs that have a report of their own. */
export function withoutTruckCosts(draft: BankReconDraft, turn: Turn, ordered?: Proposal): BankReconDraft {
  const costs = truckCostsIn(draft, turn, ordered);
  return { ...draft, findings: draft.findings.filter((finding) => !costs.includes(finding)) };
}

/** What is told of the lines that were posted leaves the costs of trucks to their own report below it. */
export function besideTruckCosts(posted: PostedSeries, turn: Turn, ordered?: Proposal): PostedSeries {
  const { draft, plan } = posted;
  if (draft.next && !ordered?.truckCosts) return posted;
  const left = withoutTruckCosts(draft, turn, ordered);
  const costs = draft.findings.length - left.findings.length;
  return { ...posted, draft: left, plan: { ...plan, manual: plan.manual - costs } };
}

/**
 * What a till has paid for trucks is booked on their trips, once everything else that can be is booked: at once where the
 * yes was for these costs, too, else with the next one.
 */
export async function withTruckCosts(
  done: AssistantTurnResult,
  draft: BankReconDraft,
  turn: Turn,
  ordered?: Proposal,
): Promise<AssistantTurnResult> {
  const costs = truckCostsIn(draft, turn, ordered);
  if (costs.length === 0) return done;
  const reviewed = await reviewCosts(costs, draft, { ...turn, session: done.session });
  const shown = ordered?.truckCosts?.join();
  const isAgreed = shown !== undefined && shown === (await imports.load()).reviewedIn(reviewed.session).join();
  const booked = isAgreed && (await expenseImport.answer(createTurn('ndio', reviewed.session, turn.options)));
  const next = booked || reviewed;
  const { bankReconDraft: work } = done.session;
  const waits = reviewableFindings(draft.findings).some((finding) => finding.bankLine && !costs.includes(finding));
  // What else waits stays open behind them.
  const session =
    waits && work ? { ...next.session, bankReconDraft: { ...work, awaitingConfirmation: false } } : next.session;
  // What else is left has been told above them.
  return {
    ...next,
    ended: undefined,
    session,
    message: done.message ? apart(done.message, next.message) : next.message,
  };
}
