import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { mapLoaded } from '@/core/actions/loaded';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole, groupThousands } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { RecordPick } from '@/ui/typeahead/RecordPick';

import type { DieselRequest, FuelOrder } from './dieselRequest';
import {
  createFuelOrderViewModel,
  type FuelOrderShareMethod,
  type FuelOrderViewModel,
  orderTotal,
} from './fuelOrderViewModel';

interface OfficeDieselFuelOrderProps {
  readonly token: string;
  readonly request: DieselRequest;
  /** Called when the diesel request may have changed. */
  onDone(): void;
}

/** Orders the approved litres from one or more suppliers, and exports the orders. */
export function OfficeDieselFuelOrder({ token, request, onDone }: OfficeDieselFuelOrderProps) {
  const [viewModel] = useState(() => createFuelOrderViewModel(token, request));
  const told = useStore(viewModel.store, (state) => state.message);
  return (
    <>
      <ExpandableDetails label="Order fuel">
        <NewOrder viewModel={viewModel} request={request} onDone={onDone} />
      </ExpandableDetails>
      <Notice message={told} />
      {request.orders.map((order) => (
        <OrderBox key={order.id} viewModel={viewModel} request={request} order={order} />
      ))}
    </>
  );
}

interface OrderProps extends Pick<OfficeDieselFuelOrderProps, 'request'> {
  readonly viewModel: FuelOrderViewModel;
}

type NewOrderProps = OrderProps & Pick<OfficeDieselFuelOrderProps, 'onDone'>;

function NewOrder(props: NewOrderProps) {
  const { viewModel, request } = props;
  const styles = useStyles(buildCardPageStyles);
  useAutoReload(viewModel);
  const { truckPlate, driverName, tripNumber, routeLabel, approvedLitres, orderedLitres, remainingToOrder } = request;
  const remaining = Number(remainingToOrder) || 0;
  const title = 'Create fuel order / Tengeneza oda ya mafuta';
  return (
    <View role="group" aria-label={title} style={styles.section}>
      <Text role="heading" style={styles.strong}>
        {title}
      </Text>
      <Text style={styles.hint}>
        Linked to this route. Creating or exporting the order does not post a route expense, mark fuel received, or pay
        the supplier.
      </Text>
      <View>
        <Text style={styles.text}>{`Truck ${truckPlate || '—'} · Driver ${driverName || '—'}`}</Text>
        <Text style={styles.text}>{`Trip ${tripNumber || '—'} · ${routeLabel || '—'}`}</Text>
        <Text style={styles.text}>
          {`Approved ${approvedLitres || '—'} L · ordered ${orderedLitres || '0'} L · remaining to order ${remaining} L`}
        </Text>
      </View>
      {remaining > 0 ? (
        <OrderForm {...props} />
      ) : (
        <Text style={styles.hint}>
          Approved litres are fully ordered. Split another supplier only after remaining litres are available.
        </Text>
      )}
    </View>
  );
}

function OrderForm({ viewModel, request, onDone }: NewOrderProps) {
  const styles = useStyles(buildCardPageStyles);
  const { form, options, busy } = useStore(viewModel.store);
  const create = async () => {
    if (await viewModel.createOrder(request)) onDone();
  };
  return (
    <>
      <View style={styles.fields}>
        <FormTextField
          label="Litres this supplier"
          number="quantity"
          value={form.litres}
          onChangeText={(litres) => viewModel.change({ litres: formatDecimalAmountTyping(litres, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Price per litre TZS"
          number="amount"
          value={form.price}
          onChangeText={(price) => viewModel.change({ price: formatDecimalAmountTyping(price) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Loading / fuelling location"
          value={form.location}
          onChangeText={(location) => viewModel.change({ location })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Optional instructions"
          value={form.instructions}
          onChangeText={(instructions) => viewModel.change({ instructions })}
          containerStyle={styles.field}
        />
      </View>
      <RecordPick
        label="Supplier"
        id={form.supplier}
        options={mapLoaded(options, ({ suppliers }) => suppliers)}
        onChange={(supplier) => viewModel.change({ supplier })}
      />
      <CompactChoiceRow
        label="Fuel type"
        value={form.fuelType}
        options={options.value?.fuelTypes ?? []}
        onChange={(fuelType) => viewModel.change({ fuelType })}
      />
      <RecordPick
        label="Company name on the order"
        id={form.registrationName}
        options={mapLoaded(options, ({ registrationNames }) => registrationNames)}
        onChange={(registrationName) => viewModel.change({ registrationName })}
      />
      <View style={styles.row}>
        <ActionButton
          label="Create fuel order"
          tone="plain"
          sendsForm
          busy={busy.has('order')}
          onPress={() => void create()}
        />
        <Text style={styles.strong}>{`Total ${formatMoneyWhole(orderTotal(form))}`}</Text>
      </View>
    </>
  );
}

const SHARE_WAYS: readonly (readonly [FuelOrderShareMethod, string])[] = [
  ['pdf', 'Preview / Download PDF'],
  ['picture', 'Save image'],
  ['recipient', 'Share — choose recipient'],
];

function OrderBox({ viewModel, request, order }: OrderProps & { readonly order: FuelOrder }) {
  const styles = useStyles(buildCardPageStyles);
  const running = useStore(viewModel.store, ({ busy }) => busy.get(`share ${order.id}`));
  const { id, orderNumber, supplierName, litres, currency, total } = order;
  const name = orderNumber || id;
  return (
    <View role="group" aria-label={`Fuel order ${name}`} style={styles.card}>
      <Text
        style={styles.strong}
      >{`${name} · ${supplierName} · ${litres} L · ${currency || 'TZS'} ${groupThousands(total)}`}</Text>
      <Text style={styles.hint}>
        Route linked. Fuel received: no. Paying the supplier settles the payable and does not create another route
        expense.
      </Text>
      <View style={styles.row}>
        {SHARE_WAYS.map(([way, label]) => (
          <ExportButton
            key={way}
            label={label}
            busy={running === way}
            disabled={running !== undefined}
            onPress={() => void viewModel.share(request, order, way)}
          />
        ))}
      </View>
    </View>
  );
}
