/*
 * Hands the truck costs left over from a bank reconciliation to the receipt import, which goes on
 * from the session of the finished turn, and joins both replies into one message. In all other
 * cases the finished result goes back unchanged.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { removePlates } from '@/records/documents/expenseRow';
import { formatSystemTruckPlate, readCellPlate } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { canAccessModule } from '../actions/moduleAccess';
import { collapseWhitespace } from '../language/phrases';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isTruckCostFinding } from './paymentPurposes';
import { joinReplies } from './reconciliationReport';
import type { BankReconDraft, BankReconLine } from './reconciliationTypes';

const imports = lazyCode(async () => await import('../imports/receiptImport'));

function costOf({ date, narration, debit }: BankReconLine, rowIndex: number): ExpenseFileRow {
  // A narration that is nothing but a plate would leave the description empty, so the full text is
  // used then.
  const description = collapseWhitespace(removePlates(narration)) || narration;
  return {
    rowIndex,
    expenseDate: date,
    ...{ description, expenseTypeName: description, routeHint: '', supplierName: '' },
    ...{ qty: 1, unitPrice: debit, total: debit },
    truckHint: formatSystemTruckPlate(readCellPlate('', narration)),
  };
}

/**
 * What a till has paid for trucks is booked on their trips. Once only such lines are left, the reply lists them, and
 * the next yes books them.
 */
export async function proposeTruckCosts(
  done: AssistantTurnResult,
  { findings, fileName, accountLabel, currency }: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  // Findings without a bank line neither become costs nor stand in the way of the import.
  const left = findings.filter(({ bankLine }) => bankLine);
  const { role, showAllModules } = turn.options;
  const mayBook = currency === 'TZS' && canAccessModule('expenses', role, showAllModules);
  // The length is tested by itself because `every` is true for an empty list.
  if (!mayBook || left.length === 0 || !left.every(isTruckCostFinding)) return done;
  const { importReceipts } = await imports.load();
  // `left` has only findings with a bank line; the test here just narrows the type.
  const costs = left.flatMap(({ bankLine }, at) => (bankLine ? costOf(bankLine, at) : []));
  const next = await importReceipts(fileName, costs, `imelipwa na ${accountLabel}`, { ...turn, session: done.session });
  return { ...next, message: joinReplies(done.message, next.message) };
}
