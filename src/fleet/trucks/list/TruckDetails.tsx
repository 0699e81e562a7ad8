import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readTrailerNumber, readTruckNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import {
  readTruckFleetStatusLabel,
  readTruckIsActive,
  readTruckRegistrationName,
  truckListRowId,
} from '@/records/trucks/truckRows';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { createTruckWorkspaceOpener } from './createTruckWorkspaceOpener';
import { TrailerChangeForm, TruckRegistrationForm } from './TruckEditForms';
import { activateTruck, deactivateTruck, toggleTrailerChangeForm, toggleTruckRegistrationForm } from './truckEdits';
import { trailerChangeForms, truckRegistrationForms } from './truckForms';

export function TruckDetails({ row }: RowViewProps) {
  const mayChange = useListState((list) => list.getSetup().rights.canMutate);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row)} />
      {mayChange ? <TruckChanges truck={row} /> : <FormHelp text="Your role cannot edit trucks." />}
    </View>
  );
}

function factsOf(truck: Row): readonly string[] {
  const value = fieldText(truck.truck_value);
  const hasValue = value !== '' && Number.isFinite(amountValue(value));
  return [
    `Nambari / Plate: ${readTruckNumber(truck) || '-'}`,
    `Jina la usajili: ${readTruckRegistrationName(truck) || '-'}`,
    `Mwenye lori: ${readTruckOwnerDisplay(truck) || '-'}`,
    `Brand: ${fieldText(truck.brand_name) || '-'}`,
    `Trailer: ${readTrailerNumber(truck) || '-'}`,
    `Fleet status: ${readTruckFleetStatusLabel(truck)}`,
    ...(hasValue ? [`Thamani: ${formatMoney(amountValue(value))}`] : []),
  ];
}

const openWorkspace: RowAction = (list, truck) => createTruckWorkspaceOpener(list)?.(truck);

function TruckChanges({ truck }: { readonly truck: Row }) {
  const key = truckListRowId(truck);
  const isBusy = useListState(isSending);
  const isEditing = useListState((list) => truckRegistrationForms.getForm(list, key).state.isOpen);
  const isChangingTrailer = useListState((list) => trailerChangeForms.getForm(list, key).state.isOpen);
  const isActive = readTruckIsActive(truck);
  const editLabel = isEditing ? 'Close edit' : 'Edit owner & registration';
  const trailerLabel = isChangingTrailer ? 'Close trailer edit' : 'Edit trailer';
  const opensWorkspace = useListState((list) => createTruckWorkspaceOpener(list) !== undefined);
  const actions = [
    { name: 'activate', run: activateTruck, label: 'Activate', disabled: isBusy || isActive },
    {
      name: 'registration',
      run: toggleTruckRegistrationForm,
      label: isBusy ? 'Please wait...' : editLabel,
      disabled: isBusy,
    },
    {
      name: 'trailer',
      run: toggleTrailerChangeForm,
      label: isBusy ? 'Please wait...' : trailerLabel,
      disabled: isBusy,
    },
    ...(opensWorkspace ? [{ name: 'workspace', run: openWorkspace, label: 'Open workspace', disabled: isBusy }] : []),
    { name: 'deactivate', run: deactivateTruck, label: 'Deactivate', destroys: true, disabled: isBusy || !isActive },
  ];
  return (
    <>
      <View style={styles.buttons}>
        {actions.map((action) => (
          <CardButton key={action.name} row={truck} action={action} />
        ))}
      </View>
      <TrailerChangeForm truck={truck} />
      <TruckRegistrationForm truck={truck} />
    </>
  );
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
