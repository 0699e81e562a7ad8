import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';

/** Truck documents have a module of their own, which is shown in place of the list. */
export function TruckDocuments({
  title,
  embedInModuleChrome = false,
  initialTruckDocumentFilter = 'all',
  initialOpenAction = '',
  initialQuery,
  opening,
  isModuleTabActive,
}: ResourceListScreenProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.host}>
      {!embedInModuleChrome && (
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      )}
      <AppScreen
        name="TruckDocumentsModule"
        props={{
          embedInModuleChrome,
          initialTruckDocumentFilter,
          initialOpenAction,
          initialQuery,
          opening,
          isModuleTabActive,
        }}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    host: { flex: 1, backgroundColor: palette.canvas },
    title: {
      paddingTop: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.lg,
      fontSize: PREMIUM_TYPE.title,
      fontWeight: '800',
      color: palette.ink,
    },
  });
