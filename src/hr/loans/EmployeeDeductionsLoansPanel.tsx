/*
 * Shows an employee's loans and NSSF choice, and lets permitted users add a loan or change how one
 * is repaid. One view model per employee holds the account, the form values and the running
 * action, and the cards and the setup form read and write its store directly. Messages from the
 * view model are kept in the panel along with the form they came from, and are passed down so that
 * they appear next to that form. The parent hears about typed input through onTyped and about
 * saved changes through onChanged.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { LoanStatementPanel } from '@/hr/self-service/LoanStatementPanel';
import type { EmployeeDeductionsLoansPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FactLines } from '@/ui/figures/FactLines';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FoldingSection } from '@/ui/inputs/FoldingSection';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NOTHING_TOLD, Notice, NoticeInSight, type ShownMessage } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { createEmployeeLoansViewModel, type EmployeeLoansViewModel } from './employeeLoansViewModel';
import { buildLoanAccountLines, type EmployeeLoan, formatLoanDetails } from './loanAccount';
import { NewLoanFields } from './NewLoanFields';
import { NssfChoiceControl } from './NssfChoiceControl';
import { RepaymentFields } from './RepaymentFields';

/** A message, and the form it belongs to. */
interface ToldAt extends ShownMessage {
  /**
   * Matches the busy entry "change" at the time of the message, such as "loan" or "repayment".
   * Undefined means that no form was working, and the panel shows the message itself.
   */
  readonly at: string | undefined;
}

export function EmployeeDeductionsLoansPanel(props: EmployeeDeductionsLoansPanelProps) {
  // The key remounts the panel when the token or the employee changes. Without it, the view model
  // kept in state would go on serving the previous employee, along with that employee's typed
  // values and messages.
  return <Loans key={`${props.token} ${props.employeeId}`} {...props} />;
}

function Loans(props: EmployeeDeductionsLoansPanelProps) {
  const { token, employeeId, employeeName, nssfLabel, nssfNote, advanceNote, canEdit, onTyped, onChanged } = props;
  const styles = useStyles(buildCardPageStyles);
  const [told, setTold] = useState<ToldAt>({ ...NOTHING_TOLD, at: undefined });
  // The initializer runs on mount and not on each render, so typed values survive rerenders.
  const [viewModel] = useState(() => {
    // The message callback reads the busy entry when it is called, not when it is created. A
    // message must therefore be sent while its action is still marked as busy, or it loses its
    // place next to the form.
    const created: EmployeeLoansViewModel = createEmployeeLoansViewModel(
      token,
      employeeId,
      (text, isError) => setTold({ text, isError, at: created.store.getState().busy.get('change') }),
      (message, extra) => onChanged?.(message, extra),
    );
    return created;
  });
  const account = useStore(viewModel.store, (state) => state.account);
  // Only the principal counts as typed input. A changed date or deduction alone doesn't report
  // anything to the parent.
  const isTyped = useStore(viewModel.store, ({ terms }) => terms.principal !== '');
  useAutoReload(viewModel);
  // Also runs after the first render, so the parent gets a starting value of its own. A parent
  // that passes a new onTyped function on each render is called again each time.
  useEffect(() => onTyped?.(isTyped), [onTyped, isTyped]);
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        Deductions & Loans
      </Text>
      {!canEdit && (
        <Text style={styles.error}>
          You can view these amounts. Only an administrator or HR Manager can add a loan setup or change NSSF.
        </Text>
      )}
      <Text style={styles.hint}>
        Outstanding loan balance is not this month’s deduction. Saving a loan setup does not disburse, pay, or recover
        money.
      </Text>
      {account.status === 'loading' && <Text style={styles.hint}>Loading loan and NSSF details…</Text>}
      <ReadFailure message={account.message} onRetry={viewModel.load} />
      {account.status === 'ready' && (
        <>
          {account.value.loans.length === 0 && (
            <Text style={styles.text}>
              No loan is set up for this employee. Enter the actual opening balance and monthly deduction. Nothing is
              invented.
            </Text>
          )}
          <FactLines lines={buildLoanAccountLines(account.value)} />
          {account.value.loans.map((loan) => (
            <LoanCard key={loan.id} viewModel={viewModel} loan={loan} token={token} canEdit={canEdit} message={told} />
          ))}
        </>
      )}
      {canEdit && <LoanSetup viewModel={viewModel} message={told} />}
      {told.at === undefined && <Notice message={told} />}
      <NssfChoiceControl
        token={token}
        employeeId={employeeId}
        employeeName={employeeName}
        label={nssfLabel}
        note={nssfNote}
        advanceNote={advanceNote}
        canChoose={canEdit}
        onSaved={(message) => onChanged?.(message)}
      />
    </View>
  );
}

interface LoanCardProps {
  /**
   * The same message goes to every card. A card shows it only if its loan is being edited and the
   * message came from the repayment form.
   */
  readonly message: ToldAt;
  readonly viewModel: EmployeeLoansViewModel;
  readonly loan: EmployeeLoan;
  readonly token: string;
  readonly canEdit: boolean;
}

function LoanCard({ viewModel, loan, token, canEdit, message }: LoanCardProps) {
  const styles = useStyles(buildCardPageStyles);
  // The store has one repayment form for the whole list, and its loanId decides which card shows
  // it. Starting to edit another loan therefore moves the form instead of opening a second one.
  const repayment = useStore(viewModel.store, (state) => state.repayment);
  // Kept in the card, so opening one loan's statement leaves the others as they are.
  const [isOpen, setOpen] = useState(false);
  const isEdited = repayment?.loanId === loan.id;
  return (
    <View role="group" aria-label={`Loan ${loan.loanReference || loan.datedOn}`} style={styles.card}>
      <Text style={styles.text}>{formatLoanDetails(loan)}</Text>
      {canEdit && (
        <View style={styles.row}>
          <ChoiceChip
            label={isEdited ? 'Editing repayment method' : 'Change repayment method'}
            selected={isEdited}
            onPress={() => viewModel.editRepayment(loan)}
          />
        </View>
      )}
      {canEdit && isEdited && <RepaymentFields viewModel={viewModel} form={repayment} />}
      {isEdited && message.at === 'repayment' && <Notice message={message} />}
      <FoldingSection title="Loan statement" isOpen={isOpen} onToggle={() => setOpen(!isOpen)}>
        <LoanStatementPanel token={token} loanId={loan.id} />
      </FoldingSection>
    </View>
  );
}

/**
 * Writes the date and the terms straight into the view model's store, where saveLoan is called
 * without arguments. The form is shown whatever the state of the account, but saving waits until
 * loading has ended.
 */
function LoanSetup({ viewModel, message }: Pick<LoanCardProps, 'viewModel' | 'message'>) {
  const styles = useStyles(buildCardPageStyles);
  const { account, terms, loanDate, busy } = useStore(viewModel.store);
  // Names the change that is running, or is undefined. Any running change disables the button,
  // including one to a repayment, but the button looks busy only while a loan is being saved.
  const working = busy.get('change');
  // The store merges only at the top level. A new date keeps the terms, but the terms are replaced
  // as a whole, so NewLoanFields has to pass back the complete object.
  const { setState } = viewModel.store;
  return (
    <View role="group" aria-label="Add loan / opening balance" style={styles.card}>
      <Text role="heading" style={styles.strong}>
        Add loan / opening balance
      </Text>
      <View style={styles.fields}>
        <View style={styles.small}>
          <DatePickField
            label="Loan date"
            value={loanDate}
            onChange={(next) => setState({ loanDate: next })}
            proposesToday
          />
        </View>
      </View>
      <NewLoanFields
        terms={terms}
        account={account}
        principal={{ label: 'Opening / additional principal (TZS)', placeholder: 'Enter the actual amount' }}
        deduction={{
          label: 'Monthly loan deduction (TZS)',
          placeholder: 'This month’s deduction, not the full balance',
        }}
        onChange={(next) => setState({ terms: next })}
      />
      <ActionButton
        label="Save loan setup"
        busy={working === 'loan'}
        disabled={working !== undefined || account.status === 'loading'}
        onPress={() => void viewModel.saveLoan()}
        style={styles.send}
      />
      {message.at === 'loan' && <NoticeInSight message={message} />}
    </View>
  );
}
