import { StyleSheet, View } from 'react-native';

import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readAmount } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { normalizeAccountCurrency } from '@/records/treasury/accountCurrency';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { toggleBankFlowStatus } from '../list/bankFlowStatus';
import { cashEditForms, deleteCashMovement, saveCashEdit, startCashEdit } from './cashCorrections';
import { bankFlowLabel, readMovementKind } from './moneyMovements';

const DATE = fieldList('date', 'created_at');
const REFERENCE = fieldList('reference', 'reference_id');
const STATUS = fieldList('status', 'trip_status');
const CURRENCY = fieldList('account.currency', 'from_account_currency', 'account_currency', 'currency');

/** The details of a deposit, withdrawal, transfer or top-up. Deposits and withdrawals can be edited here. */
export function BankFlowDetails({ row }: RowViewProps) {
  const flags = useListState((list) => list.getSetup().flags);
  const label = bankFlowLabel(flags);
  const { canMutate } = useListState((list) => list.getSetup().rights);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row, label)} />
      {!canMutate && <FormHelp text={`Your role cannot edit or delete ${label.toLowerCase()} records.`} />}
      {canMutate && readMovementKind(flags) === 'cash' && readBankFlowId(row) !== '' && <CashCorrection flow={row} />}
    </View>
  );
}

function factsOf(flow: Row, label: string): readonly string[] {
  const amount = readAmount(flow);
  const currency = normalizeAccountCurrency(firstFilledText(flow, CURRENCY)) ?? 'TZS';
  return [
    `Type: ${label}`,
    `Date: ${formatDisplayDateOnly(firstFilledText(flow, DATE), '-')}`,
    `Reference: ${firstFilledText(flow, REFERENCE) || '-'}`,
    `Status: ${firstFilledText(flow, STATUS) || '-'}`,
    ...(amount === null ? [] : [`Amount: ${formatMoney(amount, currency)}`]),
  ];
}

function CashCorrection({ flow }: { readonly flow: Row }) {
  const list = useOpenList();
  const id = readBankFlowId(flow);
  const { canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  const label = useListState((open) => bankFlowLabel(open.getSetup().flags));
  const isEditing = useListState((open) => cashEditForms.getForm(open, id).state.isOpen);
  const disabled = useListState(isSending);
  const field = { forms: cashEditForms, rowId: id };
  const editLabel = isEditing ? 'Editing...' : `Edit ${label}`;
  return (
    <>
      <View style={styles.buttons}>
        {canEdit && (
          <CardButton
            row={flow}
            action={{
              name: 'edit',
              run: startCashEdit,
              label: disabled ? 'Please wait...' : editLabel,
              disabled: disabled || isEditing,
            }}
          />
        )}
        <CardButton
          row={flow}
          action={{ name: 'status', run: toggleBankFlowStatus, label: 'Toggle Status', disabled }}
        />
        {canDelete && (
          <CardButton
            row={flow}
            action={{ name: 'delete', run: deleteCashMovement, label: 'Delete', destroys: true, disabled }}
          />
        )}
      </View>
      <RowForm
        forms={cashEditForms}
        rowId={id}
        title={`Edit ${label}`}
        onSend={() => saveCashEdit(list, flow, list.reload)}
      >
        <FormAmount {...field} field="amount" placeholder="Amount" calculatorTitle="Amount" />
        <FormDate {...field} field="date" label="Transaction date" />
        <FieldRow>
          <FormText {...field} field="reference" placeholder="Reference" />
          <FormText {...field} field="note" placeholder="Note" />
          <FormText {...field} field="status" placeholder="Status" autoCapitalize="none" />
        </FieldRow>
      </RowForm>
    </>
  );
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.xs },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
