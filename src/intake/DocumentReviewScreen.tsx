import { useEffect } from 'react';
import { StyleSheet, Text } from 'react-native';

import { showMainScreens } from '@/core/navigation/navigationRef';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';

import { handoffSharedDocument, takeQueuedShare } from './sharedDocuments';

/** Keeps the place of the document review: a shared file stays queued until it is there. */
export function DocumentReviewScreen() {
  const styles = useStyles(buildStyles);
  // Taking the file ends the wait for a sign-in; without that every later sign-in would start here.
  useEffect(() => {
    handoffSharedDocument({ authenticated: true, incoming: takeQueuedShare() });
  }, []);

  return (
    <CentredPage>
      <Text style={styles.sentence}>
        Document review is not available yet: shared files wait here and are not posted.
      </Text>
      <ActionButton label="Rudi / Back" onPress={() => showMainScreens()} />
    </CentredPage>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    sentence: {
      maxWidth: 360,
      textAlign: 'center',
      fontSize: PREMIUM_TYPE.body,
      lineHeight: 22,
      color: palette.ink,
    },
  });
