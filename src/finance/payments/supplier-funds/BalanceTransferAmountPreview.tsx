import { Text, View } from 'react-native';

import { formatDeviceNumber, formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';

import { buildPaymentStyles } from '../paymentStyles';
import { buildTransferBalancePreview, type TransferSides } from './transferPreview';

interface BalanceTransferAmountPreviewProps extends TransferSides {
  /** Shillings per dollar, for transfers between the two currencies. */
  readonly exchangeRate?: number;
  readonly fees?: number;
}

/** Shows how a transfer changes the funds of two suppliers. Hidden until both suppliers and an amount are chosen. */
export function BalanceTransferAmountPreview(props: BalanceTransferAmountPreviewProps) {
  const styles = useStyles(buildPaymentStyles);
  const { from, to, amount, currency = 'TZS', exchangeRate, fees = 0 } = props;
  const preview = buildTransferBalancePreview(props);
  if (!preview) {
    if (!(amount > 0) || !from?.supplierId || !to?.supplierId) return null;
    const sides = [from.status, to.status];
    if (sides.includes('loading')) return <Waiting text="Waiting for balances…" />;
    return sides.includes('error') ? <Waiting isWarning text="Preview unavailable until both balances load." /> : null;
  }
  const [sender, receiver] = preview;
  const money = (value: number) => formatMoney(value, currency);
  return (
    <View role="group" aria-label="Transfer balance preview" style={styles.innerBox}>
      <Text style={styles.section}>Transfer preview</Text>
      <Text style={styles.hint}>{`Currency: ${currency}`}</Text>
      <Text style={styles.hint}>
        {exchangeRate !== undefined && Number.isFinite(exchangeRate)
          ? `Exchange rate: 1 USD = ${formatDeviceNumber(exchangeRate, 0, 3)} TZS`
          : 'No cross-currency conversion on this transfer (TZS→TZS).'}
      </Text>
      {Number.isFinite(fees) && fees > 0 && <Text style={styles.hint}>{`Fees: ${money(fees)}`}</Text>}
      <Text style={styles.text}>
        {`From ${sender.name}: ${money(sender.before)} → ${money(sender.amount)} deducted → ${money(sender.after)}`}
      </Text>
      <Text style={styles.text}>
        {`To ${receiver.name}: ${money(receiver.before)} → ${money(receiver.amount)} received → ${money(receiver.after)}`}
      </Text>
    </View>
  );
}

function Waiting({ text, isWarning = false }: { readonly text: string; readonly isWarning?: boolean }) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <View style={styles.innerBox}>
      <Text style={styles.section}>Transfer preview</Text>
      <Text style={isWarning ? styles.warning : styles.hint}>{text}</Text>
    </View>
  );
}
