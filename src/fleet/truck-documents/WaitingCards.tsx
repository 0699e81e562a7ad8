import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { navigationRef } from '@/core/navigation/navigationRef';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { useDocumentDesks } from './documentDesks';
import { buildDocumentStyles } from './documentStyles';

/** Leads back to the other cards of a shared photo, once the form of the one before is saved. */
export function WaitingCards() {
  const styles = useStyles(buildDocumentStyles);
  const { form: desk } = useDocumentDesks();
  const { form, waitingIn } = useStore(desk.store);
  if (form || !waitingIn) return null;
  return (
    <View style={[styles.row, styles.inset]}>
      <Text style={styles.text}>{`Other cards of ${waitingIn} are still to be recorded.`}</Text>
      <ActionButton label="Next card" tone="plain" onPress={() => navigationRef.navigate('DocumentReview')} />
    </View>
  );
}
