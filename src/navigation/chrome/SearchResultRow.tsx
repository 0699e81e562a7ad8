import type { Ref } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';
import { optionAriaProps } from '@/ui/typeahead/pickerAriaProps';
import type { SearchRow } from './buildSearchSections';
import { ChromePressable } from './ChromePressable';
import { chromeHoverFill, chromeInk, chromeMuted, chromeNavIcon } from './chromeColours';

interface SearchResultRowProps {
  readonly row: SearchRow;
  readonly listId: string;
  readonly at: number;
  readonly marked: boolean;
  onPress(): void;
  readonly ref?: Ref<ViewInstance>;
}

export function SearchResultRow({ row, listId, at, marked, onPress, ref }: SearchResultRowProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { icon, category, title, detail } = row;
  return (
    <ChromePressable
      {...optionAriaProps(listId, at, marked)}
      ref={ref}
      onPress={onPress}
      style={[styles.row, marked && styles.marked]}
    >
      <Icon name={icon} size={20} color={chromeNavIcon(palette)} />
      <View style={styles.texts}>
        {category ? <Text style={styles.category}>{category}</Text> : null}
        <Text style={styles.title}>{title}</Text>
        {/* Normally two lines are enough. Large system fonts need four. */}
        <Text numberOfLines={4} style={styles.detail}>
          {detail}
        </Text>
      </View>
    </ChromePressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 6,
      borderRadius: 10,
    },
    marked: { backgroundColor: chromeHoverFill(palette) },
    texts: { flex: 1, minWidth: 0 },
    category: { fontSize: 11, fontWeight: '700', letterSpacing: 0.4, color: chromeMuted(palette) },
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 20, fontWeight: '600', color: chromeInk(palette) },
    detail: { fontSize: PREMIUM_TYPE.meta, lineHeight: 17, color: chromeMuted(palette) },
  });
