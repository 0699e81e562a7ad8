/*
 * Shows a trailer's facts and the forms that change it. The details list the facts first and add
 * the changing part only when the rights allow it and the row has a record id. That part holds two
 * separate drafts for the same trailer, the full edit form and a field for the value alone, and
 * both are found by the record id. The views only write to the drafts: the actions from the
 * trailers module read them back, check them and send them, and they get the list's reload to pass
 * on. The same fields also serve the form for a new trailer.
 */
import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { genericRecordId } from '@/records/genericRecordId';
import {
  readTrailerOwnerDisplay,
  readTrailerRegistrationNameLabel,
  readTrailerValueDisplay,
  trailerValueInputFromItem,
} from '@/records/trucks/trailerRows';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { VehicleFields } from '../forms/VehicleFields';
import {
  deleteTrailer,
  openTrailerEdit,
  saveTrailerValue,
  trailerForms,
  trailerValueForms,
  updateTrailer,
} from './trailers';

/**
 * A row can name its truck under either field, and the first one that is filled is shown. STATUS
 * below works the same way.
 */
const TRUCK = fieldList('truck_registration_number', 'assigned_truck');
const STATUS = fieldList('status', 'trip_status');

export function TrailerFields({ rowId }: Pick<RowViewProps, 'rowId'>) {
  // Every field gets the same forms and rowId, so they all read and write one draft. The rowId is
  // a record id when a trailer is edited and NEW_RECORD_ID when one is created.
  const field = { forms: trailerForms, rowId };
  return (
    <>
      <VehicleFields {...field} type="trailer">
        <FormText
          {...field}
          field="trailer_value"
          placeholder="Trailer value (number)"
          number="amount"
          asTyped={formatDecimalAmountTyping}
        />
      </VehicleFields>
      <FormText {...field} field="trailer_decription" placeholder="Description (optional)" />
    </>
  );
}

/**
 * The help text and the changing part exclude each other, but a row without a record id shows
 * neither to a user who may change trailers, because both the forms and the server paths need that
 * id.
 */
export function TrailerDetails({ row }: RowViewProps) {
  const mayChange = useListState((list) => list.getSetup().rights.canMutate);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row)} />
      {!mayChange && <FormHelp text="Your role cannot edit trailers." />}
      {mayChange && genericRecordId(row) !== '' && <TrailerChanges trailer={row} />}
    </View>
  );
}

/**
 * Turns the row into lines of text for display. Nothing reads these lines back, so labels and
 * their order can change freely.
 */
function factsOf(trailer: Row): readonly string[] {
  const facts = [
    ['Plate', fieldText(trailer.registration_number)],
    ['Brand', fieldText(trailer.brand_name)],
    ['Model', fieldText(trailer.trailer_model)],
    ['Owner', readTrailerOwnerDisplay(trailer)],
    ['Registration name', readTrailerRegistrationNameLabel(trailer)],
    ['Value', readTrailerValueDisplay(trailer)],
    ['Truck', firstFilledText(trailer, TRUCK)],
    ['Status', firstFilledText(trailer, STATUS)],
  ];
  // An empty value becomes a dash, so each line stays in place: a trailer without a plate gives
  // "Plate: -".
  return facts.map(([label, value]) => `${label}: ${value || '-'}`);
}

/**
 * Needs a row with a record id, which TrailerDetails checks first. The id picks the form state, so
 * an empty one would not point to a particular trailer.
 */
function TrailerChanges({ trailer }: { readonly trailer: Row }) {
  const list = useOpenList();
  const id = genericRecordId(trailer);
  // These rights are finer than canMutate, which already had to be true to get here. A user can
  // therefore see the value field and have only one of the two buttons, or none.
  const { canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  // Both flags steer the buttons. While sending, the edit button says "Please wait..." even if the
  // form is still open, and "Editing..." appears only when the form is open and idle. It is
  // disabled in both cases, because another press would call open again with a draft built from
  // the row. Deleting is blocked only while the edit form is sending.
  const { isOpen, isSending } = useRecordForm(trailerForms, id);
  const editLabel = isOpen ? 'Editing...' : 'Edit trailer';
  return (
    <>
      <TrailerValue trailer={trailer} />
      <View style={styles.buttons}>
        {canEdit && (
          <CardButton
            row={trailer}
            action={{
              name: 'edit',
              run: openTrailerEdit,
              label: isSending ? 'Please wait...' : editLabel,
              disabled: isSending || isOpen,
            }}
          />
        )}
        {canDelete && (
          <CardButton
            row={trailer}
            action={{
              name: 'delete',
              run: deleteTrailer,
              label: 'Delete trailer',
              destroys: true,
              disabled: isSending,
            }}
          />
        )}
      </View>
      <RowForm
        forms={trailerForms}
        rowId={id}
        title="Edit trailer"
        sendLabel="Save changes"
        isSentByEnter
        onSend={() => updateTrailer(list, trailer, list.reload)}
      >
        <TrailerFields rowId={id} />
      </RowForm>
    </>
  );
}

/**
 * Changes the value without opening the full form. Its draft lives in trailerValueForms, so typing
 * here doesn't touch an edit form that is open for the same trailer, and the other way round.
 */
function TrailerValue({ trailer }: { readonly trailer: Row }) {
  const list = useOpenList();
  const id = genericRecordId(trailer);
  // The draft's value stays null until the user types, and until then the field shows the value
  // from the row, including a newer one after a reload. Only null falls back: if the user clears
  // the field, the draft holds an empty string and the field stays empty instead of jumping back
  // to the stored value.
  const { draft, errors, form, isSending } = useRecordForm(trailerValueForms, id);
  return (
    <View style={styles.value}>
      <View style={styles.valueField}>
        <FormTextField
          placeholder="Trailer value (number)"
          number="amount"
          value={draft.trailer_value ?? trailerValueInputFromItem(trailer)}
          onChangeText={(text) => form.updateDraft({ trailer_value: formatDecimalAmountTyping(text) })}
          error={errors.trailer_value}
        />
        <FormHelp text="Badilisha thamani ya trailer (TZS) bila kubadilisha taarifa nyingine." />
      </View>
      <ActionButton
        label="Save trailer value"
        tone="plain"
        disabled={isSending}
        onPress={() => saveTrailerValue(list, trailer, list.reload)}
      />
    </View>
  );
}

/**
 * The value field starts at a width of 240 and grows up to 420. On a narrow screen the save button
 * wraps below it.
 */
const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  value: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.md },
  valueField: { flexGrow: 1, flexBasis: 240, maxWidth: 420 },
});
