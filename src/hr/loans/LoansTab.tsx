/*
 * Lets HR pick an employee, approve a further loan and record its payout. LoansTab keeps one view
 * model for the selected employee, and the panels below share that model's zustand store: they
 * render its state and write typed terms, truck, payable loan and funding back with setState.
 * Approving, suggesting a truck and disbursing go through the model's methods, whose busy keys
 * drive the buttons. Their messages return through tellOf, possibly after the user has moved on to
 * another employee.
 */
import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { FundingAccountPicker } from '@/hr/funding/FundingAccountPicker';
import { EmployeeChoice } from '@/hr/shell/EmployeeChoice';
import type { EmployeeTabProps } from '@/hr/shell/hrPanelProps';
import type { HrEmployeeRow } from '@/hr/shell/hrShell';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FactLines } from '@/ui/figures/FactLines';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import {
  type AdditionalLoanViewModel,
  createAdditionalLoanViewModel,
  findLoanToDisburse,
} from './additionalLoanViewModel';
import { buildLoanAccountLines, loansAwaitingDisbursement } from './loanAccount';
import { NewLoanFields } from './NewLoanFields';

const HELP =
  'Approving a loan adds it to the outstanding balance and keeps the current monthly deduction. It does not disburse money or change a bank or supplier balance.';

/** Adds a loan for an employee. Approving it and paying it out are separate steps. */
export function LoansTab({ token, employees, employeeId, onEmployeeId, onMessage }: EmployeeTabProps) {
  const styles = useStyles(buildCardPageStyles);
  // The selected id may be absent from the list. Then the hint replaces the account and the forms,
  // although a view model still exists for that id.
  const isKnown = employees.some(({ id }) => fieldText(id) === employeeId);
  // Message callbacks outlive the render that made them. They read this ref because their closure
  // would keep the selection and the employee list of that earlier render.
  const shown = useRef({ employeeId, employees });
  // Written after the commit, so the ref holds what is on screen and not the props of a render
  // that React may discard.
  useEffect(() => {
    shown.current = { employeeId, employees };
  }, [employeeId, employees]);

  /**
   * If the user has selected another employee meanwhile, the message begins with the name of the employee it is about.
   */
  const tellOf = (id: string): ShowInlineMessage => {
    // `id` is fixed when the view model is made, while the selection is looked up when a message
    // arrives.
    return (sentence, isError) => {
      const now = shown.current;
      // If a loan for employee 5 is approved while 5 is still selected, the sentence stays as it
      // is. If the user has switched to 8, it starts with the name of employee 5 and a colon.
      const whose = id === now.employeeId ? '' : `${nameOf(now.employees, id)}: `;
      // An empty sentence about another employee is dropped, because only the name and a colon
      // would be left. For the selected employee it is passed on.
      if (sentence || !whose) onMessage(whose + sentence, isError ? 'err' : 'ok');
    };
  };
  // Each employee gets a new view model, so that drafts and approved loans never mix.
  const createFor = (id: string) => ({ id, viewModel: createAdditionalLoanViewModel(token, id, tellOf(id)) });
  // The id is stored beside its view model so that the next line can tell when the two no longer
  // match the selection.
  const [loans, setLoans] = useState(() => createFor(employeeId));
  // Setting state while rendering makes React render this component again before its children, so
  // no panel pairs the old model with the new employee. The ids then match, which ends the
  // repetition.
  if (loans.id !== employeeId) setLoans(createFor(employeeId));

  // The two keys remount the panels when the employee changes, so local state inside them isn't
  // carried over to the next employee.
  return (
    <>
      <PageHead title="+ Add loan" help={HELP} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <EmployeeChoice employees={employees} employeeId={employeeId} onEmployeeId={onEmployeeId} />
          {isKnown && <LoanAccount key={loans.id} viewModel={loans.viewModel} />}
        </View>
        <View style={styles.half}>
          {isKnown ? (
            <LoanForms key={loans.id} viewModel={loans.viewModel} token={token} onMessage={onMessage} />
          ) : (
            <Text style={styles.hint}>Choose the employee who gets the loan.</Text>
          )}
        </View>
      </View>
    </>
  );
}

function nameOf(employees: readonly HrEmployeeRow[], employeeId: string): string {
  return fieldText(employees.find(({ id }) => fieldText(id) === employeeId)?.full_name);
}

/**
 * The three parts are independent of each other: figures that are still held stay visible beside a
 * spinner or a failure message. Retrying calls the view model's own load.
 */
function LoanAccount({ viewModel }: { readonly viewModel: AdditionalLoanViewModel }) {
  const { account } = useStore(viewModel.store);
  useAutoReload(viewModel);
  return (
    <>
      {account.status === 'loading' && <Spinner />}
      <ReadFailure message={account.message} onRetry={viewModel.load} />
      {account.value && <FactLines heading="Loan account" lines={buildLoanAccountLines(account.value)} />}
    </>
  );
}

/**
 * Shared by LoanForms and Disbursement. The token and onMessage are here only to be handed on to
 * the funding account picker.
 */
interface LoanFormsProps extends Pick<EmployeeTabProps, 'token' | 'onMessage'> {
  readonly viewModel: AdditionalLoanViewModel;
}

/**
 * Stacks the steps in working order: terms and truck, the statement of the approved loan, then the
 * payout. Approval is disabled while the account loads, because whether a monthly deduction must
 * be entered depends on that account.
 */
function LoanForms({ viewModel, token, onMessage }: LoanFormsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { account, terms, statement, busy } = useStore(viewModel.store);
  return (
    <>
      <View role="group" aria-label="New loan" style={styles.card}>
        <NewLoanFields
          terms={terms}
          account={account}
          principal={{ label: 'New loan amount' }}
          deduction={{ label: 'New monthly deduction' }}
          onChange={(next) => viewModel.store.setState({ terms: next })}
        />
        <TruckChoice viewModel={viewModel} />
        <ActionButton
          label="Approve loan"
          busy={busy.has('loan')}
          disabled={account.status === 'loading'}
          onPress={() => void viewModel.approve()}
          style={styles.send}
        />
      </View>
      {statement.length > 0 && (
        <View role="group" aria-label="Approved loan" style={styles.card}>
          <FactLines heading="Loan account with the new loan" lines={statement} />
        </View>
      )}
      <Disbursement viewModel={viewModel} token={token} onMessage={onMessage} />
    </>
  );
}

/**
 * The chips appear once the store holds trucks, which come either from "Suggest truck" or from an
 * approval that was turned back for want of a truck. Pressing a chip only stores the id; the next
 * approval sends it.
 */
function TruckChoice({ viewModel }: { readonly viewModel: AdditionalLoanViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { trucks, truckId, truckHint, busy } = useStore(viewModel.store);
  return (
    <>
      {trucks.length > 0 && (
        <View role="group" aria-label="Truck" style={styles.section}>
          <Text style={styles.strong}>{truckHint || 'Truck for owner report'}</Text>
          <View style={styles.row}>
            {trucks.map(({ id, plate, registrationName, source }) => (
              <ChoiceChip
                key={id}
                label={`${plate} · ${registrationName || '—'} · ${source}`}
                selected={id === truckId}
                onPress={() => viewModel.store.setState({ truckId: id })}
              />
            ))}
          </View>
        </View>
      )}
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Suggest truck"
          busy={busy.has('truck')}
          onPress={() => void viewModel.suggestTruck()}
        />
      </View>
    </>
  );
}

/** Pays out a loan that was approved just now or earlier. */
function Disbursement({ viewModel, token, onMessage }: LoanFormsProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  // The view model's disburse() picks its loan with this same function, so the highlighted chip
  // and the amount below belong to the loan that will be recorded.
  const loan = findLoanToDisburse(state);
  // The card also disappears while a chosen loan isn't in the account yet. The test on the account
  // value narrows its type for the next line.
  if (!state.account.value || !loan) return null;
  const loans = loansAwaitingDisbursement(state.account.value);
  return (
    <View role="group" aria-label="Disbursement" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Approved, not disbursed
      </Text>
      <View style={styles.row}>
        {loans.map(({ id, datedOn, principal, loanReference }) => (
          <ChoiceChip
            key={id}
            label={[formatWholeShillings(principal), datedOn, loanReference].filter(Boolean).join(' · ')}
            selected={id === loan.id}
            onPress={() => viewModel.store.setState({ payableId: id })}
          />
        ))}
      </View>
      <FundingAccountPicker
        token={token}
        includeCash
        amount={loan.principal}
        selected={state.funding}
        onSelect={(funding) => viewModel.store.setState({ funding })}
        onMessage={onMessage}
      />
      <ActionButton
        tone="plain"
        sendsForm
        label="Record disbursement"
        busy={state.busy.has('disbursement')}
        onPress={() => void viewModel.disburse()}
        style={styles.send}
      />
    </View>
  );
}
