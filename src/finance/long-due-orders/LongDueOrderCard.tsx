import { StyleSheet, Text, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { formatDaysWaitingLabel, readOrderDaysWaitingForPayment } from '@/records/orders/orderAges';
import { readOrderNumber, readOrderRegistrationName, readOrderUnpaidTzs } from '@/records/orders/stockOrders';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Icon } from '@/ui/icons/Icon';
import { supplierNameOf, truckPlateOf } from './longDueOrders';
import { orderedItems } from './longDueViewModel';

interface LongDueOrderCardProps {
  readonly order: JsonRecord;
  readonly isSelected: boolean;
  /** Undefined while the details are closed. */
  readonly details: Loaded<JsonRecord> | undefined;
  onToggle(order: JsonRecord): void;
  onToggleDetails(order: JsonRecord): void;
}

const ITEM_NAME = fieldList('item.type_name');

export function LongDueOrderCard({ order, isSelected, details, onToggle, onToggleDetails }: LongDueOrderCardProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const date = formatDisplayDateOnly(order.order_date);
  const title = `#${readOrderNumber(order) || 'order'} · ${date} · ${codeToWords(fieldText(order.order_type)) || 'order'}`;
  const waiting = formatDaysWaitingLabel(readOrderDaysWaitingForPayment(order));
  const unpaid = `Unpaid ${formatMoneyWhole(readOrderUnpaidTzs(order))}`;
  return (
    <View style={[styles.card, isSelected && styles.selected]}>
      <View style={styles.line}>
        <CheckPressable
          checked={isSelected}
          aria-label={`${title}. ${waiting}. ${unpaid}. ${isSelected ? 'Selected' : 'Tap to select for pay'}`}
          onPress={() => onToggle(order)}
          style={styles.choice}
        >
          <Icon name={isSelected ? 'checkbox' : 'square-outline'} size={22} color={styles.title.color} />
          <View style={[styles.texts, isWide && styles.beside]}>
            <View style={isWide && styles.facts}>
              <Text style={styles.title}>{title}</Text>
              <Text style={styles.text}>{`Supplier: ${supplierNameOf(order)}`}</Text>
              <Text style={styles.text}>{`Registration: ${readOrderRegistrationName(order) || '—'}`}</Text>
            </View>
            <View style={isWide && styles.figures}>
              <Text style={styles.title}>{unpaid}</Text>
              <Text style={styles.text}>{waiting}</Text>
            </View>
          </View>
        </CheckPressable>
        <SmallButton
          label={details ? 'Hide details' : 'Full details'}
          aria-expanded={details !== undefined}
          onPress={() => onToggleDetails(order)}
        />
      </View>
      {details && <OrderDetails order={order} details={details} />}
    </View>
  );
}

/** The list's amounts are newer, because it is reloaded after each payment. */
function OrderDetails({ order, details }: { readonly order: JsonRecord; readonly details: Loaded<JsonRecord> }) {
  const styles = useStyles(buildStyles);
  const whole = { ...details.value, ...order };
  const plate = truckPlateOf(order) || truckPlateOf(details.value ?? {});
  const note = fieldText(whole.description);
  const money = (value: unknown) => formatMoneyWhole(amountOrZero(value));
  return (
    <View style={styles.details}>
      {plate !== '' && <Text style={styles.text}>{`Truck: ${plate}`}</Text>}
      <Text style={styles.text}>{`Total ${money(whole.total_order_price)} · Paid ${money(whole.paid_amount)}`}</Text>
      <Text style={styles.text}>{`Payment: ${fieldText(whole.payment_status) || 'not_paid'}`}</Text>
      {note !== '' && <Text style={styles.text}>{`Note: ${note}`}</Text>}
      {details.status === 'loading' && <Text style={styles.text}>Loading the items…</Text>}
      {details.status === 'failed' && <Text style={styles.text}>{`Couldn't load the items. ${details.message}`}</Text>}
      {orderedItems(details.value ?? {}).map((item, index) => (
        <Text key={fieldText(item.id) || index} style={styles.text}>
          {`${firstFilledText(item, ITEM_NAME) || 'Item'} · qty ${fieldText(item.quantity) || '—'} · ${money(item.price)} · ${money(item.total_price)}`}
        </Text>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      marginHorizontal: PREMIUM_SPACE.md,
      marginBottom: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    line: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.lg,
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    choice: {
      flexGrow: 1,
      flexBasis: 320,
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.md,
    },
    texts: { flex: 1 },
    beside: { flexDirection: 'row', gap: PREMIUM_SPACE.md },
    facts: { flex: 1 },
    figures: { alignItems: 'flex-end' },
    title: {
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 20,
      fontWeight: '700',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    details: { gap: 2, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
  });
