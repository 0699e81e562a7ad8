import { useEffect, useRef } from 'react';
import { StyleSheet, type TextInputInstance, useWindowDimensions, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { focusInNewWindow } from '@/ui/keyboard/focusInNewWindow';

import { ChromeIconButton } from './ChromeIconButton';
import { CHROME_SEARCH_LABEL, ChromeSearchField } from './ChromeSearchField';
import { ChromeSearchResults } from './ChromeSearchResults';
import { chromeSurface } from './chromeColours';
import type { ChromeSearch } from './useChromeSearch';

interface ChromeSearchOverlayProps {
  readonly search: ChromeSearch;
  readonly top: number;
  onClose(): void;
}

const MAX_SHARE = 0.88;

/** The search on narrow windows. Closing it keeps the typed text. */
export function ChromeSearchOverlay({ search, top, onClose }: ChromeSearchOverlayProps) {
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const field = useRef<TextInputInstance>(null);
  useEffect(() => focusInNewWindow(field), []);

  return (
    <OverlayWindow animationType="fade" aria-label={CHROME_SEARCH_LABEL} onRequestClose={onClose}>
      <View style={[styles.page, { paddingTop: top }]}>
        <View style={[styles.card, { maxHeight: height * MAX_SHARE }]}>
          <View style={styles.row}>
            <View style={styles.field}>
              <ChromeSearchField ref={field} search={search} onSubmit={search.enter} />
            </View>
            <ChromeIconButton icon="close" label="Close search" onPress={onClose} />
          </View>
          {search.text.trim() !== '' && <ChromeSearchResults search={search} />}
        </View>
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, paddingHorizontal: PREMIUM_SPACE.sm, backgroundColor: BACKDROP_COLOUR },
    card: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.sm,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: chromeSurface(palette),
    },
    row: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xs },
    field: { flex: 1 },
  });
