import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatTzsTwoDecimals, formatWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readAmount } from '@/records/rowAmounts';
import { formatIsoDateTime } from '@/records/rowDates';
import { fetchSupplierFunds, type SupplierFunds } from '@/records/suppliers/supplierFunds';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  sortBalanceTransferLedgerRowsDesc,
  sumBalanceTransferAmounts,
  type TransferSide,
} from '@/records/treasury/balanceTransfers';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';

import { exportBalanceTransferExcel, exportBalanceTransferPdf } from './transferVouchers';

const SHOWN_LINES = 40;
const STAMP = fieldList('created_at', 'date');

/** Null while loading. */
type SideFunds = { readonly funds: SupplierFunds } | { readonly error: string } | null;

/** Shows a transfer, and the other transfers of both suppliers. */
export function TransferDetailDialog({ transfer }: { readonly transfer: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const [from, to] = [useFundsOf(transfer, 'from'), useFundsOf(transfer, 'to')];
  const [fromName, toName] = [nameOf(transfer, 'from'), nameOf(transfer, 'to')];
  const amount = readAmount(transfer);
  const facts = [
    `From: ${fromName}`,
    `To: ${toName}`,
    amount === null ? '—' : formatTzsTwoDecimals(amount),
    formatIsoDateTime(firstPresentText(transfer, STAMP)),
  ];
  return (
    <SheetWindow title="Balance transfer" maxWidth={960} onClose={list.closeDialog}>
      <View style={styles.beside}>
        <ExportButton
          label="Voucher PDF"
          aria-label="Export balance transfer voucher PDF"
          onPress={() => exportBalanceTransferPdf(list, transfer, list.reload)}
        />
        <ExportButton
          label="Export Excel"
          aria-label="Export balance transfer Excel"
          onPress={() => exportBalanceTransferExcel(list, transfer, list.reload)}
        />
      </View>
      <View style={styles.card}>
        <Text role="heading" style={styles.title}>
          This transfer
        </Text>
        <Text selectable style={styles.line}>
          {facts.join('\n')}
        </Text>
      </View>
      <View style={styles.beside}>
        <Ledger transfer={transfer} side="from" name={fromName} state={from} />
        <Ledger transfer={transfer} side="to" name={toName} state={to} />
      </View>
    </SheetWindow>
  );
}

function nameOf(transfer: JsonRecord, side: TransferSide): string {
  const id = readBalanceTransferSupplierId(transfer, side);
  return pickAuthorisedSupplierNameFromTransfer(transfer, side) || rememberedAuthorisedSupplierName(id) || '—';
}

function useFundsOf(transfer: JsonRecord, side: TransferSide): SideFunds {
  const token = useListState((list) => list.getSetup().session.token);
  const id = readBalanceTransferSupplierId(transfer, side);
  const [state, setState] = useState<SideFunds>(null);
  useEffect(() => {
    if (!token || !id) return undefined;
    let isWanted = true;
    fetchSupplierFunds(token, id).then(
      (funds) => isWanted && setState({ funds }),
      (error: unknown) => isWanted && setState({ error: parseApiError(error, 'Request failed') }),
    );
    return () => {
      isWanted = false;
    };
  }, [token, id]);
  return state;
}

const LEDGERS = {
  from: {
    sum: 'Transferred out balance',
    title: 'Balances transfers (OUT)',
    supplier: 'From supplier',
    other: 'Receiver',
    otherSide: 'to',
    lines: 'out_transfered_balance',
  },
  to: {
    sum: 'Transferred in balance',
    title: 'Balances transfers (IN)',
    supplier: 'To supplier',
    other: 'Sender',
    otherSide: 'from',
    lines: 'in_transfered_balance',
  },
} as const;

interface LedgerProps {
  readonly transfer: JsonRecord;
  readonly side: TransferSide;
  readonly name: string;
  readonly state: SideFunds;
}

function Ledger({ transfer, side, name, state }: LedgerProps) {
  const styles = useStyles(buildStyles);
  const { sum, title, supplier, other, otherSide, lines } = LEDGERS[side];
  const id = readBalanceTransferSupplierId(transfer, side);
  if (!id) return null;
  if (!state) return <Spinner size="large" aria-label={`Loading ${name}`} style={styles.ledger} />;
  if ('error' in state) {
    return (
      <View style={styles.ledger}>
        <FieldError message={`${supplier} (${id}): ${state.error}`} />
      </View>
    );
  }
  const { funds } = state;
  const shown = sortBalanceTransferLedgerRowsDesc(funds[lines]).slice(0, SHOWN_LINES);
  const figure = (value: number | null) => (value === null ? '—' : formatWhole(value));
  return (
    <View style={styles.ledger}>
      <View style={styles.card}>
        <Text style={styles.line}>{sum}</Text>
        <Text style={styles.title}>{formatTzsTwoDecimals(sumBalanceTransferAmounts(funds[lines]))}</Text>
        <Text numberOfLines={2} style={styles.note}>{`${side === 'from' ? 'From' : 'To'}: ${name}`}</Text>
      </View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.note}>{`${supplier} · ${name} · newest first (up to ${SHOWN_LINES})`}</Text>
      <LedgerLine cells={['No', 'Total amount', other]} />
      {shown.map((row, index) => (
        <LedgerLine
          key={fieldText(row.id) || index}
          cells={[String(index + 1), amountText(row), nameOf(row, otherSide)]}
          isMarked={fieldText(row.id) !== '' && fieldText(row.id) === fieldText(transfer.id)}
        />
      ))}
      <Text style={styles.note}>
        {`Supplier total / used / available: ${figure(funds.total_amount)} / ${figure(funds.used_amount)} / ${figure(funds.available_amount)}`}
      </Text>
    </View>
  );
}

function amountText({ amount }: JsonRecord): string {
  const value = amountValue(amount);
  return fieldText(amount) !== '' && Number.isFinite(value) ? formatTzsTwoDecimals(value) : '—';
}

interface LedgerLineProps {
  readonly cells: readonly [position: string, amount: string, name: string];
  readonly isMarked?: boolean;
}

function LedgerLine({ cells: [position, amount, name], isMarked = false }: LedgerLineProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={[styles.row, isMarked && styles.marked]}>
      <Text style={[styles.line, styles.position]}>{position}</Text>
      <Text style={[styles.line, styles.amount]}>{amount}</Text>
      <Text style={[styles.line, styles.name]}>{name}</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    beside: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    card: { padding: PREMIUM_SPACE.md, borderRadius: PREMIUM_RADIUS.control, backgroundColor: palette.canvas },
    ledger: { flexGrow: 1, flexBasis: 320, maxWidth: '100%', gap: PREMIUM_SPACE.xs },
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.ink },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    row: {
      flexDirection: 'row',
      gap: PREMIUM_SPACE.sm,
      paddingVertical: 2,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    marked: { backgroundColor: palette.accentSoft },
    position: { width: 28 },
    amount: { width: 140, textAlign: 'right', fontVariant: ['tabular-nums'] },
    name: { flex: 1 },
  });
