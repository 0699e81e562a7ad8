/*
 * Shows one warning card for each salary batch of the employees in batch whose result is still
 * unconfirmed, with a button that hands the submission to onSettle. After a render it also starts
 * waiting for the results of those that may still be answered. Both parts work from the same list
 * of open submissions, and neither does anything while isRecording is true.
 */
import { useEffect } from 'react';
import { Text, View } from 'react-native';

import { mayStillBeAnswered, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { fieldText } from '@/core/json/jsonRecord';
import { readSessionAccessToken } from '@/core/session/tokenBridge';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { shortBatchResultMessage } from './batchResultMessage';
import { getLastSentBatch, salaryRecordNames, waitForBatchResult } from './recordSalaries';
import type { SalaryBatch } from './salaryBatch';

interface UnclearSalariesProps {
  readonly batch: SalaryBatch;
  /** A batch is being recorded or looked up right now. */
  readonly isRecording: boolean;
  onSettle(open: UnconfirmedSubmission): Promise<void>;
}

/** Unconfirmed salary batches of these employees, including those from another tab or from before a restart. */
export function UnclearSalaries({ batch, isRecording, onSettle }: UnclearSalariesProps) {
  const styles = useStyles(buildCardPageStyles);
  const open = useUnconfirmedSubmissions(salaryRecordNames(batch));
  // Also looks up batches that were sent from another tab or before a restart.
  useEffect(() => {
    // The effect has no dependency list, so it runs after every render with the open batches and
    // isRecording of that render. Without a session token it starts no lookup.
    const token = readSessionAccessToken();
    if (!token || isRecording) return;
    for (const submission of open.filter((one) => mayStillBeAnswered(one))) {
      const reference = fieldText(getLastSentBatch(submission).batch_reference);
      // The message is built from the result and the reference stored with the submission, not
      // from the current form, which may hold another batch by now.
      void waitForBatchResult(token, submission, (end) => shortBatchResultMessage(end, reference));
    }
  });
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on every render.
  if (isRecording) return null;
  return open.map((submission) => (
    <View key={submission.key} role="alert" style={[styles.card, styles.taken, styles.row]}>
      <Text style={styles.text}>
        {`${submission.title}: we're not sure whether this was recorded. Check it before you record anything else for these employees.`}
      </Text>
      <ActionButton label="Check whether it was recorded" tone="plain" onPress={() => void onSettle(submission)} />
    </View>
  ));
}
