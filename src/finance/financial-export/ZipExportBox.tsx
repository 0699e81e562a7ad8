import { Text, View } from 'react-native';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { type ExportViewModelState, isExportSelectionLoaded } from './exportState';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import { runZipExport } from './zipExport';

const NAMED = 3;

export function ZipExportBox() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, state, heads, moduleTitle } = useFinancialExport();
  const { choice, isLoading, isExporting, managed, loaded } = state;
  const { names } = choice;
  if (names.length === 0) return null;
  const count = managed.rows.length;
  const isReady = isExportSelectionLoaded(state) && count > 0;
  const more = names.length > NAMED ? ` … +${names.length - NAMED} more` : '';
  const label = isExporting
    ? 'Building ZIP…'
    : isLoading
      ? 'Wait for complete loading…'
      : `Export ZIP (${countWithNoun(isReady && loaded ? names.length - loaded.incomplete.length : names.length, 'registration')})`;
  return (
    <View style={styles.step}>
      <Text role="heading" style={styles.label}>
        Step 4 · Export ZIP
      </Text>
      <Text style={styles.text}>
        {`One Excel workbook per registration in your selection: ${names.slice(0, NAMED).join(', ')}${more}. Each file has a `}
        <Text style={styles.strong}>Summary</Text>
        {' sheet plus one sheet per financial category.'}
      </Text>
      <ActionButton
        label={label}
        busy={isExporting}
        disabled={!isReady}
        onPress={() => void runZipExport(viewModel, { ...heads, moduleTitle })}
      />
      {!isExporting && <Text style={styles.text}>{hint(state, isReady)}</Text>}
    </View>
  );
}

function hint({ choice, isLoading, managed }: ExportViewModelState, isReady: boolean): string {
  const count = managed.rows.length;
  if (isReady) return `Ready — ${formatDeviceNumber(count)} expense lines loaded. Tap Export ZIP above.`;
  if (isLoading) return 'Loading in progress — export unlocks when you see “Complete loading”.';
  return count > 0 || choice.from || choice.to
    ? 'Tap Load data and wait for “Complete loading”, then export.'
    : 'Set dates and tap Load data — wait for “Complete loading”, then export.';
}
