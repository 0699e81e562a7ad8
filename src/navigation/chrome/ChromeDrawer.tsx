import type { PropsWithChildren } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';

import { chromeSurface } from './chromeColours';
import { drawerWidth } from './railSize';

/** The sidebar in windows that have no room for it beside the page. */
export function ChromeDrawer({ onClose, children }: PropsWithChildren<{ onClose(): void }>) {
  const styles = useStyles(buildStyles);
  const { width, height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  return (
    <OverlayWindow animationType="fade" aria-label="Menu" onRequestClose={onClose}>
      <View style={styles.page}>
        <View style={[styles.sheet, { width: drawerWidth(width), height, paddingBottom: Math.max(8, insets.bottom) }]}>
          {children}
        </View>
        <Pressable role="button" aria-label="Close menu" tabIndex={-1} onPress={onClose} style={styles.backdrop} />
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, flexDirection: 'row' },
    sheet: {
      maxHeight: '100%',
      backgroundColor: chromeSurface(palette),
      boxShadow: '0 0 32px rgba(7, 14, 26, 0.32)',
      zIndex: 1,
    },
    backdrop: { flex: 1, backgroundColor: BACKDROP_COLOUR },
  });
