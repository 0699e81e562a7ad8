import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useVisitState } from '@/core/navigation/newVisit';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { filterUnbilledLegs, type UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { Spinner } from '@/ui/icons/Spinner';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { CentredPage } from '@/ui/pages/CentredPage';

import { BatchInvoiceWindow } from './BatchInvoiceWindow';
import { createInvoicingViewModel, InvoicingViewModelContext } from './invoicingViewModel';
import { LegCard } from './LegCard';
import { LegDetailWindow } from './LegDetailWindow';
import { type LegFilters, LegsHeader } from './LegsHeader';

const NO_FILTERS: LegFilters = { customer: '', truck: '' };

/** The going and return routes without an invoice, with forms to create one or several. */
export function RoutesNeedingInvoiceScreen({
  onEmbeddedModuleActions: report,
}: AppScreenProps['RoutesNeedingInvoiceScreen']) {
  const styles = useStyles(buildStyles);
  const { token } = useAuth();
  const [viewModel] = useState(createInvoicingViewModel);
  const { legs, loading, isLoaded } = useStore(viewModel.legs.store);
  const isBatchOpen = useStore(viewModel.batch.store, (state) => state.isOpen);
  const [filters, setFilters] = useVisitState(NO_FILTERS);
  const [openIds, setOpenIds] = useState<ReadonlySet<string>>(new Set());
  const [detail, setDetail] = useState<UnbilledLeg | null>(null);
  const viewport = useRef<RowListHandle>(null);
  const shown = filterUnbilledLegs(legs, filters.customer, filters.truck);

  useAutoLoad(['/routes/without-invoice'], () => void viewModel.legs.visit(token), token ?? '');
  const reload = useCallback(() => void (token && viewModel.legs.reload(token)), [viewModel, token]);
  useEffect(() => {
    report?.({
      reload,
      scrollToTop: () => viewport.current?.scrollToTop(),
      hasUnsavedPosting: viewModel.single.hasTyped,
      posting: 'invoice',
    });
    return () => report?.(null);
  }, [report, reload, viewModel]);
  useBeforeClose(() => {
    if (viewModel.single.store.getState().isSaving) return refuseCloseWhileSending();
    // In the visible tab, the toolbar asks.
    return report !== undefined || !viewModel.single.hasTyped() || confirmDiscard('invoice');
  });

  const toggle = useCallback(({ id }: UnbilledLeg) => {
    setOpenIds((before) => {
      const after = new Set(before);
      if (!after.delete(id)) after.add(id);
      return after;
    });
  }, []);

  if (loading === 'first' && legs.length === 0) {
    return (
      <CentredPage>
        <Spinner size="large" aria-hidden />
        <Text style={styles.text}>Inapakia routes bila invoice…</Text>
      </CentredPage>
    );
  }
  return (
    <InvoicingViewModelContext value={viewModel}>
      <View style={styles.screen}>
        <RowList
          ref={viewport}
          items={shown}
          keyOf={({ id }, index) => id || String(index)}
          renderItem={(leg) => <LegCard leg={leg} isOpen={openIds.has(leg.id)} onToggle={toggle} onShow={setDetail} />}
          header={
            <LegsHeader
              filters={filters}
              onFilter={(changes) => setFilters((before) => ({ ...before, ...changes }))}
              shown={shown}
            />
          }
          empty={isLoaded ? <Text style={[styles.text, styles.empty]}>{emptyText(legs.length)}</Text> : undefined}
          refreshing={loading === 'again'}
          onRefresh={reload}
          bottomSpace={PREMIUM_SPACE.xl}
        />
        {detail && <LegDetailWindow leg={detail} onClose={() => setDetail(null)} />}
        {isBatchOpen && <BatchInvoiceWindow />}
      </View>
    </InvoicingViewModelContext>
  );
}

function emptyText(loaded: number): string {
  return loaded === 0
    ? 'Hakuna route za going/return bila invoice.'
    : 'Hakuna route zinazofanana na vichujio (mteja / lori). Jaribu neno lingine au futa vichujio.';
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.muted },
    empty: { padding: PREMIUM_SPACE.xl, textAlign: 'center' },
  });
