import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { formatPayableTotal } from './clerkMessages';
import type { ClerkView } from './clerkView';
import { PeopleNotice } from './PeopleNotice';
import { findUnpayableEmployees } from './salaryBatch';

interface ClerkPreviewProps {
  readonly view: ClerkView;
  /** False if the form has changed since the preview. */
  readonly isReviewed: boolean;
}

/** The server's preview of the batch. If some employees can't be paid, a button records only the others. */
export function ClerkPreview({ view: { viewModel, state }, isReviewed }: ClerkPreviewProps) {
  const styles = useStyles(buildCardPageStyles);
  const { preview, busy } = state;
  if (!preview) return null;
  const { batchTotal, fundingSourceName, linked, blockReason } = preview.answer;
  const unpayable = findUnpayableEmployees(preview.answer);
  const reasons = [...new Set(unpayable.map(({ reason }) => reason))];
  const others = formatPayableTotal(preview.answer);
  return (
    <View style={styles.section}>
      {preview.words !== '' && isReviewed && blockReason === '' && reasons.length === 0 && (
        <Text role="status" style={styles.strong}>
          {preview.words}
        </Text>
      )}
      <Text style={styles.text}>
        {`Batch total ${formatMoneyWhole(batchTotal ?? 0)} · ${fundingSourceName}${linked ? ' · linked, balance will not fall again' : ''}`}
      </Text>
      {blockReason !== '' && <Text style={styles.message}>{blockReason}</Text>}
      {!isReviewed && (
        <Text style={styles.message}>Preview again before recording. The amounts or source changed.</Text>
      )}
      {isReviewed && reasons.length > 0 && (
        <>
          <Text style={styles.message}>Some employees can't be paid now.</Text>
          {reasons.map((each) => (
            <PeopleNotice
              key={each}
              words={each.replace(/\.$/, '')}
              people={unpayable.filter(({ reason }) => reason === each).map(({ name }) => name)}
            />
          ))}
          {others !== '' && (
            <View style={styles.row}>
              <ActionButton
                label={`Record only the others: ${others}`}
                busy={busy.has('review')}
                onPress={() => void viewModel.leaveOut()}
              />
            </View>
          )}
        </>
      )}
    </View>
  );
}
