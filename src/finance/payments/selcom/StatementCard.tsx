import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { buildPaymentStyles } from '../paymentStyles';
import { formatStatementTotals, type SelcomStatementRow } from './disbursementStatement';
import type { DisbursementStatementState } from './useDisbursementStatement';

const FILTERS = [
  { name: 'from', label: 'From date', example: 'YYYY-MM-DD' },
  { name: 'to', label: 'To date', example: 'YYYY-MM-DD' },
  { name: 'status', label: 'Status filter' },
  { name: 'recipient', label: 'Recipient filter' },
  { name: 'reference', label: 'Reference filter' },
  { name: 'type', label: 'Type filter', example: 'deposit, payout, fee…' },
] as const;

export function StatementHead({ state }: { readonly state: DisbursementStatementState }) {
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  const { filters, change, statement, isReading, isExporting, error, reload, save } = state;
  return (
    <View role="group" aria-label="Statement" style={[styles.box, styles.compact]}>
      <Text role="heading" style={styles.title}>
        Statement
      </Text>
      <Text style={styles.text}>{keepFactsTogether(formatStatementTotals(statement))}</Text>
      <View style={own.filters}>
        {FILTERS.map(({ name, label, ...field }) => (
          <FormTextField
            key={name}
            label={label}
            placeholder={'example' in field ? field.example : 'Any'}
            containerStyle={own.filter}
            autoCapitalize="none"
            autoCorrect={false}
            value={filters[name]}
            onChangeText={(text) => change({ [name]: text })}
          />
        ))}
      </View>
      <View style={styles.row}>
        <ActionButton isPressedByEnter label="Apply filters" busy={isReading} onPress={reload} />
        <View style={own.exports}>
          <ExportButton label="PDF" busy={isExporting} onPress={() => void save('pdf')} />
          <ExportButton label="Excel" busy={isExporting} onPress={() => void save('xlsx')} />
        </View>
      </View>
      <FieldError message={error} />
    </View>
  );
}

/** Narrower windows have no room for a column for each value, because the account is beside the statement. */
const COLUMNS_WIDTH = 1280;

export function StatementLine({ row }: { readonly row: SelcomStatementRow }) {
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  const { width } = useLayoutBreakpoint();
  const { date, type, status, direction, amount, recipient, reference } = row;
  if (width < COLUMNS_WIDTH) {
    return (
      <View style={[own.line, own.columns]}>
        <View style={own.recipient}>
          <Text style={styles.text}>{joinFilled([date, type, status], ' · ')}</Text>
          <Text style={styles.hint}>{`${recipient || '—'} · ${reference}`}</Text>
        </View>
        <Text style={[styles.strong, own.amount]}>{`${direction} ${amount}`}</Text>
      </View>
    );
  }
  return (
    <View style={[own.line, own.columns]}>
      <Text style={styles.text}>{date}</Text>
      <View style={own.recipient}>
        <Text style={styles.text}>{recipient || '—'}</Text>
        <Text style={styles.hint}>{reference}</Text>
      </View>
      <Text style={[styles.text, own.kind]}>{joinFilled([type, status], ' · ')}</Text>
      <Text style={[styles.strong, own.amount]}>{`${direction} ${amount}`}</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    filters: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    exports: { flexDirection: 'row', gap: PREMIUM_SPACE.sm, marginLeft: 'auto' },
    filter: { flexGrow: 1, flexBasis: 150 },
    line: {
      marginHorizontal: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderBottomWidth: 1,
      borderColor: palette.line,
      backgroundColor: palette.card,
    },
    columns: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    recipient: { flex: 1 },
    kind: { width: 170 },
    amount: { minWidth: 150, textAlign: 'right', fontVariant: ['tabular-nums'] },
  });
