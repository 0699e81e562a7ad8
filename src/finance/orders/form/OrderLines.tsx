import { StyleSheet, Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { FormSection } from './FormSection';
import { ListPicker } from './OrderPickers';
import { stockOrderForms } from './saveStockOrder';
import { lineTotal, orderLineFieldName, type StockOrderLine, withEmptyOrderLine } from './stockOrderForm';
import { orderItemOptions } from './stockOrderOptions';

/** On wide screens, each item is on one line. */
export function OrderLines({ rowId }: { readonly rowId: string }) {
  const styles = useStyles(buildStyles);
  const { draft, errors, form } = useRecordForm(stockOrderForms, rowId);
  const types = useListState((list) => readReferenceList(list, 'expenseTypes'));
  const { lines } = draft;
  const change = (key: number, changed: Partial<StockOrderLine>) =>
    form.updateDraft({ lines: lines.map((line) => (line.key === key ? { ...line, ...changed } : line)) });
  return (
    <FormSection title="Mistari ya agizo">
      <FormHelp text="Kila mstari ni aina ya gharama (expense type). Idadi × bei = jumla ya mstari." />
      {types.status !== 'loading' && types.rows.length === 0 && (
        <FieldError
          message={
            types.error ?? 'Hakuna aina ya gharama. Zisajili kwanza kwenye Expense types, au angalia mtandao wako.'
          }
        />
      )}
      {lines.map((line, index) => (
        <View key={line.key} role="group" aria-label={`Kitu ${index + 1}`} style={styles.line}>
          <View style={styles.top}>
            <Text style={styles.name}>{`Kitu ${index + 1}`}</Text>
            {lines.length > 1 && (
              <ActionButton
                label="Ondoa"
                accessibilityLabel={`Ondoa kitu ${index + 1}`}
                icon="trash-outline"
                tone="quiet"
                onPress={() => form.updateDraft({ lines: lines.filter(({ key }) => key !== line.key) })}
              />
            )}
          </View>
          <View style={styles.fields}>
            <View style={styles.item}>
              <ListPicker
                from="expenseTypes"
                options={orderItemOptions}
                label="Aina ya gharama *"
                placeholder="Tafuta kitu…"
                value={line.item}
                onChange={(item) => change(line.key, { item })}
              />
            </View>
            <View style={styles.figure}>
              <FormTextField
                label="Idadi *"
                value={line.qty}
                number="whole"
                onChangeText={(text) => change(line.key, { qty: formatWholeAmountTyping(text) })}
              />
            </View>
            <View style={styles.figure}>
              <FormTextField
                label="Bei *"
                value={line.price}
                number="whole"
                onChangeText={(text) => change(line.key, { price: formatWholeAmountTyping(text) })}
              />
            </View>
            <View style={styles.figure}>
              <Text style={styles.caption}>Jumla</Text>
              <Text style={styles.sum}>{formatWhole(lineTotal(line))}</Text>
            </View>
          </View>
          <FieldError message={errors[orderLineFieldName(line)]} />
        </View>
      ))}
      <FieldError message={errors.lines} />
      <View style={styles.add}>
        <ActionButton
          label="Ongeza"
          icon="add"
          tone="plain"
          onPress={() => form.updateDraft({ lines: withEmptyOrderLine(lines) })}
        />
      </View>
    </FormSection>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    top: { minHeight: 24, flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
    name: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.muted },
    fields: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    item: { flexGrow: 4, flexBasis: 280, maxWidth: '100%' },
    figure: { flexGrow: 1, flexBasis: 84, gap: 6 },
    caption: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    sum: { paddingVertical: PREMIUM_SPACE.md, fontSize: 16, fontWeight: '700', color: palette.ink },
    add: { flexDirection: 'row' },
  });
