import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { exportViewTitle, PAYROLL_EXPORT_SCOPES, PAYROLL_EXPORT_VIEWS } from './exportChoice';
import type { PayrollPlan } from './payrollPlan';
import { buildPayrollExportSelection, getSelectedPayrollPlan } from './payrollState';
import type { PayrollViewModel } from './payrollViewModel';

/** Downloads the saved payroll as PDF or Excel. Contains only employees that the list shows. */
export function PayrollExport({
  viewModel,
  plan,
}: {
  readonly viewModel: PayrollViewModel;
  readonly plan: PayrollPlan;
}) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { exportView, exportScope, busy } = state;
  const choice = buildPayrollExportSelection(state, plan);
  const isOff = choice.refusal !== undefined || !getSelectedPayrollPlan(state);
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        Payroll export
      </Text>
      <Text style={styles.hint}>
        PDF and Excel copy the stored payroll. They do not calculate, approve, or record a payment. Calculated payroll
        stays labelled separately from recorded payments.
      </Text>
      <FilterChips
        withoutMargin
        label="Payroll to export"
        wraps
        choices={PAYROLL_EXPORT_VIEWS}
        chosen={exportView}
        onChoose={(view) => viewModel.store.setState({ exportView: view })}
      />
      <FilterChips
        withoutMargin
        label="Employees to export"
        wraps
        choices={PAYROLL_EXPORT_SCOPES}
        chosen={exportScope}
        onChoose={(scope) => viewModel.store.setState({ exportScope: scope })}
      />
      <Text style={styles.text}>{choice.refusal ?? choice.note}</Text>
      <View style={styles.row}>
        {(['pdf', 'xlsx'] as const).map((format) => (
          <ExportButton
            key={format}
            label={`${format === 'pdf' ? 'PDF' : 'Excel'} · ${exportViewTitle(exportView)}`}
            disabled={isOff}
            busy={busy.get('export') === format}
            onPress={() => void viewModel.exportSlips(format)}
          />
        ))}
      </View>
    </View>
  );
}
