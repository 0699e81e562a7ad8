import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { navigationRef } from '@/core/navigation/navigationRef';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildDocumentStyles } from './documentStyles';
import { useDocumentViewModels } from './documentViewModels';

/** If a shared photo shows several documents, this leads to the next one after each save. */
export function WaitingCards() {
  const styles = useStyles(buildDocumentStyles);
  const { form: viewModel } = useDocumentViewModels();
  const { form, waitingIn } = useStore(viewModel.store);
  if (form || !waitingIn) return null;
  return (
    <View style={[styles.row, styles.inset]}>
      <Text style={styles.text}>{`${waitingIn} shows more documents that aren't recorded yet.`}</Text>
      <ActionButton label="Next card" tone="plain" onPress={() => navigationRef.navigate('DocumentReview')} />
    </View>
  );
}
