import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { SalaryImportState } from './salaryImportState';
import type { SalaryImportViewModel } from './salaryImportViewModel';

interface ReplacementCardProps {
  readonly viewModel: SalaryImportViewModel;
  readonly replacement: NonNullable<SalaryImportState['replacement']>;
  readonly isBusy: boolean;
}

/** Previews a workbook that replaces a payroll month. One user prepares it, and another one saves it. */
export function ReplacementCard({ viewModel, replacement, isBusy }: ReplacementCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { preview, isArmed } = replacement;
  return (
    <View role="group" aria-label="Replacement preview" style={styles.section}>
      <View>
        <Text role="heading" style={styles.heading}>
          Replacement preview
        </Text>
        <Text style={styles.hint}>
          {preview.isSaved
            ? 'These figures were read back after the save.'
            : 'This preview has not been saved yet. Apply writes the reviewed workbook and does not record payments.'}
        </Text>
      </View>
      <View>
        {preview.lines.map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ))}
        {preview.checks.map(({ text, isPassed }) => (
          <Text key={text} style={isPassed ? styles.text : styles.message}>
            {text}
          </Text>
        ))}
        <Text style={styles.text}>{preview.people}</Text>
      </View>
      {!preview.isSaved && (
        <View style={styles.row}>
          <ActionButton
            label={isArmed ? 'Confirm and save workbook' : 'Apply reviewed workbook'}
            busy={isBusy}
            onPress={() => void viewModel.applyReplacement()}
          />
        </View>
      )}
      <View>
        <ShownInParts
          items={preview.rows}
          renderItem={({ id, text }) => (
            <Text key={id} style={[styles.hint, WIDE]}>
              {text}
            </Text>
          )}
        />
      </View>
    </View>
  );
}

/** Lets each row fill one line on a wide screen. */
const WIDE = { maxWidth: '100%' } as const;
