import { StyleSheet, Text, View } from 'react-native';

import { PremiumThemeProvider } from '@/core/theme/PremiumTheme';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

export function App() {
  return (
    <PremiumThemeProvider>
      <Greeting />
    </PremiumThemeProvider>
  );
}

function Greeting() {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.page}>
      <Text style={styles.text}>QIM HARBO</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: palette.canvas },
    text: { fontSize: 22, fontWeight: '800', color: palette.ink },
  });
