/*
 * Offers downloads as a row of buttons: the fixed templates first, then the exports of the month
 * if there is one. For each export, payrollFiles builds a path with its query. The path serves
 * both as the source that saveHrFile is given and as the key under which the download counts as
 * busy.
 */
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useHrShell, useHrState } from './hrShellContext';
import { saveHrFile } from './saveHrFile';

interface HrFile {
  readonly label: string;
  readonly path: string;
  /** Names the file in the message to the user. */
  readonly what: string;
}

const TEMPLATES: readonly HrFile[] = [
  { label: 'Blank salary Excel', path: '/hr/templates/salary', what: 'blank salary template' },
  { label: 'Blank employee Excel', path: '/hr/templates/employees', what: 'blank employee template' },
];
/**
 * Pairs the label on the button with the scope value that goes into the query.
 */
const SCOPES = [
  [INSTALLMENT_NAMES['15th'].name, 'fifteenth'],
  [INSTALLMENT_NAMES['Month end'].name, 'month_end'],
  ['Full month', 'month'],
] as const;

function payrollFiles({ periodStart, periodEnd }: PayrollMonthPeriod): readonly HrFile[] {
  // Three scopes times two formats give six files, ordered by scope and then by format. flatMap
  // keeps them in one flat list.
  return SCOPES.flatMap(([label, scope]) =>
    ['xlsx', 'pdf'].map((format) => {
      // For the last scope as PDF, the query ends in scope=month&format=pdf and the label is "Full
      // month PDF".
      const query = new URLSearchParams({ period_start: periodStart, period_end: periodEnd, scope, format });
      return {
        label: `${label} ${format.toUpperCase()}`,
        path: `/hr/payroll/export?${query}`,
        what: 'payroll export',
      };
    }),
  );
}

export function PayrollExports({ period }: { readonly period: PayrollMonthPeriod | null }) {
  const styles = useStyles(buildCardPageStyles);
  const { token, run } = useHrShell();
  // An export's path contains its period, so a button doesn't show as busy while the same export
  // of another month is running.
  const busy = useHrState((state) => state.busy);
  return (
    <ExpandableDetails label="Exports">
      <View style={styles.section}>
        <Text style={styles.hint}>Downloads do not change payroll.</Text>
        <View style={styles.row}>
          {[...TEMPLATES, ...(period ? payrollFiles(period) : [])].map(({ label, path, what }) => (
            <ExportButton
              key={label}
              label={label}
              busy={busy.has(path)}
              onPress={() => void run(path, () => saveHrFile(path, token, what))}
            />
          ))}
        </View>
      </View>
    </ExpandableDetails>
  );
}
