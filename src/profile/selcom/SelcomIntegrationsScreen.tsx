import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useOnView } from '@/core/navigation/useOnView';
import { canManageTrackingProviderSettings } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { PasswordField } from '@/ui/inputs/PasswordField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { CentredPage } from '@/ui/pages/CentredPage';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { createSelcomCredentialsViewModel, type SelcomCredentialsViewModel } from './selcomCredentialsViewModel';
import { buildSelcomStatusLines, readSelcomStatus, SELCOM_CREDENTIAL_NAME } from './selcomStatus';
import { allowedSelcomSteps, type SelcomStep } from './selcomSteps';

const STEPS: readonly (readonly [SelcomStep, label: string])[] = [
  ['candidate', 'Save candidate'],
  ['test', 'Test connection'],
  ['activate', 'Activate'],
];

/** Replaces the company's credential at Selcom. Only the server communicates with Selcom. */
export function SelcomIntegrationsScreen() {
  const { token, currentRole } = useAuth();
  const styles = useStyles(buildCardPageStyles);
  if (!canManageTrackingProviderSettings(currentRole)) {
    return (
      <CentredPage>
        <Text style={styles.text}>Only an authorised Admin or CEO can replace Selcom credentials.</Text>
      </CentredPage>
    );
  }
  return token && <Credentials key={token} token={token} />;
}

function Credentials({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createSelcomCredentialsViewModel(token));
  useAutoReload(viewModel);
  const isOnView = useOnView();
  // The password confirms who is using this page, so it is cleared when the user leaves.
  useEffect(() => {
    if (!isOnView) viewModel.store.setState({ password: '' });
  }, [viewModel, isOnView]);
  const { status } = useStore(viewModel.store);
  const { disbursementAccount, operatingAccount } = status.value ?? readSelcomStatus(null);
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <View style={layout.head}>
        <Text role="heading" style={styles.heading}>
          Selcom Business credentials
        </Text>
        <Text style={styles.hint}>
          Enter the {SELCOM_CREDENTIAL_NAME} API key and upload the matching signing-key PEM from that credential.
          Secrets already on the server are never shown or downloaded. Do not paste them in chat.
        </Text>
        <Text style={styles.hint}>
          Disbursement account {disbursementAccount}. Operating bank {operatingAccount} is never debited by a payout and
          is not changed here. Live send stays off. Recipient lookup stays paused.
        </Text>
      </View>
      <View style={styles.halves}>
        <View style={styles.half}>
          <StatusCard viewModel={viewModel} />
        </View>
        <View style={styles.half}>
          <Replacement viewModel={viewModel} />
        </View>
      </View>
      <Audit viewModel={viewModel} />
    </FormScrollView>
  );
}

interface PartProps {
  readonly viewModel: SelcomCredentialsViewModel;
}

function StatusCard({ viewModel }: PartProps) {
  const styles = useStyles(buildCardPageStyles);
  const { status, lastKind } = useStore(viewModel.store);
  return (
    <View role="group" aria-label="Status" style={styles.card}>
      <ReadFailure message={status.message} onRetry={viewModel.load} />
      {status.status === 'loading' && <Spinner />}
      {status.value &&
        buildSelcomStatusLines(status.value, lastKind).map(([label, value]) => (
          <View key={label} style={layout.line}>
            <Text style={[styles.hint, layout.label]}>{label}</Text>
            <Text selectable style={[styles.text, layout.value]}>
              {value}
            </Text>
          </View>
        ))}
    </View>
  );
}

function Replacement({ viewModel }: PartProps) {
  const styles = useStyles(buildCardPageStyles);
  const { password, typed, tested, pemName, pemError, result, status, isUnclear, busy } = useStore(viewModel.store);
  const { setState } = viewModel.store;
  const allowed = allowedSelcomSteps({ password, typed, tested, status: status.value });
  return (
    <View style={styles.card}>
      <PasswordField
        label="Your password"
        placeholder="Re-enter your Admin password"
        autoComplete="current-password"
        value={password}
        onChangeText={(text) => setState({ password: text })}
      />
      <PasswordField
        label="API key"
        placeholder={`${SELCOM_CREDENTIAL_NAME} API key`}
        // Keeps password managers from saving the API key, or filling in a password.
        autoComplete="one-time-code"
        value={typed.apiKey}
        onChangeText={(apiKey) => setState({ typed: { ...typed, apiKey } })}
      />
      <ActionButton
        tone="plain"
        icon="document-outline"
        label={pemName ? `PEM: ${pemName}` : `Required: upload ${SELCOM_CREDENTIAL_NAME} PEM`}
        onPress={() => void viewModel.choosePem()}
      />
      <FieldError message={pemError} />
      <Text style={styles.hint}>
        Choose the original .pem file. Do not rename it or paste the private key. The picker accepts the file even if
        the browser reports it as text, binary or an unknown type.
      </Text>
      <View style={styles.row}>
        {STEPS.map(([step, label]) => (
          <ActionButton
            key={step}
            tone={step === 'activate' ? 'primary' : 'plain'}
            label={label}
            busy={busy.get('step') === step}
            disabled={busy.size > 0 || isUnclear || !allowed.has(step)}
            onPress={() => void viewModel.run(step)}
          />
        ))}
      </View>
      {result !== '' && result !== status.message && (
        <Text role="status" style={styles.message}>
          {result}
        </Text>
      )}
      <Text style={styles.hint}>
        Save candidate stores the key and PEM without calling Selcom. Test connection is a balance-only check. Activate
        uses that last successful test and does not look up a recipient or enable live send.
      </Text>
      <Text style={styles.hint}>
        Replacement does not enable live sending, reuse a blocked credential, or create payments.
      </Text>
    </View>
  );
}

function Audit({ viewModel }: PartProps) {
  const styles = useStyles(buildCardPageStyles);
  const { audit } = useStore(viewModel.store);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Audit (no secrets)
      </Text>
      <ReadFailure message={audit.message} onRetry={viewModel.load} />
      {audit.value?.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two entries may read the same
        <Text key={index} style={styles.text}>
          {line}
        </Text>
      ))}
      {audit.value?.length === 0 && <Text style={styles.hint}>No credential changes recorded yet.</Text>}
    </View>
  );
}

const layout = StyleSheet.create({
  head: { gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  label: { width: 140 },
  value: { flexGrow: 1, flexBasis: 180, maxWidth: '100%' },
});
