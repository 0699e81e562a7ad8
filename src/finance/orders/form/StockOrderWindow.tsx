import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { closeDatedForm } from '@/resource-list/forms/datedForms';
import { FormHelp, SendButton } from '@/resource-list/forms/FormBox';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { confirmAction, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormSection } from './FormSection';
import { OrderLines } from './OrderLines';
import { areOrderOptionsLoading } from './OrderPickers';
import { CustomerSection, HeadSection, TripSection, TruckSection } from './OrderSections';
import { saveStockOrder, stockOrderForms } from './saveStockOrder';
import { calculateCustomerTotal, orderTotal, STOCK_ORDER_TYPES, type StockOrderDraft } from './stockOrderForm';

interface StockOrderWindowProps {
  readonly rowId: string;
  /** Called when the window has closed, for whatever reason. */
  onGone(): void;
}

const NEW_HELP = 'Unda agizo la stock, direct, indirect au Purchase for Customer (PFC).';

/** Creates an order, or edits one that isn't paid yet. */
export function StockOrderWindow({ rowId, onGone }: StockOrderWindowProps) {
  const list = useOpenList();
  const { isOpen, draft, form, isSending } = useRecordForm(stockOrderForms, rowId);
  const isLoading = useListState(areOrderOptionsLoading);
  const isNew = rowId === NEW_RECORD_ID;
  const [opened, setOpened] = useState<StockOrderDraft | null>(null);
  // Remember the loaded order, to notice unsaved changes.
  if (isOpen && !opened) setOpened(draft);

  const gone = useEffectEvent(onGone);
  useEffect(() => () => gone(), []);

  const close = async () => {
    if (!isNew && isSending) return void refuseCloseWhileSending();
    const isChanged = !isNew && isOpen && opened !== draft;
    const question = 'Mabadiliko hayajahifadhiwa. / Your changes are not saved.';
    if (isChanged && !(await confirmAction('Hariri agizo', question, { confirmText: 'Discard', destructive: true }))) {
      return;
    }
    if (isNew) closeDatedForm(form, 'date');
    else form.close();
    list.closeDialog();
  };

  return (
    <SheetWindow title={isNew ? 'Agizo jipya' : 'Hariri agizo'} onClose={() => void close()} maxWidth={960}>
      {isOpen && !isLoading ? (
        <OrderFields rowId={rowId} />
      ) : (
        <Waiting text={isOpen ? 'Inapakia suppliers, vitu, safari…' : 'Inapakia agizo…'} />
      )}
    </SheetWindow>
  );
}

function Waiting({ text }: { readonly text: string }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.waiting}>
      <Spinner size="large" aria-hidden />
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

function OrderFields({ rowId }: { readonly rowId: string }) {
  const list = useOpenList();
  const { draft, errors, isSending } = useRecordForm(stockOrderForms, rowId);
  const isNew = rowId === NEW_RECORD_ID;
  const isForCustomer = draft.type === 'purchase_for_customer';
  const editHelp = isForCustomer
    ? 'Badilisha Purchase for Customer (PFC) — haijalipwa tu.'
    : 'Badilisha maelezo ya agizo la stock (haijalipwa tu).';
  return (
    <>
      <FormHelp text={isNew ? NEW_HELP : editHelp} />
      <OrderType rowId={rowId} />
      <HeadSection rowId={rowId} />
      {draft.type === 'direct' && <TripSection rowId={rowId} />}
      {draft.type === 'indirect' && <TruckSection rowId={rowId} />}
      {isForCustomer && <CustomerSection rowId={rowId} />}
      <OrderLines rowId={rowId} />
      <Total draft={draft} />
      <FieldError message={errors.form} />
      <SheetFooter>
        <SendButton
          label={isNew ? 'Tuma agizo' : 'Hifadhi mabadiliko'}
          isSending={isSending}
          onPress={() => saveStockOrder(list, rowId)}
        />
      </SheetFooter>
    </>
  );
}

function OrderType({ rowId }: { readonly rowId: string }) {
  const styles = useStyles(buildStyles);
  const { draft, form } = useRecordForm(stockOrderForms, rowId);
  const isNew = rowId === NEW_RECORD_ID;
  return (
    <FormSection title="Aina ya agizo">
      {!isNew && <FormHelp text="Aina ya agizo haiwezi kubadilishwa wakati wa kuhariri." />}
      <View role="group" aria-label="Aina ya agizo" style={[styles.chips, !isNew && styles.fixed]}>
        {STOCK_ORDER_TYPES.map(({ id, label, hint }) => (
          <ChoiceChip
            key={id}
            label={`${label} · ${hint}`}
            selected={draft.type === id}
            onPress={() => {
              if (isNew)
                form.updateDraft({ type: id, ...(id === 'purchase_for_customer' && { isChargeTyped: false }) });
            }}
          />
        ))}
      </View>
    </FormSection>
  );
}

function Total({ draft }: { readonly draft: StockOrderDraft }) {
  const styles = useStyles(buildStyles);
  const total = formatWhole(orderTotal(draft));
  const isForCustomer = draft.type === 'purchase_for_customer';
  const charged = formatWhole(calculateCustomerTotal(draft));
  return (
    <View style={styles.total}>
      <View style={styles.totalLine}>
        <Text style={styles.text}>{isForCustomer ? 'Jumla ya malipo ya mteja' : 'Jumla ya agizo'}</Text>
        <Text style={styles.amount}>{isForCustomer ? charged : total}</Text>
      </View>
      {isForCustomer && (
        <Text style={styles.text}>
          {`Supplier total: ${total} TZS · Customer charge + service charge = ${charged}`}
        </Text>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    waiting: { alignItems: 'center', gap: PREMIUM_SPACE.md, paddingVertical: PREMIUM_SPACE.xl * 2 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.muted },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    fixed: { opacity: 0.55, pointerEvents: 'none' },
    total: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.accentSoft,
    },
    totalLine: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: PREMIUM_SPACE.sm },
    amount: { fontSize: 20, fontWeight: '800', color: palette.ink },
  });
