import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { isSameData } from '@/core/json/isSameData';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { isTapOnControl } from '@/resource-list/engine/cardTaps';
import { canOpenRowDetails, isRowOpen, toggleRowDetails } from '@/resource-list/engine/rowDetails';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { PlainPressable, PlainView } from '@/ui/lists/plainElements';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import { CardActions } from './CardActions';
import { ResourceListCardHeader } from './ResourceListCardHeader';
import { RowDetails } from './RowDetails';
import { readCardHeader } from './readCardHeader';

interface RowCardProps {
  readonly row: Row;
  /** On desktop, the rows form one table. Only its first and its last row have round corners. */
  readonly isFirst?: boolean;
  readonly isLast?: boolean;
}

/** One record of the list. Drawn again only when something that it shows has changed. */
export const RowCard = memo(function RowCard({ row, isFirst = false, isLast = false }: RowCardProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const header = useListState((open) => readCardHeader(open, row), isSameData);
  const card = useListState((open) => readCard(open, row));
  const { rowId, hasDetails, isOpen, opensRecord, Strip, Note, Panel, Workspace } = card;

  const isBeside = isWide || hasRoomForButton(header);

  const tap = () => {
    if (isTapOnControl(list)) return;
    const open = recordOpener(list);
    if (open) open(row);
    else toggleRowDetails(list, rowId);
  };

  return (
    <PlainView
      style={[
        styles.card,
        card.isCompact && styles.compact,
        isWide && [styles.joined, isFirst && styles.first, isLast && styles.last],
        card.isUrgent && styles.urgent,
        header.isSelected && styles.selected,
        isWide && (card.isUrgent || header.isSelected) && styles.onTop,
      ]}
    >
      <PlainView style={[isBeside && styles.beside, isWide && styles.centred]}>
        <PlainPressable
          // If a tap only opens the details, screen readers and keyboards use the "Details" button instead.
          accessible={opensRecord}
          tabIndex={opensRecord ? 0 : -1}
          role={opensRecord ? 'link' : undefined}
          onPress={tap}
          style={[
            styles.body,
            isWide && styles.denseBody,
            isBeside && hasDetails && styles.besideButtons,
            !hasDetails && !opensRecord && styles.still,
          ]}
        >
          <ResourceListCardHeader
            row={row}
            header={header}
            isCompact={card.isCompact}
            hasButtons={hasDetails && card.buttons > 0}
            hasTwoFactLines={card.hasTwoFactLines}
          />
          {Strip && <Strip key={`strip ${rowId}`} row={row} rowId={rowId} />}
          {Note && <Note key={`note ${rowId}`} row={row} rowId={rowId} />}
        </PlainPressable>
        {hasDetails && (
          <CardActions
            row={row}
            rowId={rowId}
            header={header}
            isOpen={isOpen}
            isBeside={isBeside}
            room={card.buttons}
          />
        )}
      </PlainView>
      {Panel && <Panel key={`panel ${rowId}`} row={row} rowId={rowId} />}
      {isOpen && <RowDetails key={`details ${rowId}`} row={row} rowId={rowId} />}
      {isOpen && Workspace && <Workspace key={`workspace ${rowId}`} row={row} rowId={rowId} />}
    </PlainView>
  );
});

/** On phones, a single button fits beside the texts, unless figures are there. */
function hasRoomForButton({ actions, moreActions, amountAfterPrimary, lines }: CardHeader): boolean {
  return actions.length + moreActions.length + lines.length === 0 && amountAfterPrimary === '';
}

function readCard(list: OpenList, row: Row) {
  const hasDetails = canOpenRowDetails(list);
  const rowId = list.rowId(row);
  const kinds = list.kinds();
  return {
    rowId,
    hasDetails,
    isOpen: hasDetails && isRowOpen(list, rowId),
    opensRecord: recordOpener(list) !== undefined,
    isCompact: list.read(viewStateSlice).viewMode === 'compact',
    isUrgent: kinds.some(({ card }) => card?.isUrgent?.(row)),
    Strip: firstPlace(kinds, 'strip'),
    Note: firstPlace(kinds, 'note'),
    Panel: firstPlace(kinds, 'panel'),
    Workspace: firstPlace(kinds, 'workspace'),
    buttons: kinds.find(({ card }) => card?.buttons)?.card?.buttons ?? 0,
    hasTwoFactLines: kinds.some(({ card }) => card?.hasTwoFactLines),
  };
}

function firstPlace(kinds: readonly RecordKind[], place: 'strip' | 'note' | 'panel' | 'workspace') {
  return kinds.find(({ card }) => card?.[place])?.card?.[place];
}

function recordOpener(list: OpenList): ((row: Row) => void) | undefined {
  for (const { card } of list.kinds()) {
    const open = card?.tap?.(list);
    if (open) return open;
  }
  return undefined;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: recordCardStyle(palette),
    compact: { marginBottom: 6, borderRadius: PREMIUM_RADIUS.control },
    urgent: {
      borderWidth: 2,
      borderColor: premiumPaint(palette, 'borderColor', '#b91c1c'),
      // Paler than other warnings, so that the card's grey texts stay readable.
      backgroundColor: palette.scheme === 'dark' ? palette.dangerSoft : '#FEF2F2',
    },
    selected: selectedStyle(palette),
    // The borders of two rows are one line.
    joined: { marginBottom: -1, borderRadius: 0 },
    first: { borderTopLeftRadius: PREMIUM_RADIUS.control, borderTopRightRadius: PREMIUM_RADIUS.control },
    last: {
      marginBottom: PREMIUM_SPACE.sm,
      borderBottomLeftRadius: PREMIUM_RADIUS.control,
      borderBottomRightRadius: PREMIUM_RADIUS.control,
    },
    // Its coloured border covers that of the next row.
    onTop: { position: 'relative', zIndex: 1 },
    beside: { flexDirection: 'row' },
    centred: { alignItems: 'center' },
    body: { flexGrow: 1, flexShrink: 1, paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: 10 },
    denseBody: { paddingVertical: 5 },
    besideButtons: { paddingRight: PREMIUM_SPACE.xs },
    still: { cursor: 'auto' },
  });
