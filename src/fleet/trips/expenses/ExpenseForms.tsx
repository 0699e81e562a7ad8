import { View } from 'react-native';

import { ActionButton } from '@/ui/buttons/ActionButton';

import type { ExpensePieceProps, RoutePieceProps } from '../cards/pieceProps';
import { useRevealedPart } from '../cards/useRevealedPart';
import { withoutErrorsOfChangedFields } from '../forms/changeDraft';
import { FormArea, FormButtons } from '../forms/FormArea';
import { changeBeingSent, writeForms } from '../forms/sendTripChange';
import { expenseRowId } from '../records/recordIdentity';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
import { ExpenseFields } from './ExpenseFields';
import type { ExpenseChange } from './expenseDraft';
import {
  closeExpenseEdit,
  createRouteExpense,
  expenseChangeName,
  expenseEditFormId,
  newExpenseFormId,
  saveRouteExpenseEdit,
} from './expenseWrites';

export function NewExpenseForm(of: RoutePieceProps) {
  const viewModel = useTripsViewModel();
  const area = useRevealedPart(newExpenseFormId(of.routeId));
  const { newExpense, newExpenseErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  const change = (typed: ExpenseChange) => {
    const { forms } = viewModel.read();
    writeForms(viewModel, {
      newExpense: { ...forms.newExpense, ...typed },
      newExpenseErrors: withoutErrorsOfChangedFields(forms.newExpenseErrors, typed),
    });
  };
  return (
    <View ref={area}>
      <FormArea>
        <ExpenseFields isNew draft={newExpense} errors={newExpenseErrors} onChange={change} />
        <FormButtons>
          <ActionButton
            label="Add expense"
            busy={busy === expenseChangeName.create(of.routeId)}
            disabled={busy !== ''}
            onPress={() => void createRouteExpense(viewModel, of)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}

export function ExpenseEditForm(of: ExpensePieceProps) {
  const viewModel = useTripsViewModel();
  const area = useRevealedPart(expenseEditFormId(of.expense));
  const { expenseEdit, expenseEditErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  const change = (typed: ExpenseChange) => {
    const { forms } = viewModel.read();
    writeForms(viewModel, {
      expenseEdit: { ...forms.expenseEdit, ...typed },
      expenseEditErrors: withoutErrorsOfChangedFields(forms.expenseEditErrors, typed),
    });
  };
  return (
    <View ref={area}>
      <FormArea>
        <ExpenseFields isNew={false} draft={expenseEdit} errors={expenseEditErrors} onChange={change} />
        <FormButtons>
          <ActionButton
            label="Save expense"
            busy={busy === expenseChangeName.edit(expenseRowId(of.expense))}
            disabled={busy !== ''}
            onPress={() => void saveRouteExpenseEdit(viewModel, of)}
          />
          <ActionButton
            label="Cancel"
            tone="plain"
            disabled={busy !== ''}
            onPress={() => closeExpenseEdit(viewModel)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}
