import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { TellInLine } from '@/core/desks/deskReads';
import { useDesk } from '@/core/desks/useDesk';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { FundingAccountPicker } from '@/hr/salary-payments/FundingAccountPicker';
import { wholeShillings } from '@/hr/self-service/wholeShillings';
import { EmployeeChoice } from '@/hr/shell/EmployeeChoice';
import type { EmployeeTabProps } from '@/hr/shell/hrPanelProps';
import type { HrEmployeeRow } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { type AdditionalLoanDesk, createAdditionalLoanDesk, loanToPay } from './additionalLoanDesk';
import { accountLines, payableLoans } from './loanAccount';
import { NewLoanFields } from './NewLoanFields';

const HELP =
  'Approving a loan adds it to the outstanding balance and keeps the current monthly deduction. It does not disburse money or change a bank or supplier balance.';

/** Adds a loan for an employee. Approving it and paying it out are separate steps. */
export function LoansTab({ token, employees, employeeId, onEmployeeId, onMessage }: EmployeeTabProps) {
  const styles = useStyles(buildCardPageStyles);
  const isKnown = employees.some(({ id }) => fieldText(id) === employeeId);
  const shown = useRef({ employeeId, employees });
  useEffect(() => {
    shown.current = { employeeId, employees };
  }, [employeeId, employees]);

  /**
   * If the user has selected another employee meanwhile, the message begins with the name of the employee it is about.
   */
  const tellOf = (id: string): TellInLine => {
    return (sentence, isError) => {
      const now = shown.current;
      const whose = id === now.employeeId ? '' : `${nameOf(now.employees, id)}: `;
      if (sentence || !whose) onMessage(whose + sentence, isError ? 'err' : 'ok');
    };
  };
  // Each employee gets a new desk, so that drafts and approved loans never mix.
  const createFor = (id: string) => ({ id, desk: createAdditionalLoanDesk(token, id, tellOf(id)) });
  const [loans, setLoans] = useState(() => createFor(employeeId));
  if (loans.id !== employeeId) setLoans(createFor(employeeId));

  return (
    <>
      <PageHead title="+ Add loan" help={HELP} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <EmployeeChoice employees={employees} employeeId={employeeId} onEmployeeId={onEmployeeId} />
          {isKnown && <LoanAccount key={loans.id} desk={loans.desk} />}
        </View>
        <View style={styles.half}>
          {isKnown ? (
            <LoanForms key={loans.id} desk={loans.desk} token={token} />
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

function LoanAccount({ desk }: { readonly desk: AdditionalLoanDesk }) {
  const { account } = useStore(desk.store);
  useDesk(desk);
  return (
    <>
      {account.status === 'loading' && <ActivityIndicator aria-label="Loading" />}
      <ReadFailure message={account.message} onRetry={desk.load} />
      {account.value && <FactLines heading="Loan account" lines={accountLines(account.value)} />}
    </>
  );
}

function LoanForms({ desk, token }: { readonly desk: AdditionalLoanDesk; readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { account, terms, statement, busy } = useStore(desk.store);
  return (
    <>
      <View role="group" aria-label="New loan" style={styles.card}>
        <NewLoanFields
          terms={terms}
          account={account}
          principal={{ label: 'New loan amount' }}
          deduction={{ label: 'New monthly deduction' }}
          onChange={(next) => desk.store.setState({ terms: next })}
        />
        <TruckChoice desk={desk} />
        <ActionButton
          label="Approve loan"
          busy={busy.has('loan')}
          disabled={account.status === 'loading'}
          onPress={() => void desk.approve()}
          style={styles.send}
        />
      </View>
      {statement.length > 0 && (
        <View role="group" aria-label="Approved loan" style={styles.card}>
          <FactLines heading="Loan account with the new loan" lines={statement} />
        </View>
      )}
      <Disbursement desk={desk} token={token} />
    </>
  );
}

function TruckChoice({ desk }: { readonly desk: AdditionalLoanDesk }) {
  const styles = useStyles(buildCardPageStyles);
  const { trucks, truckId, truckHint, busy } = useStore(desk.store);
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
                onPress={() => desk.store.setState({ truckId: id })}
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
          onPress={() => void desk.suggestTruck()}
        />
      </View>
    </>
  );
}

/** Pays out a loan that was approved just now or earlier. */
function Disbursement({ desk, token }: { readonly desk: AdditionalLoanDesk; readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(desk.store);
  const loan = loanToPay(state);
  if (!state.account.value || !loan) return null;
  const loans = payableLoans(state.account.value);
  return (
    <View role="group" aria-label="Disbursement" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Approved, not disbursed
      </Text>
      <View style={styles.row}>
        {loans.map(({ id, datedOn, principal, loanReference }) => (
          <ChoiceChip
            key={id}
            label={[wholeShillings(principal), datedOn, loanReference].filter(Boolean).join(' · ')}
            selected={id === loan.id}
            onPress={() => desk.store.setState({ payableId: id })}
          />
        ))}
      </View>
      <FundingAccountPicker
        token={token}
        includeCash
        amount={loan.principal}
        selected={state.funding}
        onSelect={(funding) => desk.store.setState({ funding })}
      />
      <ActionButton
        tone="plain"
        label="Record disbursement"
        busy={state.busy.has('disbursement')}
        onPress={() => void desk.disburse()}
        style={styles.send}
      />
    </View>
  );
}
