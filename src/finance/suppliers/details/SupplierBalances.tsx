import { StyleSheet, View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FigureCards } from '@/ui/figures/FigureCards';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { normalizeSupplierBalanceBooks } from '../records/supplierForm';
import {
  addSupplierBalanceEntry,
  balanceEntryForms,
  syncSupplierBalance,
  toggleSupplierBalanceEntry,
} from './manualBalance';
import { getSupplierDetail } from './supplierDetail';

const CURRENT = fieldList('used_amount', 'current_balance');
const AVAILABLE = fieldList('available_amount', 'available_balance');
const TOTAL = fieldList('total_amount', 'total_balance');

const CURRENCIES = [
  { id: 'TZS', label: 'TZS' },
  { id: 'USD', label: 'USD' },
] as const;

interface SupplierBalancesProps {
  readonly supplier: Row;
  readonly reload: ReloadHandler;
}

export function SupplierBalances({ supplier, reload }: SupplierBalancesProps) {
  const id = readSupplierId(supplier);
  const own = useListState((open) => getSupplierDetail(open, id).supplier.value);
  // The row goes last, because it is always up to date.
  const funds = { ...own, ...supplier };
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);
  return (
    <>
      <FigureCards
        figures={[
          { label: 'Current', text: balanceText(funds, CURRENT) },
          { label: 'Available', text: balanceText(funds, AVAILABLE) },
          { label: 'Total', text: balanceText(funds, TOTAL) },
        ]}
      />
      {canMutate && <BalanceTools supplier={supplier} reload={reload} />}
    </>
  );
}

function balanceText(funds: JsonRecord, fields: typeof CURRENT): string {
  const text = fieldText(firstPresent(funds, fields));
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? formatMoney(amount) : text || '—';
}

function BalanceTools({ supplier, reload }: SupplierBalancesProps) {
  const list = useOpenList();
  const id = readSupplierId(supplier);
  const { draft, form, isOpen } = useRecordForm(balanceEntryForms, id);
  const disabled = useListState(isSending) || id === '';
  const books = normalizeSupplierBalanceBooks(supplier.balance_books);
  const field = { forms: balanceEntryForms, rowId: id };
  return (
    <>
      <View style={styles.buttons}>
        <CardButton
          row={supplier}
          reload={reload}
          action={{
            name: 'sync',
            run: syncSupplierBalance,
            label: disabled ? 'Please wait...' : 'Sync balance',
            disabled,
          }}
        />
        <CardButton
          row={supplier}
          action={{
            name: 'entry',
            run: toggleSupplierBalanceEntry,
            label: isOpen ? 'Hide entry' : 'Add balance',
            disabled,
          }}
        />
      </View>
      <RowForm
        forms={balanceEntryForms}
        rowId={id}
        title="Salio la mkono / Manual balance"
        sendLabel="Save entry"
        onSend={() => addSupplierBalanceEntry(list, supplier, reload)}
      >
        <CompactChoiceRow
          label="Currency"
          value={draft.currency}
          options={CURRENCIES.filter(({ id: currency }) => books === 'both' || books === currency.toLowerCase())}
          onChange={(currency) => form.updateDraft({ currency })}
        />
        <FieldRow>
          <FormAmount {...field} field="amount" label="Kiasi (nambari tu) / Amount (whole number)" />
          <FormDate {...field} field="date" label="Tarehe / Date" proposesToday />
          <FormText {...field} field="description" label="Maelezo / Description" />
        </FieldRow>
      </RowForm>
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
