import { useEffect, useEffectEvent, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { destinationPublicLabel, institutionDisplayName } from '@/records/payouts/destinationRules';
import { type PayoutDestination, verificationStatusLabel } from '@/records/payouts/payoutDestination';
import {
  maskAccountNumber,
  type ReceiveDestinationChoice,
  receiveDestinationReady,
  UNFINISHED_DESTINATION,
} from '@/records/payouts/receiveDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnReadFailure } from '@/ui/pages/OwnReadFailure';

import { NewDestinationForm } from './NewDestinationForm';
import { createPayoutDestinationsViewModel } from './payoutDestinationsViewModel';

interface DriverReceiveDestinationProps {
  readonly token: string;
  readonly value: ReceiveDestinationChoice;
  onChange(choice: ReceiveDestinationChoice): void;
}

const TITLE = 'Receive money through / Pokea kupitia';

/** Lets the user choose where to receive money: on a saved account or on a new one. */
export function DriverReceiveDestination(props: DriverReceiveDestinationProps) {
  return <Destination key={props.token} {...props} />;
}

function Destination({ token, value, onChange }: DriverReceiveDestinationProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() =>
    createPayoutDestinationsViewModel(token, 'Saved destinations could not be loaded.'),
  );
  const { saved } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const favourites = saved.value?.filter(({ isFavourite }) => isFavourite) ?? [];
  const [open, setOpen] = useState<'saved' | 'new' | null>(null);
  /**
   * The choice from before the user began to type a new account. Until they press the button to use the new one, the
   * request can't be sent, so that no money goes to the old one. Undefined if nothing is typed.
   */
  const [earlier, setEarlier] = useState<ReceiveDestinationChoice>();
  const isTyping = earlier !== undefined;
  const choose = (choice: ReceiveDestinationChoice) => {
    setEarlier(undefined);
    setOpen(null);
    onChange(choice);
  };
  const toggle = (part: typeof open) => {
    if (isTyping) choose(earlier);
    setOpen(open === part ? null : part);
  };

  const proposeDefault = useEffectEvent(() => {
    const proposed = favourites.find(({ isDefault }) => isDefault) ?? favourites[0];
    // Don't replace an account that the user has entered while the saved ones were loading.
    if (receiveDestinationReady(value) || earlier) return;
    const choice = proposed?.id ? { saved_destination_id: proposed.id } : null;
    if (isTyping) setEarlier(choice);
    else onChange(choice);
  });
  const isRead = saved.value !== undefined;
  useEffect(() => {
    if (isRead) proposeDefault();
  }, [isRead]);
  // The chosen account may have been deactivated since, for example because the phone was lost.
  const isDeactivated =
    isRead &&
    value !== null &&
    'saved_destination_id' in value &&
    !favourites.some(({ id }) => id === value.saved_destination_id);
  const clearChoice = useEffectEvent(() => onChange(null));
  useEffect(() => {
    if (isDeactivated) clearChoice();
  }, [isDeactivated]);

  return (
    <View role="group" aria-label={TITLE} style={layout.parts}>
      <Text style={styles.strong}>{TITLE}</Text>
      <OwnReadFailure
        message={saved.message}
        sw="Hatukuweza kufungua namba ulizohifadhi. Unaweza kuongeza mpya."
        onRetry={viewModel.load}
      />
      {isTyping ? (
        <Text style={styles.hint}>
          {t(
            'Bonyeza "Tumia hii" ili pesa iende kwenye namba mpya.',
            'Press "Use this destination" to receive the money on the new account.',
          )}
        </Text>
      ) : (
        <CurrentChoice value={value} favourites={favourites} />
      )}
      <View style={styles.row}>
        <ActionButton tone="plain" label="Change / Badilisha" onPress={() => toggle('saved')} />
        <ActionButton tone="plain" label="Add new destination / Ongeza" onPress={() => toggle('new')} />
      </View>
      {open === 'saved' && (
        <SavedList
          favourites={favourites}
          isRead={isRead}
          chosenId={value && 'saved_destination_id' in value ? value.saved_destination_id : ''}
          onChoose={(id) => choose({ saved_destination_id: id })}
        />
      )}
      {open === 'new' && (
        <NewDestinationForm
          onUse={(draft) => choose(newChoice(draft))}
          onType={() => {
            if (isTyping) return;
            setEarlier(value);
            onChange(UNFINISHED_DESTINATION);
          }}
        />
      )}
      <ExpandableDetails label={t('Maelezo', 'Details')}>
        <Text style={styles.hint}>
          {t(
            'Pesa itaenda kwenye benki au namba uliyochagua hapa, si kwenye namba unayoingilia kwenye app. Hutalipwa cash.',
            'Selecting a bank or network does not look up Selcom. Cash is not assumed. The login phone is not used.',
          )}
        </Text>
      </ExpandableDetails>
    </View>
  );
}

interface CurrentChoiceProps extends Pick<DriverReceiveDestinationProps, 'value'> {
  readonly favourites: readonly PayoutDestination[];
}

function CurrentChoice({ value, favourites }: CurrentChoiceProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const lines = choiceLines(value, favourites, t);
  if (!lines) {
    return (
      <Text style={styles.hint}>
        {t('Chagua benki au namba ya simu ya kupokelea pesa.', 'Choose a Bank or Mobile Money destination.')}
      </Text>
    );
  }
  return (
    <View style={[styles.card, styles.chosen, layout.lines]}>
      {lines.isDefault && <Text style={styles.hint}>Default / Chaguo-msingi</Text>}
      <Text style={styles.strong}>{lines.label}</Text>
      <Text style={styles.hint}>{lines.verification}</Text>
    </View>
  );
}

function choiceLines(
  value: ReceiveDestinationChoice,
  favourites: readonly PayoutDestination[],
  t: (sw: string, en: string) => string,
) {
  if (!value || !receiveDestinationReady(value)) return null;
  if ('destination' in value) {
    const { nickname, institution_code, account_or_msisdn } = value.destination;
    const label = destinationPublicLabel({
      nickname,
      institutionCode: institution_code,
      institutionName: institutionDisplayName(institution_code),
      accountMasked: maskAccountNumber(account_or_msisdn),
    });
    return {
      label,
      verification: t('Ofisi itaithibitisha kabla ya kulipa', 'Saved — unverified until payment review'),
      isDefault: false,
    };
  }
  const saved = favourites.find(({ id }) => id === value.saved_destination_id);
  if (!saved) return null;
  return {
    label: destinationPublicLabel(saved),
    verification: t(saved.verificationLabel || 'Imehifadhiwa, bado haijathibitishwa', verificationStatusLabel(saved)),
    isDefault: saved.isDefault,
  };
}

interface SavedListProps {
  readonly favourites: readonly PayoutDestination[];
  readonly isRead: boolean;
  readonly chosenId: string;
  onChoose(id: string): void;
}

function SavedList({ favourites, isRead, chosenId, onChoose }: SavedListProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  if (favourites.length === 0) {
    return isRead && <Text style={styles.hint}>{t('Bado hujahifadhi namba.', 'No saved destination yet.')}</Text>;
  }
  return favourites.map(({ id, isDefault, holder: _, ...destination }) => {
    const label = `${destinationPublicLabel(destination)}${isDefault ? t(' · namba kuu', ' · default') : ''}`;
    return (
      <Pressable
        key={id}
        role="button"
        aria-label={label}
        {...selectedAriaProps(id === chosenId)}
        onPress={() => onChoose(id)}
        style={({ pressed }) => [
          styles.card,
          layout.choice,
          id === chosenId && styles.chosen,
          pressed && layout.pressed,
        ]}
      >
        <Text style={styles.text}>{label}</Text>
      </Pressable>
    );
  });
}

function newChoice({ nickname, institutionCode, account }: PayableInstitutionDraft): ReceiveDestinationChoice {
  return {
    destination: {
      nickname,
      institution_code: institutionCode,
      account_or_msisdn: account,
      save_as_favourite: true,
    },
  };
}

const layout = StyleSheet.create({
  parts: { gap: PREMIUM_SPACE.md },
  lines: { gap: 2 },
  choice: { minHeight: 48, justifyContent: 'center' },
  pressed: { opacity: 0.8 },
});
