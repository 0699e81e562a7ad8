/*
 * Lays out the payroll tab inside HrPaymentDesk, with rights.viewsSalaries deciding between two
 * sets of content. Users with that right get the summary, approval, costs and exports; the others
 * get the recording form and the statement. The chosen day lives in the shared HR state, and the
 * period and month passed to the panels are derived from it on each render. A month picked in a
 * panel goes back through choosePayrollMonth, so the panels follow the same choice.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { type PayrollMonthPeriod, payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import {
  HrPaymentDesk,
  MonthEndCostPreviewPanel,
  PayrollPaymentPanel,
  PayrollSummaryPanel,
  PostedSalaryTruckCostPanel,
  SalaryRecordingForm,
} from './hrPanels';
import { useHrShell, useHrState } from './hrShellContext';
import { PayrollApproval } from './PayrollApproval';
import { PayrollExports } from './PayrollExports';
import { createPayrollMonthViewModel } from './payrollMonthViewModel';

const RECORD_FROM_LIST =
  'Record a salary payment from the employee list above. Select the month and installment, tick the employees, choose one existing funding source, preview, then record.';
const ONLY_RECORDS = 'Record an approved salary payment. This does not approve payroll or change salary figures.';

/** The payroll of a month. HR staff prepare and approve it. Clerks only record what was paid. */
export function PayrollTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token, rights, store, onMessage, choosePayrollMonth } = useHrShell();
  const payrollMonth = useHrState((state) => state.payrollMonth);
  const salaryVisits = useHrState((state) => state.salaryVisits);
  const wanted = useHrState((state) => state.wantedSalaries);
  // An empty payrollMonth falls back to the current business day. The result can still be missing,
  // and then the tab asks for a day and leaves out the panels that need a period.
  const period = payrollMonthPeriod(payrollMonth || businessDay());
  // A period that starts on 2026-12-01 gives "2026-12". The way back is onMonth below, which
  // appends "-01" because the shared state holds a day, not a month.
  const month = period?.periodStart.slice(0, 7) ?? '';
  return (
    <HrPaymentDesk
      token={token}
      canPay={rights.recordsSalary}
      viewsSalaries={rights.viewsSalaries}
      onMessage={onMessage}
      salaryVisits={salaryVisits}
    >
      {!period && <Text style={styles.message}>Choose a day of the payroll month.</Text>}
      {rights.viewsSalaries && period && (
        <>
          <PayrollSummaryPanel
            token={token}
            onMessage={onMessage}
            month={month}
            wanted={wanted}
            onWantedOpened={() => store.setState({ wantedSalaries: null })}
            onMonth={(next) => choosePayrollMonth(`${next}-01`)}
            onSecondInstallment={(secondInstallmentOn) => store.setState({ secondInstallmentOn })}
            PaymentPanel={PayrollPaymentPanel}
          />
          <PostedSalaryTruckCostPanel token={token} month={month} />
          <Text style={styles.hint}>{RECORD_FROM_LIST}</Text>
          <PayrollApproval key={month} period={period} />
          <MonthEndCostPreviewPanel token={token} month={month} />
        </>
      )}
      {!rights.viewsSalaries && <Text style={styles.hint}>{ONLY_RECORDS}</Text>}
      {!rights.viewsSalaries && period && <SalaryRecording period={period} />}
      {!rights.viewsSalaries && (
        <ExpandableDetails label="Selcom statement">
          <AppScreen name="SelcomFundingSummary" props={{ token }} whileLoading={null} />
        </ExpandableDetails>
      )}
      {rights.viewsSalaries && <PayrollExports period={period} />}
    </HrPaymentDesk>
  );
}

/** The form in which a clerk records salaries, with the figures of the chosen month. */
function SalaryRecording({ period }: { readonly period: PayrollMonthPeriod }) {
  const { token, onMessage, showInlineMessage, chooseEmployee, choosePayrollMonth } = useHrShell();
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  // The day as it was chosen, which may be empty while period already stands for the current
  // month.
  const periodDay = useHrState((state) => state.payrollMonth);
  const employeeId = useHrState((state) => state.employeeId);
  // Keeps the start beside the view model to mark which month it belongs to. The starts are
  // compared as text, because the tab derives the period again on each render and an equal month
  // may come as a new object.
  const openMonth = () => ({
    start: period.periodStart,
    viewModel: createPayrollMonthViewModel(token, period, showInlineMessage),
  });
  // openMonth is passed without being called, so React runs it for the first render only and no
  // view model is created and dropped on later ones.
  const [month, setMonth] = useState(openMonth);
  // A new month needs new figures, but the form keeps its draft.
  if (month.start !== period.periodStart) setMonth(openMonth);
  // In the render that calls setMonth, this is still the old month's view model. React throws that
  // output away and renders again before it reaches the children, so the form never gets old
  // figures with a new period. The second pass finds equal starts, which ends the loop.
  const { viewModel } = month;
  const { summary } = useStore(viewModel.store);
  useAutoReload(viewModel);
  return (
    <SalaryRecordingForm
      token={token}
      onMessage={onMessage}
      period={period}
      secondInstallmentOn={secondInstallmentOn}
      periodDay={periodDay}
      onPeriodDay={choosePayrollMonth}
      summary={summary}
      readSummary={viewModel.readSummary}
      employeeId={employeeId}
      onEmployeeId={chooseEmployee}
    />
  );
}
