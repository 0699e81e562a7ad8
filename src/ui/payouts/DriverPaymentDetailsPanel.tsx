import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { joinFilled } from '@/core/json/recordFields';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnReadFailure } from '@/ui/pages/OwnReadFailure';

import { NewDestinationForm } from './NewDestinationForm';
import {
  createPayoutDestinationsViewModel,
  NEW_DESTINATION_ID,
  type PayoutDestinationsViewModel,
} from './payoutDestinationsViewModel';

const TITLE = 'Payment details / Taarifa za malipo';

/** The user's own accounts for money from the company. */
export function DriverPaymentDetailsPanel({ token }: { readonly token: string }) {
  return <PaymentDetails key={token} token={token} />;
}

function PaymentDetails({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createPayoutDestinationsViewModel(token, 'Payment details could not be loaded.'));
  const { saved, error, pressed, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const [editedId, setEditedId] = useState('');
  const [isAdding, setAdding] = useState(false);

  return (
    <View role="group" aria-label={TITLE} style={styles.card}>
      <View style={layout.lines}>
        <Text role="heading" style={styles.heading}>
          {TITLE}
        </Text>
        <Text style={styles.hint}>
          {t(
            'Akaunti za benki na namba za simu unazopokelea pesa. Kuzihifadhi hakumaanishi kwamba umelipwa.',
            'Bank or Mobile Money saved for you. Saving does not pay or look up Selcom.',
          )}
        </Text>
      </View>
      <OwnReadFailure
        message={saved.message}
        sw="Hatukuweza kufungua taarifa zako za malipo."
        onRetry={viewModel.load}
      />
      {saved.status === 'loading' && <Spinner aria-label={t('Inafungua', 'Loading')} />}
      {saved.value?.map((destination) => (
        <DestinationCard
          key={destination.id}
          destination={destination}
          viewModel={viewModel}
          isEdited={destination.id === editedId}
          onEdit={setEditedId}
        />
      ))}
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Add new destination / Ongeza"
          disabled={saved.status === 'loading'}
          onPress={() => setAdding(!isAdding)}
        />
      </View>
      {isAdding && (
        <NewDestinationForm
          error={pressed === NEW_DESTINATION_ID ? error : ''}
          busy={busy.size > 0}
          onUse={async (draft) => {
            if (await viewModel.add(draft, t)) setAdding(false);
          }}
        />
      )}
    </View>
  );
}

interface DestinationCardProps {
  readonly destination: PayoutDestination;
  readonly viewModel: PayoutDestinationsViewModel;
  readonly isEdited: boolean;
  /** Opens the nickname form of one account, and closes the others. */
  onEdit(id: string): void;
}

function DestinationCard({ destination, viewModel, isEdited, onEdit }: DestinationCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { error, pressed, busy } = useStore(viewModel.store);
  const { id, nickname, institutionName, accountMasked, isDefault, isFavourite, verificationLabel } = destination;
  const name = nickname || t('Namba uliyohifadhi', 'Saved destination');
  const working = pressed === id ? [...busy.values()] : [];
  const saveNickname = t('Hifadhi jina', 'Save nickname');

  const action = (label: string, onPress: () => void) => (
    <ActionButton
      tone="plain"
      label={label}
      accessibilityLabel={`${label}: ${name}`}
      busy={working.includes(label)}
      disabled={busy.size > 0}
      onPress={onPress}
    />
  );
  const change = (label: string, changes: Parameters<typeof viewModel.change>[1]) =>
    action(label, () => void viewModel.change(id, changes, label, t));

  return (
    <View role="group" aria-label={name} style={styles.card}>
      <View style={layout.lines}>
        <Text style={styles.strong}>
          {joinFilled(
            [name, isDefault && t('Ya kwanza', 'Default'), !isFavourite && t('Imezimwa', 'Deactivated')],
            ' · ',
          )}
        </Text>
        <Text style={styles.text}>{joinFilled([institutionName, accountMasked], ' · ')}</Text>
        {verificationLabel !== '' && <Text style={styles.hint}>{verificationLabel}</Text>}
      </View>
      <View style={styles.row}>
        {isFavourite && !isDefault && change(t('Iwe namba kuu', 'Set default'), { is_default: true })}
        {isFavourite && action(t('Badilisha jina', 'Edit'), () => onEdit(isEdited ? '' : id))}
        {isFavourite
          ? change(t('Zima', 'Deactivate'), { is_favourite: false })
          : change(t('Washa', 'Reactivate'), { is_favourite: true })}
      </View>
      {isEdited && isFavourite && (
        <NicknameForm
          nickname={nickname}
          saveLabel={saveNickname}
          busy={working.includes(saveNickname)}
          onSave={async (typed) => {
            if (await viewModel.change(id, { nickname: typed }, saveNickname, t)) onEdit('');
          }}
        />
      )}
      <FieldError message={pressed === id ? error : ''} />
    </View>
  );
}

interface NicknameFormProps {
  readonly nickname: string;
  readonly saveLabel: string;
  readonly busy: boolean;
  onSave(nickname: string): void;
}

function NicknameForm({ nickname, saveLabel, busy, onSave }: NicknameFormProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const [typed, setTyped] = useState(nickname);
  return (
    <View style={[styles.row, layout.form]}>
      <FormTextField
        label={t('Jina fupi', 'Nickname')}
        returnKeyType="done"
        value={typed}
        onChangeText={setTyped}
        containerStyle={styles.field}
      />
      <ActionButton label={saveLabel} busy={busy} onPress={() => onSave(typed)} />
    </View>
  );
}

const layout = StyleSheet.create({
  lines: { gap: 2 },
  form: { alignItems: 'flex-end' },
});
