import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { proposedSecondInstallment } from '@/records/payroll/controlMonth';
import { type PayrollMonthPeriod, payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { HrPaymentDesk, MonthEndCostPreviewPanel, PayrollSummaryPanel, SalaryRecordingForm } from './hrPanels';
import { useHrShell, useHrState } from './hrShellContext';
import { PayrollApproval } from './PayrollApproval';
import { PayrollExports } from './PayrollExports';
import { createPayrollMonthDesk } from './payrollMonthDesk';

const RECORD_FROM_LIST =
  'Record a salary payment from the employee list above. Select the month and installment, tick the employees, choose one existing funding source, preview, then record.';
const ONLY_RECORDS = 'Record an approved salary payment. This does not approve payroll or change salary figures.';

/** The payroll of a month: HR prepares and approves it, others record what was paid. */
export function PayrollTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token, rights, onMessage, choosePayrollMonth } = useHrShell();
  const payrollMonth = useHrState((state) => state.payrollMonth);
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  const salaryVisits = useHrState((state) => state.salaryVisits);
  const period = payrollMonthPeriod(payrollMonth || businessDay());
  const month = period?.periodStart.slice(0, 7) ?? '';
  return (
    <HrPaymentDesk token={token} canPay={rights.recordsSalary} onMessage={onMessage} salaryVisits={salaryVisits}>
      {!period && <Text style={styles.message}>Choose a day of the payroll month.</Text>}
      {rights.viewsSalaries && period && (
        <>
          <SecondInstallment key={`second ${month}`} month={month} />
          <PayrollSummaryPanel
            token={token}
            onMessage={onMessage}
            month={month}
            secondInstallmentOn={secondInstallmentOn}
            onMonth={(next) => choosePayrollMonth(`${next}-01`)}
          />
          <Text style={styles.hint}>{RECORD_FROM_LIST}</Text>
          <PayrollApproval key={month} period={period} />
          <MonthEndCostPreviewPanel token={token} month={month} />
        </>
      )}
      {!rights.viewsSalaries && <Text style={styles.hint}>{ONLY_RECORDS}</Text>}
      {!rights.viewsSalaries && period && <SalaryRecording key={month} period={period} />}
      <ExpandableDetails label="Selcom statement">
        <AppScreen name="SelcomFundingSummary" props={{ token }} whileLoading={null} />
      </ExpandableDetails>
      <PayrollExports period={period} />
    </HrPaymentDesk>
  );
}

/** Asks the server when the month's second installment is due; until then, and without an answer, it is proposed. */
function SecondInstallment({ month }: { readonly month: string }) {
  const { token, store } = useHrShell();
  useEffect(() => {
    let isWanted = true;
    const query = new URLSearchParams({
      month,
      second_installment_on: proposedSecondInstallment(`${month}-01`),
    });
    void fetchAuthedObjectQuiet(`/hr/payroll/plan?${query}`, token).then((plan) => {
      const secondInstallmentOn = fieldText(plan?.secondInstallmentOn);
      if (isWanted && secondInstallmentOn) store.setState({ secondInstallmentOn });
    });
    return () => {
      isWanted = false;
    };
  }, [token, store, month]);
  return null;
}

/** The clerk's form, with the figures of its month. */
function SalaryRecording({ period }: { readonly period: PayrollMonthPeriod }) {
  const { token, onMessage, tellInLine, chooseEmployee, choosePayrollMonth } = useHrShell();
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  const employeeId = useHrState((state) => state.employeeId);
  const [desk] = useState(() => createPayrollMonthDesk(token, period, tellInLine));
  const { summary } = useStore(desk.store);
  useDesk(desk);
  return (
    <SalaryRecordingForm
      token={token}
      onMessage={onMessage}
      period={period}
      secondInstallmentOn={secondInstallmentOn}
      onPeriod={choosePayrollMonth}
      summary={summary}
      readSummary={desk.readSummary}
      employeeId={employeeId}
      onEmployeeId={chooseEmployee}
    />
  );
}
