import { StyleSheet, View } from 'react-native';

import { PremiumThemeProvider } from '@/core/theme/PremiumTheme';
import { PRESS_TRACKING_PROPS } from '@/platform/pressListeners';
import { DialogHost } from '@/ui/dialogs/DialogHost';
import { SecondTapShield } from '@/ui/dialogs/SecondTapShield';

import { AppErrorBoundary } from './AppErrorBoundary';
import { AppFrame } from './AppFrame';

export function App() {
  return (
    <AppErrorBoundary>
      <PremiumThemeProvider>
        <View {...PRESS_TRACKING_PROPS} style={styles.app}>
          <AppFrame />
          <DialogHost />
          <SecondTapShield />
        </View>
      </PremiumThemeProvider>
    </AppErrorBoundary>
  );
}

const styles = StyleSheet.create({ app: { flex: 1 } });
