import { useEffect } from 'react';
import { Text, View } from 'react-native';

import { isAwaited, type OpenSubmission } from '@/core/http/openSubmission';
import { useOpenSubmissions } from '@/core/http/useOpenSubmissions';
import { fieldText } from '@/core/json/jsonRecord';
import { readSessionAccessToken } from '@/core/session/tokenBridge';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { settledWords } from './recordedWords';
import { lookOn, salaryRecords, sentBatch } from './recordSalaries';
import type { SalaryBatch } from './salaryBatch';

interface UnclearSalariesProps {
  readonly batch: SalaryBatch;
  /** One is being recorded, or looked for, just now. */
  readonly isRecording: boolean;
  onSettle(open: OpenSubmission): Promise<void>;
}

/** Batches of these people whose answer was lost, also in another tab or before a restart. */
export function UnclearSalaries({ batch, isRecording, onSettle }: UnclearSalariesProps) {
  const styles = useStyles(buildCardPageStyles);
  const open = useOpenSubmissions(salaryRecords(batch));
  // One from before a restart, or of another tab, is looked for as well.
  useEffect(() => {
    const token = readSessionAccessToken();
    if (!token || isRecording) return;
    for (const submission of open.filter((one) => isAwaited(one))) {
      const reference = fieldText(sentBatch(submission).batch_reference);
      void lookOn(token, submission, (end) => settledWords(end, reference));
    }
  });
  if (isRecording) return null;
  return open.map((submission) => (
    <View key={submission.key} role="alert" style={[styles.card, styles.taken, styles.row]}>
      <Text style={styles.text}>
        {`${submission.title}: no clear answer came. It may be recorded already, and nothing else is recorded for these employees before that is known.`}
      </Text>
      <ActionButton label="See whether it was recorded" tone="plain" onPress={() => void onSettle(submission)} />
    </View>
  ));
}
