import { useRef, useState } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';

import type { ModuleId } from '@/core/navigation/moduleIds';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import type { RecordSearchHit } from '@/navigation/chrome/recordHits';
import { useRecordSearch } from '@/navigation/chrome/useRecordSearch';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { useKeepAboveKeyboard } from '@/ui/typeahead/useKeepAboveKeyboard';

/** Height needed for the first results below the field. */
const ROOM_FOR_HITS = 320;

interface GlobalRecordSearchProps {
  readonly token: string;
  /** If given, the search finds only records of these modules. */
  readonly allowedModuleIds?: ReadonlySet<ModuleId>;
  readonly onOpen: (hit: RecordSearchHit) => void;
}

/** Searches all kinds of records. */
export function GlobalRecordSearch({ token, allowedModuleIds, onOpen }: GlobalRecordSearchProps) {
  const styles = useStyles(buildStyles);
  const [text, setText] = useState('');
  const { status, hits } = useRecordSearch(text.trim(), token, allowedModuleIds);
  const field = useRef<ViewInstance>(null);
  useKeepAboveKeyboard(field, hits.length > 0 ? ROOM_FOR_HITS : null);
  return (
    <View style={styles.search}>
      <View ref={field} collapsable={false}>
        <SearchTextField
          placeholder="Search trucks, plates, customers, suppliers, employees, trips, invoices..."
          value={text}
          onChangeText={setText}
          autoCapitalize="none"
          autoCorrect={false}
        />
      </View>
      {status === 'searching' && <Spinner aria-label="Searching" style={styles.note} />}
      {status === 'failed' && (
        <Text role="alert" style={[styles.note, styles.error]}>
          Search could not be loaded.
        </Text>
      )}
      {status === 'ready' && hits.length === 0 && <Text style={styles.note}>No authorized records matched.</Text>}
      {hits.length > 0 && (
        <View role="list" style={styles.hits}>
          {hits.map((hit) => (
            <View key={`${hit.openModuleId} ${hit.id}`} role="listitem">
              <ChromePressable
                onPress={() => onOpen({ ...hit, openSearchQuery: hit.openSearchQuery || hit.title })}
                style={styles.hit}
              >
                <Text style={styles.category}>{hit.category.toUpperCase()}</Text>
                <Text style={styles.title}>{hit.title}</Text>
                <Text style={styles.detail}>{hit.detail || hit.openModuleId}</Text>
              </ChromePressable>
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    search: { gap: PREMIUM_SPACE.sm },
    note: { alignSelf: 'flex-start', fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    error: { color: palette.danger },
    hits: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    hit: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      columnGap: PREMIUM_SPACE.sm,
      minHeight: 44,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderRadius: PREMIUM_RADIUS.card,
    },
    category: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: accentTextColour(palette) },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    detail: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
