import type { PropsWithChildren } from 'react';

import { useOpenList } from '@/resource-list/engine/useOpenList';
import { FormBox, SendButton } from '@/resource-list/forms/FormBox';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import { InvoiceCreateFields } from './InvoiceCreateFields';
import { closeInvoiceCreateForm, createInvoiceFromList } from './invoiceCreate';
import { invoiceCreateForms } from './invoiceCreateForms';

const HELP =
  'One invoice per route: use Create invoice. Same customer, many routes: open Batch invoice → filter by customer → post all.';

/** The form for one invoice, with further buttons below it. */
export function InvoiceCreateForm({ children }: PropsWithChildren) {
  const list = useOpenList();
  const { isSending } = useRecordForm(invoiceCreateForms, NEW_RECORD);
  return (
    <FormBox title="Create Invoice" help={HELP} leaveLabel="Hide" onLeave={() => closeInvoiceCreateForm(list)}>
      <InvoiceCreateFields />
      <SendButton label="Create Invoice" isSending={isSending} onPress={() => void createInvoiceFromList(list)} />
      {children}
    </FormBox>
  );
}
