import { useState } from 'react';
import { View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { ObligationPayReview } from '@/finance/payments/settlement/ObligationPayReview';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { records } from '../kit/DocumentButtons';
import { Note } from '../kit/Note';
import { ReviewRows } from '../kit/ReviewRows';

/** A supplier's unpaid orders. The list reloads after a payment. */
export default function Settlement() {
  return (
    <ReviewRows paths={['/stock-orders', '/bank-accounts']}>
      {(token, [orders = [], accounts = []]) => <UnpaidOrders token={token} first={orders} accounts={accounts} />}
    </ReviewRows>
  );
}

interface UnpaidOrdersProps {
  readonly token: string;
  readonly first: readonly JsonRecord[];
  readonly accounts: readonly JsonRecord[];
}

function UnpaidOrders({ token, first, accounts }: UnpaidOrdersProps) {
  const [orders, setOrders] = useState(first);
  const [isPaying, setPaying] = useState(false);
  const [readings, setReadings] = useState(0);
  const sources = rowsToFundingSources([], accounts);
  const lines = orders.slice(0, 2).map((order) => ({
    id: fieldText(order.id),
    kind: 'stock_order',
    label: fieldText(order.order_number),
    outstanding: amountOrZero(order.unpaid_amount),
  }));
  const reload = () => {
    setReadings((count) => count + 1);
    // If reloading fails, the old rows stay.
    records.list('/stock-orders').then(setOrders, () => {});
  };
  return (
    <View style={{ gap: 16 }}>
      {lines.map(({ id, label, outstanding }) => (
        <Note key={id} text={`${label} owes ${outstanding}`} />
      ))}
      <Note text={`Read again: ${readings}`} />
      {isPaying ? (
        <ObligationPayReview
          token={token}
          lines={lines}
          supplierAvailable={100_000}
          creditorName="Gurudumu Tyres"
          cashAccounts={sources.filter(({ kind }) => kind === 'cash')}
          bankAccounts={sources.filter(({ kind }) => kind === 'bank')}
          onClose={() => setPaying(false)}
          onSettled={() => {
            setPaying(false);
            reload();
          }}
        />
      ) : (
        <ActionButton label="Pay orders" onPress={() => setPaying(true)} />
      )}
    </View>
  );
}
