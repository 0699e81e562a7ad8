/*
 * Builds the view model behind the payroll workforce list by laying the actions below over the
 * shared view model and the month actions, which work on the same internals. One store holds the
 * whole state: actions here read it with getState and write partial updates with setState.
 * Choosing a month also starts a plan read, and filter and focusOn write their state first and
 * then call readArchivedIfAsked. The hear methods take in results from elsewhere, such as a
 * finished payment or a previewed schedule.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { type PayFact, type PayFacts, readRosterPayFact } from '@/records/payroll/payFacts';
import { DEFAULT_WORKFORCE_FILTERS, type WorkforceFilters } from './workforceFilter';
import { createWorkforceInternals, type PayrollMonth, type WorkforceState } from './workforceInternals';
import { createWorkforceMonthActions } from './workforceMonthActions';

export interface WorkforceViewModel extends ViewModel<WorkforceState> {
  chooseMonth(payroll: PayrollMonth | null): void;
  filter(filters: WorkforceFilters): void;
  clearFilters(): void;
  toggle(employeeId: string): void;
  /**
   * Reloads after a payment and unticks the paid employees. Otherwise, the next payment would include their next
   * installment.
   */
  hearPaid(employeeIds: readonly string[]): Promise<void>;
  hearSummary(summary: { readonly roster: PayFacts }): void;
  hearPreview(employeeId: string, preview: JsonRecord): void;
  focusOn(title: string, ids: readonly string[] | null): void;
  /** Puts an employee back on the month's payroll after an identity check. Pays nothing. */
  confirmIdentity(): Promise<boolean>;
  openReceipt(employeeId: string, installment: InstallmentChoice): Promise<boolean>;
  exportCompany(format: 'xlsx' | 'pdf'): Promise<boolean>;
}

export function createWorkforceViewModel(
  token: string,
  payroll: PayrollMonth | null,
  showInlineMessage: ShowInlineMessage,
): WorkforceViewModel {
  const internals = createWorkforceInternals(token, payroll, showInlineMessage);
  const { viewModel, readPlan, readArchivedIfAsked } = internals;
  const { getState, setState } = viewModel.store;
  return {
    ...viewModel,
    ...createWorkforceMonthActions(internals),
    chooseMonth(next) {
      const { payroll: before } = getState();
      // Compares the values, not the objects, so an equal payroll passed again neither resets an
      // open payment nor starts another read. Going from null to null also stops here, because
      // both sides are undefined.
      if (next?.month === before?.month && next?.secondInstallmentOn === before?.secondInstallmentOn) return;
      // The new month is stored before readPlan starts. The same update clears paying and heldId,
      // so they don't carry over into another month.
      setState({ payroll: next, paying: null, heldId: '' });
      if (next) void readPlan();
    },
    filter(filters) {
      setState({ filters });
      readArchivedIfAsked();
    },
    clearFilters: () => setState({ filters: DEFAULT_WORKFORCE_FILTERS, focus: null }),
    toggle(employeeId) {
      const selected = new Set(getState().selected);
      // Set.delete returns false if the id wasn't there, so one call both tests and unticks. It
      // works on a copy, which gives the store a new Set to compare.
      if (!selected.delete(employeeId)) selected.add(employeeId);
      setState({ selected });
    },
    hearPaid(employeeIds) {
      // Reads the selection at the moment of the update. With a, b and c ticked and b paid, a and
      // c stay ticked.
      setState(({ selected }) => ({ selected: new Set([...selected].filter((id) => !employeeIds.includes(id))) }));
      return viewModel.load();
    },
    hearSummary: ({ roster }) => setState({ roster }),
    hearPreview(employeeId, preview) {
      const { roster } = getState();
      // Copies the map, so readers of the old roster see no change and other employees keep their
      // facts.
      setState({ roster: new Map(roster).set(employeeId, previewedFact(employeeId, preview, roster.get(employeeId))) });
    },
    focusOn(title, ids) {
      // Null ids remove the focus. An empty array still sets one, with an empty set of ids.
      setState({ focus: ids && { title, ids: new Set(ids) } });
      readArchivedIfAsked();
    },
  };
}

/** Shows a newly saved schedule for an employee who isn't in the month's payroll yet. */
function previewedFact(employeeId: string, preview: JsonRecord, known: PayFact | undefined): PayFact {
  const { schedule, fifteenth, monthEnd, gross, monthlyNet: net, nssf } = preview;
  // A preview says nothing about linked, so the known value is kept, or true for an employee
  // without a fact.
  const fact = readRosterPayFact({ employeeId, fifteenth, monthEnd, gross, net, nssf, linked: known?.linked ?? true });
  // The order of the spreads matters. A known fact keeps its other fields, the five amounts come
  // from the preview, and a monthly schedule sets fifteenth to 0 last, even if the preview had
  // 200,000 there.
  return { ...(known ?? fact), ...amountsOf(fact), ...(schedule === 'monthly' && { fifteenth: 0 }) };
}

function amountsOf({ fifteenth, monthEnd, gross, net, nssf }: PayFact): Partial<PayFact> {
  return { fifteenth, monthEnd, gross, net, nssf };
}
