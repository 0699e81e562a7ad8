import type { StoreApi } from 'zustand/vanilla';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk, type DeskState, type Words } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { HrNotice } from '@/navigation/workspace/moduleTab';
import { controlMonth, proposedSecondInstallment } from '@/records/payroll/controlMonth';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { asksForPayroll, firstTab, type HrRights, type HrTab, mayOpenTab, noticedTab } from './tabRights';
import { truckPickOption } from './truckPickOption';

/** "ok" for what succeeded; without a tone it is a failure. */
export type MessageTone = 'ok' | 'err';

/** Tells in the one line of the HR pages what became of a press. An empty text clears it. */
export type HrMessage = (text: string, tone?: MessageTone) => void;

/** An employee as the server lists them: panels read what they need. */
export type HrEmployeeRow = JsonRecord;

export interface HrState {
  readonly tab: HrTab;
  readonly isAdvancedOpen: boolean;
  readonly message: string;
  readonly tone: MessageTone;
  /** The employee whom HR works on, in all tabs; empty for none. */
  readonly employeeId: string;
  /** A day in the payroll month that is worked on, as YYYY-MM-DD; it may be half typed. */
  readonly payrollMonth: string;
  /** When that month's second installment is due. */
  readonly secondInstallmentOn: string;
  /** The notice that the user followed last. */
  readonly notice: HrNotice | null;
  /** How often the user came to pay salaries, and which ones, until their payment is open. */
  readonly salaryVisits: number;
  readonly wantedSalaries: WantedSalaries | null;
}

export interface WantedSalaries {
  readonly installment: InstallmentChoice;
  readonly employeeIds: readonly string[];
}

interface HrList<Row> {
  readonly rows: Loaded<readonly Row[]>;
}

/** How somebody comes into the module. */
export interface HrEntry {
  readonly notice: HrNotice | null;
  readonly query: string;
  /** Another one each time that the module was asked for. */
  readonly opening: string | undefined;
  /** False for a menu: the user finds the tab that was left. */
  readonly isNewVisit: boolean;
}

/** What all HR tabs share. It lives as long as the module's tab is open. */
export interface HrShell {
  readonly token: string;
  /** The signed-in user. */
  readonly userId: string;
  readonly rights: HrRights;
  readonly store: StoreApi<DeskState<HrState>>;
  /** Read while a tab is open that needs them: see `HrLists.tsx`. */
  readonly employees: Desk<HrList<HrEmployeeRow>>;
  readonly trucks: Desk<HrList<TypeaheadOption>>;
  readonly suppliers: Desk<HrList<TypeaheadOption>>;
  openTab(tab: HrTab): void;
  openSalaryPayments(wanted?: WantedSalaries): void;
  /** Goes where the module was opened for. */
  follow(entry: HrEntry): void;
  chooseEmployee(id: string): void;
  /** The second installment moves along with the month. */
  choosePayrollMonth(day: string): void;
  readonly onMessage: HrMessage;
  /** For the desks of the tabs: their presses tell in the same line. */
  tellInLine(sentence: string, isError: boolean): void;
  /**
   * Works on a press that no desk of a tab does. Another one on the same subject does nothing meanwhile; the user
   * reads what `action` gives, or why it failed. True when it is done.
   */
  run(subject: string, action: () => Promise<Words | undefined>): Promise<boolean>;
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
  const month = controlMonth();
  const onMessage: HrMessage = (message, tone = 'err') => store.setState({ message, tone });
  const tellInLine = (sentence: string, isError: boolean) => onMessage(sentence, isError ? 'err' : 'ok');
  let latest = entry;
  const { notice, query } = entry;
  const tab = firstTab(query, notice, rights);
  const desk = createDesk<HrState>(
    {
      tab,
      isAdvancedOpen: false,
      message: '',
      tone: 'err',
      employeeId: noticedEmployee(notice, rights),
      payrollMonth: month.start,
      secondInstallmentOn: month.secondInstallmentOn,
      notice,
      salaryVisits: tab === 'payroll' ? 1 : 0,
      wantedSalaries: null,
    },
    tellInLine,
  );
  const { store } = desk;

  function listAt<Row>(path: string, failure: string, read: (row: JsonRecord) => Row | null): Desk<HrList<Row>> {
    const first: HrList<Row> = { rows: LOADING };
    const list = createDesk(first);
    readInto<HrList<Row>, 'rows'>(list, 'rows', {
      of: [path],
      ask: async () =>
        recordsIn(await fetchAuthedResource(path, token)).flatMap((row) => {
          const one = read(row);
          return one === null ? [] : [one];
        }),
      failure,
    });
    return list;
  }

  const openTab = (tab: HrTab) => store.setState({ tab, message: '' });
  const openSalaryPayments = (wantedSalaries: WantedSalaries | null = null) => {
    store.setState(({ salaryVisits }) => ({ salaryVisits: salaryVisits + 1, wantedSalaries }));
    openTab('payroll');
  };

  return {
    token,
    userId,
    rights,
    store,
    employees: listAt('/hr/employees', 'The employees could not be loaded.', (row) => row),
    trucks: listAt('/hr/allocation/trucks', 'The trucks could not be loaded.', truckPickOption),
    suppliers: listAt('/hr/allocation/suppliers', 'The suppliers could not be loaded.', (row) => {
      const id = fieldText(row.id);
      return id ? { id, label: firstFilledText(row, SUPPLIER_NAME) || 'Supplier' } : null;
    }),
    openTab,
    openSalaryPayments,
    follow(next) {
      const isOtherNotice = next.notice !== latest.notice;
      const isAskedAgain = next.query !== latest.query || next.opening !== latest.opening;
      latest = next;
      const noticed = isOtherNotice && noticedTab(next.notice, rights);
      if (noticed) {
        const employeeId = noticedEmployee(next.notice, rights);
        store.setState({ notice: next.notice, ...(employeeId && { employeeId }) });
        openTab(noticed);
      } else if (isAskedAgain && asksForPayroll(next.query) && mayOpenTab('payroll', rights)) openSalaryPayments();
      else if (isAskedAgain && next.isNewVisit) openTab(firstTab('', null, rights));
    },
    chooseEmployee: (employeeId) => store.setState({ employeeId }),
    choosePayrollMonth(payrollMonth) {
      const isOther =
        payrollMonthPeriod(payrollMonth)?.label !== payrollMonthPeriod(store.getState().payrollMonth)?.label;
      store.setState({
        payrollMonth,
        // What was said of one month would read as if it were of the next.
        ...(isOther && { secondInstallmentOn: proposedSecondInstallment(payrollMonth), message: '' }),
      });
    },
    onMessage,
    tellInLine,
    run: (subject, action) => {
      onMessage('');
      return desk.press(subject, action, HR_REQUEST_FAILED);
    },
  };
}

/** Only HR has a selected employee. */
function noticedEmployee(notice: HrNotice | null, rights: HrRights): string {
  const leadsToProfile = noticedTab(notice, rights) === 'profile';
  return leadsToProfile ? (notice?.employeeId ?? '') : '';
}
