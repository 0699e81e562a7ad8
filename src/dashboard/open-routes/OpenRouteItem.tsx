/*
 * Draws one open route as a card with two halves: the route's details, and its positions. The
 * second half shows either the last posted position with a button, or a form for a new one. The
 * item holds no state of its own: the form's values live in `sheet`, and each input or button
 * calls back into it. A change there decides what the item shows next.
 */
import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TrackingPositionComposer } from '@/ui/fleet/TrackingPositionComposer';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import type { DashboardOpenRouteRow } from './openRouteRows';
import type { OpenRoutesSheet } from './useOpenRoutesSheet';

interface OpenRouteItemProps {
  /**
   * Texts arrive ready to show. An empty customer, invoice or posted position appears as a dash,
   * and an empty `line` is left out altogether.
   */
  readonly row: DashboardOpenRouteRow;
  /**
   * Holds the draft position and the actions on it, from `startPosition` through `changePosition`
   * to `postPosition` or `cancelPosition`.
   */
  readonly sheet: OpenRoutesSheet;
}

/** An open route. On wide screens, its details are on the left and the truck's positions on the right. */
export function OpenRouteItem({ row, sheet }: OpenRouteItemProps) {
  const styles = useStyles(buildStyles);
  // Each entry of `liveLines` is also its React key, so the texts must differ within one row.
  const { truck, routeType, customer, invoice, line, posted, liveLines } = row;
  // The sheet has one draft, and the form appears only where its `routeId` equals the row's. While
  // `busy` is true, Cancel is disabled.
  const { draft, busy } = sheet;
  return (
    <View style={styles.card}>
      <View style={styles.half}>
        <Text style={styles.truck}>{`${truck} · ${routeType}`}</Text>
        <Text style={styles.text}>{`Customer: ${customer || '—'}`}</Text>
        <Text style={styles.text}>{`Invoice: ${invoice || '—'}`}</Text>
        {line !== '' && <Text style={styles.hint}>{line}</Text>}
      </View>
      <View style={styles.half}>
        {draft?.routeId === row.routeId ? (
          <>
            <TrackingPositionComposer
              place={draft.place}
              date={draft.date}
              busy={busy}
              onPlace={(place) => sheet.changePosition({ place })}
              onDate={(date) => sheet.changePosition({ date })}
              onSubmit={() => void sheet.postPosition()}
            />
            <ActionButton
              label="Cancel"
              tone="quiet"
              disabled={busy}
              onPress={sheet.cancelPosition}
              style={styles.link}
            />
          </>
        ) : (
          <View style={styles.posted}>
            <Text style={styles.text}>{`Posted (last user update): ${posted || '—'}`}</Text>
            <ActionButton
              label="Post position →"
              accessibilityLabel={`Post a position for ${truck}`}
              tone="quiet"
              onPress={() => sheet.startPosition(row)}
              style={styles.link}
            />
          </View>
        )}
        {liveLines.map((live) => (
          <Text key={live} style={styles.live}>
            {live}
          </Text>
        ))}
      </View>
    </View>
  );
}

/**
 * The wide and narrow layouts need no width check. Each half starts at 300 and may grow, so both
 * fit side by side only if the card has 600 plus the column gap inside its padding. Below that,
 * the second half wraps under the first and both take the full width. The links have no padding,
 * which lines their text up with the rest, and `minHeight` keeps them tall enough to press.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      ...recordCardStyle(palette),
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: PREMIUM_SPACE.xl,
      rowGap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
    },
    half: { flexGrow: 1, flexShrink: 1, flexBasis: 300, gap: 2 },
    truck: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    live: { fontSize: 14, lineHeight: 20, color: accentTextColour(palette) },
    posted: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.lg },
    link: { alignSelf: 'flex-start', minHeight: 44, paddingHorizontal: 0, paddingVertical: 0 },
  });
