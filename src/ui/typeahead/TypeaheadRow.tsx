import type { Ref } from 'react';
import { Pressable, StyleSheet, Text, type ViewInstance } from 'react-native';
import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { optionAriaProps } from './pickerAriaProps';
import { QueryHighlightText } from './QueryHighlightText';
import type { TypeaheadOption } from './types';
import type { Typeahead } from './useTypeahead';

interface TypeaheadRowProps {
  readonly option: TypeaheadOption;
  readonly at: number;
  readonly query: string;
  readonly marked: boolean;
  readonly picker: Pick<Typeahead, 'listId' | 'pick' | 'pressInRow' | 'pressOutRow'>;
  readonly ref?: Ref<ViewInstance>;
}

export function TypeaheadRow({ option, at, query, marked, picker, ref }: TypeaheadRowProps) {
  const styles = useStyles(buildStyles);
  const { label, subtitle, detail } = option;
  const blocked = option.selectable === false;
  const explained = subtitle || (blocked && 'Tap to move trailer');
  return (
    <Pressable
      {...optionAriaProps(picker.listId, at, marked)}
      ref={ref}
      aria-label={joinFilled([label, explained, detail], '. ')}
      onPressIn={picker.pressInRow}
      onPressOut={picker.pressOutRow}
      onPress={() => picker.pick(option)}
      style={({ pressed }) => [styles.row, (marked || pressed) && styles.marked, blocked && styles.blocked]}
    >
      <QueryHighlightText text={label} query={query} style={[styles.label, blocked && styles.greyed]} />
      {subtitle ? <Text style={styles.line}>{subtitle}</Text> : null}
      {detail ? <Text style={styles.line}>{detail}</Text> : null}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      minHeight: 48,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    marked: { backgroundColor: palette.accentSoft },
    blocked: { opacity: 0.72 },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
    greyed: { color: palette.muted },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
