/*
 * Runs the order payment plans panel with its filters held by the page. The suppliers are loaded
 * first and become the filter's options; the panel then gets the current filters and reports
 * changes back, which renders it again with the new values. Each posting raises a counter that is
 * shown at the top. The dialog host stands outside the scrolling form.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { OrderPaymentPlansPanel } from '@/finance/orders/plans/OrderPaymentPlansPanel';
import type { PlanStatusFilter } from '@/finance/orders/plans/orderPlan';
import { DialogHost } from '@/ui/dialogs/DialogHost';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { Note } from './kit/Note';
import { ReviewRows } from './kit/ReviewRows';

/**
 * The filter's starting value. Id and query are kept in one object, so the panel's callback
 * replaces both at once and they can't get out of step.
 */
const NOBODY = { id: '', query: '' };

export default function OrderPlansPage() {
  const [supplier, setSupplier] = useState(NOBODY);
  // Held here and not in the panel, so a filter changes only when the callback reaches this
  // setter.
  const [status, setStatus] = useState<PlanStatusFilter>('all');
  // Shows how often the panel reported a posting, so a repeated report would be visible as a
  // second count.
  const [posted, setPosted] = useState(0);
  return (
    <>
      <FormScrollView contentContainerStyle={styles.page}>
        <Note text={`Posted: ${posted}`} />
        <ReviewRows paths={['/suppliers']}>
          {(token, [suppliers = []]) => (
            <OrderPaymentPlansPanel
              token={token}
              canMutate
              visible
              moduleMode
              supplierOptions={suppliers.map(({ id, supplier_name }) => ({
                id: fieldText(id),
                label: fieldText(supplier_name),
              }))}
              filterSupplierId={supplier.id}
              filterSupplierQuery={supplier.query}
              onFilterSupplierChange={setSupplier}
              statusFilter={status}
              onStatusFilterChange={setStatus}
              onPosted={() => setPosted((count) => count + 1)}
            />
          )}
        </ReviewRows>
      </FormScrollView>
      <DialogHost />
    </>
  );
}

const styles = StyleSheet.create({ page: { padding: 16, gap: 16 } });
