import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

/**
 * Says that a load failed or is incomplete, with a "Retry" button. The notice stands below the rows, so that they don't
 * move while somebody is about to press one. If there are no rows, it takes their place.
 */
export function LoadNotice({ inPlaceOfRows = false }: { readonly inPlaceOfRows?: boolean }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const message = useListState((open) => open.read(loadStateSlice).loadError);
  const isLoading = useListState((open) => open.read(loadStateSlice).loading !== null);
  // With cached rows on screen, this is a notice and not an error.
  const isFailure = useListState((open) => open.read(loadStateSlice).savedAt === null);
  const isEmpty = useListState((open) => open.rows('visible').length === 0);
  if (!message || isEmpty !== inPlaceOfRows) return null;
  // Show only the first paragraph, so that a long message doesn't push the rows off the screen.
  const [summary, ...rest] = message.split('\n\n');
  return (
    <View role="alert" style={[styles.notice, isFailure && styles.failure, inPlaceOfRows && styles.middle]}>
      <View style={styles.words}>
        <Text style={[styles.text, isFailure && styles.failureText]}>{summary}</Text>
        {rest.length > 0 && (
          <ExpandableDetails label="Zaidi / More">
            <Text style={styles.text}>{rest.join('\n')}</Text>
          </ExpandableDetails>
        )}
      </View>
      <ActionButton
        label="Retry"
        accessibilityLabel="Retry loading this module"
        tone="plain"
        busy={isLoading}
        onPress={() => void list.reload()}
        style={styles.retry}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    notice: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      marginTop: PREMIUM_SPACE.sm,
      marginBottom: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    failure: { borderColor: palette.danger, backgroundColor: palette.dangerSoft },
    middle: {
      flexDirection: 'column',
      alignSelf: 'center',
      maxWidth: 480,
      marginVertical: 64,
      padding: PREMIUM_SPACE.lg,
    },
    words: { flexShrink: 1, flexGrow: 1 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.ink },
    failureText: { color: palette.danger },
    retry: { minHeight: 44 },
  });
