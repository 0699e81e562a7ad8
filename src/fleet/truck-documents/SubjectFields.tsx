import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { isAdminRole, type RoleName } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { TRUCK_RECORD_NOT_FOUND } from '@/records/trucks/truckDocument';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';
import { lockedTruckLabel, withDocumentSubject, withSelectedTrailer } from './documentFields';
import { getDocumentFieldError, type OpenDocumentForm } from './documentFormInternals';
import { buildDocumentStyles } from './documentStyles';
import { buildTruckTypeaheadOptions, trailerOptions } from './documentVehicles';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';
import { SwitchRow } from './SwitchRow';

const VEHICLE_TYPEAHEAD_PROPS = {
  ...FORM_TYPEAHEAD_PROPS,
  webPresentation: 'inline',
  maxVisible: 12,
  minQueryLength: 2,
} as const;

/** Only admins and the CEO may add old documents of trucks that are no longer in use. */
function canRecordHistoricalTruckDocument(role: RoleName): boolean {
  return isAdminRole(role) || /ceo/i.test(role ?? '');
}

/** The truck or trailer can't be changed in a renewal, or when adding a document on a truck's own page. */
export function SubjectFields({ form }: { readonly form: OpenDocumentForm }) {
  const styles = useStyles(buildDocumentStyles);
  const { list, form: viewModel } = useDocumentViewModels();
  const trucks = useDocumentsState((state) => state.trucks.value) ?? [];
  const { mode, values } = form;
  const unread = list.truckId
    ? { id: list.truckId, plate: list.truckLabel, trailerId: '', trailerLabel: '' }
    : undefined;
  const own = trucks.find(({ id }) => id === list.truckId) ?? unread;
  const isLocked = mode === 'renew' || (mode === 'create' && list.truckId !== '');
  return (
    <View style={styles.fields}>
      {mode === 'create' && (
        <View style={styles.wide}>
          <FilterChips
            withoutMargin
            label="Subject"
            choices={[
              { value: 'truck', label: 'Truck' },
              { value: 'trailer', label: list.truckId ? 'Assigned trailer' : 'Trailer' },
            ]}
            chosen={values.isTrailer ? 'trailer' : 'truck'}
            onChoose={(subject) => viewModel.change(withDocumentSubject(values, subject === 'trailer', own))}
          />
        </View>
      )}
      {values.isTrailer ? (
        <TrailerSubject form={form} isLocked={mode === 'edit' || (isLocked && values.trailer.label !== '')} />
      ) : isLocked ? (
        <View style={[styles.box, styles.wide]}>
          <Text style={styles.strong}>Truck / Registration No.</Text>
          <Text style={styles.text}>
            {lockedTruckLabel(
              values.truck,
              trucks.find(({ id }) => id === values.truck.id),
            )}
          </Text>
          <RenewedType form={form} />
        </View>
      ) : (
        <TruckPicker form={form} />
      )}
    </View>
  );
}

function RenewedType({ form: { mode, values } }: { readonly form: OpenDocumentForm }) {
  const styles = useStyles(buildDocumentStyles);
  return mode === 'renew' ? <Text style={styles.text}>{`Document type: ${values.type.label}`}</Text> : null;
}

function TrailerSubject({ form, isLocked }: { readonly form: OpenDocumentForm; readonly isLocked: boolean }) {
  const styles = useStyles(buildDocumentStyles);
  const { form: viewModel } = useDocumentViewModels();
  const trailers = useDocumentsState((state) => state.trailers.value) ?? [];
  const { trailer, truck } = form.values;
  const linked = truck.label && !looksLikeUuid(truck.label) ? truck.label : TRUCK_RECORD_NOT_FOUND;
  if (isLocked) {
    return (
      <View style={[styles.box, styles.wide]}>
        <Text style={styles.strong}>{`Trailer: ${trailer.label || trailer.id}`}</Text>
        <Text style={styles.text}>{`Linked truck: ${linked}`}</Text>
        <RenewedType form={form} />
      </View>
    );
  }
  return (
    <View style={styles.wide}>
      <TypeaheadSelect
        {...VEHICLE_TYPEAHEAD_PROPS}
        {...choicePickerProps(trailer, (typed) => viewModel.change(withSelectedTrailer(form.values, typed, trailers)))}
        showInitialOnFocus
        placeholder="Trailer or truck plate *"
        error={getDocumentFieldError(form, 'trailer')}
        hint="Type trailer plate or truck number (T 123 ABC)"
        options={trailerOptions(trailers)}
        onPressBlocked={() =>
          void showAlert('Trailer not on a truck', 'Assign this trailer to a truck first (Trucks → Edit trailer).')
        }
      />
      {truck.label !== '' && <Text style={styles.text}>{`Linked truck: ${truck.label}`}</Text>}
      {truck.label === '' && trailer.id !== '' && <Text style={styles.error}>Trailer not assigned to any truck.</Text>}
    </View>
  );
}

function TruckPicker({ form }: { readonly form: OpenDocumentForm }) {
  const { mode, values } = form;
  const styles = useStyles(buildDocumentStyles);
  const { currentRole } = useAuth();
  const { form: viewModel } = useDocumentViewModels();
  const includesInactive = useStore(viewModel.store, (state) => state.includesInactive);
  const trucks = useDocumentsState((state) => state.trucks.value) ?? [];
  const offered = trucks.filter(
    ({ id, active }) => active || includesInactive || (mode === 'edit' && id === values.truck.id),
  );
  return (
    <View style={styles.wide}>
      <TypeaheadSelect
        {...VEHICLE_TYPEAHEAD_PROPS}
        {...choicePickerProps(values.truck, (truck) => viewModel.change({ ...values, truck }))}
        placeholder="Truck plate, registration name, or owner *"
        error={getDocumentFieldError(form, 'truck')}
        hint="Type at least 2 characters (123 or ABC)"
        options={buildTruckTypeaheadOptions(offered)}
      />
      {mode === 'create' && canRecordHistoricalTruckDocument(currentRole) && (
        <SwitchRow
          label="Include inactive trucks"
          hint="For a historical document only. Inactive trucks do not get renewal reminders."
          value={includesInactive}
          onChange={(next) => viewModel.store.setState({ includesInactive: next })}
        />
      )}
    </View>
  );
}
