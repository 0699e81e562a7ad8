import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { TyreLayoutBoard } from '../tyres/TyreLayoutBoard';
import { inferTyreLayout, positionDisplayLabel } from '../tyres/tyreLayout';
import { useMaintenanceViewModels } from './maintenanceViewModels';
import {
  FIT_TYRE_MOVEMENT,
  FITTED_TYRE_MOVEMENTS,
  filterTyresForVehicle,
  formatTyre,
  getTyreIdsByPosition,
  type TyreMovement,
  type TyreVehicle,
} from './tyreRecords';
import { TYRE_BUSY_KEY } from './tyreViewModel';

export function TyreSection() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet } = useMaintenanceViewModels();
  const vehicle = useStore(fleet.store, (state) => state.vehicle);
  const vehicles = useStore(fleet.store, (state) => state.vehicles);
  const linked = vehicles.value?.find(({ kind, id }) => kind === vehicle?.kind && id === vehicle.id)?.trailer;
  return (
    <View style={styles.halves}>
      <View style={styles.half}>
        <View style={styles.card}>
          <Text role="heading" style={styles.heading}>
            Tyre
          </Text>
          {vehicle ? (
            <Board carrier={vehicle} isLinked={false} />
          ) : (
            <Text style={styles.text}>Select the vehicle to see its tyre layout.</Text>
          )}
          {linked && (
            <>
              <Text style={styles.hint}>
                {`Linked trailer ${linked.label}. Trailer-only work still needs an explicit truck or route before a route can be charged.`}
              </Text>
              <Board carrier={{ kind: 'trailer', ...linked }} isLinked />
            </>
          )}
        </View>
      </View>
      <View style={styles.half}>
        <Movements />
        <TyreStock />
        <NewTyreForm />
      </View>
    </View>
  );
}

function Board({ carrier, isLinked }: { readonly carrier: TyreVehicle; readonly isLinked: boolean }) {
  const { fleet, tyres: viewModel } = useMaintenanceViewModels();
  const rows = useStore(fleet.store, (state) => state.tyres.value) ?? [];
  const { target, layout } = useStore(viewModel.store);
  const occupied = getTyreIdsByPosition(rows, carrier);
  const isTrailer = carrier.kind === 'trailer';
  const stored = isTrailer ? inferTyreLayout(occupied.keys()) : 'truck_10';
  return (
    <TyreLayoutBoard
      vehicleKind={carrier.kind}
      layoutKind={stored ?? layout ?? undefined}
      storedLayoutKind={stored}
      occupied={occupied}
      selectedId={target?.carrier.id === carrier.id ? target.position : undefined}
      onPressPosition={(position) => viewModel.pressPosition(carrier, position, isLinked)}
      onChangeLayout={isTrailer ? (next) => viewModel.chooseLayout(next, carrier) : undefined}
    />
  );
}

function Movements() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet, service, tyres: viewModel } = useMaintenanceViewModels();
  const rows = useStore(fleet.store, (state) => state.tyres.value);
  const odometer = useStore(service.store, (state) => state.form.odometer);
  const { target, selectedId, reason, showsMovements } = useStore(viewModel.store);
  const isSaving = useStore(fleet.store, ({ busy }) => busy.has(TYRE_BUSY_KEY));
  const selected = rows?.find(({ id }) => id === selectedId);
  const button = (movement: TyreMovement, label = movement.label) => (
    <ActionButton
      key={movement.type}
      label={label}
      tone={movement.type === 'retire' ? 'danger' : 'plain'}
      disabled={isSaving}
      onPress={() => void viewModel.runTyreEvent(movement, odometer)}
    />
  );
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Fit / movement
      </Text>
      <Text style={styles.text}>
        {target ? `Selected ${positionDisplayLabel(target.position)}.` : 'Tap a position on the diagram.'}
      </Text>
      {selected && <Text style={styles.strong}>{formatTyre(selected)}</Text>}
      <View style={styles.fields}>
        <FormTextField
          label="Odometer at this event, if read"
          number="amount"
          value={odometer}
          onChangeText={(text) => service.change({ odometer: formatDecimalAmountTyping(text) })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Reason for removal, repair, retread, or disposal"
          value={reason}
          onChangeText={(text) => viewModel.store.setState({ reason: text })}
          containerStyle={styles.field}
        />
      </View>
      {selected?.isFitted ? (
        <>
          <ActionButton
            label={showsMovements ? 'Hide movement actions' : 'More movement actions'}
            tone="quiet"
            onPress={() => viewModel.store.setState({ showsMovements: !showsMovements })}
          />
          {showsMovements && (
            <View style={styles.row}>{FITTED_TYRE_MOVEMENTS.map((movement) => button(movement))}</View>
          )}
        </>
      ) : (
        button(FIT_TYRE_MOVEMENT, isSaving ? 'Saving…' : 'Fit to selected position')
      )}
    </View>
  );
}

/** The most tyres that the list shows. Users find the others by searching. */
const MOST_ROWS = 60;

function TyreStock() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet, tyres: viewModel } = useMaintenanceViewModels();
  const loaded = useStore(fleet.store, (state) => state.tyres);
  const vehicle = useStore(fleet.store, (state) => state.vehicle);
  const search = useStore(viewModel.store, (state) => state.search);
  const selectedId = useStore(viewModel.store, (state) => state.selectedId);
  const rows = filterTyresForVehicle(loaded.value ?? [], vehicle, search);
  return (
    <View style={styles.card}>
      <SearchTextField
        placeholder="Search serial, brand, or size"
        value={search}
        onChangeText={(text) => viewModel.store.setState({ search: text })}
      />
      {loaded.status === 'ready' && rows.length === 0 && <Text style={styles.text}>Bado hamjaingiza data</Text>}
      {rows.slice(0, MOST_ROWS).map((tyre) => (
        <Pressable
          key={tyre.id}
          role="button"
          aria-label={formatTyre(tyre)}
          {...selectedAriaProps(tyre.id === selectedId)}
          onPress={() => viewModel.selectTyre(tyre)}
          style={{ minHeight: 44, justifyContent: 'center' }}
        >
          <Text style={tyre.id === selectedId ? styles.strong : styles.text}>{formatTyre(tyre)}</Text>
        </Pressable>
      ))}
      {rows.length > MOST_ROWS && (
        <Text style={styles.hint}>{`${rows.length - MOST_ROWS} more. Search to find them.`}</Text>
      )}
    </View>
  );
}

function NewTyreForm() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet, tyres: viewModel } = useMaintenanceViewModels();
  const { fresh } = useStore(viewModel.store);
  const isSaving = useStore(fleet.store, ({ busy }) => busy.has(TYRE_BUSY_KEY));
  const field = (label: string, name: keyof typeof fresh, read = (text: string) => text) => (
    <FormTextField
      label={label}
      number={name === 'cost' ? 'amount' : undefined}
      value={fresh[name]}
      onChangeText={(text) => viewModel.store.setState({ fresh: { ...fresh, [name]: read(text) } })}
      containerStyle={styles.field}
    />
  );
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Add tyre to stock
      </Text>
      <View style={styles.fields}>
        {field('Serial number', 'serial')}
        {field('Brand', 'brand')}
        {field('Size', 'size')}
        {field('Purchase cost', 'cost', formatDecimalAmountTyping)}
        {field('Condition: new, used, or damaged', 'condition')}
      </View>
      <ActionButton
        label="Add tyre to stock"
        accessibilityLabel={isSaving ? 'Saving…' : undefined}
        busy={isSaving}
        disabled={fresh.serial.trim() === ''}
        onPress={() => void viewModel.addTyreToStock()}
      />
    </View>
  );
}
