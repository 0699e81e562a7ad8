/*
 * Turns bank lines that paid for trucks into expense rows and hands them to the receipt import,
 * after the rest of the reconciliation has been dealt with. Each finding becomes one row with its
 * plate, description, quantity and, if certain, its supplier. The import continues from the
 * session that the earlier step left, and both replies are joined into one.
 */
import { litresOf } from '@/records/documents/boughtCount';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { withoutPlate } from '@/records/documents/expenseRow';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { canAccessModule } from '../actions/moduleAccess';
import { tidy } from '../language/phrases';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isTruckCost, supplierReader, truckCostIn } from './namedPayments';
import { apart, reviewableFindings } from './reconciliationReport';
import type { BankReconDraft, BankReconFinding } from './reconciliationTypes';

const imports = lazyCode(async () => await import('../imports/receiptImport'));

/** "Posho ya dereva wa", where the plate stood behind it. */
const JOIN_AT_END = /(?:\s+(?:ya|za|wa|la|kwa|gari|lori|truck|for|of))+(?=\s*(?:,|$))/gi;

/** The words of the bank tell litres and seller, also where its user has said what it was. */
function costOf(finding: BankReconFinding, rowIndex: number, supplierName: string): ExpenseFileRow {
  const { date = '', debit = 0, narration = '' } = finding.bankLine ?? {};
  const { plate, words } = truckCostIn(finding);
  // Takes the first text that still has three letters in a row once the plate and trailing joining
  // words are gone, the finding's words before the bank's narration. If neither does, the words
  // stay as they are.
  const [description = words] = [words, narration]
    .map((text) => tidy(withoutPlate(text)).replace(JOIN_AT_END, ''))
    .filter((text) => /\p{L}{3}/u.test(text));
  const kind = costKindIn(words);
  // Litres are looked for only if the cost is fuel or of unknown kind. A debit of 300,000 for 100
  // litres gives a quantity of 100 at 3,000; any other kind is one unit at the full amount.
  const litres = kind === null || kind === 'fuel' ? litresOf(`${words} ${narration}`, debit) : 1;
  const expenseTypeName = kind === null && litres > 1 ? 'Diesel' : description;
  return {
    rowIndex,
    expenseDate: date,
    ...{ description, expenseTypeName, routeHint: '', supplierName },
    ...{ qty: litres, unitPrice: debit / litres, total: debit },
    truckHint: formatSystemTruckPlate(plate),
  };
}

/** What a till has paid for trucks is booked on their trips, once everything else that can be is booked: the next yes does so. */
export async function withTruckCosts(
  done: AssistantTurnResult,
  { findings, fileName, accountLabel, currency }: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const left = findings.filter(isTruckCost);
  const { role, showAllModules } = turn.options;
  // For an account in another currency, or a user without access to expenses, the earlier result
  // goes back unchanged.
  const mayBook = currency === 'TZS' && canAccessModule('expenses', role, showAllModules);
  if (!mayBook || left.length === 0) return done;
  const { importReceipts } = await imports.load();
  // A failed load counts as an empty supplier list, so it doesn't stop the costs from being
  // imported.
  const supplierOf = supplierReader(await loadSuppliersForAssistant(turn.options.token ?? '').catch(() => []));
  const costs = left.map((finding, at) => {
    const [seller, another] = finding.bankLine ? supplierOf(finding.bankLine) : [];
    // The seller is filled in only if exactly one supplier fits and it isn't a guess; otherwise
    // the name stays blank.
    return costOf(finding, at, seller && !another && !seller.isGuess ? seller.label : '');
  });
  const next = await importReceipts(fileName, costs, `imelipwa na akaunti ${accountLabel.split(' · ').at(-1)}`, {
    ...turn,
    session: done.session,
  });
  const { bankReconDraft: work } = done.session;
  // The reconciliation draft is put back with awaitingConfirmation off, which leaves the next yes
  // to the truck costs.
  const waits = reviewableFindings(findings).some((finding) => finding.bankLine && !isTruckCost(finding));
  // What else waits stays open behind them.
  const session =
    waits && work ? { ...next.session, bankReconDraft: { ...work, awaitingConfirmation: false } } : next.session;
  return { ...next, session, message: apart(done.message, next.message) };
}
