import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { SmallButton } from '@/resource-list/frame/CardButton';

import { buildPaymentStyles } from '../paymentStyles';
import { groupOrdersBySupplier, requestTypeLabel, type SupplierOrderGroup } from '../queue/makePaymentTabs';
import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { formatCurrencyTotals } from '../queue/queueTotals';
import { ObligationRow } from './ObligationRow';
import { usePaymentDesk } from './paymentDesk';
import { buildWorkspaceStyles } from './workspaceStyles';

/** The unpaid stock orders, by supplier. */
export function OrdersTab({ items }: { readonly items: readonly PaymentQueueItem[] }) {
  return groupOrdersBySupplier(items).map((group) => <SupplierOrders key={group.supplierId} group={group} />);
}

function SupplierOrders({ group }: { readonly group: SupplierOrderGroup }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildWorkspaceStyles);
  const [isOpen, setOpen] = useState(false);
  const { name, count, totals, items } = group;
  return (
    <View style={styles.group}>
      <Pressable
        role="button"
        aria-label={`Supplier ${name}`}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.groupHead}
      >
        <View style={text.shrinks}>
          <Text style={text.strong}>{name}</Text>
          <Text style={text.hint}>{`${count} orders · ${formatCurrencyTotals(totals)}`}</Text>
        </View>
        <Text style={text.link}>{isOpen ? 'Hide orders' : 'Show orders'}</Text>
      </Pressable>
      {isOpen && items.map((item) => <Order key={itemKey(item)} item={item} />)}
    </View>
  );
}

function Order({ item }: { readonly item: PaymentQueueItem }) {
  const { desk } = usePaymentDesk();
  const { reference, orderDate, description, currency, original, paid, outstanding } = item;
  return (
    <ObligationRow
      item={item}
      title={joinFilled([reference, orderDate], ' · ')}
      facts={`Original ${formatMoneyWhole(original, currency)} · paid ${formatWhole(paid)} · outstanding ${formatWhole(outstanding)}`}
      note={description || requestTypeLabel(item)}
      attempt={item.lastAttempt}
    >
      <SmallButton label="Pay" aria-label={`Pay ${reference}`} onPress={() => desk.openPay(item)} />
    </ObligationRow>
  );
}
