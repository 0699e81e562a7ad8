import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormBox, SendButton } from '@/resource-list/forms/FormBox';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import {
  closeInvoiceCreateForm,
  createInvoiceFromList,
  invoiceCreateForms,
  openInvoiceCreateForm,
} from '../create/invoiceCreate';

const InvoiceCreateFields = lazyPart(async () => (await import('../create/InvoiceCreateFields')).InvoiceCreateFields);

const HELP =
  'One invoice per route: use Create invoice. Same customer, many routes: open Batch invoice → filter by customer → post all.';

/** Writes one invoice, or leads to where many are written at once. */
export function InvoiceCreateArea() {
  const list = useOpenList();
  const { isOpen, isSending } = useRecordForm(invoiceCreateForms, NEW_RECORD);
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
        <ActionButton label="+ Create invoice" tone="plain" onPress={() => openInvoiceCreateForm(list)} />
        {batch}
      </View>
    );
  }
  return (
    <View style={styles.open}>
      <FormBox title="Create Invoice" help={HELP} leaveLabel="Hide" onLeave={() => closeInvoiceCreateForm(list)}>
        <InvoiceCreateFields />
        <SendButton label="Create Invoice" isSending={isSending} onPress={() => void createInvoiceFromList(list)} />
        {batch}
      </FormBox>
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
