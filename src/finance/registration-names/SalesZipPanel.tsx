import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { salesZipSlice } from './salesZip';

const SalesZipForm = createLazyComponent(async () => (await import('./SalesZipForm')).SalesZipForm);

/** Exports the sales of several registration names, one Excel file for each. */
export function SalesZipPanel() {
  const list = useOpenList();
  const isOpen = useListState((open) => open.read(salesZipSlice).isOpen);
  return (
    <View style={styles.panel}>
      <ExpandableDetails
        label="Export sales ZIP (by registration)"
        isOpen={isOpen}
        onToggle={(opens) => list.write(salesZipSlice, { isOpen: opens })}
      >
        <SalesZipForm />
      </ExpandableDetails>
    </View>
  );
}

const styles = StyleSheet.create({ panel: { maxWidth: '100%', paddingHorizontal: PREMIUM_SPACE.md } });
