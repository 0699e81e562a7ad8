import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { supplierPickOptions } from '@/finance/treasury/movements/pickOptions';
import { loadReferences, referenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { truckOptions } from './truckOptions';

const PlansPanel = lazyPart(
  async () => (await import('../plans/MonthlyExpenseInstallmentPlansPanel')).MonthlyExpenseInstallmentPlansPanel,
);

/** What trucks cost each month by itself, above the costs that it has made. */
export function InstallmentPlans() {
  const list = useOpenList();
  const [isOpen, setOpen] = useState(false);
  const token = useListState((open) => open.opening().session.token);
  const canMutate = useListState((open) => open.opening().rights.canMutate);
  const trucks = useListState((open) => referenceList(open, 'trucks').rows);
  const suppliers = useListState((open) => referenceList(open, 'suppliers').rows);
  const toggle = () => {
    if (!isOpen) void loadReferences(list, ['suppliers']);
    setOpen(!isOpen);
  };
  return (
    <View style={styles.plans}>
      <ActionButton
        label={isOpen ? 'Ficha malipo ya kila mwezi' : 'Ona malipo ya kila mwezi'}
        accessibilityLabel={isOpen ? 'Hide installment plans' : 'View installment plans'}
        tone="plain"
        onPress={toggle}
        style={styles.button}
      />
      {isOpen && (
        <PlansPanel
          token={token}
          canMutate={canMutate}
          visible
          onPosted={() => void list.reload()}
          truckOptions={truckOptions(trucks)}
          supplierOptions={supplierPickOptions(suppliers)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  plans: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
  button: { alignSelf: 'flex-start' },
});
