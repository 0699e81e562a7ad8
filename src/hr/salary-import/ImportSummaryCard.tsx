import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { FigureCards } from '@/ui/figures/FigureCards';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { SalaryImportSummary } from './salaryImport';

interface ImportSummaryCardProps {
  readonly summary: SalaryImportSummary;
  readonly open: { readonly filename: string; readonly uploadedAt: string };
}

export function ImportSummaryCard({ summary, open }: ImportSummaryCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { unresolved } = summary;
  return (
    <View role="group" aria-label="Verification" style={styles.section}>
      <View>
        <Text role="heading" style={styles.heading}>
          Verification
        </Text>
        <Text style={styles.hint}>
          Money totals include only rows that can be applied. Unresolved and excluded rows stay out of the salary
          update.
        </Text>
        <Text style={styles.text}>
          {joinFilled([open.filename, open.uploadedAt && `uploaded ${open.uploadedAt}`], ' · ')}
        </Text>
      </View>
      <FigureCards figures={summary.facts.map(([label, text]) => ({ label, text }))} />
      <Text role="status" style={unresolved === 0 ? styles.strong : styles.message}>
        {unresolved === 0
          ? 'Every remaining row can be applied.'
          : `${unresolved ?? 'Some'} row(s) still need a decision or must be excluded.`}
      </Text>
    </View>
  );
}
