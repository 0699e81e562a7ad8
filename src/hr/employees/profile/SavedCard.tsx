import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import type { SavedEmployee } from '../form/saveEmployee';

/** Confirms that an employee was saved, and offers the next steps. */
export function SavedCard({ saved }: { readonly saved: SavedEmployee }) {
  const styles = useStyles(buildCardPageStyles);
  const { profile } = useEmployeePanel();
  // After saving, the page is still scrolled down to the end of the form, so the card scrolls into view.
  const [isSeen, setSeen] = useState(false);
  const card = useScrollIntoView(!isSeen, () => setSeen(true));
  return (
    <View ref={card} role="group" aria-label="Saved employee" style={styles.card}>
      <Text role="heading" style={styles.strong}>
        {saved.note}
      </Text>
      <Text style={styles.hint}>{saved.name}</Text>
      <View style={styles.row}>
        <ActionButton tone="plain" label="View employee" onPress={() => profile.open({ id: saved.id })} />
        {saved.isNew && <ActionButton tone="plain" label="Add another employee" onPress={profile.startNew} />}
      </View>
    </View>
  );
}
