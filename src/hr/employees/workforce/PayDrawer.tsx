import { payrollPlanQuery } from '@/records/payroll/planRow';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';

import { useEmployeePanel, useWorkforce } from '../EmployeePanelContext';
import { chosenPayRows, payDrawerRows } from './payDrawerRows';
import { usePayFacts } from './usePayFacts';
import { planOfMonth } from './workforceInternals';

/** Records salary payments for the employees chosen in the list. */
export function PayDrawer() {
  const { token, onMessage, panels, workforce } = useEmployeePanel();
  const { PayrollPaymentPanel } = panels;
  const paying = useWorkforce((state) => state.paying);
  const payroll = useWorkforce((state) => state.payroll);
  const plan = useWorkforce(planOfMonth);
  const people = useWorkforce((state) => state.workspace.value?.rows);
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
        rows={payDrawerRows(paying, known)}
        chosen={chosenPayRows(paying, known)}
        onRecorded={async () => {
          await workforce.hearPaid();
          onMessage('Payroll card, totals and funding were refreshed from saved payments.', 'ok');
        }}
        onMessage={onMessage}
        onCancel={close}
      />
    </SheetWindow>
  );
}
