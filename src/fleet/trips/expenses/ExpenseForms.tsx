/*
 * Wraps the shared expense fields in two forms, one that adds an expense to a route and one that
 * edits a saved expense. Drafts and errors live in the `forms` part of the trips state, not in the
 * components. Typing merges a partial change into that state, and the buttons start the create,
 * save or close actions with the view model.
 */
import { View } from 'react-native';

import { ActionButton } from '@/ui/buttons/ActionButton';

import type { ExpenseRecordProps, RouteRecordProps } from '../cards/tripRecordProps';
import { useScrollTarget } from '../cards/useScrollTarget';
import { clearChangedFieldErrors } from '../forms/clearChangedFieldErrors';
import { FormArea, FormButtons } from '../forms/FormArea';
import { getRunningTripChange, updateTripForms } from '../forms/sendTripChange';
import { expenseRowId } from '../records/recordIdentity';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { ExpenseFields } from './ExpenseFields';
import {
  closeExpenseEditForm,
  createRouteExpense,
  expenseChangeKeys,
  expenseEditFormId,
  newExpenseFormId,
  saveRouteExpenseEdit,
} from './expenseFormActions';
import type { TripExpenseChange } from './tripExpenseDraft';

export function NewExpenseForm(of: RouteRecordProps) {
  const viewModel = useTripsViewModel();
  const area = useScrollTarget(newExpenseFormId(of.routeId));
  const { newExpense, newExpenseErrors } = useTripsState(({ forms }) => forms);
  // Holds the key of the running change, or an empty text if there is none. Any running change
  // disables the button, but it looks busy only if the key belongs to this route.
  const busy = useTripsState(getRunningTripChange);
  const change = (typed: TripExpenseChange) => {
    // Reads the forms at the moment of typing, not from the last render. Otherwise two quick
    // changes could each start from the same old draft, and the second would undo the first.
    const { forms } = viewModel.read();
    updateTripForms(viewModel, {
      newExpense: { ...forms.newExpense, ...typed },
      newExpenseErrors: clearChangedFieldErrors(forms.newExpenseErrors, typed),
    });
  };
  return (
    <View ref={area}>
      <FormArea>
        <ExpenseFields isNew draft={newExpense} errors={newExpenseErrors} onChange={change} />
        <FormButtons>
          <ActionButton
            label="Add expense"
            busy={busy === expenseChangeKeys.create(of.routeId)}
            disabled={busy !== ''}
            onPress={() => void createRouteExpense(viewModel, of)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}

export function ExpenseEditForm(of: ExpenseRecordProps) {
  const viewModel = useTripsViewModel();
  const area = useScrollTarget(expenseEditFormId(of.expense));
  // The state has one edit draft, not one per expense, so it must belong to the expense in `of`
  // when the user saves.
  const { expenseEdit, expenseEditErrors } = useTripsState(({ forms }) => forms);
  const busy = useTripsState(getRunningTripChange);
  const change = (typed: TripExpenseChange) => {
    // The latest state is needed here too, for the draft and for its errors.
    const { forms } = viewModel.read();
    updateTripForms(viewModel, {
      expenseEdit: { ...forms.expenseEdit, ...typed },
      expenseEditErrors: clearChangedFieldErrors(forms.expenseEditErrors, typed),
    });
  };
  return (
    <View ref={area}>
      <FormArea>
        <ExpenseFields isNew={false} draft={expenseEdit} errors={expenseEditErrors} onChange={change} />
        <FormButtons>
          <ActionButton
            label="Save expense"
            busy={busy === expenseChangeKeys.edit(expenseRowId(of.expense))}
            disabled={busy !== ''}
            onPress={() => void saveRouteExpenseEdit(viewModel, of)}
          />
          <ActionButton
            label="Cancel"
            tone="plain"
            disabled={busy !== ''}
            onPress={() => closeExpenseEditForm(viewModel)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}
