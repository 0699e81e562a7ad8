import { View } from 'react-native';

import { ActionButton } from '@/ui/buttons/ActionButton';

import type { ExpensePieceProps, RoutePieceProps } from '../cards/pieceProps';
import { useRevealedPart } from '../cards/useRevealedPart';
import { withoutErrorsOfChangedFields } from '../forms/changeDraft';
import { FormArea, FormButtons } from '../forms/FormArea';
import { changeBeingSent, writeForms } from '../forms/sendTripChange';
import { expenseRowId } from '../records/recordIdentity';
import { useTrips, useTripsDesk } from '../screen/useTrips';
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
  const desk = useTripsDesk();
  const area = useRevealedPart(newExpenseFormId(of.routeId));
  const { newExpense, newExpenseErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  const change = (typed: ExpenseChange) => {
    const { forms } = desk.read();
    writeForms(desk, {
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
            onPress={() => void createRouteExpense(desk, of)}
          />
        </FormButtons>
      </FormArea>
    </View>
  );
}

export function ExpenseEditForm(of: ExpensePieceProps) {
  const desk = useTripsDesk();
  const area = useRevealedPart(expenseEditFormId(of.expense));
  const { expenseEdit, expenseEditErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  const change = (typed: ExpenseChange) => {
    const { forms } = desk.read();
    writeForms(desk, {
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
            onPress={() => void saveRouteExpenseEdit(desk, of)}
          />
          <ActionButton label="Cancel" tone="plain" disabled={busy !== ''} onPress={() => closeExpenseEdit(desk)} />
        </FormButtons>
      </FormArea>
    </View>
  );
}
