import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { BottomBar } from '@/resource-list/frame/BottomBar';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { lazyAction } from '@/ui/lazy/lazyAction';

import { readInvoiceId } from './invoiceId';
import { invoiceSelectionSlice, selectedUnpaidInvoices, selectInvoices } from './invoiceSelection';

const openInvoiceBatchPayment = lazyAction(
  async () => (await import('../payments/openBatchPayment')).openInvoiceBatchPayment,
);

const hasId = (invoice: Row) => readInvoiceId(invoice) !== '';
const isPayable = (invoice: Row) => hasId(invoice) && isUnpaidInvoiceRow(invoice);
const mayPay = (list: OpenList) => list.getSetup().rights.canMutate;
const countToPay = (list: OpenList) => selectedUnpaidInvoices(list).length;

/** Buttons to select many invoices, to pay them together or to export them with VAT. */
export function InvoiceSelectionTools() {
  const list = useOpenList();
  const canPay = useListState(mayPay);
  const hasRows = useListState((open) => open.rows('visible').some(hasId));
  const hasUnpaid = useListState((open) => open.rows('visible').some(isPayable));
  const isEmpty = useListState((open) => open.read(invoiceSelectionSlice).invoiceSelection.size === 0);
  const count = useListState(countToPay);
  const isBusy = useListState(isSending);
  return (
    <>
      <SmallButton
        label="Select all (list)"
        disabled={!hasRows}
        onPress={() => selectInvoices(list, list.rows('visible'))}
      />
      <SmallButton
        label="Select all unpaid"
        disabled={!hasUnpaid}
        onPress={() => selectInvoices(list, list.rows('visible').filter(isPayable))}
      />
      <SmallButton label="Clear selection" disabled={isEmpty} onPress={() => selectInvoices(list, [])} />
      {canPay && (
        <SmallButton
          label={`Pay selected (${count})`}
          disabled={count === 0 || isBusy}
          onPress={() => void openInvoiceBatchPayment(list)}
        />
      )}
    </>
  );
}

export function SelectionPayBar() {
  const list = useOpenList();
  const canPay = useListState(mayPay);
  const count = useListState(countToPay);
  if (!canPay || count === 0) return null;
  return (
    <BottomBar
      label={`Pay selected (${count})`}
      spoken={`Pay ${count} selected invoices`}
      onPress={() => void openInvoiceBatchPayment(list)}
    />
  );
}
