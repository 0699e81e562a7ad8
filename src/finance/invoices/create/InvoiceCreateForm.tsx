import { type PropsWithChildren, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';

import { hasPhysicalKeyboard } from '@/platform/keyboard';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { FormBox, SendButton } from '@/resource-list/forms/FormBox';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { focusFirstField } from '@/ui/keyboard/fieldRegistry';
import { revealOpenedView } from '@/ui/keyboard/reveal';

import { InvoiceCreateFields } from './InvoiceCreateFields';
import { closeInvoiceCreateForm, createInvoiceFromList } from './invoiceCreate';
import { invoiceCreateForms } from './invoiceCreateForms';

const HELP =
  'One invoice per route: use Create invoice. Same customer, many routes: open Batch invoice → filter by customer → post all.';

/** `children` are further buttons below the form. */
export function InvoiceCreateForm({ children }: PropsWithChildren) {
  const list = useOpenList();
  const { isSending } = useRecordForm(invoiceCreateForms, NEW_RECORD_ID);
  const form = useRef<ViewInstance>(null);
  const startNext = async () => {
    await revealOpenedView(form.current);
    // On a phone, the keyboard would cover the message about the saved invoice.
    if (hasPhysicalKeyboard()) await focusFirstField(form.current);
  };
  return (
    <View ref={form} collapsable={false}>
      <FormBox title="Create Invoice" help={HELP} leaveLabel="Hide" onLeave={() => closeInvoiceCreateForm(list)}>
        <InvoiceCreateFields />
        <SendButton
          label="Create Invoice"
          isSending={isSending}
          onPress={() => void createInvoiceFromList(list, startNext)}
        />
        {children}
      </FormBox>
    </View>
  );
}
