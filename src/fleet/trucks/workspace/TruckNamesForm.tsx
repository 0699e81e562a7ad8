import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { registrationNameOptions, truckOwnerOptions } from '../forms/vehicleOptions';
import { TransferDay } from './TransferDay';
import { closeTruckForm, SAVING_TRUCK, saveTruckAssignmentChanges, updateTruckFormNames } from './truckFormActions';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckReference, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

const NONE: readonly never[] = [];

export function TruckNamesForm() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel, references } = useTruckWorkspace();
  const form = useTruckWorkspaceState((state) => state.truckForm);
  const busy = useTruckWorkspaceState(getBusyButton);
  const owners = useTruckReference((state) => state.truckOwners);
  const names = useTruckReference((state) => state.registrationNames);
  if (!form) return null;
  const { owner_id, owner_query, registration_name, registration_name_query } = form.names;
  const isLoading = [owners, names].some(({ status }) => status === 'loading');
  const picker = { ...FORM_TYPEAHEAD_PROPS, showInitialOnFocus: true, containerStyle: styles.field };
  return (
    <View role="group" aria-label="Edit owner & registration" style={styles.innerCard}>
      <Text style={styles.section}>Hariri lori / Edit owner & registration</Text>
      <Text style={styles.muted}>
        Badilisha mwenye lori na jina la usajili, kisha bofya Save. / Change owner and registration name, then save.
      </Text>
      {isLoading && <Text style={styles.muted}>Loading lists…</Text>}
      <View style={styles.fields}>
        <TypeaheadSelect
          {...picker}
          {...choicePickerProps({ id: owner_id, label: owner_query }, ({ id, label }) =>
            updateTruckFormNames(viewModel, { owner_id: id, owner_query: label }),
          )}
          options={truckOwnerOptions(owners.value ?? NONE)}
          label="Owner"
          placeholder="Search owner"
          error={form.errors.owner_id}
          emptyOptionsHint={owners.message || 'Loading truck owners… keep typing or wait.'}
        />
        <TypeaheadSelect
          {...picker}
          {...choicePickerProps({ id: registration_name, label: registration_name_query }, ({ id, label }) =>
            updateTruckFormNames(viewModel, { registration_name: id, registration_name_query: label }),
          )}
          options={registrationNameOptions(names.value ?? NONE)}
          label="Registration name"
          placeholder="Search registration name"
          error={form.errors.registration_name}
          emptyOptionsHint={names.message}
        />
        <TransferDay />
      </View>
      <View style={styles.line}>
        <ActionButton
          isPressedByEnter
          label="Save changes"
          busy={busy === SAVING_TRUCK}
          disabled={busy !== ''}
          onPress={() => void saveTruckAssignmentChanges(viewModel, references, view)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={busy !== ''} onPress={() => closeTruckForm(viewModel)} />
      </View>
    </View>
  );
}
