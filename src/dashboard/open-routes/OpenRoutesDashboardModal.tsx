/*
 * Shows the open routes of one type in a window that slides up, with search, exports and the form
 * for posting a position. Rows, search text, draft and busy state all belong to the sheet object,
 * and the window itself holds just a handle on the list. The search narrows the rows to the
 * visible ones, and the list and all three exports take that same array, so users export what they
 * see. When a draft begins, the window scrolls to the row it belongs to.
 */
import { useEffect, useRef } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';

import type { DashboardRequest } from '../load/mergedDashboardData';
import { useDashboardLists } from '../load/useDashboardLists';
import { OpenRouteItem } from './OpenRouteItem';
import type { OpenRouteType } from './openRouteStatus';
import { openRoutesSheetTitle, searchOpenRoutes } from './openRoutesExport';
import { shareOpenRoutesFile, shareOpenRoutesText } from './shareOpenRoutes';
import type { OpenRoutesSheet } from './useOpenRoutesSheet';

/**
 * More than the card needs for its figures: the rows also show invoice numbers, customers from
 * invoices and live GPS lines.
 */
const READS: readonly DashboardRequest[] = ['routes', 'tracking', 'invoices', 'liveVehicles'];
/** Time for the form in the row to appear. */
const BEFORE_SCROLL_MS = 120;

interface OpenRoutesDashboardModalProps {
  readonly type: OpenRouteType;
  /**
   * The card's own sheet object. The backdrop, the Close button and the window's close request all
   * call its close method, so there is one way out.
   */
  readonly sheet: OpenRoutesSheet;
}

/** The open routes of one type. Users can search and export them, and post positions. */
export function OpenRoutesDashboardModal({ type, sheet }: OpenRoutesDashboardModalProps) {
  const styles = useStyles(buildStyles);
  // Null until the list is mounted, hence the optional call in the timer below.
  const list = useRef<RowListHandle>(null);
  const isReading = useDashboardLists(READS);
  const { rows, search, draft, busy } = sheet;
  const title = openRoutesSheetTitle(type);
  const visible = searchOpenRoutes(rows, search);
  // The index counts within the visible rows, because those are the items the list scrolls
  // through. If the draft is for the second of two rows, this is 1. If a search hides that row, it
  // is -1 and nothing scrolls.
  const editedAt = draft ? visible.findIndex(({ routeId }) => routeId === draft.routeId) : -1;

  // Depends on the index and not on the draft, so typing in the form doesn't scroll again while
  // the row keeps its place. If a new search moves the row from 5 to 0, the list follows it.
  useEffect(() => {
    if (editedAt < 0) return;
    const timer = setTimeout(() => list.current?.scrollToRow(editedAt), BEFORE_SCROLL_MS);
    // Cancels a scroll that is still waiting when the row moves or the window closes, so an old
    // index is never used.
    return () => clearTimeout(timer);
  }, [editedAt]);

  // The backdrop must come before the sheet. Later siblings lie on top, so in the other order it
  // would cover the list and take its presses.
  return (
    <OverlayWindow animationType="slide" aria-label={title} onRequestClose={sheet.close}>
      <View style={styles.page}>
        <Pressable aria-label="Dismiss" tabIndex={-1} onPress={sheet.close} style={StyleSheet.absoluteFill} />
        <View style={styles.sheet}>
          <View style={styles.top}>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            {busy && <Spinner aria-label="Posting…" />}
            <ActionButton label="Close" accessibilityLabel="Close list" tone="quiet" onPress={sheet.close} />
          </View>
          <View style={styles.tools}>
            <SearchTextField
              placeholder="Search by customer, truck, invoice…"
              value={search}
              onChangeText={sheet.setSearch}
              autoCapitalize="none"
              skipEnsureVisible
              style={styles.search}
            />
            <ExportButton
              label="Excel"
              disabled={visible.length === 0}
              onPress={() => shareOpenRoutesFile('xlsx', type, search, visible)}
            />
            <ExportButton
              label="PDF"
              disabled={visible.length === 0}
              onPress={() => shareOpenRoutesFile('pdf', type, search, visible)}
            />
            <ActionButton
              label="Export list (posted + live) →"
              tone="quiet"
              onPress={() => void shareOpenRoutesText(visible)}
              style={styles.link}
            />
          </View>
          <View style={styles.list}>
            <RowList
              ref={list}
              items={visible}
              keyOf={({ routeId }) => routeId}
              renderItem={(row) => <OpenRouteItem row={row} sheet={sheet} />}
              header={
                <Note text="Posted = last position/stage (user). Live = GPS when the unit name matches the truck plate. Wialon trucks show tracking unavailable." />
              }
              empty={<Note text={emptyText(sheet, isReading)} />}
              bottomSpace={120}
            />
          </View>
        </View>
      </View>
    </OverlayWindow>
  );
}

function Note({ text }: { readonly text: string }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.note}>
      <Text style={styles.hint}>{text}</Text>
    </View>
  );
}

/**
 * Checks loading first, because an empty list says nothing about the routes until the data is
 * there.
 */
function emptyText({ isLoaded, rows }: OpenRoutesSheet, isReading: boolean): string {
  if (!isLoaded) return isReading ? 'Loading…' : "The routes haven't loaded yet.";
  // These rows are the ones before the search. If there are 4 of them and the list is still empty,
  // the search has hidden them all. With 0, there are no routes of this type.
  return rows.length > 0 ? 'No routes match this search.' : 'Hakuna routes za aina hii kwa sasa.';
}

/**
 * The sheet takes 88% of the height and sits at the bottom, which leaves a strip of backdrop above
 * it to press.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', backgroundColor: BACKDROP_COLOUR },
    sheet: {
      width: '100%',
      maxWidth: 1280,
      height: '88%',
      borderTopLeftRadius: PREMIUM_RADIUS.card,
      borderTopRightRadius: PREMIUM_RADIUS.card,
      overflow: 'hidden',
      backgroundColor: palette.canvas,
    },
    top: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingLeft: PREMIUM_SPACE.lg,
      paddingRight: PREMIUM_SPACE.xs,
      backgroundColor: palette.card,
    },
    title: { flex: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    tools: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingBottom: PREMIUM_SPACE.sm,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    search: { flexGrow: 1, flexBasis: 320, maxWidth: '100%' },
    link: { paddingHorizontal: PREMIUM_SPACE.xs },
    list: { flex: 1 },
    note: { padding: PREMIUM_SPACE.md },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
