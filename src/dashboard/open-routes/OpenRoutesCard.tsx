/*
 * Draws the dashboard card with a figure for each open route type, and mounts the list window for
 * the type the user picks. The figures are the server's counts if all three are known, and
 * otherwise the card asks for the route lists and counts what has loaded. The sheet object links
 * the two parts: a press calls its open method, and its type both highlights the tile and mounts
 * the window. The window reads everything from that same object, so the card keeps no state of its
 * own.
 */
import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import type { DashboardData } from '../load/dashboardData';
import type { DashboardRequest } from '../load/mergedDashboardData';
import { useDashboardLists } from '../load/useDashboardLists';
import { getOpenRouteCounts, hasServerRouteCounts } from './openRouteRows';
import { OPEN_ROUTE_TYPES } from './openRouteStatus';
import { useOpenRoutesSheet } from './useOpenRoutesSheet';

/**
 * The dynamic import keeps the window's code out of this module. A plain import at the top would
 * load it together with the card, even for users who never open a list.
 */
const OpenRoutesDashboardModal = createLazyComponent(
  async () => (await import('./OpenRoutesDashboardModal')).OpenRoutesDashboardModal,
);

/**
 * Both lists are constants outside the component, so the hook gets the same array on every render.
 * A literal in the call would be a new array each time.
 */
const NONE: readonly DashboardRequest[] = [];
const ROUTES: readonly DashboardRequest[] = ['routes', 'tracking'];

interface OpenRoutesCardProps {
  readonly data: DashboardData;
  /** Reloads the dashboard after a position was posted. Resolves when the new lists are there. */
  readonly reload: () => Promise<void>;
}

/** The number of trucks on open routes, by type. Each number opens its list. */
export function OpenRoutesCard({ data, reload }: OpenRoutesCardProps) {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  const sheet = useOpenRoutesSheet(data, reload);
  // A figure may come from either source. With 7 going routes from the server, no other counts and
  // no rows yet, this gives 7, null and null.
  const figures = getOpenRouteCounts(data.operationalCounts, data.tripRouteRows);
  // React needs the same hooks in the same order on every render, so the condition picks the
  // argument and doesn't skip the call. One missing server count is enough to request the lists.
  useDashboardLists(hasServerRouteCounts(data.operationalCounts) ? NONE : ROUTES);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.title}>
        Trucks in open routes
      </Text>
      <Text style={styles.hint}>
        Safari zilizo wazi, kwa aina. Bonyeza "Open list" kuona orodha hapa hapa, pamoja na mahali lori lilipo kwa GPS.
        Unaweza kuandika namba ya lori bila nafasi, mfano "T123ABC".
      </Text>
      <View style={styles.types}>
        {OPEN_ROUTE_TYPES.map((type) => {
          // Only null turns into a dash. A count of 0 is a real answer and stays 0, which "||"
          // would lose.
          const count = figures[type] ?? '—';
          return (
            <View
              key={type}
              style={[styles.type, isCompact && styles.twoOnALine, sheet.type === type && styles.chosen]}
            >
              <ChromePressable
                aria-label={`In route (${type}): ${count}. Open list`}
                onPress={() => sheet.open(type)}
                style={styles.press}
              >
                <Text style={styles.label}>{`In route (${type})`}</Text>
                <Text style={[styles.count, count === '—' && styles.unknown]}>{count}</Text>
                <Text style={styles.link}>Open list →</Text>
              </ChromePressable>
            </View>
          );
        })}
      </View>
      <Text style={styles.hint}>
        Bonyeza Going / Return / Service kufungua dirisha — utafutaji, Excel, PDF, na kusasisha mahali (posted).
      </Text>
      {sheet.type && <OpenRoutesDashboardModal type={sheet.type} sheet={sheet} />}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    types: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    type: {
      flexGrow: 1,
      minWidth: '28%',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    twoOnALine: { minWidth: '46%' },
    chosen: selectedStyle(palette),
    press: { gap: 2, padding: PREMIUM_SPACE.md, borderRadius: PREMIUM_RADIUS.control },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.muted },
    count: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    unknown: { color: palette.muted },
    link: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
  });
