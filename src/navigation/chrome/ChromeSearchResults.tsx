import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';
import { keepFocusViewProps } from '@/ui/inputs/keepFocus';
import { useKeyboardOverlap } from '@/ui/keyboard/overlapStore';
import { listboxAriaProps } from '@/ui/typeahead/pickerAriaProps';
import { useScrollToMarkedRow } from '@/ui/typeahead/useScrollToMarkedRow';

import { chromeMuted } from './chromeColours';
import { SearchResultRow } from './SearchResultRow';
import type { ChromeSearch } from './useChromeSearch';

const MAX_HEIGHT = 420;
/** Height of the search field above the results, including the gaps. */
const FIELD_HEIGHT = 76;

/** The search results. Pressing them doesn't take the focus from the search field. */
export function ChromeSearchResults({ search }: { readonly search: ChromeSearch }) {
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const maxHeight = Math.min(MAX_HEIGHT, height - useKeyboardOverlap() - top - FIELD_HEIGHT);
  const { listRef, rowsRef, markedRowRef, onScroll } = useScrollToMarkedRow(search.markedAt, maxHeight);
  const rows = search.sections.flatMap((section) => section.rows);
  return (
    <View {...keepFocusViewProps()} style={[styles.panel, { maxHeight }]}>
      <ScrollView
        {...listboxAriaProps(search.listId, 'Search results')}
        ref={listRef}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onScroll={onScroll}
        contentContainerStyle={styles.content}
      >
        <View ref={rowsRef}>
          {search.sections.map((section) => (
            <View key={section.title} role="group" aria-label={section.title} style={styles.section}>
              <View style={styles.head}>
                <Text style={styles.title}>{section.title}</Text>
                {section.searching && <Spinner aria-label="Searching" />}
              </View>
              {section.rows.map((row) => {
                const at = rows.indexOf(row);
                const marked = at === search.markedAt;
                return (
                  <SearchResultRow
                    key={row.id}
                    ref={marked ? markedRowRef : undefined}
                    row={row}
                    at={at}
                    listId={search.listId}
                    marked={marked}
                    onPress={() => search.openRow(row)}
                  />
                );
              })}
              {section.note !== '' && <Text style={styles.note}>{section.note}</Text>}
            </View>
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { flexShrink: 1 },
    content: { padding: PREMIUM_SPACE.sm },
    section: { paddingBottom: PREMIUM_SPACE.xs },
    head: {
      minHeight: 28,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.sm,
    },
    title: { fontSize: 11, fontWeight: '700', letterSpacing: 0.6, color: chromeMuted(palette) },
    note: {
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingBottom: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      color: chromeMuted(palette),
    },
  });
