import { payrollPlanQuery } from '@/records/payroll/planRow';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { buildSelectedEmployeeRows, buildUnpaidEmployeeRows } from './selectedEmployeeRows';
import { usePayFacts } from './usePayFacts';
import { findLoadedMonthPlan } from './workforceInternals';

/** Records salary payments for the employees chosen in the list. */
export function PayDrawer() {
  const { token, onMessage, panels, workforce } = useEmployeePanel();
  const { PayrollPaymentPanel } = panels;
  const paying = useWorkforceState((state) => state.paying);
  const payroll = useWorkforceState((state) => state.payroll);
  const plan = useWorkforceState(findLoadedMonthPlan);
  const people = useWorkforceState((state) => state.workspace.value?.rows);
  const payById = usePayFacts();
  if (!paying || !payroll) return null;
  const { month, period, secondInstallmentOn } = payroll;
  const close = () => workforce.store.setState({ paying: null });
  const known = {
    people: people ?? [],
    payById,
    methodOf: (id: string) => plan?.rows.get(id)?.preferredMethod ?? null,
  };
  return (
    <SheetWindow title="Pay salaries" maxWidth={760} onClose={close}>
      <PayrollPaymentPanel
        token={token}
        month={month}
        payrollMonth={period.label}
        installment={paying.installment}
        installmentDueOn={paying.installment === '15th' ? period.fifteenth : secondInstallmentOn}
        periodStart={period.periodStart}
        periodEnd={period.periodEnd}
        query={payrollPlanQuery(month, secondInstallmentOn)}
        rows={buildUnpaidEmployeeRows(paying, known)}
        chosen={buildSelectedEmployeeRows(paying, known)}
        onRecorded={async (result) => {
          // Nothing was paid, or a payment was reversed. The panel has already said so.
          if (!result) return workforce.load();
          await workforce.hearPaid(paying.ids);
          // Also if the window is still open, so that the result stays on the page after it closes.
          onMessage(`${result.message} Payroll card, totals and funding were refreshed from saved payments.`, 'ok');
        }}
        onMessage={onMessage}
        onCancel={close}
      />
    </SheetWindow>
  );
}
