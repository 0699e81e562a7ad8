import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand/react';

import { useApiEnvironment } from '@/core/environment/useApiEnvironment';
import { sessionExpiry } from '@/core/http/sessionExpiry';
import { useAuth } from '@/core/session/useAuth';
import { premiumContentWidth } from '@/core/theme/layout';
import type { PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { WindowFrameContext } from '@/ui/dialogs/windowFrame';

import { BusyServerNotice } from './BusyServerNotice';
import { ReviewServiceBanner } from './ReviewServiceBanner';
import { SessionExpiredNotice } from './SessionExpiredNotice';

export function AppShell({ children }: PropsWithChildren) {
  const { width, contentPaddingHorizontal } = useLayoutBreakpoint();
  const styles = useStyles(buildStyles);
  const insets = useSafeAreaInsets();
  const { top } = insets;
  const environment = useApiEnvironment();
  const { token } = useAuth();
  const { isExpired } = useStore(sessionExpiry);
  const mustSignIn = token !== null && isExpired;
  const windowFrame = { insets, notice: mustSignIn && <SessionExpiredNotice top={top} /> };
  return (
    <View style={styles.window}>
      <View
        style={[styles.content, { maxWidth: premiumContentWidth(width), paddingHorizontal: contentPaddingHorizontal }]}
      >
        {environment === 'synthetic' && (
          <ReviewServiceBanner
            text="App Review — synthetic records. Not company books."
            style={{ paddingTop: top + 8 }}
          />
        )}
        <BusyServerNotice top={environment === 'synthetic' ? 0 : top} />
        {mustSignIn && <SessionExpiredNotice top={environment === 'synthetic' ? 0 : top} />}
        {/* Below a banner, screens no longer reach under the status bar, so they need insets of their own. */}
        <SafeAreaProvider>
          <WindowFrameContext value={windowFrame}>{children}</WindowFrameContext>
        </SafeAreaProvider>
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    window: { flex: 1, width: '100%', alignItems: 'center', backgroundColor: palette.canvas },
    content: { flex: 1, width: '100%', backgroundColor: palette.canvas },
  });
