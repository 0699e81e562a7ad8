import { useLayoutEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { keepFocusViewProps } from '@/ui/inputs/keepFocus';

import { hiddenMatchesMessage, noMatchMessage } from './listTexts';
import { listboxAriaProps } from './pickerAriaProps';
import { TypeaheadRow } from './TypeaheadRow';
import type { TypeaheadProps } from './types';
import { useScrollToMarkedRow } from './useScrollToMarkedRow';
import type { Typeahead } from './useTypeahead';

const DEFAULT_HINT = 'Loading list… keep typing or wait a moment.';
/** More rows than the tallest list can show at once. */
const FIRST_ROWS = 8;

interface TypeaheadListProps {
  readonly picker: Typeahead;
  readonly field: TypeaheadProps;
  /** The field's name for screen readers. */
  readonly spoken: string | undefined;
  readonly maxHeight: number;
}

export function TypeaheadList({ picker, field, spoken, maxHeight }: TypeaheadListProps) {
  const styles = useStyles(buildStyles);
  const { listId, found, hasQuery, markedAt, stalled } = picker;
  const { value, options, takesNew, showLoadingWhenEmpty = true, emptyOptionsHint = DEFAULT_HINT } = field;
  const { listRef, rowsRef, markedRowRef, onScroll } = useScrollToMarkedRow(markedAt, maxHeight);
  // Only the first rows are drawn until the user scrolls, because every keystroke waits until the rows are drawn.
  const [scrolledFor, setScrolledFor] = useState<string | null>(null);
  const drawn = scrolledFor === value || markedAt >= FIRST_ROWS - 1 ? found.rows : found.rows.slice(0, FIRST_ROWS);
  const more = hiddenMatchesMessage(found.rows.length, field.total ?? found.total, hasQuery);

  // After a change of the text, the list starts at the top again.
  useLayoutEffect(() => {
    if (scrolledFor !== null && scrolledFor !== value) listRef.current?.scrollTo({ y: 0, animated: false });
  }, [scrolledFor, value, listRef]);

  return (
    <View {...keepFocusViewProps()} style={[styles.box, { maxHeight }]}>
      <ScrollView
        ref={listRef}
        keyboardShouldPersistTaps="handled"
        bounces={false}
        nestedScrollEnabled
        scrollEventThrottle={16}
        onScrollBeginDrag={() => setScrolledFor(value)}
        onScroll={(event) => {
          if (event.nativeEvent.contentOffset.y > 0) setScrolledFor(value);
          onScroll(event);
        }}
      >
        {hasQuery && found.total === 0 && (
          <Text accessibilityLiveRegion="polite" style={styles.message}>
            {noMatchMessage({ optionCount: options.length, takesNew, emptyOptionsHint, showLoadingWhenEmpty, stalled })}
          </Text>
        )}
        {found.rows.length > 0 && (
          <View {...listboxAriaProps(listId, spoken)} ref={rowsRef}>
            {drawn.map((option, at) => (
              <TypeaheadRow
                key={`${option.id} ${option.label}`}
                ref={at === markedAt ? markedRowRef : undefined}
                option={option}
                query={value}
                at={at}
                marked={at === markedAt}
                picker={picker}
              />
            ))}
          </View>
        )}
        {more !== '' && <Text style={styles.message}>{more}</Text>}
        {field.footer}
      </ScrollView>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
      boxShadow: '0 8px 24px rgba(7, 14, 26, 0.16)',
    },
    message: { padding: PREMIUM_SPACE.md, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
