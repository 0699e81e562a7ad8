/*
 * Lets the user link a truck to a GPS supplier and a device number. What is shown comes from two
 * layers: the assignment stored on the truck, and over it whatever the user has typed, kept per
 * truck in the workspace state. Typing updates only that state, and the button passes the view
 * model, references and view to the save action, which is shared with the other truck forms' busy
 * state.
 */
import { useEffect } from 'react';
import { Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { genericRecordId } from '@/records/genericRecordId';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { trackingProfileOptions } from '../forms/vehicleOptions';
import { readGpsAssignment } from './truckFacts';
import { SAVING_GPS, saveTruckGpsAssignment, updateGpsForm } from './truckFormActions';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckReference, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

/**
 * A single shared empty list, so the options are built from the same object on each render until
 * the profiles arrive.
 */
const NONE: readonly never[] = [];

/** A reload doesn't overwrite what the user has typed here. */
export function GpsAssignmentSection() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel, references } = useTruckWorkspace();
  // Undefined until the user changes something for this truck. Each field falls back by itself to
  // the stored assignment, so typing a device number leaves the supplier as stored. A device
  // number that was cleared is an empty string, which counts as typed and stays empty.
  const typed = useTruckWorkspaceState(({ gpsForms }) => gpsForms.get(view.truckId));
  // Holds the name of the button whose action is running, or an empty string. Any running action
  // disables the save button, but only SAVING_GPS makes it look busy.
  const busy = useTruckWorkspaceState(getBusyButton);
  const profiles = useTruckReference((state) => state.trackingProfiles);
  // The void matters: React takes an effect's return value as its cleanup function, so a returned
  // promise would be an error. The load runs again only if references changes.
  useEffect(() => void references.load(['trackingProfiles']), [references]);
  const { supplierId, deviceId } = readGpsAssignment(view.truck);
  const options = trackingProfileOptions(profiles.value ?? NONE);
  // Searches all the profiles and not just the options, because a supplier the truck already has
  // may be missing from the choices.
  const own = profiles.value?.find((row) => genericRecordId(row) === supplierId);
  // Takes the option's label first, then the name from the profile, then the bare id. For supplier
  // "7" the field therefore shows "7" until the profiles have loaded, and its name afterwards.
  const label = options.find(({ id }) => id === supplierId)?.label ?? (fieldText(own?.name) || supplierId);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        GPS
      </Text>
      <Text style={styles.muted}>
        Link this truck to a GPS supplier. Wialon cannot be selected. A truck still assigned to Wialon shows tracking
        unavailable until you choose another provider.
      </Text>
      <View style={styles.fields}>
        <TypeaheadSelect
          {...FORM_TYPEAHEAD_PROPS}
          showInitialOnFocus
          maxVisible={20}
          containerStyle={styles.field}
          label="GPS supplier"
          placeholder="GPS supplier"
          hint="Set up suppliers under Profile → Tracking provider settings."
          options={options}
          emptyOptionsHint={profiles.message}
          {...choicePickerProps(typed?.supplier ?? { id: supplierId, label }, (supplier) =>
            updateGpsForm(viewModel, view.truckId, { supplier }),
          )}
        />
        <FormTextField
          label="GPS device number"
          placeholder="The number from your GPS supplier"
          autoCapitalize="none"
          containerStyle={styles.field}
          value={typed?.deviceId ?? deviceId}
          onChangeText={(text) => updateGpsForm(viewModel, view.truckId, { deviceId: text })}
        />
      </View>
      <View style={styles.line}>
        <ActionButton
          isPressedByEnter
          label="Save GPS assignment"
          busy={busy === SAVING_GPS}
          disabled={busy !== ''}
          onPress={() => void saveTruckGpsAssignment(viewModel, references, view)}
        />
      </View>
    </View>
  );
}
