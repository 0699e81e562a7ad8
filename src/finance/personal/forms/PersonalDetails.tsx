import { StyleSheet, View } from 'react-native';

import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { copyToClipboard } from '@/platform/clipboard';
import { showAlert } from '@/platform/dialogs';
import {
  type DetailLine,
  personalExpenseHumanDetailLines,
  personalExpenseReference,
} from '@/records/expenses/personal/personalDetailLines';
import { readPersonalFinanceOwnerDisplayName } from '@/records/expenses/personal/personalOwner';
import {
  resolvePersonalFinanceAccountLabel,
  resolvePersonalFinanceSupplierLabel,
} from '@/records/expenses/personal/personalRefs';
import { readAmount } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton, SmallButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { personalRecordLabel } from '../list/personalLists';
import { getPersonalNameLookups } from '../list/personalNames';
import { exportPersonalVoucherPicture, exportSinglePersonalPdf, personalVoucherSlice } from '../list/personalVouchers';
import { PersonalFields } from './PersonalFields';
import {
  deletePersonalFinanceRecord,
  togglePersonalRecordStatus,
  updatePersonalFinanceRecord,
} from './personalActions';
import { personalDescriptionOptions } from './personalDescriptions';
import { copyEarlierRecord } from './personalForm';
import { beginPersonalRecordEdit, getPersonalForms, personalRecordId } from './personalForms';

const NAME = fieldList('name', 'title');
const DATE = fieldList('date', 'created_at');
const STATUS = fieldList('status', 'trip_status');

export function PersonalDetails({ row }: RowViewProps) {
  const { isPersonalList } = useListState((list) => list.getSetup().flags);
  const title = useListState((list) => personalRecordLabel(list.getSetup().flags));
  const { canMutate, canEdit } = useListState((list) => list.getSetup().rights);
  const names = useListState(getPersonalNameLookups);
  const facts = isPersonalList
    ? personalExpenseHumanDetailLines(row, {
        ownerName: readPersonalFinanceOwnerDisplayName(row, names),
        supplierLabel: resolvePersonalFinanceSupplierLabel(row, names),
        accountLabel: resolvePersonalFinanceAccountLabel(row, names),
        formatMoney,
      }).map(inWords)
    : plainFacts(row);
  return (
    <View style={styles.details}>
      <FactLines facts={facts} />
      {isPersonalList && (canMutate || canEdit) && <CopyReference record={row} />}
      {canMutate ? (
        <Actions record={row} />
      ) : (
        <FormHelp text={`Your role cannot edit or delete ${title.toLowerCase()} records.`} />
      )}
      {isPersonalList && <EditForm record={row} />}
    </View>
  );
}

function inWords({ label, value }: DetailLine): string {
  return `${label}: ${value}`;
}

function plainFacts(record: Row): readonly string[] {
  const amount = readAmount(record);
  return [
    `Name: ${firstFilledText(record, NAME) || '-'}`,
    `Date: ${formatDisplayDateOnly(firstFilledText(record, DATE), '-')}`,
    `Status: ${firstFilledText(record, STATUS) || '-'}`,
    ...(amount === null ? [] : [`Amount: ${formatMoney(amount)}`]),
  ];
}

function CopyReference({ record }: { readonly record: Row }) {
  const reference = personalExpenseReference(record);
  const copy = async () => {
    if (await copyToClipboard(reference)) void showAlert('Copied', 'Reference copied for audit or support.');
    else void showAlert('Not copied', `This browser doesn't allow copying. The reference is ${reference}`);
  };
  return (
    reference !== '' && (
      <View style={styles.buttons}>
        <SmallButton label="Copy Reference" onPress={() => void copy()} />
      </View>
    )
  );
}

function Actions({ record }: { readonly record: Row }) {
  const { isPersonalList } = useListState((list) => list.getSetup().flags);
  const title = useListState((list) => personalRecordLabel(list.getSetup().flags));
  const { canEdit, canDelete } = useListState((list) => list.getSetup().rights);
  const id = personalRecordId(record);
  const isEditing = useListState((list) => getPersonalForms(list).getForm(list, id).state.isOpen);
  const isExporting = useListState((list) => list.read(personalVoucherSlice).exportingId === list.rowId(record));
  const disabled = useListState(isSending);
  const editLabel = isEditing ? 'Editing...' : `Hariri ${title}`;
  const actions: readonly (CardAction | false)[] = [
    isPersonalList &&
      canEdit && {
        name: 'edit',
        run: beginPersonalRecordEdit,
        label: disabled ? 'Please wait...' : editLabel,
        disabled: disabled || isEditing,
      },
    !isPersonalList && { name: 'status', run: togglePersonalRecordStatus, label: 'Toggle Status', disabled },
    isPersonalList && {
      name: 'picture',
      run: exportPersonalVoucherPicture,
      label: isExporting ? 'Preparing picture…' : 'Export picture',
      disabled: disabled || isExporting,
    },
    isPersonalList && { name: 'pdf', run: exportSinglePersonalPdf, label: 'Export PDF' },
    canDelete && { name: 'delete', run: deletePersonalFinanceRecord, label: 'Delete', destroys: true, disabled },
  ];
  return (
    <View style={styles.buttons}>
      {actions.map((action) => action && <CardButton key={action.name} row={record} action={action} />)}
    </View>
  );
}

function EditForm({ record }: { readonly record: Row }) {
  const list = useOpenList();
  const forms = useListState(getPersonalForms);
  const title = useListState((open) => personalRecordLabel(open.getSetup().flags));
  const id = personalRecordId(record);
  return (
    <RowForm
      forms={forms}
      rowId={id}
      title={`Hariri ${title}`}
      sendLabel="Hifadhi"
      onSend={() => updatePersonalFinanceRecord(list, record, list.reload)}
    >
      <DescriptionPicker rowId={id} />
      <PersonalFields rowId={id} />
    </RowForm>
  );
}

/** Suggests descriptions of earlier records. Choosing one also fills the other fields from that record. */
function DescriptionPicker({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const list = useOpenList();
  const forms = useListState(getPersonalForms);
  const description = useListState((open) => forms.getForm(open, rowId).state.draft.description);
  const records = useListState((open) => open.rows('visible'));
  const applyPersonalDescriptionPick = (id: string, label: string) => {
    const earlier = records.find((record) => personalRecordId(record) === id);
    const form = forms.getForm(list, rowId);
    if (!earlier) return;
    form.updateDraft(copyEarlierRecord(form.state.draft, earlier, label));
    form.showErrors({});
  };
  return (
    <TypeaheadSelect
      placeholder="Maelezo — tafuta…"
      hint="Chagua kutoka rekodi au andika mpya."
      takesNew
      options={personalDescriptionOptions(records)}
      maxVisible={25}
      showLoadingWhenEmpty={false}
      value={description}
      onChangeText={(text) => forms.getForm(list, rowId).updateText('description', text)}
      onSelect={({ id, label }) => applyPersonalDescriptionPick(String(id), label)}
    />
  );
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
