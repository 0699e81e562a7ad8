import { useEffect, useRef } from 'react';
import { StyleSheet, Switch, Text, View, type ViewInstance } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { FORM_MAX_WIDTH } from '@/core/theme/layout';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { isFieldFocused } from '@/platform/keyboard';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { focusFirstField } from '@/ui/keyboard/fieldRegistry';

import { ExpenseAmountFields } from './ExpenseAmountFields';
import { ExpensePaymentFields } from './ExpensePaymentFields';
import { ExpenseTypePicker, PayeeFields } from './PayeeFields';
import { RouteChoice } from './RouteChoice';
import { buildPostModeChange } from './routeExpenseDraft';
import { closeExpenseComposer, expenseComposerSlice, openExpenseWorkflow, routeExpenseForms } from './routeExpenseForm';
import { saveRouteExpense } from './saveRouteExpense';

/** Setting the focus earlier would interrupt the scrolling to the top. */
const UNTIL_AT_TOP_MS = 500;

export function RouteExpenseComposer() {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { draft, errors, form, key } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const area = useRef<ViewInstance>(null);
  const list = useOpenList();
  const { saved } = useListState((open) => open.read(expenseComposerSlice));
  useEffect(() => {
    // After a save, continue with the next expense. On phones, the keyboard would cover the confirmation.
    if (!saved || !isWide) return;
    list.runLater('next expense', UNTIL_AT_TOP_MS, () => {
      // Don't interrupt a user who is already typing.
      if (!isFieldFocused()) void focusFirstField(area.current);
    });
  }, [list, saved, isWide]);
  return (
    <View ref={area} style={[styles.form, isWide && styles.wideForm]}>
      <Messages />
      <RouteContext />
      <KindOfCost />
      <View style={styles.columns}>
        <View style={styles.column}>
          <RouteChoice />
          <ExpenseTypePicker />
          <PayeeFields />
        </View>
        <View style={styles.column}>
          <ExpenseAmountFields />
          <ExpensePaymentFields draft={draft} errors={errors} formKey={key} onChange={form.updateDraft} />
          <KeepSwitch />
        </View>
      </View>
      <Actions />
    </View>
  );
}

/** The wrong field may be scrolled out of view, so show errors at the top too. */
function Messages() {
  const styles = useStyles(buildStyles);
  const { errors } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const { notice } = useListState((list) => list.read(expenseComposerSlice));
  const [first, second] = Object.values(errors);
  const fault = second ? 'Some fields are missing or wrong. See the message below each of them.' : first;
  const texts = [notice, fault].filter(Boolean);
  return (
    texts.length > 0 && (
      <Text role="alert" style={styles.messages}>
        {texts.join('\n')}
      </Text>
    )
  );
}

/** Names the route from which the form was opened. */
function RouteContext() {
  const styles = useStyles(buildStyles);
  const { draft } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const { id, label } = draft.givenRoute;
  if (!label || id !== draft.route_id) return null;
  return (
    <Text aria-label="Expense route context" selectable style={styles.help}>
      {`This expense is for ${label}. Truck, trip and route stay linked. Payee is who the cost is for; funding source is how it is paid.`}
    </Text>
  );
}

const CHARGES = [
  { id: 'direct', label: 'Direct' },
  { id: 'indirect', label: 'Indirect' },
] as const;
const PAYEES = [
  { id: 'supplier', label: 'Supplier' },
  { id: 'customer', label: 'Customer' },
] as const;

function KindOfCost() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const startIndirect = () => void openExpenseWorkflow(list, { moduleId: 'monthly-expenses', workflow: 'indirect' });
  return (
    <View style={styles.columns}>
      <CompactChoiceRow
        label="Charge"
        value="direct"
        options={CHARGES}
        onChange={(charge) => charge === 'indirect' && startIndirect()}
      />
      <CompactChoiceRow
        label="Payee"
        value={draft.postMode}
        options={PAYEES}
        onChange={(postMode) => form.updateDraft(buildPostModeChange(postMode))}
      />
    </View>
  );
}

const KEPT = 'Keep supplier, type, truck, route and date. Amount and description clear.';

function KeepSwitch() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { keepsFields } = useListState((open) => open.read(expenseComposerSlice));
  return (
    <View style={styles.keep}>
      <Switch
        accessibilityLabel={KEPT}
        value={keepsFields}
        trackColor={{ true: accentTextColour(palette), false: palette.line }}
        onValueChange={(keeps) => list.write(expenseComposerSlice, { keepsFields: keeps })}
      />
      <Text style={styles.keepText}>{KEPT}</Text>
    </View>
  );
}

function Actions() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { isSending } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const label = (text: string) => (isSending ? 'Saving…' : text);
  return (
    <View style={styles.actions}>
      <ActionButton
        label="Save"
        accessibilityLabel={label('Save expense')}
        busy={isSending}
        onPress={() => void saveRouteExpense(list, 'save')}
      />
      <ActionButton
        label="Save & Add another"
        accessibilityLabel={label('Save and add another expense')}
        tone="plain"
        sendsForm
        disabled={isSending}
        onPress={() => void saveRouteExpense(list, 'addAnother')}
      />
      <ActionButton
        label="Cancel"
        accessibilityLabel="Cancel expense form"
        tone="quiet"
        disabled={isSending}
        onPress={() => void closeExpenseComposer(list)}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    form: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.md },
    wideForm: { width: '100%', maxWidth: FORM_MAX_WIDTH },
    messages: {
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: 14,
      lineHeight: 20,
      fontWeight: '600',
      color: palette.danger,
      backgroundColor: palette.dangerSoft,
    },
    help: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    columns: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl, rowGap: PREMIUM_SPACE.md },
    column: { flexGrow: 1, flexShrink: 1, flexBasis: 320, minWidth: 280, gap: PREMIUM_SPACE.md },
    keep: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    keepText: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: palette.ink },
    actions: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
