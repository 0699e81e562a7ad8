/*
 * Turns the query and workflow of a tab into the category and task that the approvals start with.
 * The query can be a kind of request or plain text, and that decides how far each of the two
 * results relies on it.
 */
import type { ModuleTab } from '@/navigation/workspace/moduleTab';
import { isRequestKind } from '@/records/requests/requestKinds';

export interface InitialApprovalsFilters {
  readonly initialCategory: string;
  readonly initialWork: string;
}

const POSTING_WORK = new Set(['pay', 'request', 'post', 'make_payment', 'request_payment', 'post_expense']);
const PAYROLL_WORK = new Set(['payroll', 'payroll_payment']);

/** The kind of request and the task that the approvals module opens with. */
export function buildInitialApprovalsFilters({
  initialQuery: query,
  expenseWorkflow: workflow,
}: Pick<ModuleTab, 'initialQuery' | 'expenseWorkflow'>): InitialApprovalsFilters {
  // With the query 'diesel_fuel', a kind, and no workflow, the category is 'diesel_fuel' and the
  // task 'request_payment'. With 'mileage', not a kind, and the workflow 'request', the category
  // is empty and the task 'request'.
  const isKind = isRequestKind(query);
  return {
    initialCategory: !isKind && POSTING_WORK.has(workflow) ? '' : query,
    initialWork: isWork(workflow.toLowerCase()) ? workflow : isKind ? 'request_payment' : workflow || query,
  };
}

/**
 * Expects lower-case text. The prefix covers tasks with a part after the colon, such as
 * 'pay:requests'.
 */
function isWork(text: string): boolean {
  return POSTING_WORK.has(text) || PAYROLL_WORK.has(text) || text.startsWith('pay:');
}
