import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { showMainScreens } from '@/core/navigation/navigationRef';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { handoffSharedDocument, takeQueuedShare } from './sharedDocuments';

/** Keeps the place of the document review: a shared file stays queued until it is there. */
export function DocumentReviewScreen() {
  const styles = useStyles(buildStyles);
  // Taking the file ends the wait for a sign-in; without that every later sign-in would start here.
  useEffect(() => {
    handoffSharedDocument({ authenticated: true, incoming: takeQueuedShare() });
  }, []);

  return (
    <View style={styles.page}>
      <Text style={styles.sentence}>
        Document review is not available yet: shared files wait here and are not posted.
      </Text>
      <ActionButton label="Rudi / Back" onPress={() => showMainScreens()} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: PREMIUM_SPACE.xl,
      padding: PREMIUM_SPACE.xl,
      backgroundColor: palette.canvas,
    },
    sentence: {
      maxWidth: 360,
      textAlign: 'center',
      fontSize: PREMIUM_TYPE.body,
      lineHeight: 22,
      color: palette.ink,
    },
  });
