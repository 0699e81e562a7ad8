import { Text, View } from 'react-native';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { formatExportRange } from '@/reports/exportRanges';
import { Spinner } from '@/ui/icons/Spinner';
import { isExportSelectionLoaded } from './exportState';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import { incompleteLoadWarnings } from './zipExport';

export function LoadStatus() {
  const styles = useStyles(buildExportStyles);
  const { state } = useFinancialExport();
  const { choice, isLoading, loaded, managed } = state;
  const { names } = choice;
  if (names.length === 0) {
    return <Text style={styles.text}>Add at least one registration above to export by name.</Text>;
  }
  const range = formatExportRange({ from: choice.from.trim(), to: choice.to.trim() });
  const count = managed.rows.length;
  const isDone = isExportSelectionLoaded(state);
  return (
    <View aria-live="polite" style={styles.step}>
      <Text style={styles.text}>
        {`${countWithNoun(names.length, 'registration')} selected · Date range: `}
        <Text style={styles.strong}>{range}</Text>
        {' · Loaded expense lines: '}
        <Text style={styles.strong}>{formatDeviceNumber(count)}</Text>
      </Text>
      {isLoading && (
        <View style={[styles.notice, styles.row]}>
          <Spinner aria-hidden />
          <View>
            <Text style={styles.label}>Loading expenses…</Text>
            <Text style={styles.text}>{managed.progressLabel}</Text>
          </View>
        </View>
      )}
      {isDone && count > 0 && (
        <View style={[styles.notice, styles.good]}>
          <Text style={styles.goodText}>✓ Complete loading</Text>
          <Text style={styles.text}>
            {`${formatDeviceNumber(count)} expense line${count === 1 ? '' : 's'} loaded for ${countWithNoun(names.length, 'registration')} (${range}). You can export ZIP now.`}
          </Text>
        </View>
      )}
      {isDone && count === 0 && managed.error === null && (
        <View style={[styles.notice, styles.doubt]}>
          <Text style={styles.doubtText}>Complete loading — no expenses found</Text>
          <Text style={styles.text}>
            {`No expense lines for the selected registrations in ${range}. Adjust dates or registrations, then tap Load data again.`}
          </Text>
        </View>
      )}
      {isDone && managed.error !== null && (
        <View role="alert" style={[styles.notice, styles.doubt]}>
          <Text style={styles.doubtText}>Some registrations had errors — loaded lines may be incomplete.</Text>
          <Text style={styles.text}>{managed.error}</Text>
        </View>
      )}
      {isDone &&
        loaded &&
        incompleteLoadWarnings(loaded).map((note) => (
          <Text key={note} style={styles.doubtText}>
            {note}
          </Text>
        ))}
      {!isDone && !isLoading && (
        <Text style={styles.text}>
          {range === 'all dates'
            ? 'Set dates and tap Load data.'
            : 'Tap Load data to load the costs for this selection.'}
        </Text>
      )}
    </View>
  );
}
