import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText } from '@/core/json/jsonRecord';
import { INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { payrollPlanQuery } from '@/records/payroll/planRow';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

import type { WorkforceInternals } from './workforceInternals';

/** Actions for the selected month, except payments. */
export function createWorkforceMonthActions({ token, viewModel }: WorkforceInternals) {
  const { getState, setState } = viewModel.store;
  return {
    confirmIdentity: () =>
      viewModel.runAction(
        'identity',
        async () => {
          const { heldId, payroll: of } = getState();
          if (!heldId || !of) return undefined;
          const body = { month: of.month, employee_id: heldId, confirm: true };
          await mutateAuthedResource('POST', '/hr/payroll/plan/exclusions/reinstate', token, body);
          setState((now) => (now.heldId === heldId ? { heldId: '' } : {}));
          return 'Identity confirmed for the selected month. No payment was recorded.';
        },
        'Identity was not changed. No payment was recorded.',
      ),
    openReceipt: (employeeId: string, installment: InstallmentChoice) =>
      viewModel.runAction(
        `receipt ${employeeId} ${installment}`,
        async () => {
          const { payroll: of } = getState();
          if (!of) return undefined;
          const query = new URLSearchParams({
            format: 'pdf',
            view: INSTALLMENT_NAMES[installment].exportView,
            employee_ids: employeeId,
          });
          const plan = payrollPlanQuery(of.month, of.secondInstallmentOn);
          const { filename } = await downloadHrFile(`/hr/payroll/payslips/export?${plan}&${query}`, token);
          return `Opened recorded ${installment} copy ${fieldText(filename)}. No new payment was created.`;
        },
        'The receipt could not be opened. No payment was created.',
      ),
    exportCompany: (format: 'xlsx' | 'pdf') =>
      viewModel.runAction(
        'company export',
        async () => {
          const { filename } = await downloadHrFile(`/hr/october-control/export?format=${format}`, token);
          return `Downloaded company-wide ${fieldText(filename)}.`;
        },
        `The ${format === 'pdf' ? 'PDF' : 'Excel'} summary could not be downloaded.`,
        format,
      ),
  };
}
