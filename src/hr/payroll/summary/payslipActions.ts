/*
 * Opens one employee's payslip and downloads payslips for the employees picked for export. Both
 * take the plan and the second installment date from `worked()` when the action runs, so the
 * request matches the plan being worked on. They run through `runAction`, which gets a fallback
 * text for failures. An opened payslip goes into the store, while an export ends in a message.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { PlanInstallmentLabel } from '@/records/payroll/installmentNames';
import { type PayrollPlanRow, payrollPlanQuery } from '@/records/payroll/planRow';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';
import type { PayrollInternals } from './payrollInternals';
import { readPayslip } from './payrollPlan';
import { payrollDownloadMessage } from './payrollReplyMessages';
import { makeCurrentEmployee } from './payrollSelection';
import { buildPayrollExportSelection } from './payrollState';

export function createPayslipActions({ token, viewModel, worked }: PayrollInternals) {
  const { setState } = viewModel.store;
  const payslips = createLatestRequestGuard();
  return {
    /** Ignores a payslip that is still loading. */
    forgetSlip: payslips.close,
    async openSlip({ employeeId }: PayrollPlanRow, label: PlanInstallmentLabel): Promise<void> {
      // Taken before the request starts, so that `forgetSlip` can void it while the answer is on
      // its way.
      const pass = payslips.enter();
      await viewModel.runAction(
        `payslip ${employeeId} ${label}`,
        async () => {
          const { plan, secondOn } = worked();
          // `URLSearchParams` encodes the label, so "Second installment" is sent as
          // `Second+installment`.
          const query = `${payrollPlanQuery(plan.month, secondOn)}&${new URLSearchParams({ installment: label })}`;
          const reply = await fetchAuthedResource(`${apiPath`/hr/employees/${employeeId}/payslip`}?${query}`, token);
          const payslip = readPayslip(reply);
          // Without this check, a slip requested before the month changed would appear in the new
          // month. The employee becomes current only together with the slip.
          if (pass.current) setState((state) => ({ payslip, ...makeCurrentEmployee(state, employeeId) }));
          return undefined;
        },
        'The payslip could not be opened.',
      );
    },
    async exportSlips(format: 'pdf' | 'xlsx'): Promise<void> {
      await viewModel.runAction(
        'export',
        async () => {
          const { plan, state, secondOn } = worked();
          const choice = buildPayrollExportSelection(state, plan);
          // Thrown before any request is sent, so a refused choice downloads nothing.
          if (choice.refusal !== undefined) throw new Error(choice.refusal);
          const query = new URLSearchParams({
            format,
            view: state.exportView,
            employee_ids: choice.rows.map(({ employeeId }) => employeeId).join(','),
          });
          const path = `/hr/payroll/payslips/export?${payrollPlanQuery(plan.month, secondOn)}&${query}`;
          return `${choice.note} ${payrollDownloadMessage(await downloadHrFile(path, token), choice.rows)}`;
        },
        'The payroll export could not be downloaded.',
        format,
      );
    },
  };
}
