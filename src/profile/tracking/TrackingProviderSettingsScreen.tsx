import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { Spinner } from '@/ui/icons/Spinner';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { TrackingProviderForm } from './TrackingProviderForm';
import type { TrackingProvider } from './trackingProvider';
import { createTrackingProvidersViewModel, type TrackingProvidersViewModel } from './trackingProvidersViewModel';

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
  const [viewModel] = useState(() => createTrackingProvidersViewModel(token));
  useAutoReload(viewModel);
  const { suppliers, open } = useStore(viewModel.store);
  const [saved, setSaved] = useState(0);
  const known = suppliers.value;
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <ReadFailure message={suppliers.message} onRetry={viewModel.load} />
      {suppliers.status === 'loading' && (
        <View style={styles.row}>
          <Spinner aria-hidden />
          <Text style={styles.text}>Loading tracking settings…</Text>
        </View>
      )}
      {known && <Text style={styles.hint}>{known.kind === 'legacy' ? LEGACY_HELP : HELP}</Text>}
      {known?.kind === 'legacy' && (
        <TrackingProviderForm
          // A new key after each save loads the server's values into the form.
          key={saved}
          viewModel={viewModel}
          id={null}
          record={known.record}
          onSaved={() => {
            if (viewModel.store.getState().suppliers.status === 'ready') setSaved(saved + 1);
          }}
        />
      )}
      {known?.kind === 'profiles' &&
        (open ? <OpenForm viewModel={viewModel} /> : <SupplierList viewModel={viewModel} list={known.list} />)}
    </FormScrollView>
  );
}

interface PartProps {
  readonly viewModel: TrackingProvidersViewModel;
}

function OpenForm({ viewModel }: PartProps) {
  const open = useStore(viewModel.store, (state) => state.open);
  if (!open?.record) return <Spinner />;
  return <TrackingProviderForm key={open.id} viewModel={viewModel} id={open.id} record={open.record} />;
}

interface SupplierListProps extends PartProps {
  readonly list: readonly TrackingProvider[];
}

function SupplierList({ viewModel, list }: SupplierListProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      <View style={styles.row}>
        <ActionButton label="+ Add GPS supplier" onPress={viewModel.create} />
      </View>
      {list.length === 0 && (
        <Text style={styles.text}>
          No supplier profiles yet. Tap Add to create one (or migrate from legacy settings).
        </Text>
      )}
      <View style={styles.halves}>
        {list.map((provider) => (
          <SupplierCard key={provider.id} viewModel={viewModel} provider={provider} />
        ))}
      </View>
    </>
  );
}

interface SupplierCardProps extends PartProps {
  readonly provider: TrackingProvider;
}

function SupplierCard({ viewModel, provider }: SupplierCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { id, name, baseUrl, isDefault, isActive } = provider;
  const busy = useStore(viewModel.store, (state) => state.busy);
  const working = busy.get('suppliers');
  const remove = async () => {
    const question = `Remove "${name}"? This is blocked if trucks are still assigned to it.`;
    const options = { confirmText: 'Delete', destructive: true };
    if (await confirmAction('Delete supplier profile', question, options)) await viewModel.remove(id);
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
          onPress={() => void viewModel.edit(id)}
        />
        {!isDefault && (
          <ActionButton
            tone="plain"
            label="Set default"
            accessibilityLabel={`Set default: ${name}`}
            busy={working === `default ${id}`}
            disabled={busy.size > 0}
            onPress={() => void viewModel.setDefault(id)}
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
