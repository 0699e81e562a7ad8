import { canPostFinancialDocument } from '@/core/roles/roles';
import type { ActionOptions } from '../../actions/actionResult';
import { canAccessModule, moduleTitle } from '../../actions/moduleAccess';
import type { AssistantAction, RecordTopic } from '../../requests/assistantAction';
import { findOwnQuestionHandlers } from './own/findOwnQuestionHandlers';
import type { RecordQuestionHandler } from './recordsAnswer';
import { recordTopicHandlers } from './recordTopicHandlers';

export const MONEY_PERMISSION_MESSAGE = 'Taarifa za fedha zinapatikana kwa Admin / Ops tu.';

type Hearer = Pick<ActionOptions, 'role' | 'showAllModules' | 'userContext'>;

/** Only administrators and operations staff get answers about money. */
export function canAskAboutMoney({ userContext }: Pick<ActionOptions, 'userContext'>): boolean {
  return !userContext || userContext.isAdmin || userContext.isOps;
}

const MONEY_TOPICS: readonly string[] = [
  ...['we_owe', 'owed_to_us', 'unpaid_invoices', 'spent_today', 'customer', 'daily_summary'],
  ...['unpaid_orders', 'long_due', 'pay_fit', 'installments'],
];

export function isAboutMoney(action: AssistantAction): boolean {
  return 'topic' in action && MONEY_TOPICS.includes(action.topic);
}

const OF_ALL_DEBTS: readonly string[] = ['we_owe', 'owed_to_us', 'allDebts'];

/** Suppliers and truck owners who ask about debts get an answer about their own account. */
export function limitDebtsToOwnAccount(action: AssistantAction, { role }: Pick<Hearer, 'role'>): AssistantAction {
  const own = findOwnQuestionHandlers(role);
  const about = (['owedToSupplier', 'ownerPosition'] as const).find((topic) => own[topic]);
  const topic = 'topic' in action ? action.topic : 'about' in action ? action.about : '';
  return about && OF_ALL_DEBTS.includes(topic) ? { kind: 'tell_records', about, says: [], names: [] } : action;
}

/** Returns the function that answers a question. For some topics, it tells users only about their own records. */
export function findRecordQuestionHandler(about: RecordTopic, { role }: Pick<Hearer, 'role'>): RecordQuestionHandler {
  const own = findOwnQuestionHandlers(role)[about];
  // "Magari yangu" (my trucks) names the user. The answer contains only the user's trucks anyway, so this name doesn't
  // filter.
  return own
    ? (token, asked) => own(token, { ...asked, names: asked.names.filter(({ id }) => !id || id !== asked.asker) })
    : recordTopicHandlers[about].tell;
}

/** Returns why a user may not get an answer, or null if they may. */
export function recordPermissionMessage(about: RecordTopic, hearer: Hearer): string | null {
  const { moduleId, isMoney, isFor, isOwn } = recordTopicHandlers[about];
  if (isOwn || findOwnQuestionHandlers(hearer.role)[about]) return null;
  if (isMoney && !canAskAboutMoney(hearer) && !canPostFinancialDocument(hearer.role)) return MONEY_PERMISSION_MESSAGE;
  const mayHear = canAccessModule(moduleId, hearer.role, hearer.showAllModules) && (isFor?.(hearer.role) ?? true);
  return mayHear ? null : `Huna ruhusa ya ${moduleTitle(moduleId)}.`;
}

/** True if the request is refused because it is about money. */
export function lacksMoneyPermission(action: AssistantAction, hearer: Hearer): boolean {
  if (action.kind === 'email_file') return lacksMoneyPermission(action.file, hearer);
  if ('about' in action) return recordPermissionMessage(action.about, hearer) === MONEY_PERMISSION_MESSAGE;
  return isAboutMoney(action) && !canAskAboutMoney(hearer);
}
