import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';

/** Exports the month's summary for the whole company, whatever the list is filtered by. */
export function CompanyExport() {
  const styles = useStyles(buildCardPageStyles);
  const { workforce } = useEmployeePanel();
  const busy = useWorkforceState((state) => state.busy.get('company export'));
  const [month] = (payrollMonthPeriod(getDefaultPayrollMonth().start)?.label ?? '').split(' ');
  return (
    <ExpandableDetails label="Export">
      <View style={styles.section}>
        <Text style={styles.hint}>
          {`These two files are the company-wide ${month} summary. They are not the filtered employee list. Use Excel or PDF on the employee list for the current filters.`}
        </Text>
        <View style={styles.row}>
          {(['xlsx', 'pdf'] as const).map((format) => (
            <ExportButton
              key={format}
              label={`Company-wide ${format === 'pdf' ? 'PDF' : 'Excel'}`}
              busy={busy === format}
              onPress={() => void workforce.exportCompany(format)}
            />
          ))}
        </View>
      </View>
    </ExpandableDetails>
  );
}
