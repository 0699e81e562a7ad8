import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ExpenseTransferDetail } from '@/records/expenses/booking/expenseMove';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { matchesTypeaheadQuery } from '@/ui/typeahead/matching';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import {
  canReviewExpenseMove,
  createExpenseMoveViewModel,
  type ExpenseMoveStep,
  type ExpenseMoveViewModel,
  MAX_MOVE_REASON_LENGTH,
} from './expenseMoveViewModel';

interface MoveExpenseDialogProps {
  readonly token: string;
  readonly expenseId: string;
  /** Has to close the window, too. */
  onMoved(): void;
  onClose(): void;
}

/** Moves an expense to the truck that caused it. */
export function MoveExpenseDialog({ token, expenseId, onMoved, onClose }: MoveExpenseDialogProps) {
  const styles = useStyles(buildStyles);
  const [viewModel] = useState(() => createExpenseMoveViewModel(token, expenseId));
  const { detail, isOpening, listing, isMoving, isReviewing, error, chosen, reason } = useStore(viewModel.store);
  useEffect(() => {
    void viewModel.open();
    return viewModel.close;
  }, [viewModel]);
  const leave = async () => {
    if (isMoving) return void refuseCloseWhileSending();
    const isTyped = chosen.truck.id !== '' || reason.trim() !== '';
    if (!isTyped || (await confirmDiscard('move'))) onClose();
  };
  return (
    <SheetWindow title="Move expense · Admin" onClose={() => void leave()}>
      {detail && (
        <View>
          {detail.routeId !== '' && <Text style={styles.strong}>{`From: ${detail.route}`}</Text>}
          <Text style={styles.text}>{moneyOf(detail)}</Text>
        </View>
      )}
      <Text style={styles.help}>
        Move this whole expense to the truck that caused the cost. The amount, supplier and payments stay unchanged.
      </Text>
      {isReviewing ? <Review viewModel={viewModel} onMoved={onMoved} /> : <Choices viewModel={viewModel} />}
      {(isOpening || listing) && <Spinner />}
      <FieldError message={error} />
      {detail && <History transfers={detail.transfers} />}
    </SheetWindow>
  );
}

function moneyOf({ total, paid, unpaid }: ExpenseTransferDetail): string {
  const money = (amount: number) => (Number.isFinite(amount) ? formatMoney(amount) : '—');
  return `${money(total)} · Paid ${money(paid)} · Unpaid ${money(unpaid)}`;
}

interface ViewModelProps {
  readonly viewModel: ExpenseMoveViewModel;
}

const PICKERS = {
  truck: { label: 'Destination truck', placeholder: 'Search plate' },
  trip: { label: 'Destination trip', placeholder: 'Choose trip' },
  route: { label: 'Destination route', placeholder: 'Choose route' },
};
const NOTHING_TO_CHOOSE = {
  truck: undefined,
  trip: 'This truck has no trips.',
  route: 'This trip has no other route.',
};

function Choices({ viewModel }: ViewModelProps) {
  const state = useStore(viewModel.store);
  const { chosen, reason, isOpening, listing } = state;
  return (
    <>
      <DestinationPicker viewModel={viewModel} step="truck" />
      {chosen.truck.id !== '' && <DestinationPicker viewModel={viewModel} step="trip" />}
      {chosen.trip.id !== '' && <DestinationPicker viewModel={viewModel} step="route" />}
      <FormTextField
        label="Reason (required)"
        accessibilityLabel="Reason for moving expense"
        placeholder="e.g. Breakdown assistance for T 123 ABC"
        multiline
        maxLength={MAX_MOVE_REASON_LENGTH}
        value={reason}
        onChangeText={viewModel.giveReason}
      />
      <SheetFooter>
        <ActionButton
          label="Review move"
          disabled={!canReviewExpenseMove(state) || isOpening || listing !== null}
          onPress={viewModel.review}
        />
      </SheetFooter>
    </>
  );
}

function DestinationPicker({ viewModel, step }: ViewModelProps & { readonly step: ExpenseMoveStep }) {
  const { chosen, options, detail, listing, error } = useStore(viewModel.store);
  // Leave out the route that the expense is already on.
  const listed = step === 'route' ? options.route.filter(({ id }) => id !== detail?.routeId) : options[step];
  const isEmpty = listed.length === 0 && listing !== step && error === '';
  return (
    <TypeaheadSelect
      {...PICKERS[step]}
      {...choicePickerProps(chosen[step], (choice) => void viewModel.choose(step, choice))}
      // Keeps the server's order, with the newest trips first.
      filtered
      takesNamed={listing !== step}
      options={listed.filter(({ label }) => matchesTypeaheadQuery(chosen[step].label, label))}
      hint={isEmpty ? NOTHING_TO_CHOOSE[step] : undefined}
      showInitialOnFocus
      showLoadingWhenEmpty={listing === step}
    />
  );
}

function Review({ viewModel, onMoved }: ViewModelProps & Pick<MoveExpenseDialogProps, 'onMoved'>) {
  const styles = useStyles(buildStyles);
  const { chosen, reason, isMoving } = useStore(viewModel.store);
  const move = async () => {
    if (await viewModel.move()) onMoved();
  };
  return (
    <>
      <View style={styles.card}>
        <Text style={styles.strong}>{`To: ${chosen.truck.label} · ${chosen.trip.label} · ${chosen.route.label}`}</Text>
        <Text style={styles.text}>{`Reason: ${reason.trim()}`}</Text>
      </View>
      <Text style={styles.help}>
        This changes which truck and owner report carries this cost. Payment records are unchanged.
      </Text>
      <SheetFooter>
        <ActionButton
          label="Confirm move"
          accessibilityLabel={isMoving ? 'Moving…' : undefined}
          busy={isMoving}
          onPress={() => void move()}
        />
        <ActionButton label="Back" tone="plain" disabled={isMoving} onPress={viewModel.back} />
      </SheetFooter>
    </>
  );
}

const SHOWN_MOVES = 3;

function History({ transfers }: Pick<ExpenseTransferDetail, 'transfers'>) {
  const styles = useStyles(buildStyles);
  const [showsAll, setShowsAll] = useState(false);
  const shown = showsAll ? transfers : transfers.slice(0, SHOWN_MOVES);
  return (
    <View style={styles.history}>
      <Text role="heading" style={styles.strong}>{`Move history (${transfers.length})`}</Text>
      {transfers.length === 0 && <Text style={styles.help}>No previous moves.</Text>}
      {shown.map(({ id, from, to, reason, mover }) => (
        <View key={id} style={styles.card}>
          <Text style={styles.text}>{from}</Text>
          <Text style={styles.text}>{`→ ${to}`}</Text>
          <Text style={styles.text}>{reason}</Text>
          <Text style={styles.help}>{mover}</Text>
        </View>
      ))}
      {shown.length < transfers.length && (
        <ActionButton label="Show all moves" tone="plain" onPress={() => setShowsAll(true)} style={styles.start} />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    strong: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.ink },
    help: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    card: { padding: PREMIUM_SPACE.md, borderRadius: PREMIUM_RADIUS.control, backgroundColor: palette.canvas },
    history: { gap: PREMIUM_SPACE.sm },
    start: { alignSelf: 'flex-start' },
  });
