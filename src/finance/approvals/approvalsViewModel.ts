import type { ViewModel } from '@/core/view-models/viewModel';
import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import { dailyWorkFromInitial } from '@/navigation/modules/dailyWork';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { createApprovalActions } from './approvalActions';
import { APPROVAL_CENTER_CATEGORIES, type ApprovalCategory } from './approvalCenter';
import type { ApprovalDecision } from './approvalDecisions';
import type { ApprovalItem } from './approvalItem';
import { type ApprovalRequestStatus, createApprovalsInternals } from './approvalsInternals';
import { type ApprovalsState, CLEARED_MESSAGE_STATE } from './approvalsState';

export interface ApprovalsOpenOptions
  extends Pick<AppScreenProps['RequestsApprovalsPanel'], 'focusId' | 'initialCategory' | 'initialWork'> {
  /** Clears the search and the filters of the last visit. */
  readonly isNewVisit?: boolean;
}

/** Shortcuts use this name for the category "mileage_overstay". */
const MILEAGE = 'mileage';

export interface ApprovalsViewModel extends ViewModel<ApprovalsState> {
  /** Shows the request, category or work that the screen was opened for. */
  open(start: ApprovalsOpenOptions): void;
  openWork(action: DailyMoneyAction): void;
  choose(category: ApprovalCategory): void;
  showQa(includeQa: boolean): Promise<void>;
  refresh(): Promise<void>;
  decide(item: ApprovalItem, decision: ApprovalDecision): Promise<boolean>;
  approveSelected(): Promise<boolean>;
  /** Reloads a request and returns its current state. Throws if loading fails. */
  loadRequestStatus(item: Pick<ApprovalItem, 'key'>): Promise<ApprovalRequestStatus>;
}

export function createApprovalsViewModel(token: string, openModule: OpenModule): ApprovalsViewModel {
  const internals = createApprovalsInternals(token);
  const { viewModel, standing } = internals;
  const { setState } = viewModel.store;

  return {
    ...viewModel,
    ...createApprovalActions(internals),
    loadRequestStatus: standing,
    open({ focusId, initialCategory, initialWork, isNewVisit }) {
      const work = dailyWorkFromInitial(initialWork);
      if (work === 'payroll_payment') return openModule('hr', { query: 'payroll' });
      const wanted = initialCategory === MILEAGE ? 'mileage_overstay' : initialCategory;
      const category = APPROVAL_CENTER_CATEGORIES.find(({ id }) => id === wanted)?.id;
      setState({
        focusId,
        // `paying` belongs to the request that was open before.
        paying: null,
        view: category ? 'request_payment' : work,
        // Filters of the last visit must not hide the requests that the user came for.
        ...((focusId || isNewVisit) && { category: 'all', search: '', kindFilter: '' }),
        ...(focusId && { expanded: new Map() }),
        ...(category && { category }),
        ...(work === 'make_payment' && { queueFilter: initialWork }),
      });
    },
    openWork({ id, moduleId, workflow, query }) {
      if (id === 'payroll_payment') return openModule(moduleId, { query: query || 'payroll' });
      if (id === 'make_payment' && workflow) setState({ queueFilter: workflow });
      if (moduleId === 'requests-approvals' || id === 'post_expense') {
        setState(({ view, paying }) => ({ view: id, paying: view === id ? paying : null }));
      }
      if (moduleId !== 'requests-approvals') openModule(moduleId, { query, expenseWorkflow: workflow });
    },
    choose: (category) =>
      setState({
        ...CLEARED_MESSAGE_STATE,
        view: 'request_payment',
        category,
        paying: null,
        selection: new Set(),
        isReviewOpen: false,
      }),
    refresh() {
      setState(CLEARED_MESSAGE_STATE);
      return viewModel.load();
    },
    showQa(includeQa) {
      setState({ ...CLEARED_MESSAGE_STATE, includeQa });
      return viewModel.load();
    },
  };
}
