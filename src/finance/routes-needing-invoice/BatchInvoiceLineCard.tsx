import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { batchInvoiceLineReadyToPost } from '@/records/invoices/new-invoices/manualInvoice';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { BatchInvoiceDraftLine } from './batchInvoiceViewModel';
import { useInvoicingViewModel } from './invoicingViewModel';

interface BatchLineCardProps {
  readonly line: BatchInvoiceDraftLine;
  readonly currency: InvoiceCurrency;
}

/** On wide screens, the fields are on one line, so that many invoices can be filled in quickly. */
export const BatchInvoiceLineCard = memo(function BatchLineCard({ line, currency }: BatchLineCardProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { batch } = useInvoicingViewModel();
  const { routeId, routeLabel, selected } = line;
  return (
    <View style={[styles.card, isWide && styles.wide, !selected && styles.left]}>
      <CheckPressable
        checked={selected}
        aria-label={routeLabel}
        onPress={() => batch.changeLine(routeId, { selected: !selected })}
        style={[styles.head, isWide && styles.wideHead]}
      >
        <Text style={styles.tick}>{selected ? '☑' : '☐'}</Text>
        <View style={styles.facts}>
          <Text numberOfLines={4} style={styles.title}>
            {routeLabel}
          </Text>
          <View style={isWide && styles.beside}>
            <Text style={styles.text}>{`Start: ${line.startDate} · End: ${line.endDate}`}</Text>
            <Text style={styles.text}>{`Invoice person: ${line.invoice_person_label || '—'}`}</Text>
          </View>
          {selected && <Readiness line={line} currency={currency} />}
        </View>
      </CheckPressable>
      {/* On a phone, the fields of all routes would take up too much space. */}
      {(isWide || selected) && <LineFields line={line} currency={currency} />}
    </View>
  );
});

function LineFields({ line, currency }: BatchLineCardProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { batch } = useInvoicingViewModel();
  const change = (changes: Partial<BatchInvoiceDraftLine>) => batch.changeLine(line.routeId, changes);
  const field = { containerStyle: isWide ? styles.field : undefined };
  return (
    <>
      <FormTextField
        {...field}
        label="Invoice number"
        value={line.invoice_number}
        autoCapitalize="characters"
        autoCorrect={false}
        onChangeText={(invoice_number) => change({ invoice_number })}
      />
      <FormTextField
        {...field}
        label={`Amount (${currency.toUpperCase()})`}
        value={line.amount}
        number="whole"
        onChangeText={(text) => change({ amount: formatWholeAmountTyping(text) })}
      />
      {currency === 'usd' && (
        <FormTextField
          {...field}
          label="Amount (TZS)"
          value={line.amount_tzs}
          number="whole"
          onChangeText={(text) => change({ amount_tzs: formatWholeAmountTyping(text) })}
        />
      )}
    </>
  );
}

function Readiness({ line, currency }: BatchLineCardProps) {
  const styles = useStyles(buildStyles);
  if (batchInvoiceLineReadyToPost(line, currency)) return <Text style={styles.ready}>Ready to post</Text>;
  return (
    <Text style={styles.waiting}>
      {line.invoice_person
        ? 'Waiting — fill invoice number + amount'
        : 'Waiting — registration name not found for this truck'}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      gap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      marginBottom: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    wide: {
      flexDirection: 'row',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
    },
    left: { opacity: 0.55 },
    head: { flexDirection: 'row', gap: PREMIUM_SPACE.sm, minHeight: 44 },
    wideHead: { flex: 1, minWidth: 0 },
    facts: { flex: 1, minWidth: 0 },
    beside: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md },
    field: { width: 170 },
    tick: { width: 24, fontSize: 20, lineHeight: 22, color: palette.ink },
    title: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    ready: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.success },
    waiting: {
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 19,
      fontWeight: '700',
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
  });
