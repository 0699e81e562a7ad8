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

/** Of most buttons on a card: while one changes its word, the amounts before them stay in their column. */
const BUTTON_WIDTH = 74;

interface CardActionsProps extends RowViewProps {
  readonly header: CardHeader;
  readonly isOpen: boolean;
  /** For so many buttons beside the one for the details. */
  readonly room: number;
}

export function CardActions({ row, rowId, header, isOpen, room }: CardActionsProps) {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  // A phone's list draws the next rows with the cards of those that have left the screen.
  const [unfoldedId, unfold] = useState<string | null>(null);
  const showsMore = unfoldedId === rowId;
  const further = showsMore ? header.moreActions : [];
  const buttons = (actions: readonly CardAction[]) =>
    actions.map((action) => <CardButton key={action.name} row={row} action={action} />);
  return (
    <PlainView
      style={[
        styles.actions,
        isWide ? [styles.beside, { minWidth: (room + 1) * BUTTON_WIDTH }] : styles.below,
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
          aria-label={showsMore ? 'Hide more actions' : header.moreSpoken}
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
  /** On a second line, so that the card's texts keep their room. */
  unfolded: { maxWidth: '45%' },
  below: { marginTop: -10 },
});
