import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { navigateCeoModuleOpen, openMainTab } from '@/navigation/opening/openModule';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { AccountFigures } from './AccountFigures';
import { buildOwnerTruckAlerts, buildPayoutAvailabilityLines, getOwnerHomeTrucks } from './ownerHome';
import {
  OWNER_COMMAND_CENTER_PATH,
  type OwnerCommandCenter,
  type OwnerPayoutAvailability,
  type OwnerTruck,
  PAYOUT_AVAILABILITY_PATH,
  readOwnerCommandCenter,
  readOwnerPayoutAvailability,
} from './ownerPortalRecords';
import { formatOwnerTruckFacts } from './ownerTruckList';

const OwnerPayoutPanel = createLazyComponent(
  async () => (await import('./requests/OwnerPayoutPanel')).OwnerPayoutPanel,
);

interface HomeState {
  readonly center: Loaded<OwnerCommandCenter | null>;
  readonly availability: Loaded<OwnerPayoutAvailability | null>;
}

function createHomeViewModel(token: string) {
  const viewModel = createViewModel<HomeState>({ center: LOADING, availability: LOADING });
  const known = viewModel.store.getState;
  autoLoadField(viewModel, 'center', {
    dependsOn: [OWNER_COMMAND_CENTER_PATH],
    load: async () =>
      readOwnerCommandCenter(await fetchAuthedResource(OWNER_COMMAND_CENTER_PATH, token)) ??
      known().center.value ??
      null,
    failure: 'Home could not be loaded.',
  });
  autoLoadField(viewModel, 'availability', {
    dependsOn: [PAYOUT_AVAILABILITY_PATH],
    load: async () =>
      readOwnerPayoutAvailability(await fetchAuthedResource(PAYOUT_AVAILABILITY_PATH, token)) ??
      known().availability.value ??
      null,
  });
  return viewModel;
}

/** A truck owner's home screen: the money, warnings and the trucks. */
export function TruckOwnerCommandScreen() {
  const { token } = useAuth();
  return token ? <OwnerHome key={token} token={token} /> : null;
}

type HomeView = 'home' | 'request' | 'requests';

function OwnerHome({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createHomeViewModel(token));
  const { center, availability } = useStore(viewModel.store);
  const [view, setView] = useState<HomeView>('home');
  useAutoReload(viewModel);
  const trucks = getOwnerHomeTrucks(center.value);
  if (view !== 'home') {
    return (
      <FormScrollView key={view} style={styles.screen} contentContainerStyle={styles.content}>
        <OwnerPayoutPanel
          token={token}
          trucks={trucks}
          startOn={view === 'request' ? 'form' : 'list'}
          onLeave={() => setView('home')}
        />
      </FormScrollView>
    );
  }
  // Until the trucks are loaded, a dash is shown instead of 0.
  const count = center.value ? String(trucks.length) : '—';
  const costEntities = center.value?.costAllocation ?? [];
  return (
    <FormScrollView key="home" style={styles.screen} contentContainerStyle={styles.content}>
      <ReadFailure message={center.message} onRetry={viewModel.load} />
      {buildOwnerTruckAlerts(trucks).map((alert) => (
        <Text key={alert} style={styles.message}>
          {alert}
        </Text>
      ))}
      <View role="group" aria-label="Account" style={styles.card}>
        <Text role="heading" style={styles.heading}>
          Account
        </Text>
        <AccountFigures lines={buildPayoutAvailabilityLines(availability)} />
        <Text style={styles.hint}>Unpaid customer invoices stay separate and are not cash.</Text>
      </View>
      <Actions count={count} open={setView} />
      {(center.value || center.status === 'loading') && <MyTrucks trucks={trucks} isLoading={!center.value} />}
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

const openTrucks = () => openMainTab('OwnerTrucks');

function Actions({ count, open }: { readonly count: string; open(view: HomeView): void }) {
  const own = useStyles(buildStyles);
  return (
    <View style={own.tiles}>
      <Tile icon="car-sport" title="My trucks" line={`Malori yangu · ${count}`} onPress={openTrucks} />
      <Tile icon="cash" title="Request money" line="Omba pesa" onPress={() => open('request')} />
      <Tile icon="list" title="My requests" line="Maombi yangu" onPress={() => open('requests')} />
      <Tile
        icon="document-text"
        title="Statement"
        line="Taarifa ya akaunti"
        onPress={() => navigateCeoModuleOpen('truck-owners')}
      />
    </View>
  );
}

interface TileProps {
  readonly icon: IconName;
  readonly title: string;
  readonly line: string;
  onPress(): void;
}

function Tile({ icon, title, line, onPress }: TileProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <Pressable
      role="button"
      aria-label={title}
      onPress={onPress}
      style={({ pressed }) => [own.tile, pressed && own.pressed]}
    >
      <Icon name={icon} size={24} color={accentTextColour(palette)} />
      <View style={own.words}>
        <Text style={own.title}>{title}</Text>
        <Text style={styles.hint}>{line}</Text>
      </View>
    </Pressable>
  );
}

function MyTrucks({ trucks, isLoading }: { readonly trucks: readonly OwnerTruck[]; readonly isLoading: boolean }) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const { width } = useLayoutBreakpoint();
  const shown = trucks.slice(0, width < 720 ? 3 : 6);
  return (
    <View role="group" aria-label="My trucks" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        My trucks
      </Text>
      {isLoading && <Spinner />}
      {!isLoading && shown.length === 0 && (
        <Text style={styles.text}>No active trucks are assigned to this account.</Text>
      )}
      <View style={own.trucks}>
        {shown.map((truck) => (
          <Pressable
            key={truck.id}
            role="button"
            aria-label={truck.registration || 'Truck'}
            onPress={openTrucks}
            style={({ pressed }) => [own.truck, pressed && own.pressed]}
          >
            <Text style={styles.strong}>{truck.registration || 'Truck'}</Text>
            {formatOwnerTruckFacts(truck).map((fact) => (
              <Text key={fact} style={styles.text}>
                {fact}
              </Text>
            ))}
            {truck.papers.label !== '' && <Text style={styles.hint}>{truck.papers.label}</Text>}
          </Pressable>
        ))}
      </View>
      {trucks.length > shown.length && (
        <View style={styles.links}>
          <ActionButton tone="quiet" label="View all trucks" onPress={openTrucks} />
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    tile: {
      flexGrow: 1,
      flexBasis: 150,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      minHeight: 64,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    pressed: { opacity: 0.7 },
    words: { flexShrink: 1 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: accentTextColour(palette) },
    trucks: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    truck: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 400,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
  });
