import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { PartyStatementPanel } from '@/finance/party-statement/PartyStatementPanel';
import { SupplierPaymentDetailsPanel } from '@/finance/payments/destinations/SupplierPaymentDetailsPanel';
import { canManageSupplierDestinations } from '@/navigation/roles/staffTaskRights';
import { isExpenseOverpaid, sumExpenseOverpaymentTzs } from '@/records/expenses/expenseAmounts';
import { isPartyActive } from '@/records/parties/party';
import { supplierDepositGap } from '@/records/suppliers/depositGap';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { isStatementRangeValid } from '@/reports/writers/exportDates';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { formatListDateFilter } from '@/resource-list/exports/exportParts';
import { exportStateSlice } from '@/resource-list/exports/runExport';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton, SmallButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { FigureCards } from '@/ui/figures/FigureCards';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { getSupplierLedger } from '../ledger/supplierLedger';
import { supplierRollupSlice } from '../list/supplierRollupSlice';
import { openSupplierTab } from '../panel/openSupplierTab';
import { SupplierFields } from '../records/SupplierFields';
import { readSupplierName } from '../records/supplierForm';
import {
  deleteSupplier,
  saveSupplierEdit,
  startSupplierEdit,
  supplierForms,
  toggleSupplierActive,
} from '../records/supplierWrites';
import { ExpenseFigures } from '../totals/ExpenseFigures';
import { readAvailableFunds } from '../totals/supplierFunds';
import { SupplierBalances } from './SupplierBalances';
import { changeSupplierDetail, getSupplierDetail, loadSupplierDetail } from './supplierDetail';
import { exportSupplierStatement, type SupplierFileFormat } from './supplierFiles';

const ADDRESS = fieldList('address', 'supplier_address', 'location');
const STATUS = fieldList('status', 'trip_status');

interface PartProps {
  readonly supplier: Row;
  readonly reload: ReloadHandler;
}

/** A supplier's profile, funds, debts and statements. Payments are in the panel below. */
export function SupplierDetails({ row: supplier }: RowViewProps) {
  const list = useOpenList();
  const id = readSupplierId(supplier);
  const { session, rights } = useListState((open) => open.getSetup());
  const reload = async () => {
    await Promise.all([loadSupplierDetail(list, id, true), list.reload()]);
  };
  const canEditAccounts = rights.canMutate && rights.canEdit && canManageSupplierDestinations(session.roles);
  return (
    <View style={layout.details}>
      <FactLines facts={profileOf(supplier)} />
      <Management supplier={supplier} reload={reload} />
      <View style={layout.parts}>
        <Part title="Balances">
          <SupplierBalances supplier={supplier} reload={reload} />
        </Part>
        <Part title="Expense financial summary">
          <DebtAndActivity supplier={supplier} reload={reload} />
        </Part>
      </View>
      <ExpandableDetails label="Statements">
        <View style={layout.parts}>
          {session.token && id !== '' && (
            <View style={layout.part}>
              <PartyStatementPanel
                token={session.token}
                kind="supplier"
                partyId={id}
                partyName={readSupplierName(supplier)}
              />
            </View>
          )}
          <Part title="Export statement">
            <StatementExport supplier={supplier} reload={reload} />
          </Part>
        </View>
      </ExpandableDetails>
      <ExpandableDetails label="Payment details / Taarifa za malipo">
        <SupplierPaymentDetailsPanel token={session.token} supplierId={id} canEdit={canEditAccounts} />
      </ExpandableDetails>
      <RelatedModules supplier={supplier} />
    </View>
  );
}

function Part({ title, children }: PropsWithChildren<{ readonly title: string }>) {
  const styles = useStyles(buildStyles);
  return (
    <View role="group" aria-label={title} style={layout.part}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

function profileOf(supplier: Row): readonly string[] {
  return [
    `Phone: ${fieldText(supplier.phone_number) || '-'}`,
    `Email: ${fieldText(supplier.email) || '-'}`,
    `Address: ${firstFilledText(supplier, ADDRESS) || '-'}`,
    `Status: ${firstFilledText(supplier, STATUS) || '-'}`,
  ];
}

function Management({ supplier, reload }: PartProps) {
  const list = useOpenList();
  const id = readSupplierId(supplier);
  const { canMutate, canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  const isEditing = useListState((open) => supplierForms.getForm(open, id).state.isOpen);
  const disabled = useListState(isSending);
  if (!canMutate) {
    return <FormHelp text="Huwezi kuhariri kwa sasa (mhusika wa mtazamaji). / Your role is view-only." />;
  }
  const editLabel = isEditing ? 'Editing...' : 'Edit supplier';
  const isActive = isPartyActive(supplier);
  const statusLabel = isActive ? 'Deactivate (zima)' : 'Activate (washa)';
  return (
    <>
      <View style={layout.buttons}>
        {canEdit && (
          <CardButton
            row={supplier}
            action={{
              name: 'edit',
              run: startSupplierEdit,
              label: disabled ? 'Please wait...' : editLabel,
              disabled: disabled || isEditing,
            }}
          />
        )}
        <CardButton
          row={supplier}
          action={{ name: 'status', run: toggleSupplierActive, label: statusLabel, destroys: isActive, disabled }}
        />
        {canDelete && (
          <CardButton
            row={supplier}
            action={{ name: 'delete', run: deleteSupplier, label: 'Delete supplier (futa)', destroys: true, disabled }}
          />
        )}
      </View>
      {id !== '' && (
        <RowForm
          forms={supplierForms}
          rowId={id}
          title="Hariri / Edit supplier"
          help="Badilisha kisha ubofye Hifadhi. / Change fields, then Save."
          sendLabel="Save changes"
          isSentByEnter
          onSend={() => saveSupplierEdit(list, supplier, reload)}
        >
          <SupplierFields rowId={id} />
        </RowForm>
      )}
    </>
  );
}

function DebtAndActivity({ supplier }: PartProps) {
  const list = useOpenList();
  const id = readSupplierId(supplier);
  const { supplier: own, summary, isReading } = useListState((open) => getSupplierDetail(open, id));
  // Prefer the totals from the list, because they are updated more often.
  const listed = useListState((open) => open.read(supplierRollupSlice).supplierExpenseRollups.value?.get(id));
  const totals = listed ?? summary.value?.expenses;
  const available = readAvailableFunds({ ...own.value, ...supplier });
  const count = (value: number | undefined) => (value === undefined ? '—' : formatWhole(value));
  return (
    <>
      {summary.status === 'loading' && !totals && <FormHelp text="Inapakia…" />}
      {summary.message && (
        <ReadFailure
          message={`Imeshindwa kupakia — ${summary.message}`}
          busy={isReading}
          onRetry={() => loadSupplierDetail(list, id, true)}
        />
      )}
      {totals && <ExpenseFigures totals={totals} gap={supplierDepositGap(totals.unpaid, available)} />}
      <ExtraPayments supplier={supplier} />
      <FigureCards
        figures={[
          { label: 'Transactions', text: count(summary.value?.transactionsCount) },
          { label: 'Expenses', text: count(summary.value?.expensesCount) },
          { label: 'Orders', text: count(summary.value?.ordersCount) },
        ]}
      />
    </>
  );
}

/** Opens the expenses that were paid too much. Hidden if there are none. */
function ExtraPayments({ supplier }: Pick<PartProps, 'supplier'>) {
  const list = useOpenList();
  const { rows } = useListState((open) => getSupplierLedger(open, readSupplierId(supplier)));
  const count = rows.filter(isExpenseOverpaid).length;
  if (count === 0) return null;
  return (
    <View style={layout.buttons}>
      <SmallButton
        label={`View extra payments (${count} · ${formatMoney(sumExpenseOverpaymentTzs(rows))})`}
        onPress={() => openSupplierTab(list, supplier, 'extra')}
      />
    </View>
  );
}

function StatementExport({ supplier }: PartProps) {
  const list = useOpenList();
  const id = readSupplierId(supplier);
  const { from, to } = useListState((open) => getSupplierDetail(open, id));
  const ofList = useListState(formatListDateFilter);
  const isExporting = useListState((open) => open.read(exportStateSlice).running !== null);
  const isValid = isStatementRangeValid(from, to);
  const hasOwnDays = from !== '' || to !== '';
  const change = (days: { readonly from?: string; readonly to?: string }) => changeSupplierDetail(list, id, days);
  const share = (format: SupplierFileFormat) => () => void exportSupplierStatement(list, supplier, format);
  const disabled = isExporting || id === '' || !isValid;
  return (
    <>
      <View style={layout.days}>
        <View style={layout.day}>
          <DatePickField
            label="From (expense date)"
            value={from}
            allowEmpty
            emptyLabel="All past"
            onChange={(day) => change({ from: day })}
          />
        </View>
        <View style={layout.day}>
          <DatePickField
            label="To (expense date)"
            value={to}
            allowEmpty
            emptyLabel="Through today"
            onChange={(day) => change({ to: day })}
          />
        </View>
      </View>
      {!isValid && <FieldError message="Start date must be on or before end date." />}
      <FormHelp
        text={hasOwnDays ? `Export range: ${from || '…'} → ${to || '…'} (inclusive)` : `Using list filter: ${ofList}`}
      />
      <View style={layout.buttons}>
        <SmallButton label="Export statement PDF" disabled={disabled} onPress={share('pdf')} />
        <SmallButton label="Export statement Excel" disabled={disabled} onPress={share('xlsx')} />
        {hasOwnDays && <SmallButton label="Clear export dates" onPress={() => change({ from: '', to: '' })} />}
      </View>
    </>
  );
}

function RelatedModules({ supplier }: { readonly supplier: Row }) {
  const { onOpenModule } = useListState((open) => open.getSetup().props);
  if (!onOpenModule) return null;
  const [id, name] = [readSupplierId(supplier), readSupplierName(supplier)];
  const found = { query: name, focusId: id };
  const modules = [
    ['Balances', 'supplier-balances', found],
    ['Transfers', 'bank-transfers', { transferSupplier: { id, label: name } }],
    ['Topups', 'supplier-topups', found],
    ['Transactions', 'transactions', found],
  ] as const;
  return (
    <View style={layout.buttons}>
      <FormHelp text="Fungua moduli zingine kwa supplier huyu / Open related screens:" />
      {modules.map(([label, moduleId, options]) => (
        <SmallButton key={moduleId} label={label} onPress={() => onOpenModule(moduleId, options)} />
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.md },
  parts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
  part: { flexGrow: 1, flexShrink: 1, flexBasis: 340, gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
  days: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  day: { flexGrow: 1, flexBasis: 150 },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
  });
