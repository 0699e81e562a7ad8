import { Text, View } from 'react-native';

import { clearQuickLogin } from '@/core/session/quickSignIn';
import { SESSION_INACTIVITY_LOGOUT_DAYS } from '@/core/session/sessionActivity';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { Fact } from './Fact';
import type { BiometricLoginStatus } from './useBiometricLoginStatus';

interface SecurityCardProps {
  readonly deviceSignIn: BiometricLoginStatus | null;
  onForgotten(): unknown;
}

export function SecurityCard({ deviceSignIn, onForgotten }: SecurityCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const forget = async () => {
    const question = 'Remove saved sign-in from this device? You can enable it again on next password login.';
    const isSure = await confirmAction('Remove Face ID sign-in', question, {
      confirmText: 'Remove',
      destructive: true,
    });
    if (!isSure) return;
    await clearQuickLogin();
    onForgotten();
  };
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Security
      </Text>
      <Text style={styles.hint}>
        You can save your sign-in on this device, and then use Face ID or your fingerprint. You stay signed in until you
        log out, or don't open the app for {SESSION_INACTIVITY_LOGOUT_DAYS} days.
      </Text>
      <Fact label="Face ID / fingerprint" value={deviceSignIn ? words(deviceSignIn) : '…'} />
      {deviceSignIn?.isSaved && (
        <View style={styles.row}>
          <ActionButton tone="plain" label="Remove Face ID / fingerprint" onPress={() => void forget()} />
        </View>
      )}
    </View>
  );
}

function words({ isPossible, isSaved }: BiometricLoginStatus): string {
  if (!isPossible) return 'Not available on this device';
  return isSaved ? 'Enabled on this device' : 'Not set up — sign in with password and tap Save when asked';
}
