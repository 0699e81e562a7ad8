import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { buildPlanStyles } from '@/finance/orders/plans/buildPlanStyles';
import {
  isSupplierOrderPayable,
  type RegistrationOrderGroup,
  readOrderNumber,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderUnpaidTzs,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { SupplierOrderExportOptions } from './exportSupplierOrders';
import { getSelectedOrderIds, toggleSupplierOrder } from './supplierOrders';

export const ORDER_EXPORT_BUTTONS = [
  { label: 'Export PDF', format: 'PDF', unpaidOnly: false },
  { label: 'Export Excel', format: 'Excel', unpaidOnly: false },
  { label: 'Export unpaid PDF', format: 'PDF', unpaidOnly: true },
  { label: 'Export unpaid Excel', format: 'Excel', unpaidOnly: true },
] as const;

interface OrderGroupCardProps {
  readonly group: RegistrationOrderGroup;
  readonly isExporting: boolean;
  onPay(): void;
  onExport(format: SupplierOrderExportOptions['format'], unpaidOnly: boolean): void;
}

export function OrderGroupCard({ group, isExporting, onPay, onExport }: OrderGroupCardProps) {
  const styles = useStyles(buildPlanStyles);
  const { name, orders, payableCount, unpaidTotal } = group;
  const unpaid = payableCount > 0 ? `${payableCount} unpaid · ${formatMoneyWhole(unpaidTotal)}` : 'none unpaid';
  return (
    <View role="group" aria-label={name} style={styles.card}>
      <View style={styles.split}>
        <View style={styles.facts}>
          <Text role="heading" style={styles.title}>
            {name}
          </Text>
          <Text style={styles.hint}>{keepFactsTogether(`${orders.length} order(s) · ${unpaid}`)}</Text>
        </View>
        <ActionButton
          label={payableCount > 0 ? `Pay ${name} · ${formatMoneyWhole(unpaidTotal)}` : `Pay ${name}`}
          tone="plain"
          disabled={payableCount === 0}
          onPress={onPay}
        />
      </View>
      <View style={styles.row}>
        {ORDER_EXPORT_BUTTONS.map(({ label, format, unpaidOnly }) => (
          <SmallButton
            key={label}
            label={label}
            aria-label={`${label} of ${name}`}
            disabled={isExporting || (unpaidOnly && payableCount === 0)}
            onPress={() => onExport(format, unpaidOnly)}
          />
        ))}
      </View>
      {orders.map((order, index) => (
        <OrderLine key={readStockOrderId(order) || index} order={order} place={index + 1} />
      ))}
    </View>
  );
}

function OrderLine({ order, place }: { readonly order: Row; readonly place: number }) {
  const list = useOpenList();
  const styles = useStyles(buildPlanStyles);
  const id = readStockOrderId(order);
  const isSelected = useListState((open) => getSelectedOrderIds(open).has(id));
  const openModule = useListState((open) => open.getSetup().props.onOpenModule);
  const isPayable = isSupplierOrderPayable(order);
  const number = readOrderNumber(order) || String(place);
  const facts = [readOrderSortDate(order) || '-', fieldText(order.order_type) || '-'].join(' · ');
  const sums = [
    `Total: ${money(order.total_order_price)}`,
    `Paid: ${money(order.paid_amount)}`,
    `Unpaid: ${formatMoneyWhole(readOrderUnpaidTzs(order))}`,
  ].join(' · ');
  return (
    <View
      role="group"
      aria-label={`Order ${number}`}
      style={[styles.innerBox, !isPayable && layout.settled, isSelected && isPayable && styles.selected]}
    >
      <View style={styles.split}>
        <View style={styles.facts}>
          <Text style={styles.strong}>{`#${number} · ${facts}`}</Text>
          <Text style={styles.hint}>
            {`Registration: ${readOrderRegistrationName(order) || '-'} · Payment: ${fieldText(order.payment_status) || '-'}`}
          </Text>
        </View>
        <Text style={[styles.text, styles.figures]}>{keepFactsTogether(sums)}</Text>
        {isPayable && id !== '' && (
          <SmallButton
            label={isSelected ? 'Unselect' : 'Select for pay'}
            aria-label={`${isSelected ? 'Unselect' : 'Select for pay'} order ${number}`}
            onPress={() => toggleSupplierOrder(list, order)}
          />
        )}
        {openModule && id !== '' && (
          <SmallButton
            label="Open order"
            aria-label={`Open order ${number}`}
            onPress={() => openModule('stock-orders', { focusId: id })}
          />
        )}
      </View>
    </View>
  );
}

function money(value: unknown): string {
  const amount = amountValue(value);
  return fieldText(value) === '' || Number.isNaN(amount) ? '-' : formatMoneyWhole(amount);
}

const layout = StyleSheet.create({ settled: { opacity: 0.65 } });
