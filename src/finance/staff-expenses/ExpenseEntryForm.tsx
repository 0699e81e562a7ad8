import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { StepButton } from './StepButton';
import { buildStaffExpenseBody, calculateExpenseTotal, EMPTY_CHOICE, matchesExpenseRequest } from './staffExpenseDraft';
import { formatWholeOrZero } from './staffExpenseLine';
import { getExpenseFormErrors, type SaveStatus } from './staffExpenseState';
import type { StaffExpenseViewModel } from './staffExpenseViewModel';

interface FormProps {
  readonly viewModel: StaffExpenseViewModel;
}

const INTENTS = [
  { id: 'expense_only', label: 'Post expense only — no payment requested' },
  { id: 'expense_and_pay', label: 'Post expense and request payment' },
] as const;
const CHARGES = [
  { id: 'indirect', label: 'Indirect / truck' },
  { id: 'trip', label: 'Direct — open route' },
] as const;
const SAVE_WORDS: Readonly<Record<SaveStatus, string>> = {
  idle: 'Not saved until the server confirms.',
  unsaved: 'Not saved',
  error: 'Not saved',
  saved: 'Saved',
};

/** One expense of a supplier. Several make up a request, so the fields stay filled after saving. */
export function ExpenseEntryForm({ viewModel, token }: FormProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, draftErrors, suppliers, vehicles, requester, openRequest, saveStatus } = useStore(viewModel.store);
  const { change } = viewModel;
  useBeforeClose(() => saveStatus === 'idle' || saveStatus === 'saved' || confirmDiscard('expense'));
  return (
    <View role="group" aria-label="Expense line" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        1. Post expense only — payment later
      </Text>
      <Text style={styles.hint}>
        2. Post expense and request payment (partial allowed). 3. Request supplier balance transfer is below and is not
        expense settlement.
      </Text>
      <ReadFailure message={suppliers.message ?? vehicles.message} onRetry={viewModel.load} />
      <CompactChoiceRow
        label="What it is for"
        value={draft.intent}
        options={INTENTS}
        onChange={(intent) => change({ intent })}
      />
      <SupplierTypeaheadSelect
        {...choicePickerProps(draft.supplier, (supplier) => change({ supplier }))}
        token={token}
        label="Supplier"
        placeholder="Search assigned supplier"
        hint={
          suppliers.status === 'ready' && suppliers.value.length === 0
            ? 'No suppliers are assigned yet. Ask an Admin.'
            : 'Assigned suppliers only. Search by name.'
        }
        error={draftErrors.supplier}
        extraOptions={suppliers.value}
        allowClear
        onClear={() => change({ supplier: EMPTY_CHOICE })}
      />
      {requester !== '' && (
        <Text style={styles.hint}>
          {`Requester snapshot ${requester}. This does not replace the line truck/route.`}
        </Text>
      )}
      {openRequest !== '' && (
        <Text style={styles.hint}>Adding lines to this request. Save another line, then submit the request.</Text>
      )}
      <FormTextField
        label="Item description"
        value={draft.item}
        error={draftErrors.item}
        onChangeText={(item) => change({ item })}
      />
      <Price viewModel={viewModel} />
      <View style={styles.fields}>
        <View style={styles.field}>
          <TypeaheadSelect
            {...choicePickerProps(draft.truck, (truck) => change({ truck }))}
            label="Truck"
            placeholder="Search plate"
            options={vehicles}
            error={draftErrors.truck}
            showInitialOnFocus
            nativePresentation="inline"
            allowClear
            onClear={() => change({ truck: EMPTY_CHOICE })}
          />
        </View>
        <View style={styles.small}>
          <DatePickField proposesToday label="Expense date" value={draft.date} onChange={(date) => change({ date })} />
        </View>
      </View>
      <CompactChoiceRow
        label="Charged to"
        value={draft.chargeTo}
        options={CHARGES}
        onChange={(chargeTo) => change({ chargeTo })}
      />
      {draft.chargeTo === 'trip' && <TripRouteChoice viewModel={viewModel} />}
      <Proof viewModel={viewModel} />
      <Saving viewModel={viewModel} />
    </View>
  );
}

function Price({ viewModel }: FormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, draftErrors } = useStore(viewModel.store);
  return (
    <View style={styles.fields}>
      <FormTextField
        label="Quantity"
        number="quantity"
        value={draft.quantity}
        error={draftErrors.quantity}
        onChangeText={(text) => viewModel.change({ quantity: formatDecimalAmountTyping(text, -1) })}
        containerStyle={styles.small}
      />
      <FormTextField
        label="Unit price"
        number="amount"
        value={draft.price}
        error={draftErrors.price}
        onChangeText={(text) => viewModel.change({ price: formatDecimalAmountTyping(text) })}
        containerStyle={styles.small}
      />
      <FormTextField
        label="Currency (original)"
        value={draft.currency}
        onChangeText={(currency) => viewModel.change({ currency })}
        containerStyle={styles.small}
      />
      {draft.intent === 'expense_and_pay' && (
        <FormTextField
          label="Requested payment amount (may be partial)"
          number="amount"
          value={draft.asked}
          error={draftErrors.asked}
          onChangeText={(text) => viewModel.change({ asked: formatDecimalAmountTyping(text) })}
          containerStyle={styles.field}
        />
      )}
    </View>
  );
}

/** The user must always choose the route, even if there is only one. */
function TripRouteChoice({ viewModel }: FormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, draftErrors, expenseTypes, openRoutes } = useStore(viewModel.store);
  const types = expenseTypes.value ?? [];
  const { routes = [], message = openRoutes.message } = openRoutes.value ?? {};
  return (
    <>
      <Text style={styles.hint}>
        Eligible open routes for this truck. You must choose the correct one; HARBO never auto-selects a previous or
        only route.
      </Text>
      {types.length > 0 ? (
        <CompactChoiceRow
          label="Expense type"
          value={draft.expenseType}
          options={types}
          onChange={(expenseType) => viewModel.change({ expenseType })}
        />
      ) : (
        <Text style={styles.hint}>Choose an expense type on the line before a trip cost can post.</Text>
      )}
      {message ? <FieldError message={message} /> : null}
      <CompactChoiceRow
        label="Open route"
        value={draft.route}
        options={routes}
        error={draftErrors.route === message ? null : draftErrors.route}
        onChange={(route) => viewModel.change({ route })}
      />
    </>
  );
}

function Proof({ viewModel }: FormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { sourceKind, sourceRef, attachment } = useStore(viewModel.store, ({ draft }) => draft);
  return (
    <ExpandableDetails label="Source and proof">
      <View style={styles.fields}>
        <FormTextField
          label="Source: purchase, order, or stock"
          value={sourceKind}
          onChangeText={(text) => viewModel.change({ sourceKind: text })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Attachment / proof name"
          value={attachment}
          onChangeText={(text) => viewModel.change({ attachment: text })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Order or stock reference (links existing route cost instead of charging twice)"
          value={sourceRef}
          onChangeText={(text) => viewModel.change({ sourceRef: text })}
          containerStyle={styles.field}
        />
      </View>
    </ExpandableDetails>
  );
}

function Saving({ viewModel }: FormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, lines, isReviewed, saveStatus, openRequest, message, busy } = useStore(viewModel.store);
  const running = busy.get('write');
  const body = buildStaffExpenseBody(draft, openRequest);
  const isDouble = calculateExpenseTotal(draft) > 0 && lines.value?.some((line) => matchesExpenseRequest(line, body));
  return (
    <>
      {isDouble && saveStatus !== 'saved' && (
        <Text role="alert" style={styles.message}>
          A similar supplier, description, date and amount is already on this list. Continue only if this is a different
          invoice.
        </Text>
      )}
      {isReviewed && <Review viewModel={viewModel} />}
      {message.at === 'entry' && <Notice message={message} />}
      <Text style={styles.hint}>{running === 'save' ? 'Saving…' : SAVE_WORDS[saveStatus]}</Text>
      <View style={styles.row}>
        <StepButton
          viewModel={viewModel}
          place="entry"
          step="save"
          label={openRequest ? 'Add line to request' : 'Save draft / start request'}
          tone="primary"
          onPress={() => viewModel.save()}
        />
        {openRequest !== '' && (
          <StepButton
            viewModel={viewModel}
            place="entry"
            step="submit"
            label="Submit request"
            onPress={viewModel.submitRequest}
          />
        )}
        <ActionButton
          label="Review"
          tone="quiet"
          disabled={running !== undefined}
          onPress={() => viewModel.store.setState({ isReviewed: true })}
        />
      </View>
    </>
  );
}

function Review({ viewModel }: FormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, openRoutes } = useStore(viewModel.store);
  const { supplier, truck, chargeTo, route, attachment, currency } = draft;
  const chosen = openRoutes.value?.routes.find(({ id }) => id === route);
  const purpose =
    draft.intent === 'expense_and_pay' ? 'Expense and payment request' : 'Expense only — no payment requested';
  const lines = [
    `${purpose} · ${formatWholeOrZero(calculateExpenseTotal(draft))} ${currency || 'TZS'}`,
    `Supplier ${(supplier.id && supplier.label) || 'missing'} · Truck ${truck.label || 'missing'}`,
    chargeTo === 'trip' ? `Direct route ${chosen?.label ?? 'not selected'}` : 'Indirect / truck operating cost',
    attachment ? `Attachment ${attachment}` : 'No attachment name yet.',
  ];
  return (
    <View role="group" aria-label="Review before save" style={styles.card}>
      <Text style={styles.strong}>Review before save</Text>
      {lines.map((line) => (
        <Text key={line} style={styles.text}>
          {line}
        </Text>
      ))}
      {Object.values(getExpenseFormErrors({ draft, openRoutes })).map((problem) => (
        <Text key={problem} style={styles.error}>
          {problem}
        </Text>
      ))}
    </View>
  );
}
