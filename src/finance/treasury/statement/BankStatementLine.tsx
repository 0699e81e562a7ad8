import { StyleSheet, Text, View } from 'react-native';

import { fieldText, isNoValue } from '@/core/json/jsonRecord';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { BankStatementRowMutate } from '@/records/treasury/statementActions';
import type { BankStatementDisplayRow } from '@/reports/bank/statementDisplayRows';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { SendButton } from '@/resource-list/forms/FormBox';
import { FormText } from '@/resource-list/forms/FormText';
import { isSending } from '@/resource-list/forms/sendForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import {
  buildStatementLineId,
  CASH_METHODS,
  deleteStatementLine,
  saveStatementLineEdit,
  startStatementLineEdit,
  statementLineForms,
} from './statementCorrections';

interface BankStatementLineProps {
  readonly accountId: string;
  readonly currency: string;
  readonly line: BankStatementDisplayRow;
  /** Number of the line, counted from 1. */
  readonly position: number;
}

export function BankStatementLine({ accountId, currency, line, position }: BankStatementLineProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { raw, date, isCredit, amountText, balanceText, categoryLabel, headline, detailLines, status, mutate } = line;
  const tone = isCredit ? styles.credit : styles.debit;
  const moved = [raw.source_amount, raw.destination_amount].map(fieldText);
  const rate = fieldText(raw.exchange_rate);
  const facts = [
    ...detailLines,
    moved.every(Boolean) && `Source ${moved[0]} → destination ${moved[1]}${rate && ` · rate ${rate}`}`,
    isNoValue(raw.affects_balance) && 'Not posted — excluded from the balance',
    status && `Hali: ${status}`,
  ].filter(Boolean);
  const isEdited = useListState((open) => {
    const { isOpen, draft } = statementLineForms.getForm(open, accountId).state;
    return mutate !== null && isOpen && draft.lineId === buildStatementLineId(mutate);
  });
  const category = (
    <Text style={[styles.category, isWide && styles.categoryColumn]}>{categoryLabel.toUpperCase()}</Text>
  );
  const words = (
    <>
      <Text style={styles.headline}>{headline}</Text>
      {facts.length > 0 && <Text style={styles.fact}>{facts.join(isWide ? ' · ' : '\n')}</Text>}
    </>
  );
  const amounts = (
    <>
      <Text style={[styles.amount, tone, isWide && styles.figure]}>{amountText}</Text>
      <Text style={[styles.balance, isWide && styles.figure]}>{balanceText}</Text>
    </>
  );
  const actions = !isEdited && <LineActions accountId={accountId} currency={currency} line={line} />;
  return (
    <View style={[styles.line, isCredit ? styles.creditEdge : styles.debitEdge]}>
      <View style={[styles.top, isWide && styles.oneLine]}>
        <Text style={styles.position}>{position}</Text>
        <Text style={styles.date}>{date}</Text>
        <Text style={[styles.badge, tone, isCredit ? styles.creditBadge : styles.debitBadge]}>
          {isCredit ? 'IN' : 'OUT'}
        </Text>
        {isWide && category}
        {isWide && <View style={styles.words}>{words}</View>}
        {amounts}
        {isWide && <View style={styles.actionColumn}>{actions}</View>}
      </View>
      {!isWide && category}
      {!isWide && words}
      {!isWide && actions}
      {mutate && isEdited && <LineForm accountId={accountId} mutate={mutate} />}
    </View>
  );
}

function LineActions({ accountId, currency, line }: Omit<BankStatementLineProps, 'position'>) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  const disabled = useListState(isSending);
  const { mutate } = line;
  if (!mutate) return null;
  return (
    <View style={styles.buttons}>
      {canEdit && mutate.canEdit && (
        <SmallButton
          label="Edit"
          disabled={disabled}
          onPress={() => void startStatementLineEdit(list, accountId, line, currency)}
        />
      )}
      {canDelete && mutate.canDelete && (
        <SmallButton
          label="Delete"
          destroys
          disabled={disabled}
          onPress={() => void deleteStatementLine(list, accountId, line)}
        />
      )}
    </View>
  );
}

interface LineFormProps {
  readonly accountId: string;
  readonly mutate: BankStatementRowMutate;
}

function LineForm({ accountId, mutate }: LineFormProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft, form, isSending: isSaving } = useRecordForm(statementLineForms, accountId);
  const { isWide } = useLayoutBreakpoint();
  const { kind } = mutate;
  const field = { forms: statementLineForms, rowId: accountId };
  return (
    <View style={styles.form}>
      <FormAmount {...field} field="amount" placeholder="Kiasi" autoFocus={isWide} />
      <FormDate {...field} field="date" label="Tarehe" />
      {(kind === 'deposit' || kind === 'withdraw') && (
        <>
          <FormText {...field} field="notes" label="Maelezo / narration" />
          <CompactChoiceRow
            label="Method"
            value={draft.method}
            options={CASH_METHODS[kind].map((id) => ({ id, label: id.charAt(0).toUpperCase() + id.slice(1) }))}
            onChange={(method) => form.updateDraft({ method })}
          />
        </>
      )}
      <View style={styles.buttons}>
        <SendButton
          label="Hifadhi"
          isSending={isSaving}
          onPress={() => saveStatementLineEdit(list, accountId, mutate)}
        />
        <ActionButton label="Ghairi" tone="plain" disabled={isSaving} onPress={() => form.close()} />
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: {
      gap: 2,
      paddingVertical: 6,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderLeftWidth: 4,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    creditEdge: { borderLeftColor: palette.success },
    debitEdge: { borderLeftColor: palette.danger },
    top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.sm },
    oneLine: { flexWrap: 'nowrap' },
    categoryColumn: { width: 110, lineHeight: 20 },
    actionColumn: { width: 160, alignItems: 'flex-end' },
    words: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
    position: { minWidth: 24, fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.muted },
    date: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    badge: {
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderRadius: PREMIUM_RADIUS.pill,
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 20,
      fontWeight: '800',
    },
    creditBadge: { backgroundColor: palette.successSoft },
    debitBadge: { backgroundColor: palette.dangerSoft },
    amount: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700' },
    balance: { marginLeft: 'auto', fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    figure: { width: 140, marginLeft: 0, textAlign: 'right', fontVariant: ['tabular-nums'] },
    credit: { color: palette.success },
    debit: { color: palette.danger },
    category: { fontSize: PREMIUM_TYPE.caption, lineHeight: 16, fontWeight: '700', color: palette.muted },
    headline: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '600', color: palette.ink },
    fact: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    form: { gap: PREMIUM_SPACE.sm, paddingVertical: PREMIUM_SPACE.sm },
  });
