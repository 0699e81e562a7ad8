import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { TrackingProviderForm } from './TrackingProviderForm';
import { createTrackingDesk, type TrackingDesk } from './trackingDesk';
import type { TrackingProvider } from './trackingProfile';

const HELP =
  'GPS suppliers on this account stay as separate profiles. Wialon is no longer a provider. Navirec and other non-Wialon providers can be saved. A truck still assigned to Wialon shows tracking unavailable until you reassign it.';
const LEGACY_HELP = 'This server supports only one GPS supplier for all trucks.';

/** Settings for the GPS suppliers, which tell the server where the trucks are. */
export function TrackingProviderSettingsScreen() {
  const { token } = useAuth();
  return token && <Suppliers key={token} token={token} />;
}

function Suppliers({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const [desk] = useState(() => createTrackingDesk(token));
  useDesk(desk);
  const { suppliers, open } = useStore(desk.store);
  const [saved, setSaved] = useState(0);
  const known = suppliers.value;
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <ReadFailure message={suppliers.message} onRetry={desk.load} />
      {suppliers.status === 'loading' && (
        <View style={styles.row}>
          <ActivityIndicator aria-hidden />
          <Text style={styles.text}>Loading tracking settings…</Text>
        </View>
      )}
      {known && <Text style={styles.hint}>{known.kind === 'legacy' ? LEGACY_HELP : HELP}</Text>}
      {known?.kind === 'legacy' && (
        <TrackingProviderForm
          // A new key after each save loads the server's values into the form.
          key={saved}
          desk={desk}
          id={null}
          record={known.record}
          onSaved={() => {
            if (desk.store.getState().suppliers.status === 'ready') setSaved(saved + 1);
          }}
        />
      )}
      {known?.kind === 'profiles' && (open ? <OpenForm desk={desk} /> : <SupplierList desk={desk} list={known.list} />)}
    </FormScrollView>
  );
}

interface PartProps {
  readonly desk: TrackingDesk;
}

function OpenForm({ desk }: PartProps) {
  const open = useStore(desk.store, (state) => state.open);
  if (!open?.record) return <ActivityIndicator aria-label="Loading" />;
  return <TrackingProviderForm key={open.id} desk={desk} id={open.id} record={open.record} />;
}

interface SupplierListProps extends PartProps {
  readonly list: readonly TrackingProvider[];
}

function SupplierList({ desk, list }: SupplierListProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      <View style={styles.row}>
        <ActionButton label="+ Add GPS supplier" onPress={desk.create} />
      </View>
      {list.length === 0 && (
        <Text style={styles.text}>
          No supplier profiles yet. Tap Add to create one (or migrate from legacy settings).
        </Text>
      )}
      <View style={styles.halves}>
        {list.map((provider) => (
          <SupplierCard key={provider.id} desk={desk} provider={provider} />
        ))}
      </View>
    </>
  );
}

interface SupplierCardProps extends PartProps {
  readonly provider: TrackingProvider;
}

function SupplierCard({ desk, provider }: SupplierCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { id, name, baseUrl, isDefault, isActive } = provider;
  const busy = useStore(desk.store, (state) => state.busy);
  const working = busy.get('suppliers');
  const remove = async () => {
    const question = `Remove "${name}"? This is blocked if trucks are still assigned to it.`;
    const options = { confirmText: 'Delete', destructive: true };
    if (await confirmAction('Delete supplier profile', question, options)) await desk.remove(id);
  };
  return (
    <View role="group" aria-label={name} style={[styles.card, styles.half, layout.card]}>
      <View style={styles.row}>
        <Text style={styles.strong}>{name}</Text>
        {isDefault && <Text style={styles.hint}>Default</Text>}
        {!isActive && <Text style={styles.message}>Inactive</Text>}
      </View>
      {baseUrl !== '' && <Text style={styles.text}>{baseUrl}</Text>}
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Edit"
          accessibilityLabel={`Edit: ${name}`}
          disabled={busy.size > 0}
          onPress={() => void desk.edit(id)}
        />
        {!isDefault && (
          <ActionButton
            tone="plain"
            label="Set default"
            accessibilityLabel={`Set default: ${name}`}
            busy={working === `default ${id}`}
            disabled={busy.size > 0}
            onPress={() => void desk.setDefault(id)}
          />
        )}
        <ActionButton
          tone="danger"
          label="Delete"
          accessibilityLabel={`Delete: ${name}`}
          busy={working === `delete ${id}`}
          disabled={busy.size > 0}
          onPress={() => void remove()}
        />
      </View>
    </View>
  );
}

const layout = StyleSheet.create({ card: { alignSelf: 'stretch' } });
