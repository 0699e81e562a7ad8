import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { Fact } from '@/fleet/trips/cards/Fact';
import { readTrailerNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckIsActive, readTruckRegistrationName } from '@/records/trucks/truckRows';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { readTruckModel } from './truckFacts';
import { openTruckForm, SAVING_STATUS, setTruckActiveState } from './truckFormActions';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckPermissions, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

const TruckNamesForm = createLazyComponent(async () => (await import('./TruckNamesForm')).TruckNamesForm);

export function TruckDetailsCard({ children }: PropsWithChildren) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { truck, plate } = useTruckWorkspace().view;
  const { mayChange } = useTruckPermissions();
  const isActive = readTruckIsActive(truck);
  const facts = [
    ['Nambari: ', plate || '—'],
    ['Jina la usajili: ', readTruckRegistrationName(truck) || '—'],
    ['Mwenye: ', readTruckOwnerDisplay(truck)],
    ['Modeli / maelezo: ', readTruckModel(truck)],
    ['Trailer: ', readTrailerNumber(truck)],
    ['Hali / Fleet status: ', isActive ? 'Active (inatumika)' : 'Inactive (imezimwa)'],
  ] as const;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Taarifa za lori
      </Text>
      <View style={styles.facts}>
        {facts.map(([label, value]) => value && <Fact key={label} label={label} value={value} strong />)}
      </View>
      {mayChange ? (
        <TruckChanges isActive={isActive} />
      ) : (
        <Text style={styles.muted}>View-only: activation and editing are disabled in this app.</Text>
      )}
      {children}
    </View>
  );
}

const TRAILER_HINT = joinFilled(
  [
    'Badilisha trailer hata lori ikiwa kwenye safari — safari, dereva, na ankara hazibadiliki.',
    'Chagua trailer huru au "Hakuna trailer".',
  ],
  ' ',
);

function TruckChanges({ isActive }: { readonly isActive: boolean }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel, references } = useTruckWorkspace();
  const busy = useTruckWorkspaceState(getBusyButton);
  const isEditing = useTruckWorkspaceState(
    ({ truckForm }) => truckForm?.truckId === view.truckId && truckForm.place === 'card',
  );
  const isSaving = busy === SAVING_STATUS;
  const setActive = (next: boolean) => void setTruckActiveState(viewModel, view, next);
  const open = (place: 'card' | 'window') => void openTruckForm(viewModel, references, view, place);
  if (isEditing) return <TruckNamesForm />;
  return (
    <>
      <View style={styles.line}>
        <ActionButton label="Edit owner & registration name" tone="plain" onPress={() => open('card')} />
        <ActionButton label="Edit trailer" tone="plain" onPress={() => open('window')} />
        <ActionButton
          label="Activate"
          tone="plain"
          busy={isSaving && !isActive}
          disabled={busy !== '' || isActive}
          onPress={() => setActive(true)}
        />
        <ActionButton
          label="Deactivate"
          tone="danger"
          busy={isSaving && isActive}
          disabled={busy !== '' || !isActive}
          onPress={() => setActive(false)}
        />
      </View>
      <Text style={styles.muted}>{TRAILER_HINT}</Text>
    </>
  );
}
