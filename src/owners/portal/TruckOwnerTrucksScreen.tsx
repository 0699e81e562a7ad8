import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { useVisitState } from '@/core/navigation/newVisit';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { OWNER_COMMAND_CENTER_PATH, type OwnerTruck, readOwnerCommandCenter } from './ownerPortalRecords';
import {
  buildOwnerTruckLists,
  filterOwnerTrucks,
  formatOwnerTruckDocument,
  formatOwnerTruckFacts,
  formatOwnerTruckTrailer,
  OWNER_TRUCK_LIST_FILTERS,
  type OwnerTruckListFilter,
  type OwnerTruckLists,
} from './ownerTruckList';

interface TrucksState {
  readonly lists: Loaded<OwnerTruckLists>;
}

const NONE: OwnerTruckLists = { trucks: [], costEntities: [] };

function createTrucksViewModel(token: string) {
  const viewModel = createViewModel<TrucksState>({ lists: LOADING });
  autoLoadField(viewModel, 'lists', {
    dependsOn: [OWNER_COMMAND_CENTER_PATH],
    load: async () =>
      buildOwnerTruckLists(readOwnerCommandCenter(await fetchAuthedResource(OWNER_COMMAND_CENTER_PATH, token))) ??
      viewModel.store.getState().lists.value ??
      NONE,
    failure: 'Could not load your trucks.',
  });
  return viewModel;
}

export function TruckOwnerTrucksScreen() {
  const { token } = useAuth();
  return token ? <OwnerTrucks key={token} token={token} /> : null;
}

function OwnerTrucks({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const [viewModel] = useState(() => createTrucksViewModel(token));
  const { lists } = useStore(viewModel.store);
  const [search, setSearch] = useVisitState('');
  const [filter, setFilter] = useVisitState<OwnerTruckListFilter>('all');
  const [openId, setOpenId] = useState('');
  useAutoReload(viewModel);
  const { trucks, costEntities } = lists.value ?? NONE;
  const shown = filterOwnerTrucks(trucks, search, filter);
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <ReadFailure message={lists.message} onRetry={viewModel.load} />
      <View style={own.tools}>
        <SearchTextField
          placeholder="Search plate or driver"
          value={search}
          onChangeText={setSearch}
          skipEnsureVisible
          style={own.search}
        />
        <FilterChips
          withoutMargin
          label="Which trucks"
          wraps
          choices={OWNER_TRUCK_LIST_FILTERS}
          chosen={filter}
          onChoose={(next) => setFilter(next)}
        />
      </View>
      {lists.status === 'loading' && <Spinner />}
      {lists.status === 'ready' && shown.length === 0 && <Text style={styles.text}>No trucks match this search.</Text>}
      <View style={own.trucks}>
        {shown.map((truck) => (
          <OwnerTruckCard
            key={truck.id}
            truck={truck}
            isOpen={truck.id === openId}
            onPress={() => setOpenId(truck.id === openId ? '' : truck.id)}
          />
        ))}
      </View>
      {costEntities.length > 0 && (
        <ExpandableDetails label="Other cost centres">
          {costEntities.map(({ id, registration }) => (
            <Text key={id} style={styles.text}>{`${registration || 'Unnamed'} · not a truck`}</Text>
          ))}
        </ExpandableDetails>
      )}
    </FormScrollView>
  );
}

interface OwnerTruckCardProps {
  readonly truck: OwnerTruck;
  readonly isOpen: boolean;
  onPress(): void;
}

function OwnerTruckCard({ truck, isOpen, onPress }: OwnerTruckCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const name = truck.registration || 'Truck';
  return (
    <Pressable
      role="button"
      aria-label={name}
      aria-expanded={isOpen}
      onPress={onPress}
      style={({ pressed }) => [styles.card, own.truck, pressed && own.pressed]}
    >
      <Text style={styles.heading}>{name}</Text>
      {formatOwnerTruckFacts(truck).map((fact) => (
        <Text key={fact} style={styles.text}>
          {fact}
        </Text>
      ))}
      {truck.papers.label !== '' && <Text style={styles.strong}>{truck.papers.label}</Text>}
      {isOpen ? (
        <>
          <Text style={styles.text}>{formatOwnerTruckTrailer(truck)}</Text>
          <Text style={styles.hint}>Phone-shared location is separate from tracker GPS.</Text>
          {truck.documents.map((line) => (
            <Text key={line.key} style={styles.text}>
              {formatOwnerTruckDocument(line)}
            </Text>
          ))}
        </>
      ) : (
        <Text style={own.more}>Truck details</Text>
      )}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tools: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    search: { flexGrow: 1, flexBasis: 260, maxWidth: 480 },
    trucks: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.md },
    truck: { flexGrow: 1, flexShrink: 1, flexBasis: 300, maxWidth: 480, gap: 2 },
    pressed: { opacity: 0.7 },
    more: { paddingTop: PREMIUM_SPACE.xs, fontSize: 14, fontWeight: '700', color: accentTextColour(palette) },
  });
