/*
 * Offers the buttons for posting new bills to a supplier and shows the composer below them while
 * it's open. Whether it's open is kept in the supplier's form state, which the composer functions
 * change, so this component holds no state of its own. It appears only in the exact suppliers list
 * and only for users who may change data.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import {
  getSupplierExpenseForm,
  startSupplierExpenseComposer,
  toggleSupplierExpenseComposer,
} from '../composer/supplierComposer';
import { isSuppliersListExact } from '../list/supplierSlice';

/**
 * The import sits inside a function, so the composer's code isn't requested just by loading this
 * module.
 */
const SupplierExpenseComposer = createLazyComponent(
  async () => (await import('../composer/SupplierExpenseComposer')).SupplierExpenseComposer,
);

const HELP =
  'Ongeza gharama: chagua route, aina ya gharama, kiasi (total = idadi × bei). / Add: route, type, qty × price = total.';

interface BillPostingProps {
  readonly supplier: Row;
  /** Reloads what a posted bill has changed. */
  readonly reload: ReloadHandler;
}

export function BillPosting({ supplier, reload }: BillPostingProps) {
  const list = useOpenList();
  const { flags, rights, props } = useListState((open) => open.getSetup());
  const { isOpen } = useListState((open) => getSupplierExpenseForm(open, supplier).state);
  // Locks both composer buttons during a sending, so that the form can't be hidden or restarted
  // under it. The Trips button stays usable.
  const disabled = useListState(isSending);
  // Must stay below the hooks, because React needs the same hooks in the same order at each
  // render.
  if (!isSuppliersListExact(flags) || !rights.canMutate) return null;
  // Optional: without this callback the Trips button is left out.
  const { onOpenModule } = props;
  return (
    <>
      <FoldedHelp text={HELP}>
        <View style={styles.buttons}>
          <SmallButton
            label={isOpen ? 'Hide new expense' : '+ Add expense'}
            disabled={disabled}
            onPress={() => toggleSupplierExpenseComposer(list, supplier)}
          />
          <SmallButton
            label="Batch post (multi-truck)"
            disabled={disabled}
            onPress={() => startSupplierExpenseComposer(list, supplier, 'batch')}
          />
          {onOpenModule && <SmallButton label="Fungua Trips" onPress={() => onOpenModule('trips')} />}
        </View>
      </FoldedHelp>
      {isOpen && <SupplierExpenseComposer supplier={supplier} reload={reload} />}
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
