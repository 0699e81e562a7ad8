import { useEffect, useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';

import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { useVisitState } from '@/core/navigation/newVisit';
import { canMutateByRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { SupplierFilter } from '../../orders/plans/OrderPaymentPlansPanel';
import { SelcomFundingSummary } from '../selcom-balance/SelcomFundingSummary';
import { SettlementBatchPanel } from './SettlementBatchPanel';

const OrderPaymentPlansPanel = createLazyComponent(
  async () => (await import('../../orders/plans/OrderPaymentPlansPanel')).OrderPaymentPlansPanel,
);

type PaymentPlansScreenProps = Pick<AppScreenProps['PaymentPlansScreen'], 'initialQuery'> & {
  readonly initialSupplierId?: string;
};

/** The account at Selcom, approved payments, and payment plans for stock orders. */
export function PaymentPlansScreen({ initialQuery = '', initialSupplierId = '' }: PaymentPlansScreenProps) {
  const { token, currentRoles } = useAuth();
  const page = useRef<ScrollViewInstance>(null);
  const suppliers = useSupplierOptions(token);
  const [status, setStatus] = useVisitState<'all' | 'active' | 'completed' | 'cancelled'>('all');
  const wanted = plansFilter({ id: initialSupplierId.trim(), query: initialQuery.trim() }, suppliers);
  const [chosen, setChosen] = useVisitState<{ readonly over: string; readonly filter: SupplierFilter } | null>(null);
  // The user's choice stays until another screen asks for a different supplier.
  const over = JSON.stringify(wanted);
  const filter = chosen?.over === over ? chosen.filter : wanted;
  return (
    <FormScrollView ref={page} nestedScrollEnabled contentContainerStyle={styles.page}>
      <View style={styles.part}>
        <SelcomFundingSummary token={token} showCard={false} />
      </View>
      <SettlementBatchPanel token={token} showTop={() => page.current?.scrollTo({ y: 0, animated: false })} />
      <View style={styles.part}>
        <OrderPaymentPlansPanel
          token={token}
          canMutate={canMutateByRole(currentRoles)}
          visible
          moduleMode
          filterSupplierId={filter.id}
          filterSupplierQuery={filter.query}
          onFilterSupplierChange={({ id, query }) => setChosen({ over, filter: { id: id.trim(), query } })}
          statusFilter={status}
          onStatusFilterChange={setStatus}
          supplierOptions={suppliers}
        />
      </View>
    </FormScrollView>
  );
}

function useSupplierOptions(token: string | null): readonly TypeaheadOption[] {
  const [options, setOptions] = useState<readonly TypeaheadOption[]>([]);
  useEffect(() => {
    if (!token) return;
    let isOpen = true;
    void fetchAuthedArrayQuiet('/suppliers', token).then((rows) => isOpen && setOptions(readSupplierOptions(rows)));
    return () => {
      isOpen = false;
    };
  }, [token]);
  return options;
}

const ID = fieldList('id', 'supplier_id');
const NAME = fieldList('supplier_name', 'name');

function readSupplierOptions(rows: readonly JsonRecord[]): readonly TypeaheadOption[] {
  return rows
    .map((row) => ({ id: firstPresentText(row, ID), label: firstPresentText(row, NAME) || firstPresentText(row, ID) }))
    .filter(({ id }) => id !== '');
}

/**
 * The supplier whose plans are shown. If another screen has only passed a text, the first name that contains it counts.
 */
function plansFilter(wanted: SupplierFilter, suppliers: readonly TypeaheadOption[]): SupplierFilter {
  if (wanted.id || !wanted.query) return wanted;
  const query = wanted.query.toLowerCase();
  const found = suppliers.find(({ label }) => label.toLowerCase().includes(query));
  return found ? { id: fieldText(found.id), query: found.label } : wanted;
}

const styles = StyleSheet.create({
  page: { paddingBottom: PREMIUM_SPACE.xl },
  part: { paddingHorizontal: PREMIUM_SPACE.md, paddingTop: PREMIUM_SPACE.md },
});
