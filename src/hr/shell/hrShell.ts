import type { StoreApi } from 'zustand/vanilla';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { type ActionMessage, createViewModel, type ViewModel, type ViewModelState } from '@/core/view-models/viewModel';
import type { HrNotice } from '@/navigation/workspace/moduleTab';
import { defaultSecondInstallmentDate, getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  canOpenHrTab,
  findInitialHrTab,
  findTabForNotification,
  type HrRights,
  type HrTab,
  isPayrollQuery,
} from './tabRights';
import { truckPickOption } from './truckPickOption';

/** A message without a tone counts as an error. */
export type MessageTone = 'ok' | 'err';

/** Shows the result of a press in the message line of the HR screen. An empty text clears the line. */
export type ShowHrMessage = (text: string, tone?: MessageTone) => void;

/** An employee as the server sends them. Each panel reads the fields it needs. */
export type HrEmployeeRow = JsonRecord;

export interface HrState {
  readonly tab: HrTab;
  readonly isAdvancedOpen: boolean;
  readonly message: string;
  readonly tone: MessageTone;
  /** The user has touched the page since the message appeared. */
  readonly isMessageRead: boolean;
  /** The selected employee, shared by all tabs. Empty if none is selected. */
  readonly employeeId: string;
  /** A day in the chosen payroll month, as YYYY-MM-DD. Possibly incomplete while the user is typing. */
  readonly payrollMonth: string;
  /** Due date of the second installment in the chosen month. */
  readonly secondInstallmentOn: string;
  /** The notification that the user opened last. */
  readonly notice: HrNotice | null;
  /**
   * Counts how often the user came here to pay salaries. `wantedSalaries` says whom to pay, until that payment is open.
   */
  readonly salaryVisits: number;
  readonly wantedSalaries: SalariesToPay | null;
}

export interface SalariesToPay {
  readonly installment: InstallmentChoice;
  readonly employeeIds: readonly string[];
}

interface HrList<Row> {
  readonly rows: Loaded<readonly Row[]>;
}

/** How the user opened the HR module. */
export interface HrEntry {
  readonly notice: HrNotice | null;
  readonly query: string;
  /** Different each time the module is opened. */
  readonly opening: string | undefined;
  /** False if the user opened the module from a menu. The tab then stays as it was. */
  readonly isNewVisit: boolean;
}

/** What all HR tabs share. Exists as long as the HR module is open. */
export interface HrShell {
  readonly token: string;
  readonly userId: string;
  readonly rights: HrRights;
  readonly store: StoreApi<ViewModelState<HrState>>;
  /** `HrLists.tsx` loads these lists when a tab needs them. */
  readonly employees: ViewModel<HrList<HrEmployeeRow>>;
  readonly trucks: ViewModel<HrList<TypeaheadOption>>;
  readonly suppliers: ViewModel<HrList<TypeaheadOption>>;
  openTab(tab: HrTab): void;
  openSalaryPayments(wanted?: SalariesToPay): void;
  /** Opens the tab that a notification or link asks for. */
  follow(entry: HrEntry): void;
  chooseEmployee(id: string): void;
  /** Also updates the due date of the second installment. */
  choosePayrollMonth(day: string): void;
  readonly onMessage: ShowHrMessage;
  /** Shows messages from the tabs' view models in the same line. */
  showInlineMessage(sentence: string, isError: boolean): void;
  /**
   * Runs `action` and shows the text it returns, or the error. Meanwhile, further presses with the same `subject` are
   * ignored. Returns whether it succeeded.
   */
  run(subject: string, action: () => Promise<ActionMessage | undefined>): Promise<boolean>;
}

interface HrOpening {
  readonly token: string;
  readonly userId: string;
  readonly rights: HrRights;
  readonly entry: HrEntry;
}

export const HR_REQUEST_FAILED = 'HR request failed';

const SUPPLIER_NAME = fieldList('supplier_name', 'name');

export function createHrShell({ token, userId, rights, entry }: HrOpening): HrShell {
  const month = getDefaultPayrollMonth();
  const onMessage: ShowHrMessage = (message, tone = 'err') => store.setState({ message, tone, isMessageRead: false });
  const showInlineMessage = (sentence: string, isError: boolean) => onMessage(sentence, isError ? 'err' : 'ok');
  let latest = entry;
  const { notice, query } = entry;
  const tab = findInitialHrTab(query, notice, rights);
  const viewModel = createViewModel<HrState>(
    {
      tab,
      isAdvancedOpen: false,
      message: '',
      tone: 'err',
      isMessageRead: false,
      employeeId: noticedEmployee(notice, rights),
      payrollMonth: month.start,
      secondInstallmentOn: month.secondInstallmentOn,
      notice,
      salaryVisits: tab === 'payroll' ? 1 : 0,
      wantedSalaries: null,
    },
    showInlineMessage,
  );
  const { store } = viewModel;

  function listAt<Row>(path: string, failure: string, read: (row: JsonRecord) => Row | null): ViewModel<HrList<Row>> {
    const first: HrList<Row> = { rows: LOADING };
    const list = createViewModel(first);
    autoLoadField<HrList<Row>, 'rows'>(list, 'rows', {
      dependsOn: [path],
      load: async () =>
        readRecords(await fetchAuthedResource(path, token)).flatMap((row) => {
          const one = read(row);
          return one === null ? [] : [one];
        }),
      failure,
    });
    return list;
  }

  const openTab = (tab: HrTab) => store.setState({ tab, message: '' });
  const openSalaryPayments = (wantedSalaries: SalariesToPay | null = null) => {
    store.setState(({ salaryVisits }) => ({ salaryVisits: salaryVisits + 1, wantedSalaries }));
    openTab('payroll');
  };

  return {
    token,
    userId,
    rights,
    store,
    employees: listAt('/hr/employees', "Couldn't load the employees.", (row) => row),
    trucks: listAt('/hr/allocation/trucks', "Couldn't load the trucks.", truckPickOption),
    suppliers: listAt('/hr/allocation/suppliers', "Couldn't load the suppliers.", (row) => {
      const id = fieldText(row.id);
      return id ? { id, label: firstFilledText(row, SUPPLIER_NAME) || 'Supplier' } : null;
    }),
    openTab,
    openSalaryPayments,
    follow(next) {
      const isOtherNotice = next.notice !== latest.notice;
      const isAskedAgain = next.query !== latest.query || next.opening !== latest.opening;
      latest = next;
      const noticed = isOtherNotice && findTabForNotification(next.notice, rights);
      if (noticed) {
        const employeeId = noticedEmployee(next.notice, rights);
        store.setState({ notice: next.notice, ...(employeeId && { employeeId }) });
        openTab(noticed);
      } else if (isAskedAgain && isPayrollQuery(next.query) && canOpenHrTab('payroll', rights)) openSalaryPayments();
      else if (isAskedAgain && next.isNewVisit) openTab(findInitialHrTab('', null, rights));
    },
    chooseEmployee: (employeeId) => store.setState({ employeeId }),
    choosePayrollMonth(payrollMonth) {
      const isOther =
        payrollMonthPeriod(payrollMonth)?.label !== payrollMonthPeriod(store.getState().payrollMonth)?.label;
      store.setState({
        payrollMonth,
        // A message about the previous month would seem to be about the new one.
        ...(isOther && { secondInstallmentOn: defaultSecondInstallmentDate(payrollMonth), message: '' }),
      });
    },
    onMessage,
    showInlineMessage,
    run: (subject, action) => {
      onMessage('');
      return viewModel.runAction(subject, action, HR_REQUEST_FAILED);
    },
  };
}

/** The employee that a notification is about. Empty for users outside HR, who can't select employees. */
function noticedEmployee(notice: HrNotice | null, rights: HrRights): string {
  const leadsToProfile = findTabForNotification(notice, rights) === 'profile';
  return leadsToProfile ? (notice?.employeeId ?? '') : '';
}
