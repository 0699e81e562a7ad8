import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';

import { accountCurrencyLabel } from '../accounts/bankAccountForm';
import { readBankAccountId } from '../list/bankAccountCard';
import { BankAccountStatementList } from './BankAccountStatementList';
import { exportBankStatementExcel, exportBankStatementPdf } from './bankStatementExports';
import {
  applyBankStatementPeriod,
  changeBankStatementPeriod,
  clearBankStatementPeriod,
  getBankStatement,
  loadBankAccountStatement,
} from './bankStatements';
import { BankExpenseRepairBox, BankStatementImportBox } from './StatementImportBoxes';

/** The statement of an account for a period, with its exports. */
export function BankStatementSection({ account }: { readonly account: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const accountId = readBankAccountId(account);
  const { typed, isReading } = useListState((open) => getBankStatement(open, accountId));
  const token = useListState((open) => open.getSetup().session.token);
  const [guard, isExporting] = useActionGuard();
  const disabled = isReading || isExporting;
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.title}>
        Transaction statement
      </Text>
      <FormHelp text="Kijani = pesa imeingia (IN) · Nyekundu = pesa imetoka (OUT). Bofya Edit au Delete kwenye kila mstari." />
      <View style={styles.line}>
        <View style={styles.day}>
          <DatePickField
            label="From (optional)"
            value={typed.from}
            onChange={(from) => changeBankStatementPeriod(list, accountId, { from })}
            allowEmpty
            emptyLabel="All dates"
          />
        </View>
        <View style={styles.day}>
          <DatePickField
            label="To (optional)"
            value={typed.to}
            onChange={(to) => changeBankStatementPeriod(list, accountId, { to })}
            allowEmpty
            emptyLabel="All dates"
          />
        </View>
        <ActionButton
          label="Apply range"
          tone="plain"
          style={styles.slim}
          disabled={isExporting}
          onPress={() => applyBankStatementPeriod(list, accountId)}
        />
        <ActionButton
          label="Clear range"
          tone="plain"
          style={styles.slim}
          disabled={isExporting}
          onPress={() => clearBankStatementPeriod(list, accountId)}
        />
      </View>
      <StatementLines accountId={accountId} currency={accountCurrencyLabel(account)} />
      <View style={styles.line}>
        <ExportButton
          label="Export PDF"
          disabled={disabled}
          onPress={() => void guard(() => exportBankStatementPdf(list, account))}
        />
        <ExportButton
          label="Export Excel"
          disabled={disabled}
          onPress={() => void guard(() => exportBankStatementExcel(list, account))}
        />
        <ActionButton
          label="Refresh"
          tone="plain"
          style={styles.slim}
          disabled={disabled}
          onPress={() => void loadBankAccountStatement(list, accountId)}
        />
      </View>
      <OtherTools token={token} accountId={accountId} />
    </View>
  );
}

interface StatementLinesProps {
  readonly accountId: string;
  readonly currency: string;
}

function StatementLines({ accountId, currency }: StatementLinesProps) {
  const { lines, applied, isReading } = useListState((list) => getBankStatement(list, accountId));
  return (
    <>
      {isReading && <Spinner aria-label="Loading the statement" />}
      {lines.status === 'failed' && <FieldError message={lines.message} />}
      {lines.value && (
        <BankAccountStatementList
          accountId={accountId}
          lines={lines.value}
          currency={currency}
          summary={peekBankStatementSummary(accountId, applied)}
        />
      )}
    </>
  );
}

/** Rarely used tools, folded so that they don't take up room below every statement. */
function OtherTools(props: { readonly token: string | null; readonly accountId: string }) {
  const styles = useStyles(buildStyles);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <ActionButton
        label={isOpen ? 'Hide import and repair' : 'Import statement · Repair payments'}
        tone="quiet"
        onPress={() => setOpen(!isOpen)}
        style={styles.tools}
      />
      {isOpen && (
        <View style={[styles.line, styles.boxes]}>
          <BankStatementImportBox {...props} />
          <BankExpenseRepairBox {...props} />
        </View>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    section: { gap: PREMIUM_SPACE.sm, paddingTop: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
    day: { flexGrow: 1, flexBasis: 150, maxWidth: 220 },
    boxes: { alignItems: 'stretch' },
    slim: { minHeight: 44 },
    tools: { alignSelf: 'flex-start' },
  });
