import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SideScroll } from '@/ui/lists/SideScroll';

import { buildPaymentStyles } from '../../paymentStyles';
import {
  itemsForMakePaymentTab,
  MAKE_PAYMENT_TABS,
  type MakePaymentTab,
  tabMoneySummary,
} from '../../queue/makePaymentTabs';
import { isCombinedPaySelectable, type PaymentQueueItem } from '../../queue/queueItem';
import { paymentQueueEmptyMessage } from '../../queue/queueTexts';
import { type PaymentState, visiblePaymentItems } from '../paymentState';
import { usePaymentViewModel } from '../paymentViewModel';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';
import { paymentEmptySelectionCopy } from '../review/reviewTexts';
import { HistoryTab, TransfersTab } from './MovementsTabs';
import { OrdersTab, RequestsTab } from './ObligationTabs';
import { hasReachedListLimit, QUEUE_LIST_LIMIT } from './queueLists';

interface QueuePartProps {
  readonly focusId: string;
}

/** Tabs and buttons above the list, and a message if the list is empty or incomplete. */
export function QueueHead({ focusId }: QueuePartProps) {
  const text = useStyles(buildPaymentStyles);
  const { state } = usePaymentViewModel();
  const { tab, loading, loadedTabs, loadFailed } = state;
  const items = visiblePaymentItems(state, focusId);
  const isQueue = tab === 'requests' || tab === 'orders';
  const isFirstLoad = loading && !loadedTabs.has(tab);
  const hasHidden =
    items.length === 0 && !state.includeQa && visiblePaymentItems({ ...state, includeQa: true }).length > 0;
  const emptyText = paymentQueueEmptyMessage({
    loadFailed: loadFailed || !loadedTabs.has(tab),
    loading: isFirstLoad,
    count: items.length,
  });
  return (
    <>
      <Tabs />
      <Controls items={items} isQueue={isQueue} isFirstLoad={isFirstLoad} />
      {hasReachedListLimit(state.lists, tab) && (
        <Text style={text.hint}>{`Only the first ${QUEUE_LIST_LIMIT} are shown and counted. There may be more.`}</Text>
      )}
      {isQueue && isFirstLoad && <Text style={text.text}>Loading the payment queue…</Text>}
      {isQueue && emptyText && (
        <Text style={text.text}>
          {hasHidden ? 'Training and test payments are hidden until you include test records.' : emptyText}
        </Text>
      )}
    </>
  );
}

export function QueueRows({ focusId }: QueuePartProps) {
  const { state } = usePaymentViewModel();
  const { tab } = state;
  const items = visiblePaymentItems(state, focusId);
  return (
    <>
      {tab === 'requests' && <RequestsTab items={items} />}
      {tab === 'orders' && <OrdersTab items={items} />}
      {tab === 'transfers' && <TransfersTab />}
      {tab === 'history' && <HistoryTab items={items} />}
    </>
  );
}

function Tabs() {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  return (
    <SideScroll role="tablist" label="Payments" contentStyle={styles.tabs}>
      {MAKE_PAYMENT_TABS.map(({ id, label }) => (
        <Pressable
          key={id}
          role="tab"
          aria-label={label}
          aria-selected={id === state.tab}
          onPress={() => viewModel.chooseTab(id)}
          style={[styles.tab, id === state.tab && styles.chosenTab]}
        >
          <Text style={styles.tabLabel}>{label}</Text>
          <Text style={text.hint}>{tabSummary(state, id)}</Text>
        </Pressable>
      ))}
    </SideScroll>
  );
}

function tabSummary(state: PaymentState, tab: MakePaymentTab): string {
  const { queue, lists, loadedTabs } = state;
  if (!loadedTabs.has(tab)) return '…';
  const { count, label } = tabMoneySummary(itemsForMakePaymentTab(queue, tab));
  if (tab === 'transfers') return String(lists.transfers.length);
  return tab === 'history'
    ? `${count} processing · ${lists.proofs.length + lists.paidNotices.length} completed`
    : label;
}

interface ControlsProps {
  readonly items: readonly PaymentQueueItem[];
  readonly isQueue: boolean;
  readonly isFirstLoad: boolean;
}

function Controls({ items, isQueue, isFirstLoad }: ControlsProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  const selectableCount = items.filter(isCombinedPaySelectable).length;
  const hint = paymentEmptySelectionCopy({ loading: isFirstLoad, selectableCount, items });
  return (
    <View style={styles.controls}>
      <ActionButton tone="plain" label="Refresh" busy={state.loading} onPress={viewModel.refresh} />
      {isQueue && selectableCount > 0 && (
        <ActionButton tone="plain" label="Select all ready to pay" onPress={viewModel.toggleAll} />
      )}
      <ActionButton
        tone="quiet"
        label={state.includeQa ? 'Showing test records' : 'Include test records'}
        onPress={() => viewModel.showQa(!state.includeQa)}
      />
      {isQueue && hint !== '' && <Text style={text.hint}>{hint}</Text>}
    </View>
  );
}
