import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { invoiceCreateForms } from '../create/invoiceCreateForms';
import { openInvoiceCreateForm } from '../create/openInvoiceCreate';

const InvoiceCreateForm = lazyPart(async () => (await import('../create/InvoiceCreateForm')).InvoiceCreateForm);

/** Writes one invoice, or leads to where many are written at once. */
export function InvoiceCreateArea() {
  const list = useOpenList();
  const { isOpen } = useRecordForm(invoiceCreateForms, NEW_RECORD);
  const mayCreate = useListState((open) => open.opening().rights.canMutate);
  const openModule = useListState((open) => open.opening().props.onOpenModule);
  if (!mayCreate) return null;
  const batch = openModule && (
    <ActionButton
      label="Batch invoice"
      accessibilityLabel="Batch invoice — multiple routes (same customer)"
      tone="plain"
      onPress={() => openModule('routes-needing-invoice')}
    />
  );
  if (!isOpen) {
    return (
      <View style={styles.closed}>
        <ActionButton label="+ Create invoice" tone="plain" onPress={() => void openInvoiceCreateForm(list)} />
        {batch}
      </View>
    );
  }
  return (
    <View style={styles.open}>
      <InvoiceCreateForm>{batch}</InvoiceCreateForm>
    </View>
  );
}

const styles = StyleSheet.create({
  closed: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: PREMIUM_SPACE.sm,
    paddingHorizontal: PREMIUM_SPACE.md,
    paddingBottom: PREMIUM_SPACE.sm,
  },
  open: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
});
