import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { EXPORT_SCOPES, EXPORT_VIEWS, exportViewTitle } from './exportChoice';
import type { PayrollDesk } from './payrollDesk';
import type { PayrollPlan } from './payrollPlan';
import { currentPlan, exportOf } from './payrollState';

/** Downloads the saved payroll as PDF or Excel. Contains only employees that the list shows. */
export function PayrollExport({ desk, plan }: { readonly desk: PayrollDesk; readonly plan: PayrollPlan }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(desk.store);
  const { exportView, exportScope, busy } = state;
  const choice = exportOf(state, plan);
  const isOff = choice.refusal !== undefined || !currentPlan(state);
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
        label="Payroll to export"
        wraps
        choices={EXPORT_VIEWS}
        chosen={exportView}
        onChoose={(view) => desk.store.setState({ exportView: view })}
      />
      <FilterChips
        label="Employees to export"
        wraps
        choices={EXPORT_SCOPES}
        chosen={exportScope}
        onChoose={(scope) => desk.store.setState({ exportScope: scope })}
      />
      <Text style={styles.text}>{choice.refusal ?? choice.note}</Text>
      <View style={styles.row}>
        {(['pdf', 'xlsx'] as const).map((format) => (
          <ExportButton
            key={format}
            label={`${format === 'pdf' ? 'PDF' : 'Excel'} · ${exportViewTitle(exportView)}`}
            disabled={isOff}
            busy={busy.get('export') === format}
            onPress={() => void desk.exportSlips(format)}
          />
        ))}
      </View>
    </View>
  );
}
