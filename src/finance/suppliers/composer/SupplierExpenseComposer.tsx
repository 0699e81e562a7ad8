/*
 * Puts together the form for a supplier's bill and decides which of its two shapes is shown. The
 * draft is the shared state: the parts get the supplier, fetch the same form through
 * `useSupplierExpenseForm` and write their changes there, so nothing is passed between them.
 * `isSupplierExpenseBatch` switches the title, the truck section, the list of lines and the
 * function that posts, which keeps what is seen and what is sent in step. The send button hands
 * the list, the supplier and `reload` to that function.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp, SendButton } from '@/resource-list/forms/FormBox';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { BatchLines } from './BatchLines';
import { BillFields } from './BillFields';
import { MonthTrucks } from './MonthTrucks';
import { OneTruck } from './OneTruck';
import { postSupplierExpense } from './postSupplierExpense';
import { postSupplierExpenseBatch } from './postSupplierExpenseBatch';
import { RoutesState } from './RoutesState';
import { loadRoutesAndTrips } from './supplierComposer';
import {
  buildExpenseCurrencyChange,
  buildExpenseKindChange,
  isSupplierExpenseBatch,
  type SupplierExpensePostMode,
} from './supplierExpenseDraft';
import { useSupplierExpenseForm } from './useSupplierExpenseForm';

/**
 * What the screen must provide. The bill's contents aren't among the props, because they are kept
 * in the supplier's form.
 */
interface SupplierExpenseComposerProps {
  readonly supplier: Row;
  /** Reloads what a posted bill has changed. */
  readonly reload: ReloadHandler;
}

/** The form for a supplier's bill, for one truck or with the same amount for several. */
export function SupplierExpenseComposer({ supplier, reload }: SupplierExpenseComposerProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft, isOpen, isSending } = useSupplierExpenseForm(supplier);
  const { isWide } = useLayoutBreakpoint();
  // Must stay below the hooks, since React needs the same hooks in the same order on each render.
  // Hiding the form doesn't lose the draft, which is held outside this component.
  if (!isOpen) return null;
  const isForMany = isSupplierExpenseBatch(draft);
  // Both functions take the same arguments, so the button needs no case of its own. They read the
  // draft themselves when called.
  const post = isForMany ? postSupplierExpenseBatch : postSupplierExpense;
  const title = isForMany ? 'Batch post expenses (multi-truck)' : 'New expense';
  return (
    <View role="form" aria-label={title} style={[styles.box, isForMany && styles.forMany]}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {isForMany && (
        <FormHelp text="Same amount on each line — pick truck + date per line, then tap Post batch at the bottom." />
      )}
      <KindOfBill supplier={supplier} />
      <RoutesState />
      <View style={styles.columns}>
        <View style={styles.column}>
          {isForMany ? <MonthTrucks supplier={supplier} /> : <OneTruck supplier={supplier} />}
        </View>
        <View style={styles.column}>
          <BillFields supplier={supplier} />
        </View>
      </View>
      {isForMany && <BatchLines supplier={supplier} />}
      <View style={isWide && styles.send}>
        <SendButton
          label={isForMany ? 'Post batch' : 'Save expense'}
          isSending={isSending}
          onPress={() => void post(list, supplier, reload)}
        />
      </View>
    </View>
  );
}

/**
 * `as const` keeps the ids as literal types, so that `onChange` passes on a kind and not just a
 * string.
 */
const KINDS = [
  { id: 'supplier', label: 'Kutoka supplier' },
  { id: 'invoice', label: 'Supplier + invoice' },
  { id: 'customer', label: 'Mteja (invoice)' },
] as const;
/**
 * Looked up with `draft.kind`, so a new kind needs an entry here as well as in `KINDS`.
 */
const KIND_HINTS = {
  supplier: 'Gharama ya kawaida kutoka supplier — hakuna kukata invoice.',
  invoice: 'Supplier analipwa na deni la mteja linapungua (invoice inakatwa).',
  customer: 'Mteja analipa moja kwa moja — invoice inakatwa, hakuna supplier.',
};
/**
 * Offered for the kind `supplier` alone. The other kinds are settled against a customer's invoice,
 * which is picked in the one-truck form.
 */
const MODES = [
  { id: 'single', label: 'One truck' },
  { id: 'batch', label: 'Batch (multi-truck)' },
] as const;
/**
 * A change goes through `buildExpenseCurrencyChange`, so that other fields of the draft can follow
 * the currency.
 */
const CURRENCIES = [
  { id: 'tzs', label: 'TZS line' },
  { id: 'usd', label: 'USD line' },
] as const;

/**
 * Holds the choices that shape the rest of the form: the kind of bill, one truck or several, and
 * the currency. It writes them to the draft, and the parent renders again from there.
 */
function KindOfBill({ supplier }: { readonly supplier: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft, form } = useSupplierExpenseForm(supplier);
  // Changes the draft first, so that the batch form appears at once, and then starts loading
  // without waiting. Batch lines get their dates from trips as well as routes, which is why
  // choosing this mode asks for both.
  const chooseMode = (mode: SupplierExpensePostMode) => {
    form.updateDraft({ mode });
    if (mode === 'batch') void loadRoutesAndTrips(list);
  };
  return (
    <>
      <View style={styles.choices}>
        <View style={styles.choice}>
          <CompactChoiceRow
            label="Kind"
            value={draft.kind}
            options={KINDS}
            onChange={(kind) => form.updateDraft(buildExpenseKindChange(draft, kind, supplier))}
          />
        </View>
        {draft.kind === 'supplier' && (
          <CompactChoiceRow label="Trucks" value={draft.mode} options={MODES} onChange={chooseMode} />
        )}
        <CompactChoiceRow
          label="Currency"
          value={draft.expense_currency}
          options={CURRENCIES}
          onChange={(currency) => form.updateDraft(buildExpenseCurrencyChange(currency))}
        />
      </View>
      <FormHelp text={KIND_HINTS[draft.kind]} />
      <FormHelp
        text={
          isSupplierExpenseBatch(draft)
            ? 'Weka aina ya gharama na kiasi hapa chini, kisha ongeza mistari ya lori + tarehe. / Set type & amount below, then add truck + date lines.'
            : 'Chagua lori, kisha route (open au closed). / Pick truck, then route. Qty × price = total.'
        }
      />
    </>
  );
}

/**
 * The two columns share a row if it has room for 320 each plus the gap, and otherwise wrap below
 * each other and grow to the full width. `send` is applied on wide layouts alone, and elsewhere
 * the button keeps the width of the form. `forMany` must come after `box` in the style array, or
 * its border colour would be overridden.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.md,
      borderWidth: 2,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    forMany: { borderColor: palette.accent },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '700', color: palette.ink },
    choices: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl, rowGap: PREMIUM_SPACE.md },
    choice: { maxWidth: '100%' },
    columns: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl, rowGap: PREMIUM_SPACE.md },
    send: { alignSelf: 'flex-start', minWidth: 200 },
    column: { flexGrow: 1, flexShrink: 1, flexBasis: 320, gap: PREMIUM_SPACE.md },
  });
