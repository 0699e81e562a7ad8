/*
 * Shows the buttons for posting a supplier's expenses, singly or as a batch, and the composer
 * beneath them. Whether the composer is open is read from the supplier's form in the open list,
 * and the buttons change that form rather than any local state. The view follows from it: the help
 * text while closed, the composer while open.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { isSending } from '@/resource-list/forms/sendForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import {
  startSupplierExpenseComposer,
  supplierExpenseForm,
  toggleSupplierExpenseComposer,
} from '../composer/supplierComposer';

/**
 * The dynamic import keeps the composer's code out of the initial load of this module.
 */
const SupplierExpenseComposer = lazyPart(
  async () => (await import('../composer/SupplierExpenseComposer')).SupplierExpenseComposer,
);

/** The ways to a supplier's bills, below its details. */
export function SupplierBills({ row: supplier }: RowViewProps) {
  const list = useOpenList();
  const { flags, rights, props } = useListState((open) => open.opening());
  const { isOpen } = useListState((open) => supplierExpenseForm(open, supplier).state);
  // Asked of the list, not of this supplier's form. Both expense buttons are blocked meanwhile, so
  // the form can't be switched while sending.
  const disabled = useListState(isSending);
  // Must stay below the hooks, which React needs to run in the same order on every render. Both
  // conditions are required: the exact suppliers list and the right to change data.
  if (!flags.isSuppliersListExact || !rights.canMutate) return null;
  // Optional: without this handler the Trips button is left out.
  const { onOpenModule } = props;
  return (
    <View style={styles.bills}>
      {!isOpen && (
        <FormHelp text="Ongeza gharama: chagua Route ID (kutoka Trips), aina ya gharama, kiasi (total = idadi × bei). / Add: route UUID, type, qty × price = total." />
      )}
      <View style={styles.buttons}>
        <ActionButton
          label={isOpen ? 'Hide new expense' : '+ Add expense'}
          tone="plain"
          disabled={disabled}
          onPress={() => toggleSupplierExpenseComposer(list, supplier)}
        />
        <ActionButton
          label="Batch post (multi-truck)"
          tone="plain"
          disabled={disabled}
          onPress={() => startSupplierExpenseComposer(list, supplier, 'batch')}
        />
        {onOpenModule && <ActionButton label="Fungua Trips" tone="quiet" onPress={() => onOpenModule('trips')} />}
      </View>
      {isOpen && <SupplierExpenseComposer supplier={supplier} readAgain={async () => list.reloadSoon()} />}
    </View>
  );
}

const styles = StyleSheet.create({
  bills: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.sm, paddingBottom: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
