import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatTruckRegHistoryLine } from '@/records/registrations/registrationHistory';
import { readTrailerNumber, readTruckNumber, readTruckTrailerId } from '@/records/trucks/truckNumber';
import { truckListRowId } from '@/records/trucks/truckRows';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { FormPicker } from '../forms/FormPicker';
import { hasNewRegistrationName, NO_TRAILER_SELECTED } from '../forms/truckDrafts';
import { registrationNameOptions, truckOwnerOptions } from '../forms/vehicleOptions';
import { TrailerPicker } from './TrailerPicker';
import { saveTrailerChange, saveTruckOwnerAndRegistration } from './truckEdits';
import { trailerChangeForms, truckRegistrationForms } from './truckForms';
import { saveTruckRegistrationBackfill, truckHistorySlice } from './truckHistory';

interface TruckFormProps {
  readonly truck: Row;
}

export function TrailerChangeForm({ truck }: TruckFormProps) {
  const list = useOpenList();
  const key = truckListRowId(truck);
  const { draft, errors, form, isSending } = useRecordForm(trailerChangeForms, key);
  return (
    <RowForm
      forms={trailerChangeForms}
      rowId={key}
      title="Badilisha trela / Reassign trailer"
      help="Chagua trela mpya au ondoa trela kutoka lori hili. Inafanya kazi hata lori likiwa kwenye safari iliyo wazi. / Pick a new trailer or remove it. Works even with an open trip."
      sendLabel="Save trailer"
      isSentByEnter
      onSend={() => saveTrailerChange(list, truck, list.reload)}
    >
      <FormHelp text={`Lori: ${readTruckNumber(truck)} | Sasa: ${readTrailerNumber(truck) || 'Hakuna trela'}`} />
      <TrailerPicker
        chosen={draft}
        ownTrailerId={readTruckTrailerId(truck)}
        error={errors.trailer_id}
        // The user may have closed the form before agreeing to take the trailer from another truck.
        onChoose={(choice) => trailerChangeForms.getForm(list, key).state.isOpen && form.updateDraft(choice)}
        showInitialOnFocus
        label="Trailer (trela)"
        placeholder="Search trailer — e.g. T 512 EKD"
        hint="Trela kwenye lori nyingine: onyesha nambari ya lori; gusa kuondoa na tumia hapa."
      />
      <View style={styles.line}>
        <ActionButton
          label="Hakuna trela / No trailer"
          tone="plain"
          disabled={isSending}
          onPress={() => form.updateDraft(NO_TRAILER_SELECTED)}
        />
      </View>
    </RowForm>
  );
}

export function TruckRegistrationForm({ truck }: TruckFormProps) {
  const list = useOpenList();
  const key = truckListRowId(truck);
  const { draft } = useRecordForm(truckRegistrationForms, key);
  const field = { forms: truckRegistrationForms, rowId: key };
  return (
    <RowForm
      {...field}
      title="Hariri lori / Edit truck"
      help="Badilisha mwenye lori na jina la usajili, kisha bofya Hifadhi. / Change owner and registration name, then Save."
      sendLabel="Save changes"
      isSentByEnter
      onSend={() => saveTruckOwnerAndRegistration(list, truck, list.reload)}
    >
      <FormHelp text={`Nambari: ${readTruckNumber(truck)}`} />
      <FieldRow>
        <FormPicker
          {...field}
          field="owner_id"
          query="owner_query"
          from="truckOwners"
          options={truckOwnerOptions}
          label="Owner (mwenye lori)"
          placeholder="Search owner"
          hint="Truck owner roles only (si Admin, Accountant, Clerk, Tracking)."
        />
        <FormPicker
          {...field}
          field="registration_name"
          query="registration_name_query"
          from="registrationNames"
          options={registrationNameOptions}
          showInitialOnFocus
          label="Registration name (jina la usajili)"
          placeholder="Search registration name"
          hint="Chagua jina la usajili / Pick registration name"
        />
      </FieldRow>
      {hasNewRegistrationName(draft) && (
        <FormDate
          {...field}
          field="registration_transfer_date"
          label="Transfer date (last day under old registration)"
        />
      )}
      <Backfill truck={truck} />
    </RowForm>
  );
}

/** Records an earlier change of the registration name that was forgotten at the time. */
function Backfill({ truck }: TruckFormProps) {
  const list = useOpenList();
  const styled = useStyles(buildStyles);
  const key = truckListRowId(truck);
  const { draft, errors, form, isSending } = useRecordForm(truckRegistrationForms, key);
  const names = useListState((open) => readReferenceList(open, 'registrationNames').rows);
  const history = useListState((open) => open.read(truckHistorySlice).byTruck[key]?.periods);
  const previous = {
    id: draft.backfill_previous_registration_name,
    label: draft.backfill_previous_registration_name_query,
  };
  return (
    <View style={styled.backfill}>
      <FormHelp text="Backfill past move (lori tayari imehamishwa hapo awali — haijarekodiwa):" />
      <FieldRow>
        <TypeaheadSelect
          {...FORM_TYPEAHEAD_PROPS}
          {...choicePickerProps(previous, ({ id, label }) =>
            form.updateDraft({
              backfill_previous_registration_name: id,
              backfill_previous_registration_name_query: label,
              isBackfillTouched: true,
            }),
          )}
          options={registrationNameOptions(names)}
          showInitialOnFocus
          label="Previous registration name"
          placeholder="Registration name lori ilipokuwa"
          hint="Current registration on truck = NEW name after transfer"
          error={errors.backfill_previous_registration_name}
        />
        <DatePickField
          label="Last day under previous registration"
          emptyLabel="Pick date"
          value={draft.backfill_transfer_date}
          onChange={(day) => form.updateDraft({ backfill_transfer_date: day, isBackfillTouched: true })}
          error={errors.backfill_transfer_date}
        />
      </FieldRow>
      {history && history.length > 0 && (
        <View>
          <Text style={styled.heading}>Saved registration history</Text>
          {history.map((period) => (
            <FormHelp key={`${period.from} ${period.to}`} text={formatTruckRegHistoryLine(period)} />
          ))}
        </View>
      )}
      <View style={styles.line}>
        <ActionButton
          label="Save registration history only"
          tone="plain"
          sendsForm
          disabled={isSending}
          onPress={() => saveTruckRegistrationBackfill(list, truck, list.reload)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ line: { flexDirection: 'row' } });

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    backfill: {
      gap: PREMIUM_SPACE.sm,
      paddingTop: PREMIUM_SPACE.md,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    heading: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.ink },
  });
