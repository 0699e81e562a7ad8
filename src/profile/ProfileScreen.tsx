import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { DriverText } from '@/core/language/driverTexts';
import { useOnView } from '@/core/navigation/useOnView';
import {
  canManageTrackingProviderSettings,
  canViewStaffActivityReport,
  formatRoleLabelForProfile,
  isDriverRole,
} from '@/core/roles/roles';
import type { SessionUser } from '@/core/session/sessionUser';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ClosedSeatNote } from '@/navigation/tabs/ClosedSeatNote';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ContactNumbersSection } from '@/ui/contacts/ContactNumbersSection';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { DriverPaymentDetailsPanel } from '@/ui/payouts/DriverPaymentDetailsPanel';

import { AboutCard } from './AboutCard';
import { profileInitial } from './accountRules';
import type { AdministrationPage } from './administrationPages';
import { EmailSection } from './EmailSection';
import { Fact } from './Fact';
import { LinkRow } from './LinkRow';
import { PasswordCard } from './PasswordCard';
import { SecurityCard } from './SecurityCard';
import { useBiometricLoginStatus } from './useBiometricLoginStatus';

interface ProfileScreenProps {
  onOpen(page: AdministrationPage): void;
}

export function ProfileScreen(props: ProfileScreenProps) {
  const { token, user } = useAuth();
  return token && user && <Profile key={token} {...props} token={token} user={user} />;
}

interface ProfileProps extends ProfileScreenProps {
  readonly token: string;
  readonly user: SessionUser;
}

function Profile({ token, user, onOpen }: ProfileProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole, refreshProfile } = useAuth();
  const [deviceSignIn, readDeviceSignIn] = useBiometricLoginStatus();
  const isOnView = useOnView();
  const reload = useEffectEvent(() => {
    void refreshProfile();
    void readDeviceSignIn();
  });
  useEffect(() => {
    if (isOnView) reload();
  }, [isOnView]);
  const role = currentRole || user.role_name || user.role;
  return (
    <FormScrollView style={styles.screen} showsVerticalScrollIndicator={false}>
      <Head name={user.name} />
      <View style={[styles.content, styles.halves]}>
        <View style={styles.half}>
          <ClosedSeatNote />
          <AccountCard token={token} user={user} />
          {isDriverRole(role) && <DriverPaymentDetailsPanel token={token} />}
          <PasswordCard token={token} onForgotten={readDeviceSignIn} />
        </View>
        <View style={styles.half}>
          <AdministrationCards currentRole={currentRole} onOpen={onOpen} />
          <SecurityCard deviceSignIn={deviceSignIn} onForgotten={readDeviceSignIn} />
          <AboutCard />
          <WaysOut token={token} />
        </View>
      </View>
    </FormScrollView>
  );
}

function Head({ name }: { readonly name: string }) {
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.head, { paddingTop: top + PREMIUM_SPACE.lg }]}>
      <View aria-hidden style={styles.avatar}>
        <Text style={styles.initial}>{profileInitial(name)}</Text>
      </View>
      <Text role="heading" style={styles.name}>
        {name || 'Unknown user'}
      </Text>
    </View>
  );
}

function AccountCard({ token, user }: Pick<ProfileProps, 'token' | 'user'>) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole } = useAuth();
  const role = (user.role_name || user.role).trim() || currentRole.trim();
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Account
      </Text>
      <EmailSection token={token} user={user} />
      {user.phone_number.trim() !== '' && (
        <Fact
          label="Login phone"
          value={user.phone_number}
          hint="Used for sign-in only. Contact numbers below do not change login."
        />
      )}
      <ContactNumbersSection
        token={token}
        path="/me/contact-numbers"
        title="Contact numbers"
        hint="Add or edit call and WhatsApp numbers — tap to open"
        words={{
          unread: 'Could not load contact numbers.',
          unsaved: 'Could not save contact numbers.',
          saved: 'Contact numbers were updated. Login phone was not changed.',
        }}
      />
      <Fact label="Role" value={role ? formatRoleLabelForProfile(role) : '—'} />
    </View>
  );
}

interface AdministrationCardsProps extends ProfileScreenProps {
  readonly currentRole: string;
}

function AdministrationCards({ currentRole, onOpen }: AdministrationCardsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      {canManageTrackingProviderSettings(currentRole) && (
        <View style={styles.card}>
          <Text role="heading" style={styles.heading}>
            Settings
          </Text>
          <LinkRow
            title="Selcom"
            hint="Payment integration. Secrets stay on that screen."
            onPress={() => onOpen('SelcomIntegrations')}
          />
          <LinkRow
            title="Tracking integrations"
            hint="GPS supplier profiles. Secrets stay on that screen."
            onPress={() => onOpen('TrackingProviderSettings')}
          />
        </View>
      )}
      {canViewStaffActivityReport(currentRole) && (
        <View style={styles.card}>
          <LinkRow
            title="Staff activity (by day)"
            hint="Chagua siku, kisha uone nani aliingia kwenye app na alifanya nini."
            onPress={() => onOpen('AdminStaffActivity')}
          />
        </View>
      )}
    </>
  );
}

/** Buttons to log out and to delete the account. */
function WaysOut({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const { logout } = useAuth();
  const [guardLeaving, isLeaving] = useActionGuard();
  const [guardDeletion, isDeleting] = useActionGuard();
  const disableLogin = async () => {
    if (!(await confirmDeletion(t))) return;
    await guardDeletion(async () => {
      try {
        await mutateAuthedResource('POST', '/users/me/deletion-request', token, {});
      } catch (error) {
        return void showAlert(
          writeFailureTitle(error, 'Could not delete login'),
          parseApiError(error, 'Request failed.'),
        );
      }
      await logout();
    });
  };
  return (
    <View style={layout.waysOut}>
      <ActionButton
        tone="plain"
        icon="log-out-outline"
        label={t('Ondoka', 'Log out')}
        busy={isLeaving}
        onPress={() => void guardLeaving(logout)}
      />
      <ActionButton
        tone="danger"
        label={t('Futa akaunti', 'Delete account')}
        busy={isDeleting}
        onPress={() => void disableLogin()}
      />
    </View>
  );
}

function confirmDeletion(t: DriverText): Promise<boolean> {
  return showChoiceDialog(
    t('Unataka kufuta akaunti hii?', 'Delete this login?'),
    t(
      'Hutaweza tena kuingia HARBO. Invoice, mishahara na rekodi za benki za kampuni zitabaki. Ukihitaji kuingia tena, mwombe admin akufungulie akaunti.',
      'This disables your HARBO sign-in. Company invoices, payroll, and bank records stay in the books. An administrator must restore access if you still need it.',
    ),
    [
      { label: t('Ghairi', 'Cancel'), value: false, tone: 'cancel' },
      { label: t('Futa akaunti yangu', 'Disable my login'), value: true, tone: 'destructive' },
    ],
  );
}

const layout = StyleSheet.create({
  // Enough space that nobody presses "Delete account" by mistake.
  waysOut: { alignItems: 'flex-start', gap: PREMIUM_SPACE.xl },
});

const buildStyles = ({ navy }: PremiumPalette) =>
  StyleSheet.create({
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingBottom: PREMIUM_SPACE.lg,
      backgroundColor: navy,
    },
    avatar: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 28,
      backgroundColor: '#FFFFFF26',
    },
    initial: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: '#FFFFFF' },
    name: { flexShrink: 1, fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: '#FFFFFF' },
  });
