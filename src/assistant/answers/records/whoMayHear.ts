import { canPostFinancialDocument } from '@/core/roles/roles';
import type { ActionOptions } from '../../actions/actionResult';
import { canAccessModule, moduleTitle } from '../../actions/moduleAccess';
import type { AssistantAction, RecordTopic } from '../../requests/assistantAction';
import { ownRecords } from './own/ownRecords';
import type { TellRecords } from './recordsAnswer';
import { recordTopics } from './tellRecords';

export const ONLY_BOOKS = 'Taarifa za fedha zinapatikana kwa Admin / Ops tu.';

type Hearer = Pick<ActionOptions, 'role' | 'showAllModules' | 'userContext'>;

/** Money is told to those who keep the books or lead the company. */
export function hearsOfMoney({ userContext }: Pick<ActionOptions, 'userContext'>): boolean {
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

/** "Mnanidai au nawadai?": suppliers and truck owners ask about their own, and not about everybody's. */
export function aboutAsker(action: AssistantAction, { role }: Pick<Hearer, 'role'>): AssistantAction {
  const own = ownRecords(role);
  const about = (['owedToSupplier', 'ownerPosition'] as const).find((topic) => own[topic]);
  const topic = 'topic' in action ? action.topic : 'about' in action ? action.about : '';
  return about && OF_ALL_DEBTS.includes(topic) ? { kind: 'tell_records', about, says: [], names: [] } : action;
}

/** Who works it out: of what isn't theirs to hear, some are told as far as it is about themselves. */
export function tellerFor(about: RecordTopic, { role }: Pick<Hearer, 'role'>): TellRecords {
  const own = ownRecords(role)[about];
  // "Magari yangu", "magari ya Mariam": who names himself chooses nothing of what is his.
  return own
    ? (token, asked) => own(token, { ...asked, names: asked.names.filter(({ id }) => !id || id !== asked.asker) })
    : recordTopics[about].tell;
}

/** Why a question isn't answered to somebody; null for whoever may hear it. */
export function refusalFor(about: RecordTopic, hearer: Hearer): string | null {
  const { moduleId, isMoney, isFor, isOwn } = recordTopics[about];
  if (isOwn || ownRecords(hearer.role)[about]) return null;
  if (isMoney && !hearsOfMoney(hearer) && !canPostFinancialDocument(hearer.role)) return ONLY_BOOKS;
  const mayHear = canAccessModule(moduleId, hearer.role, hearer.showAllModules) && (isFor?.(hearer.role) ?? true);
  return mayHear ? null : `Huna ruhusa ya ${moduleTitle(moduleId)}.`;
}

/** Is it refused because it tells of money? */
export function isKeptMoney(action: AssistantAction, hearer: Hearer): boolean {
  if (action.kind === 'email_file') return isKeptMoney(action.file, hearer);
  if ('about' in action) return refusalFor(action.about, hearer) === ONLY_BOOKS;
  return isAboutMoney(action) && !hearsOfMoney(hearer);
}
