import { memo, useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { buildGpsTarget, type OpenTargetHandler } from '@/navigation/opening/openTargets';
import { openWebPage } from '@/platform/links';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { CardGrid } from './CardGrid';
import { Counts } from './Count';
import { joinWithDots } from './cardTexts';
import { createPremiumStyles } from './commandCenterStyles';
import { filterHomeOpsPreview, HOME_TRUCK_PREVIEW_LIMIT, type HomeOpsPreviewRow, homeOpsCounts } from './homeFleet';
import type { HomeFleetKind } from './homeFleetRows';
import { LinkButton } from './LinkButton';
import type { CommandCenterState } from './useCommandCenter';

interface FleetBlockProps {
  readonly center: CommandCenterState;
  readonly rows: readonly HomeOpsPreviewRow[];
  readonly attentionCount: number;
  readonly sheetKind: HomeFleetKind | null;
  readonly showsAllAlerts: boolean;
  readonly onOpen: OpenTargetHandler;
  onReload(): void;
  onShowKind(kind: HomeFleetKind): void;
  onToggleAlerts(): void;
  onOpenTracking(): void;
}

const TILES = [
  ['Moving', 'moving'],
  ['Stopped', 'stopped'],
  ['Offline', 'offline'],
] as const;
/** Number of results drawn at once. Drawing thousands would slow down typing. */
const MATCHES_AT_ONCE = 24;

/** The fleet in four figures, and the location of each truck. */
export function FleetBlock({ center, rows, attentionCount, ...props }: FleetBlockProps) {
  const styles = useStyles(createPremiumStyles);
  const { document, isLoading, error } = center;
  const isAnswered = document !== null && document.dataStatus !== 'unavailable';
  const counts = homeOpsCounts(rows, attentionCount);
  return (
    <View role="group" aria-label="Fleet operations" style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          Fleet
        </Text>
        <ChromeIconButton icon="refresh" label="Refresh fleet" disabled={isLoading} onPress={props.onReload} />
      </View>
      {error !== '' && (
        <Text role="alert" style={styles.unavailable}>
          {error}
        </Text>
      )}
      {!document && !isLoading && <LinkButton label="Load fleet" onPress={props.onReload} />}
      <Counts
        counts={[
          ...TILES.map(([label, kind]) => ({
            label,
            tone: kind,
            value: isAnswered || rows.length > 0 ? counts[kind] : '—',
            selected: props.sheetKind === kind,
            onPress: () => props.onShowKind(kind),
          })),
          {
            label: 'Needs attention',
            value: isAnswered ? counts.attention : '—',
            selected: props.showsAllAlerts,
            onPress: props.onToggleAlerts,
          },
        ]}
      />
      <Text style={styles.hint}>
        Needs attention counts the current GPS and trip alerts. Expiring documents are counted separately, in the
        Documents list.
      </Text>
      <TruckSearch rows={rows} isLoaded={document !== null} isLoading={isLoading} onOpen={props.onOpen} />
      <View style={styles.links}>
        <LinkButton label="View all" accessibilityLabel="View all trucks" onPress={() => props.onShowKind('moving')} />
        <LinkButton label="Open tracking" onPress={props.onOpenTracking} />
      </View>
    </View>
  );
}

interface TruckSearchProps {
  readonly rows: readonly HomeOpsPreviewRow[];
  readonly isLoaded: boolean;
  readonly isLoading: boolean;
  readonly onOpen: OpenTargetHandler;
}

function TruckSearch({ rows, isLoaded, isLoading, onOpen }: TruckSearchProps) {
  const styles = useStyles(createPremiumStyles);
  const [{ search, limit }, setSearch] = useState({ search: '', limit: MATCHES_AT_ONCE });
  const isSearching = search.trim() !== '';
  const found = filterHomeOpsPreview(rows, search);
  const drawn = found.slice(0, isSearching ? limit : HOME_TRUCK_PREVIEW_LIMIT);
  const nothing = isSearching ? 'No truck matches that search.' : 'No role-scoped truck GPS was returned.';
  return (
    <>
      <SearchTextField
        value={search}
        onChangeText={(text) => setSearch({ search: text, limit: MATCHES_AT_ONCE })}
        placeholder="Search registration or place"
        accessibilityLabel="Search trucks"
        autoCapitalize="characters"
        autoCorrect={false}
      />
      {drawn.length === 0 && (isLoaded || isLoading) && (
        <Text style={styles.hint}>{isLoading ? 'Loading fleet…' : nothing}</Text>
      )}
      <CardGrid>
        {drawn.map((row) => (
          <FleetTruck key={row.plate} row={row} onOpen={onOpen} />
        ))}
      </CardGrid>
      {isSearching && drawn.length < found.length && (
        <LinkButton
          label={`Show more (${drawn.length} of ${found.length})`}
          onPress={() => setSearch({ search, limit: limit + 4 * MATCHES_AT_ONCE })}
        />
      )}
    </>
  );
}

interface FleetTruckProps {
  readonly row: HomeOpsPreviewRow;
  readonly onOpen: OpenTargetHandler;
}

const FleetTruck = memo(function FleetTruck({ row, onOpen }: FleetTruckProps) {
  const styles = useStyles(createPremiumStyles);
  const { plate, mapUrl } = row;
  return (
    <View style={[styles.cell, { flexDirection: 'row', alignItems: 'center' }]}>
      <View style={{ flex: 1 }}>
        <Text style={styles.strong}>{plate}</Text>
        <Text style={styles.text}>{row.location}</Text>
        <Text style={[styles.hint, styles[row.movement]]}>
          {joinWithDots([row.speedLabel, row.movement, row.gpsLabel])}
        </Text>
        <Text style={styles.hint}>{row.trackerLine}</Text>
        {row.driverLine !== null && <Text style={styles.hint}>{row.driverLine}</Text>}
      </View>
      <View>
        {mapUrl !== null && (
          <LinkButton
            label="Map"
            accessibilityLabel={`Map ${plate}`}
            onPress={() => void openWebPage(mapUrl).catch(() => {})}
          />
        )}
        <LinkButton
          label="Details"
          accessibilityLabel={`Details ${plate}`}
          onPress={() => onOpen(buildGpsTarget(plate))}
        />
      </View>
    </View>
  );
});
