import { Pressable, StyleSheet, Text, View } from 'react-native';

import { buildCopyDebugInfoText } from '@/core/http/failureSnapshot';
import { getAppRelease } from '@/core/release/appRelease';
import { useStyles } from '@/core/theme/useStyles';
import { getBuildSetting } from '@/platform/buildConfig';
import { copyToClipboard } from '@/platform/clipboard';
import { showAlert } from '@/platform/dialogs';
import { openWebPage } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

export function AboutCard() {
  const styles = useStyles(buildCardPageStyles);
  const { version, build } = getAppRelease();
  const privacyPolicy = getBuildSetting('privacyPolicyUrl');
  const copy = async () => {
    const isCopied = await copyToClipboard(buildCopyDebugInfoText()).catch(() => false);
    if (!isCopied) return showAlert('Copy failed', 'Could not copy to the clipboard.');
    const sentence = 'Debug info was copied to the clipboard. You can paste it into an email or chat for support.';
    return showAlert('Copied', sentence);
  };
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Help / About
      </Text>
      <Text style={styles.text}>{version === 'Website' ? 'Web version' : `App version ${version}`}</Text>
      {build !== '' && <Text style={styles.text}>{`Build ${build}`}</Text>}
      <View style={styles.row}>
        <ActionButton tone="plain" icon="copy-outline" label="Copy debug info" onPress={() => void copy()} />
      </View>
      <Text style={styles.hint}>
        Send this to support. It contains the app version, the last error and your device.
      </Text>
      {privacyPolicy !== '' && (
        <Pressable
          role="link"
          aria-label="Privacy policy"
          onPress={() => void openWebPage(privacyPolicy)}
          style={({ pressed }) => [layout.link, pressed && layout.pressed]}
        >
          <Text style={[styles.text, layout.underlined]}>Privacy policy</Text>
        </Pressable>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  link: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center' },
  underlined: { textDecorationLine: 'underline' },
  pressed: { opacity: 0.7 },
});
