import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { genericRecordId } from '@/records/genericRecordId';
import { formatIsoDateTime } from '@/records/rowDates';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import {
  BRAND_TYPES,
  deleteMasterDataRecord,
  fillMasterDataForm,
  masterDataForms,
  masterDataName,
  masterDataNote,
  masterDataOptions,
  masterDataStatus,
  saveMasterDataEdit,
  startMasterDataEdit,
  toggleMasterDataStatus,
} from './masterData';
import { findMasterDataList } from './masterDataLists';

interface MasterDataFieldsProps {
  readonly rowId: string;
  readonly placeholder: string;
  readonly hint: string;
}

export function MasterDataFields({ rowId, placeholder, hint }: MasterDataFieldsProps) {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(masterDataForms, rowId);
  const options = useListState(masterDataOptions);
  const kind = useListState((open) => findMasterDataList(open.getSetup().flags));
  const field = { forms: masterDataForms, rowId };
  return (
    <>
      <TypeaheadSelect
        value={draft.name}
        onChangeText={(name) => form.updateDraft({ name })}
        options={options}
        maxVisible={25}
        takesNew
        placeholder={placeholder}
        hint={hint}
        error={errors.name}
        onSelect={(option) => fillMasterDataForm(list, rowId, option)}
      />
      {kind === '/brands' && (
        <CompactChoiceRow
          label="Brand type"
          value={draft.status}
          options={BRAND_TYPES.map((id) => ({ id, label: id.charAt(0).toUpperCase() + id.slice(1) }))}
          onChange={(status) => form.updateDraft({ status })}
        />
      )}
      {kind !== '/registration-names' && (
        <FieldRow>
          {kind !== '/brands' && <FormText {...field} field="status" placeholder="Status" />}
          <DatePickField
            label="Date"
            value={draft.date}
            onChange={(date) => form.updateDraft({ date })}
            allowEmpty
            emptyLabel="Optional"
          />
        </FieldRow>
      )}
      <FormText {...field} field="note" placeholder="Note" />
    </>
  );
}

export function MasterDataDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const kind = useListState((list) => findMasterDataList(list.getSetup().flags));
  const { canMutate, canEdit, canDelete } = useListState((list) => list.getSetup().rights);
  const title = useListState((list) => list.getSetup().props.title);
  const id = genericRecordId(row);
  const isEditing = useListState((list) => masterDataForms.getForm(list, id).state.isOpen);
  const disabled = useListState(isSending);
  const list = useOpenList();
  const hasStatus = !['/designations', '/brands', '/registration-names'].includes(kind ?? '');
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row, kind)} />
      {canMutate && id !== '' && (
        <View style={styles.buttons}>
          {canEdit && (
            <CardButton
              row={row}
              action={{
                name: 'edit',
                run: startMasterDataEdit,
                label: disabled ? 'Please wait...' : isEditing ? 'Editing...' : `Edit ${title}`,
                disabled,
              }}
            />
          )}
          {hasStatus && (
            <CardButton
              row={row}
              action={{ name: 'status', run: toggleMasterDataStatus, label: 'Toggle Status', disabled }}
            />
          )}
          {canDelete && (
            <CardButton
              row={row}
              action={{ name: 'delete', run: deleteMasterDataRecord, label: 'Delete', destroys: true, disabled }}
            />
          )}
        </View>
      )}
      {canMutate && (
        <RowForm
          forms={masterDataForms}
          rowId={id}
          title={`Edit ${title}`}
          isSentByEnter
          onSend={() => saveMasterDataEdit(list, row, list.reload)}
        >
          <MasterDataFields
            rowId={id}
            placeholder="Name — search…"
            hint="Chagua kutoka kwenye orodha. / Choose from the list."
          />
        </RowForm>
      )}
    </View>
  );
}

const DATE = fieldList('date', 'created_at');

function factsOf(row: Row, list: Parameters<typeof masterDataName>[1]): readonly string[] {
  const said = (value: unknown) => fieldText(value) || '-';
  const times = [`Created: ${formatIsoDateTime(row.created_at)}`, `Updated: ${formatIsoDateTime(row.updated_at)}`];
  if (list === '/designations') {
    return [
      `Designation: ${said(row.designation_name)}`,
      `Description: ${said(row.designation_description)}`,
      ...times,
    ];
  }
  if (list === '/brands') {
    return [
      `Brand: ${said(row.brand_name)}`,
      `Type: ${said(row.brand_type)}`,
      `Description: ${said(row.brand_description)}`,
      ...times,
    ];
  }
  if (list === '/registration-names') {
    return [
      `Name: ${said(row.name)}`,
      `Company: ${said(row.company)}`,
      `Address: ${said(row.address)}`,
      `Phone: ${formatPhoneDisplay(row.phone_number) || '-'}`,
      `TIN: ${said(row.tin)}`,
      `VRN: ${said(row.vrn)}`,
      `Description: ${said(row.description)}`,
      ...times,
    ];
  }
  const status = masterDataStatus(row, list);
  const isPaymentType = list === '/payment-types';
  return [
    `Name: ${said(masterDataName(row, list))}`,
    `Date: ${firstPresentText(row, DATE) ? formatIsoDateTime(firstPresent(row, DATE)) : '-'}`,
    `Status: ${isPaymentType ? status.charAt(0).toUpperCase() + status.slice(1) : said(row.status)}`,
    `Note: ${said(masterDataNote(row, list))}`,
  ];
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.xs },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  });
