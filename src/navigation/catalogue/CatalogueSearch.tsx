/*
 * Draws the search field of the catalogue with a caption that follows the state of the search. The
 * text belongs to the caller, which gets each change through onChangeText and returns the new text
 * with a matching count; only the focus flag is kept here. The caption is a live region only
 * during a search, so screen readers announce new result counts but not the idle hints.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

interface CatalogueSearchProps {
  readonly text: string;
  onChangeText(text: string): void;
  /** How many modules the list below the search shows. */
  readonly count: number;
}

export function CatalogueSearch({ text, onChangeText, count }: CatalogueSearchProps) {
  const styles = useStyles(buildStyles);
  const { t } = useDriverLanguage();
  const [focused, setFocused] = useState(false);
  // Spaces alone are no search: "  " trims to '' and keeps the idle caption, while " in " with
  // three matches shows "Showing 3".
  const searching = text.trim() !== '';
  const idle = focused ? t('Andika jina la moduli…', 'Type a module name…') : `${count} modules`;
  return (
    <View accessibilityRole="search" aria-label="Module search" style={styles.block}>
      <View style={styles.head}>
        <Text style={styles.label}>{t('Tafuta moduli', 'Search modules')}</Text>
        <Text accessibilityLiveRegion={searching ? 'polite' : 'none'} style={styles.count}>
          {searching ? `Showing ${count}` : idle}
        </Text>
      </View>
      <SearchTextField
        value={text}
        onChangeText={onChangeText}
        placeholder="Search modules by name…"
        autoCapitalize="none"
        autoCorrect={false}
        skipEnsureVisible
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(searching)}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: 6, paddingHorizontal: PREMIUM_SPACE.lg, paddingVertical: PREMIUM_SPACE.sm },
    head: { flexDirection: 'row', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    count: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
