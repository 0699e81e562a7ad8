import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import { LoadStatus } from './LoadStatus';
import { DateRange, LoadButton, RegistrationChoice } from './RegistrationChoice';
import { ZipEmailSection } from './ZipEmailSection';
import { ZipExportBox } from './ZipExportBox';

const LedgerCategoryEditor = createLazyComponent(
  async () => (await import('./LedgerCategoryEditor')).LedgerCategoryEditor,
);

const STEPS = [
  ['Step 1 —', ' Add registration names. '],
  ['Step 2 —', ' Set From / To dates (or a quick range). '],
  ['Step 3 —', ' Tap Load data. '],
  ['Step 4 —', ' Export ZIP for your chosen registrations (one Excel file each).'],
] as const;

/** The export's steps and settings, above or beside the list of loaded costs. */
export function ExportPanel() {
  const styles = useStyles(buildExportStyles);
  const { moduleTitle, isFramed } = useFinancialExport();
  return (
    <View style={styles.panel}>
      <View>
        {!isFramed && (
          <Text role="heading" style={styles.title}>
            {moduleTitle}
          </Text>
        )}
        <ExpandableDetails label="ZIP Excel by registration">
          <View style={styles.step}>
            <Text style={styles.text}>
              {STEPS.map(([step, text]) => (
                <Text key={step}>
                  <Text style={styles.strong}>{step}</Text>
                  {text}
                </Text>
              ))}
            </Text>
            <Text style={styles.text}>
              Add registration names, set a date range, then tap Load data. Long ranges are fetched in one request — if
              a run times out, use a shorter range and load again.
            </Text>
            <Text style={styles.text}>After data loads, use the search bar in the list to filter rows by text.</Text>
          </View>
        </ExpandableDetails>
      </View>
      <RegistrationChoice />
      <DateRange />
      <View style={styles.step}>
        <LoadButton />
        <LoadStatus />
      </View>
      <ZipExportBox />
      <ZipEmailSection />
      <ExpandableDetails label="Financial categories">
        <LedgerCategoryEditor />
      </ExpandableDetails>
    </View>
  );
}
