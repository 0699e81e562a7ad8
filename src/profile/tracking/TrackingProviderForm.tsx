import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { mergeFormWithLatest } from '@/core/view-models/mergeFormWithLatest';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Icon } from '@/ui/icons/Icon';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { PasswordField } from '@/ui/inputs/PasswordField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import {
  autofixSwappedTrackingUrls,
  getNavirecUrls,
  TRACKING_FORM_PARTS,
  type TrackingProviderForm as Values,
  validateTrackingForm,
} from './trackingForm';
import { connectionStatusLabel, type TrackingProviderDetails } from './trackingProvider';
import type { TrackingProvidersViewModel } from './trackingProvidersViewModel';

interface TrackingProviderFormProps {
  readonly viewModel: TrackingProvidersViewModel;
  /** Null for the only GPS supplier of an older server. Empty for a new supplier. */
  readonly id: string | null;
  readonly record: TrackingProviderDetails;
  onSaved?(): void;
}

const PLAIN = { autoCapitalize: 'none', autoCorrect: false } as const;

export function TrackingProviderForm({ viewModel, id, record, onSaved }: TrackingProviderFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const [opened, setOpened] = useState(record.form);
  const [form, setForm] = useState(record.form);
  const [isDefault, setDefault] = useState(record.isDefault);
  const [connection, setConnection] = useState(record.connectionStatus);
  const [problem, setProblem] = useState('');
  const busy = useStore(viewModel.store, (state) => state.busy);
  const isLegacy = id === null;
  const change = (changes: Partial<Values>) => {
    setForm({ ...form, ...changes });
    setProblem('');
  };

  const save = async () => {
    if (!isLegacy && !form.name.trim()) return setProblem('Enter a supplier name (for example Navirec).');
    const corrected = autofixSwappedTrackingUrls(form);
    setForm(corrected.form);
    const refusal = validateTrackingForm(corrected.form);
    setProblem(refusal ?? '');
    if (refusal) return;
    const isSaved = await viewModel.save({
      id,
      opened,
      typed: corrected.form,
      // Sent only if the user has ticked it, because a colleague may have chosen another default since.
      isDefault: isDefault && !(id && record.isDefault),
      note: corrected.note,
      onLatest(latest) {
        setForm((typed) => mergeFormWithLatest(TRACKING_FORM_PARTS, { opened, typed, latest }).form);
        setOpened(latest);
      },
    });
    if (isSaved) onSaved?.();
  };
  const test = async () => {
    const result = await viewModel.test(id, form, isDefault);
    if (result) setConnection(result.status);
  };

  return (
    <View style={[styles.card, styles.form]}>
      <StatusLine id={id} connection={connection} source={record.credentialSource} />
      <ProviderFields form={form} record={record} hasName={!isLegacy} onChange={change} />
      {!isLegacy && (
        <CheckPressable
          checked={isDefault}
          aria-label={USE_AS_DEFAULT}
          hitSlop={12}
          onPress={() => setDefault(!isDefault)}
        >
          <Text style={styles.text}>{`${isDefault ? '☑' : '☐'} ${USE_AS_DEFAULT}`}</Text>
        </CheckPressable>
      )}
      <FieldError message={problem} />
      <View style={styles.row}>
        <ActionButton
          isPressedByEnter
          label="Save"
          busy={busy.get('suppliers') === 'save'}
          disabled={busy.size > 0}
          onPress={() => void save()}
        />
        {id !== '' && (
          <ActionButton
            tone="plain"
            label="Test connection"
            busy={busy.get('suppliers') === 'test'}
            disabled={busy.size > 0}
            onPress={() => void test()}
          />
        )}
        {!isLegacy && <ActionButton tone="quiet" label="Cancel" onPress={viewModel.close} />}
      </View>
    </View>
  );
}

const USE_AS_DEFAULT = 'Use as default supplier for new trucks';

interface ProviderFieldsProps extends Pick<TrackingProviderFormProps, 'record'> {
  readonly form: Values;
  /** False for the only GPS supplier of an older server, which has no name. */
  readonly hasName: boolean;
  onChange(changes: Partial<Values>): void;
}

/** The supplier's name, and how the server connects to it. */
function ProviderFields({ form, record, hasName, onChange: change }: ProviderFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      {hasName && (
        <View style={styles.fields}>
          <FormTextField
            label="Supplier name"
            placeholder="Navirec"
            value={form.name}
            onChangeText={(name) => change({ name })}
            containerStyle={styles.field}
          />
          <FormTextField
            {...PLAIN}
            label="Slug (optional)"
            placeholder="navirec"
            value={form.slug}
            onChangeText={(slug) => change({ slug })}
            containerStyle={styles.field}
          />
        </View>
      )}
      <View style={styles.fields}>
        <FormTextField
          {...PLAIN}
          label="Base API URL"
          placeholder={getNavirecUrls().api}
          keyboardType="url"
          value={form.baseUrl}
          onChangeText={(baseUrl) => change({ baseUrl })}
          containerStyle={styles.field}
        />
        <FormTextField
          {...PLAIN}
          label="Login page URL (branded site)"
          placeholder="https://gps.example.com/login/"
          keyboardType="url"
          value={form.loginPageUrl}
          onChangeText={(loginPageUrl) => change({ loginPageUrl })}
          containerStyle={styles.field}
        />
      </View>
      <View style={styles.fields}>
        <FormTextField
          {...PLAIN}
          label="OAuth Client ID"
          placeholder="From provider login page HTML"
          value={form.oauthClientId}
          onChangeText={(oauthClientId) => change({ oauthClientId })}
          containerStyle={styles.field}
        />
        <FormTextField
          {...PLAIN}
          label="Username"
          placeholder="Provider username"
          autoComplete="off"
          value={form.username}
          onChangeText={(username) => change({ username })}
          containerStyle={styles.field}
        />
      </View>
      <View style={styles.fields}>
        <View style={styles.field}>
          <PasswordField
            label="Password"
            placeholder="New password (optional)"
            autoComplete="new-password"
            value={form.password}
            onChangeText={(password) => change({ password })}
          />
          <Text style={styles.hint}>{secretHint(record.passwordMask, 'Not set')}</Text>
        </View>
        <View style={styles.field}>
          <PasswordField
            label="API Token"
            placeholder="Provider API token (optional)"
            autoComplete="new-password"
            value={form.apiToken}
            onChangeText={(apiToken) => change({ apiToken })}
          />
          <Text style={styles.hint}>
            {secretHint(record.tokenMask, 'Not set — token login is tried first when set')}
          </Text>
        </View>
      </View>
    </>
  );
}

function secretHint(mask: string, missing: string): string {
  return mask ? `Current: ${mask} — leave blank to keep` : missing;
}

interface StatusLineProps extends Pick<TrackingProviderFormProps, 'id'> {
  readonly connection: string;
  readonly source: string;
}

function StatusLine({ id, connection, source }: StatusLineProps) {
  const styles = useStyles(buildCardPageStyles);
  const { palette } = usePremiumTheme();
  const colours: Readonly<Record<string, string>> = {
    connected: palette.success,
    mock: palette.warning,
    error: palette.danger,
  };
  const color = colours[connection] ?? palette.muted;
  const title =
    { null: 'Tracking provider settings', '': 'New supplier profile' }[String(id)] ?? connectionStatusLabel(connection);
  return (
    <View style={{ gap: 2 }}>
      <View style={styles.row}>
        <Icon name="navigate" size={20} color={color} />
        <Text role="heading" style={[styles.heading, { color }]}>
          {title}
        </Text>
      </View>
      {source !== '' && <Text style={styles.hint}>{`Credentials source: ${source}`}</Text>}
    </View>
  );
}
