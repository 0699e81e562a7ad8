/*
 * Shows a fixed notice in browsers that the operations app needs a phone, without loading the site
 * or keeping any state.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_CHROME } from '@/core/theme/palette';
import { Icon } from '@/ui/icons/Icon';

/**
 * The name matches the phone version, because a web bundle picks the `.web` file for the same
 * import. Rename both together.
 */
export function QimOperationsApp() {
  return (
    <View style={styles.page}>
      <Icon name="phone-portrait-outline" size={48} color={PREMIUM_CHROME.navyMid} />
      <Text role="heading" style={styles.title}>
        The operations app is for phones
      </Text>
      <Text style={styles.text}>It can't be used in a browser. Install it on an Android phone or an iPhone.</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 12, backgroundColor: '#FFFFFF' },
  title: { fontSize: 20, fontWeight: '600', textAlign: 'center', color: PREMIUM_CHROME.navyMid },
  text: { maxWidth: 420, fontSize: 16, lineHeight: 24, textAlign: 'center', color: PREMIUM_CHROME.muted },
});
