import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';

import { AllocationCardView } from './AllocationCardView';
import { type AllocationBoardViewModel, createAllocationBoardViewModel } from './allocationBoardViewModel';
import {
  type AllocationLane,
  IN_SERVICE,
  LANE_LABEL,
  LOADED,
  WAITING_ALLOCATION,
  WAITING_LOADING,
} from './allocationLanes';

type BoardProps = AppScreenProps['TruckAllocationBoardScreen'];

const LANES: readonly { readonly lane: AllocationLane; readonly note: string }[] = [
  { lane: WAITING_ALLOCATION, note: 'Available trucks only. Counts are separate from In service.' },
  {
    lane: IN_SERVICE,
    note: 'On an open trip. Not ready for allocation. Count is separate from Waiting for allocation.',
  },
  { lane: WAITING_LOADING, note: '' },
  { lane: LOADED, note: '' },
];

const HINT =
  'Allocate saves the customer and places and moves the card to Waiting for loading. Trip and route are created or linked only when you confirm loading with Done. An existing trip is shown on the card and is not duplicated. The next form opens as a draft only. In-service trucks stay visible and cannot be allocated.';
const HELP = [HINT, ...LANES.map(({ lane, note }) => note && `${LANE_LABEL[lane]}: ${note}`)]
  .filter(Boolean)
  .join('\n');

/** Shows all trucks in four lanes: waiting for a customer, waiting for loading, loaded, and in service. */
export function TruckAllocationBoardScreen(props: BoardProps) {
  const { token } = useAuth();
  return token ? <Board key={token} token={token} {...props} /> : null;
}

function Board({ token, onOpenModule, onEmbeddedModuleActions }: BoardProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const [viewModel] = useState(() => createAllocationBoardViewModel(token));
  const board = useStore(viewModel.store, (state) => state.cards);
  const [laneOnPhone, setLaneOnPhone] = useState<AllocationLane>(WAITING_ALLOCATION);
  const lanes = LANES.map(({ lane }) => ({ lane, cards: board.value?.filter((card) => card.lane === lane) ?? [] }));
  useAutoReload(viewModel);
  useToolbarReload(onEmbeddedModuleActions, viewModel.load);
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <PageHead title="Truck allocation · Ugawaji wa malori" help={HELP} />
      <ReadFailure message={board.message} onRetry={viewModel.load} />
      {board.status === 'loading' && <Spinner />}
      {board.value && !isWide && (
        <FilterChips
          withoutMargin
          wraps
          label="Lane"
          choices={lanes.map(({ lane, cards }) => ({ value: lane, label: LANE_LABEL[lane], count: cards.length }))}
          chosen={laneOnPhone}
          onChoose={(lane) => setLaneOnPhone(lane)}
        />
      )}
      {board.value && (
        <View style={isWide && { flexDirection: 'row', alignItems: 'flex-start', gap: 8 }}>
          {lanes.map(
            ({ lane, cards }) =>
              (isWide || lane === laneOnPhone) && (
                <View key={lane} style={[{ gap: 8 }, isWide && { flex: 1, minWidth: 220 }]}>
                  {isWide && (
                    <Text role="heading" style={styles.heading}>
                      {`${LANE_LABEL[lane]} · ${cards.length}`}
                    </Text>
                  )}
                  <ShownInParts
                    items={cards}
                    renderItem={(card) => (
                      <AllocationCardView
                        key={card.truckId}
                        card={card}
                        viewModel={viewModel}
                        onOpenModule={onOpenModule}
                      />
                    )}
                  />
                </View>
              ),
          )}
        </View>
      )}
      <FormWindow viewModel={viewModel} />
    </FormScrollView>
  );
}

function FormWindow({ viewModel }: { readonly viewModel: AllocationBoardViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { form, cards, customers, staff, busy } = useStore(viewModel.store);
  const card = cards.value?.find(({ truckId }) => truckId === form?.truckId);
  if (!form || form.isHidden || !card) return null;
  const isLoading = form.kind === 'loading_done';
  const isChange = card.lane === WAITING_LOADING;
  const title = isLoading ? 'Loading done' : isChange ? 'Change allocation' : 'Allocate truck';
  const spoken = isLoading ? 'Save loading done' : isChange ? 'Save allocation change' : 'Save allocation';
  return (
    <SheetWindow title={`${title} · ${card.plate}`} maxWidth={560} onClose={() => void viewModel.closeForm()}>
      {isLoading ? (
        <>
          <Text style={styles.hint}>
            This creates or links one trip and its first route, then moves the card to Loaded. Customer, pickup,
            destination and the stored truck PDF stay. Save does not invent departure, arrival or GPS times.
          </Text>
          {card.existingTripNote !== '' && <Text style={styles.message}>{card.existingTripNote}</Text>}
        </>
      ) : (
        <>
          <ChoicePick
            label="Customer"
            value={form.customer}
            options={customers}
            onChange={(customer) => viewModel.change({ customer })}
          />
          <FormTextField
            label="Pickup"
            placeholder="Pickup"
            value={form.pickup}
            onChangeText={(pickup) => viewModel.change({ pickup })}
          />
          <FormTextField
            label="Destination"
            placeholder="Destination"
            value={form.destination}
            onChangeText={(destination) => viewModel.change({ destination })}
          />
        </>
      )}
      <ChoicePick
        value={form.driver}
        onChange={(driver) => viewModel.change({ driver })}
        label={
          isLoading ? 'Driver (required if this truck has no last driver)' : 'Driver (if the last driver is unknown)'
        }
        options={staff}
      />
      {form.error !== '' && (
        <Text role="alert" style={styles.error}>
          {form.error}
        </Text>
      )}
      <SheetFooter>
        <ActionButton
          isPressedByEnter
          label="Save"
          accessibilityLabel={busy.has(form.truckId) ? 'Saving…' : `${spoken} ${card.plate}`}
          busy={busy.has(form.truckId)}
          onPress={() => void viewModel.save()}
        />
      </SheetFooter>
    </SheetWindow>
  );
}
