import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { CardAction, CardHeader } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import { toggleRowDetails } from '@/resource-list/engine/rowDetails';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { PlainView } from '@/ui/lists/plainElements';

import { CardButton, SmallButton } from './CardButton';

/** Width reserved for each button, so that amounts stay in their column when a button's label changes. */
const BUTTON_WIDTH = 74;
/** Space around a label, and the average width of its letters. */
const LABEL_MARGINS = 28;
const LETTER_WIDTH = 6.6;

/** Width of the buttons on desktop: "Details" or a longer label, and `room` others. */
export function cardActionsWidth(room: number, detailsLabel: string): number {
  return room * BUTTON_WIDTH + Math.max(BUTTON_WIDTH, LABEL_MARGINS + detailsLabel.length * LETTER_WIDTH);
}

interface CardActionsProps extends RowViewProps {
  readonly header: CardHeader;
  readonly isOpen: boolean;
  /** Beside the card's texts, instead of below them. */
  readonly isBeside: boolean;
  /** How many buttons to reserve room for, besides "Details". */
  readonly room: number;
}

export function CardActions({ row, rowId, header, isOpen, isBeside, room }: CardActionsProps) {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  // Kept by row id, because phones reuse a card for another row while scrolling.
  const [unfoldedId, unfold] = useState<string | null>(null);
  const showsMore = unfoldedId === rowId;
  const further = showsMore ? header.moreActions : [];
  const buttons = (actions: readonly CardAction[]) =>
    actions.map((action) => <CardButton key={action.name} row={row} action={action} />);
  return (
    <PlainView
      style={[
        styles.actions,
        isBeside ? styles.beside : styles.below,
        isBeside && !isWide && styles.atTheTitle,
        isWide && { minWidth: cardActionsWidth(room, header.detailsLabel) },
        isWide && showsMore && styles.unfolded,
      ]}
    >
      <SmallButton
        label={isOpen ? 'Hide' : header.detailsLabel}
        aria-expanded={isOpen}
        onPress={() => toggleRowDetails(list, rowId)}
      />
      {buttons(header.actions.filter(({ destroys }) => !destroys))}
      {header.moreActions.length > 0 && (
        <SmallButton
          label={showsMore ? 'Less' : 'More'}
          aria-label={showsMore ? 'Hide more actions' : header.moreAccessibilityLabel}
          aria-expanded={showsMore}
          onPress={() => unfold(showsMore ? null : rowId)}
        />
      )}
      {buttons(further.filter(({ destroys }) => !destroys))}
      {buttons([...header.actions, ...further].filter(({ destroys }) => destroys))}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    flexShrink: 0,
    columnGap: PREMIUM_SPACE.md,
    maxWidth: '100%',
    paddingHorizontal: PREMIUM_SPACE.md,
  },
  beside: { paddingLeft: PREMIUM_SPACE.sm },
  /** The buttons wrap to a second line, so that the card's texts keep their room. */
  unfolded: { maxWidth: '45%' },
  below: { marginTop: -10 },
  /** The label is on the line of the title, and ends where the texts of other cards end. */
  atTheTitle: { marginTop: -2, paddingRight: PREMIUM_SPACE.xs },
});
