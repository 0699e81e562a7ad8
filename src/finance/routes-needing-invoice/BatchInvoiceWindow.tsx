import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { batchInvoiceLineReadyToPost } from '@/records/invoices/new-invoices/manualInvoice';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { RowList } from '@/ui/lists/RowList';

import { BatchInvoiceLineCard } from './BatchInvoiceLineCard';
import { CurrencyChoice } from './CurrencyChoice';
import { useInvoicingViewModel } from './invoicingViewModel';

/** Incomplete invoices aren't sent, and stay in the window. */
export function BatchInvoiceWindow() {
  const { token } = useAuth();
  const { batch, single } = useInvoicingViewModel();
  const lines = useStore(batch.store, (state) => state.lines);
  const isPosting = useStore(batch.store, (state) => state.isPosting);
  const currency = useStore(single.store, ({ draft }) => draft.invoice_type);
  const ready = lines.filter((line) => batchInvoiceLineReadyToPost(line, currency)).length;
  const close = () => void batch.close();
  return (
    <SheetWindow title="Batch invoice" maxWidth={1280} holdsList onClose={close}>
      <RowList
        items={lines}
        keyOf={({ routeId }) => routeId}
        renderItem={(line) => <BatchInvoiceLineCard line={line} currency={currency} />}
        header={<SharedValues />}
        bottomSpace={PREMIUM_SPACE.md}
      />
      <SheetFooter>
        <ActionButton
          label={`Post ${ready} invoice${ready === 1 ? '' : 's'} (ready only)`}
          accessibilityLabel={isPosting ? 'Inahifadhi invoices…' : undefined}
          busy={isPosting}
          disabled={ready === 0}
          onPress={() => token && void batch.post(token)}
        />
      </SheetFooter>
    </SheetWindow>
  );
}

/** The fields that apply to all invoices of the batch. */
function SharedValues() {
  const styles = useStyles(buildStyles);
  const { batch, single } = useInvoicingViewModel();
  const { customer, lines, sameAmount, sameAmountTzs } = useStore(batch.store);
  const { invoice_type, invoice_date } = useStore(single.store, ({ draft }) => draft);
  const selected = lines.filter((line) => line.selected).length;
  const isUsd = invoice_type === 'usd';
  return (
    <View style={styles.shared}>
      <Text style={styles.text}>
        {'Mteja: '}
        <Text style={styles.strong}>{customer}</Text>
        {
          ' — invoice person (registration name) inachaguliwa kiotomatiki kutoka lori ya kila route. Andika namba na kiasi kwa route unazotaka ku-post tu.'
        }
      </Text>
      <View style={styles.fields}>
        <CurrencyChoice />
        <View style={styles.field}>
          <DatePickField
            proposesToday
            label="Invoice date"
            value={invoice_date}
            onChange={(day) => single.change({ invoice_date: day })}
          />
        </View>
        <View style={styles.field}>
          <FormTextField
            label="Kiasi sawa kwa routes zote (optional)"
            placeholder={`Amount ${invoice_type.toUpperCase()}`}
            value={sameAmount}
            number="whole"
            onChangeText={(text) => batch.setSameAmount({ sameAmount: formatWholeAmountTyping(text) })}
          />
        </View>
        {isUsd && (
          <View style={styles.field}>
            <FormTextField
              label="Amount TZS (USD invoices)"
              placeholder="Amount TZS (USD invoices)"
              value={sameAmountTzs}
              number="whole"
              onChangeText={(text) => batch.setSameAmount({ sameAmountTzs: formatWholeAmountTyping(text) })}
            />
          </View>
        )}
        <ActionButton label="Weka kiasi hiki kwa routes zote" tone="plain" onPress={batch.useSameAmount} />
      </View>
      <Text role="heading" style={styles.strong}>{`Routes (${selected} selected / ${lines.length})`}</Text>
      <Text style={styles.text}>
        Chagua ☑ route unazotaka, andika invoice number + amount. Post inaenda kwa zile zenye maelezo kamili tu —
        zingine zinasalia bila invoice hadi ujaze baadaye.
      </Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    shared: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.md },
    field: { flexGrow: 1, flexBasis: 180, maxWidth: 320 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    strong: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
  });
