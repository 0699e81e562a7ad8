import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';
import type { ClerkForm } from './clerkForm';
import type { ClerkInternals } from './clerkInternals';

const EXPENSE_PAYMENTS = '/hr/payroll/expense-payments';
const TYPING_MS = 300;
/** Shorter texts match nearly every expense. */
export const MIN_EXPENSE_SEARCH_LENGTH = 2;

/** Searches the books for an expense payment that already covers the salaries. */
export function createLinkedExpenseSearch({ token, viewModel, setForm }: ClerkInternals) {
  const { getState } = viewModel.store;

  const findExpenses = autoLoadField(viewModel, 'hits', {
    dependsOn: [EXPENSE_PAYMENTS],
    async load() {
      const typed = () => getState().form.linked.label.trim();
      const text = typed();
      if (text.length < MIN_EXPENSE_SEARCH_LENGTH) return { text, options: [] };
      await pause(TYPING_MS);
      if (typed() !== text) return { text, options: [] };
      const found = await fetchAuthedResource(`${EXPENSE_PAYMENTS}?${new URLSearchParams({ q: text })}`, token);
      return { text, options: readRecords(found).map(expenseChoice) };
    },
  });

  return {
    linkExpense(linked: PickerChoice): void {
      setForm({ linked });
      if (!linked.id) void findExpenses();
    },
  };
}

/** The clerk has typed a search text but chosen no expense payment. Recording now would debit the account twice. */
export function needsLinkedExpenseSelection({ linked }: ClerkForm): boolean {
  return !linked.id && linked.label.trim() !== '';
}

function expenseChoice(row: JsonRecord): PickerChoice {
  const name = fieldText(row.sourceName) || fieldText(row.description);
  return {
    id: fieldText(row.id),
    label: joinFilled([name, formatPayrollAmount(amountOrNull(row.amount)), fieldText(row.date)], ' · '),
  };
}
