import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import type { RoleNames } from '@/core/roles/roles';
import {
  canApproveBalanceTransfer,
  canApproveStaffExpense,
  canApproveStaffPayment,
  hasSupplierExpenseEntry,
} from '@/navigation/roles/staffTaskRights';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';
import {
  EMPTY_TRANSFER_FORM,
  type MoneyRequests,
  type PaymentDraft,
  type PaymentRequest,
  type TransferForm,
  type TransferRequest,
} from './moneyRequests';
import {
  createStaffExpenseDraft,
  EMPTY_ROUTE_OPTIONS,
  type OpenRouteOptions,
  type StaffExpenseDraft,
  type StaffExpenseDraftErrors,
  validateStaffExpenseDraft,
} from './staffExpenseDraft';
import type { ExpenseStatusFilter, StaffExpenseLine } from './staffExpenseLine';

type Choices = Loaded<readonly PickerChoice[]>;

export type SaveStatus = 'idle' | 'unsaved' | 'saved' | 'error';

export interface StaffExpenseState {
  readonly filter: ExpenseStatusFilter;
  readonly lines: Loaded<readonly StaffExpenseLine[]>;
  /** Null until the server has said it. */
  readonly waiting: { readonly count: number; readonly total: number } | null;
  readonly requests: Loaded<MoneyRequests>;
  readonly suppliers: Choices;
  readonly vehicles: Choices;
  readonly expenseTypes: Choices;
  readonly openRoutes: Loaded<OpenRouteOptions>;
  readonly draft: StaffExpenseDraft;
  readonly draftErrors: StaffExpenseDraftErrors;
  readonly isReviewed: boolean;
  readonly saveStatus: SaveStatus;
  /** Id of the request that new lines are added to. Empty until the first line is saved. */
  readonly openRequest: string;
  readonly requester: string;
  readonly transfer: TransferForm;
  /** Payment forms by line id, so that an amount typed for one line is never used for another. */
  readonly payments: Readonly<Record<string, PaymentDraft>>;
  /** The result of the last action, and the place on the page where it is shown. */
  readonly message: ShownMessage & { readonly at: string };
}

export function createInitialStaffExpenseState(today: string): StaffExpenseState {
  return {
    filter: 'waiting_approval',
    lines: LOADING,
    waiting: null,
    requests: LOADING,
    suppliers: LOADING,
    vehicles: LOADING,
    expenseTypes: LOADING,
    openRoutes: ready(EMPTY_ROUTE_OPTIONS),
    draft: createStaffExpenseDraft(today),
    draftErrors: {},
    isReviewed: false,
    saveStatus: 'idle',
    openRequest: '',
    requester: '',
    transfer: EMPTY_TRANSFER_FORM,
    payments: {},
    message: { ...NOTHING_TOLD, at: '' },
  };
}

export type StaffExpensePermissions = ReturnType<typeof getStaffExpensePermissions>;

export function getStaffExpensePermissions(roles: RoleNames) {
  return {
    enters: hasSupplierExpenseEntry(roles),
    approvesExpenses: canApproveStaffExpense(roles),
    approvesPayments: canApproveStaffPayment(roles),
    approvesTransfers: canApproveBalanceTransfer(roles),
  };
}

export function getExpenseFormErrors({
  draft,
  openRoutes,
}: Pick<StaffExpenseState, 'draft' | 'openRoutes'>): StaffExpenseDraftErrors {
  return validateStaffExpenseDraft(draft, openRoutes.value?.message || openRoutes.message || '');
}

/** Results appear beside the pressed button. If its card has left the list, the result is shown above the list. */
export function messageAboveLists({ message, lines, requests }: StaffExpenseState): ShownMessage {
  const places = [
    ...(lines.value ?? []).map(({ id }) => id),
    ...(requests.value?.payments ?? []).map(paymentCardKey),
    ...(requests.value?.transfers ?? []).map(transferCardKey),
  ];
  return ['entry', 'transfer', ...places].includes(message.at) ? NOTHING_TOLD : message;
}

export const paymentCardKey = ({ id }: PaymentRequest) => `pay-${id}`;
export const transferCardKey = ({ id }: TransferRequest) => `xfer-${id}`;
