import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { formatMoneyWhole, groupThousands } from '@/core/money/moneyText';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { fetchSalaryProfile, recordSalaryEvent } from './salaryCalls';
import { explicitSalaryPayload, parseEnteredSalaryAmount, type SalaryDraft } from './salaryDraft';
import { isPaySchedule, type SalaryProfile, type SplitMode } from './salaryProfile';
import { previewSalarySchedule, type SchedulePreview } from './schedulePreview';

/** The fields of the salary card, as text. */
export interface SalaryFields extends SalaryDraft {
  readonly splitMode: SplitMode | '';
  readonly fifteenth: string;
  readonly nssf: string;
  readonly loanDeduction: string;
}

interface SalaryState {
  readonly profile: Loaded<SalaryProfile>;
  /** Only the fields that the user has changed. */
  readonly typed: Partial<SalaryFields>;
  /** The monthly deduction for a new loan, until the schedule is saved. */
  readonly proposed: Partial<SalaryFields>;
}

export interface SalaryViewModel extends ViewModel<SalaryState> {
  type(fields: Partial<SalaryFields>): void;
  proposeLoanDeduction(amount: number): void;
  save(): Promise<boolean>;
  /** Ends the later salary events, so that the last recorded salary applies today. */
  makeCurrent(): Promise<boolean>;
}

interface SalaryViewModelFor {
  readonly employeeId: string;
  /** Fields already typed in the employee form but not saved. */
  readonly typed?: Partial<SalaryFields>;
  /** Receives the server's preview of the saved schedule. */
  onPreview?(preview: JsonRecord): void;
}

const CHOOSE_SCHEDULE = 'Choose Monthly or Split before saving.';
const SCHEDULE_UNSAVED = 'The salary schedule could not be saved. The amounts you entered are still here.';
const NOT_READY =
  'Choose an equal split or enter the 15th amount. A split schedule without installment amounts is not ready.';

/** The saved values, overwritten by what the user has typed. */
export function buildSalaryFields({ profile, typed, proposed }: SalaryState): SalaryFields {
  const saved = profile.value;
  const text = (amount: number | null | undefined) => (amount ? groupThousands(String(amount)) : '');
  return {
    amount: '',
    date: '',
    schedule: saved?.schedule ?? '',
    splitMode: saved?.splitMode ?? '',
    fifteenth: text(saved?.fifteenth),
    nssf: text(saved?.nssf),
    loanDeduction: text(saved?.loanDeduction),
    ...proposed,
    ...typed,
  };
}

export function isSalaryChanged(state: SalaryState): boolean {
  return Object.keys(changedFields(buildSalaryFields({ ...state, typed: {} }), buildSalaryFields(state))).length > 0;
}

/** The month's installments for the values in the card. */
export function buildSchedulePreview(fields: SalaryFields, saved: number | null): SchedulePreview {
  const typed = fields.amount.trim() ? parseEnteredSalaryAmount(fields.amount) : saved;
  return previewSalarySchedule({
    gross: typeof typed === 'number' ? typed : null,
    nssf: parseAmountInput(fields.nssf),
    loanDeduction: parseAmountInput(fields.loanDeduction),
    schedule: fields.schedule,
    splitMode: fields.splitMode,
    fifteenth: fields.fifteenth.trim() ? parseAmountInput(fields.fifteenth) : null,
  });
}

export function createSalaryViewModel(
  token: string,
  { employeeId, typed = {}, onPreview }: SalaryViewModelFor,
  showInlineMessage: ShowInlineMessage,
): SalaryViewModel {
  const viewModel = createViewModel<SalaryState>({ profile: LOADING, typed, proposed: {} }, showInlineMessage);
  const { getState, setState } = viewModel.store;
  const readProfile = autoLoadField(viewModel, 'profile', {
    dependsOn: ['/hr/employees'],
    load: () => withReadableError(fetchSalaryProfile(token, employeeId), 'This profile tab is not available.'),
  });

  /** Clears saved fields, except those that the user has changed again since. */
  function forget(saved: Partial<SalaryFields>): void {
    setState(({ typed: now }) => ({
      typed: Object.fromEntries(
        Object.entries(now).filter(([name, value]) => !(name in saved) || value !== Object(saved)[name]),
      ),
    }));
  }

  async function saveEvent(fields: SalaryFields): Promise<string> {
    const body = explicitSalaryPayload(fields);
    if ('error' in body) throw new Error(body.error);
    const { current, isCurrent } = await recordSalaryEvent(token, employeeId, body);
    // If saving the schedule fails now, a retry must not record the salary again.
    forget({ amount: fields.amount });
    const saved = `Saved ${formatMoneyWhole(body.salary_amount)} from ${body.effective_on}.`;
    const now = current === null ? 'unchanged' : formatMoneyWhole(current);
    return isCurrent === false
      ? `${saved} Current salary is still ${now} because a later salary event applies. History was kept. No salary payment was created.`
      : `${saved} Current salary is ${now}. Earlier salary history was kept. No salary payment was created.`;
  }

  async function saveSchedule(fields: SalaryFields): Promise<void> {
    const { schedule, splitMode, date } = fields;
    const isCustom = schedule === 'split' && splitMode === 'custom';
    const answer = await mutateAuthedResource('POST', apiPath`/hr/employees/${employeeId}/salary-schedule`, token, {
      payment_schedule: schedule,
      split_mode: schedule === 'split' ? splitMode : null,
      fifteenth_amount: isCustom ? parseAmountInput(fields.fifteenth) : null,
      nssf: parseAmountInput(fields.nssf),
      loan_deduction: parseAmountInput(fields.loanDeduction),
      ...(date && { effective_on: date }),
    });
    const preview = isJsonRecord(answer) && nestedRecord(answer, 'preview');
    if (preview) onPreview?.(preview);
  }

  return {
    ...viewModel,
    type: (fields) => setState((state) => ({ typed: { ...state.typed, ...fields } })),
    proposeLoanDeduction(amount) {
      const { loanDeduction: _, ...typed } = getState().typed;
      setState({ typed, proposed: { loanDeduction: groupThousands(String(amount)) } });
    },
    save: () =>
      viewModel.runAction(
        'salary',
        async () => {
          requireSavable(getState());
          // The server replaces the whole schedule, so unchanged fields are sent as the server has them now.
          const now = await readProfile();
          if (now.status !== 'ready') throw new Error(now.message);
          const fields = buildSalaryFields(getState());
          requireSavable(getState());
          const isReady = isScheduleReady(fields);
          const saved = hasSalaryEvent(fields) ? await saveEvent(fields) : '';
          if (!isReady) {
            forget({ date: fields.date });
            return saved;
          }
          await saveSchedule(fields).catch((error: unknown) => {
            const why = parseApiError(error, SCHEDULE_UNSAVED);
            throw saved ? new Error(`${saved} The payment schedule was not saved: ${why}`) : error;
          });
          keepSaved(fields);
          forget(fields);
          setState({ proposed: {} });
          return saved
            ? `${saved} Schedule saved. No salary payment or loan recovery was recorded.`
            : 'Salary schedule saved. No salary payment, loan disbursement, or recovery was recorded.';
        },
        SCHEDULE_UNSAVED,
        'save',
      ),
    makeCurrent: () =>
      viewModel.runAction(
        'salary',
        async () => {
          const { schedule } = buildSalaryFields(getState());
          const last = getState().profile.value?.lastRecorded;
          if (!last) return undefined;
          if (!isPaySchedule(schedule)) throw new Error(CHOOSE_SCHEDULE);
          const event = { salary_amount: last.amount, effective_on: last.effectiveOn, payment_schedule: schedule };
          const { current, isCurrent } = await recordSalaryEvent(token, employeeId, event, { supersedesLater: true });
          const now = current === null ? 'unchanged' : formatMoneyWhole(current);
          if (isCurrent)
            return `Current salary is now ${now}. Earlier history was kept. No salary payment was created.`;
          throw new Error(
            `Current salary is still ${now} because a later salary event applies. History was not rewritten. No payment was created.`,
          );
        },
        'The current salary could not be updated.',
        'make current',
      ),
  };

  /** Shows the saved values until the record is reloaded. */
  function keepSaved({ schedule, splitMode, ...fields }: SalaryFields): void {
    const { profile } = getState();
    if (!profile.value) return;
    const amount = (text: string) => parseAmountInput(text) || null;
    setState({
      profile: ready({
        ...profile.value,
        schedule,
        splitMode: schedule === 'split' ? splitMode : '',
        fifteenth: amount(fields.fifteenth),
        nssf: amount(fields.nssf),
        loanDeduction: amount(fields.loanDeduction),
      }),
    });
  }
}

function hasSalaryEvent({ amount }: SalaryFields): boolean {
  return amount.trim() !== '';
}

function requireSavable(state: SalaryState): void {
  const fields = buildSalaryFields(state);
  const event = hasSalaryEvent(fields) ? explicitSalaryPayload(fields) : null;
  if (event && 'error' in event) throw new Error(event.error);
  if (!isPaySchedule(fields.schedule)) throw new Error(CHOOSE_SCHEDULE);
  if ([fields.nssf, fields.loanDeduction, fields.fifteenth].some((text) => !(parseAmountInput(text) >= 0))) {
    throw new Error(UNREADABLE_AMOUNT);
  }
  if (!event && !isScheduleReady(fields)) throw new Error(NOT_READY);
  const { gross, fault } = buildSchedulePreview(fields, state.profile.value?.amount ?? null);
  // The installments would not match the month's net salary.
  if (isScheduleReady(fields) && gross !== null && fault) throw new Error(fault);
}

/** A custom split also needs the amount for the 15th. */
function isScheduleReady({ schedule, splitMode, fifteenth }: SalaryFields): boolean {
  return schedule === 'monthly' || splitMode === 'equal' || (splitMode === 'custom' && fifteenth.trim() !== '');
}
