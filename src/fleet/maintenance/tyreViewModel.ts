import { createStore, type StoreApi } from 'zustand/vanilla';
import { apiPath } from '@/core/http/apiPath';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { createRepeatGuard, postOnce } from '@/core/view-models/postOnce';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  canonicalTyrePosition,
  inferTyreLayout,
  positionDisplayLabel,
  type TyreLayout,
  type TyrePosition,
  tyreLayoutLabel,
} from '../tyres/tyreLayout';
import type { FleetViewModel } from './fleetViewModel';
import { buildVehicleIdFields, type MaintenanceVehicle } from './maintenanceVehicle';
import {
  type FleetTyre,
  findTyreAtPosition,
  getTyreIdsByPosition,
  isInPlaceMovement,
  isTyreOnVehicle,
  type TyreMovement,
  type TyreVehicle,
  tyreEventSavedMessage,
} from './tyreRecords';

export interface NewTyreDraft {
  readonly serial: string;
  readonly brand: string;
  readonly size: string;
  readonly cost: string;
  readonly condition: string;
}

export interface TyreState {
  readonly fresh: NewTyreDraft;
  readonly selectedId: string;
  /** The tyre position that the user has pressed, and the truck or trailer it's on. */
  readonly target: { readonly carrier: TyreVehicle; readonly position: string } | null;
  readonly reason: string;
  readonly search: string;
  readonly showsMovements: boolean;
  /** The layout that the user has chosen for a trailer without fitted tyres. */
  readonly layout: TyreLayout | null;
}

export interface TyreViewModel {
  readonly store: StoreApi<TyreState>;
  /** Call this after the user has chosen a vehicle. It clears the selected position. */
  vehicleChosen(): void;
  pressPosition(carrier: TyreVehicle, position: TyrePosition, isLinked: boolean): void;
  chooseLayout(layout: TyreLayout, trailer: TyreVehicle): void;
  selectTyre(tyre: FleetTyre): void;
  addTyreToStock(): Promise<void>;
  /** `odometer` comes from the service form. */
  runTyreEvent(movement: TyreMovement, odometer: string): Promise<void>;
}

/** Key in `busy` while a tyre is saved or moved. */
export const TYRE_BUSY_KEY = 'tyre';

const SELECT_BOTH = 'Select the vehicle and the tyre first.';

export function createTyreViewModel(fleet: FleetViewModel): TyreViewModel {
  const { token } = fleet;
  const store = createStore<TyreState>(() => ({
    fresh: { serial: '', brand: '', size: '', cost: '', condition: 'new' },
    selectedId: '',
    target: null,
    reason: '',
    search: '',
    showsMovements: false,
    layout: null,
  }));
  const { getState, setState } = store;
  const saveForm = createRepeatGuard();
  const tyres = () => fleet.store.getState().tyres.value ?? [];

  /** The movement happens at the tyre's own position, or at the one that the user has pressed. */
  function placeOf(movement: TyreMovement, tyre: FleetTyre | undefined, vehicle: MaintenanceVehicle) {
    if (tyre && isInPlaceMovement(movement.type)) {
      const kind = tyre.trailerId ? 'trailer' : 'truck';
      const id = tyre.trailerId || tyre.truckId;
      if (id)
        return { carrier: { kind, id, label: tyre.vehicleNumber || vehicle.label } as const, position: tyre.position };
    }
    const { target } = getState();
    if (target) return target;
    return vehicle.kind === 'truck' ? { carrier: vehicle, position: 'F-L' } : null;
  }

  return {
    store,

    vehicleChosen() {
      const { vehicle } = fleet.store.getState();
      const selected = tyres().find(({ id }) => id === getState().selectedId);
      // A tyre from stock stays selected, because it can go on any vehicle.
      const stays = selected && (!selected.isFitted || (vehicle && isTyreOnVehicle(selected, vehicle)));
      setState({ target: null, selectedId: stays ? selected.id : '', showsMovements: false });
    },

    pressPosition(carrier, { id: position }, isLinked) {
      const tyre = findTyreAtPosition(tyres(), carrier, position);
      setState((state) => ({ target: { carrier, position }, selectedId: tyre?.id ?? state.selectedId }));
      const label = `${isLinked ? 'Trailer ' : ''}${positionDisplayLabel(position)}`;
      fleet.tell(tyre ? `${label}: ${tyre.serial} · ${tyre.brand} ${tyre.size}.` : `${label} is empty.`);
    },

    chooseLayout(layout, trailer) {
      setState({ layout });
      const stored = inferTyreLayout(getTyreIdsByPosition(tyres(), trailer).keys());
      if (stored) fleet.tell(`Preview only. Fitted tyres stay on the stored ${tyreLayoutLabel(stored)} layout.`);
    },

    selectTyre: ({ id }) => setState({ selectedId: id, showsMovements: false }),

    async addTyreToStock() {
      const { serial, brand, size, cost, condition } = getState().fresh;
      const identifier = serial.trim();
      if (!identifier) return;
      const purchase_cost = parseAmountInput(cost);
      if (Number.isNaN(purchase_cost)) return fleet.tell(UNREADABLE_AMOUNT);
      const tyre = { identifier, brand, size, condition, purchase_cost };
      await saveForm('/fleet/tyres', tyre, () =>
        fleet.runAction(
          TYRE_BUSY_KEY,
          async () => {
            const reply = await postOnce(token, '/fleet/tyres', tyre);
            const id = isJsonRecord(reply) ? fieldText(reply.id) : '';
            if (id) setState({ selectedId: id });
            return 'Tyre stored in stock. No expense was created.';
          },
          'The tyre was not stored.',
        ),
      );
    },

    async runTyreEvent(movement, odometer) {
      const { vehicle } = fleet.store.getState();
      const { selectedId, reason } = getState();
      if (!selectedId || !vehicle) return fleet.tell(SELECT_BOTH);
      if (movement.needsReason && !reason.trim()) {
        return fleet.tell('Enter a reason before removal, repair, retread, or disposal.');
      }
      const place = placeOf(
        movement,
        tyres().find(({ id }) => id === selectedId),
        vehicle,
      );
      if (!place) return fleet.tell('Tap a position on the diagram.');
      const odometer_km = parseAmountInput(odometer);
      if (Number.isNaN(odometer_km)) return fleet.tell(UNREADABLE_AMOUNT);
      const where = `${place.carrier.label} ${positionDisplayLabel(place.position)}`;
      const question = `Confirm ${movement.label.toLowerCase()} on ${where}.`;
      if (!(await confirmAction(movement.label, question, { confirmText: 'Confirm' }))) return;
      const body = {
        type: movement.type,
        ...buildVehicleIdFields(place.carrier),
        position: canonicalTyrePosition(place.position),
        ...(odometer.trim() && { odometer_km }),
        note: reason,
      };
      await fleet.runAction(
        TYRE_BUSY_KEY,
        async () => {
          await postOnce(token, apiPath`/fleet/tyres/${selectedId}/events`, body);
          setState({ showsMovements: false });
          return tyreEventSavedMessage(movement);
        },
        'The tyre event was not stored.',
      );
    },
  };
}
