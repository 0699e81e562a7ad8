import { useEffect, useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingForm } from './FundingForm';
import { FundingRecords } from './FundingRecords';
import { FundingReview } from './FundingReview';
import { FundingSource } from './FundingSource';
import { findSelectedFundingSource } from './fundingInternals';
import { canRecordSelcomFunding, PHONE_FUND_WIDTH, SELCOM_FUND_HEADLINE } from './fundingRules';
import { createFundingViewModel } from './fundingViewModel';

const KINDS = [
  { id: 'bank', label: 'Bank account' },
  { id: 'supplier_available', label: 'Supplier-held funds' },
] as const;

/** Records transfers that were already made to the company's account at Selcom. No money is sent from here. */
export function SelcomFundDisbursementPanel({ token }: { readonly token: string | null }) {
  return token ? <FundingPanel key={token} token={token} /> : null;
}

function FundingPanel({ token }: { readonly token: string }) {
  const styles = useStyles(buildPaymentStyles);
  const { currentRole, currentRoles } = useAuth();
  const isNarrow = useWindowDimensions().width < PHONE_FUND_WIDTH;
  const [viewModel] = useState(() => createFundingViewModel(token));
  const state = useStore(viewModel.store);
  const { draft, sources, isRestored, loadError, error, result } = state;
  const source = findSelectedFundingSource(state);
  const mayRecord = canRecordSelcomFunding(currentRoles.length > 0 ? currentRoles : currentRole);
  const buttons = isNarrow ? styles.rows : styles.row;

  useEffect(() => {
    void viewModel.restore();
    void viewModel.load();
  }, [viewModel]);

  return (
    <View role="group" aria-label="Fund Selcom disbursement" style={[styles.box, styles.compact]}>
      <Text role="heading" style={styles.title}>
        Fund Selcom disbursement
      </Text>
      <Text style={styles.text}>{SELCOM_FUND_HEADLINE}</Text>
      <ExpandableDetails>
        {[
          ...(sources?.notes ?? []),
          'Provider available stays on the card above and is never added to HARBO books.',
        ].map((note) => (
          <Text key={note} style={styles.hint}>
            {note}
          </Text>
        ))}
      </ExpandableDetails>
      <ReadFailure message={loadError} onRetry={() => viewModel.load()} />
      <View style={buttons}>
        {KINDS.map(({ id, label }) => (
          <ChoiceChip key={id} label={label} selected={draft.kind === id} onPress={() => viewModel.chooseKind(id)} />
        ))}
      </View>
      <Text style={styles.hint}>
        {`To HARBO Selcom disbursement ${selcomDisbursementAccountNumber()}`.trim()}. This records a transfer already
        made.
      </Text>
      {isRestored && (sources || loadError) ? (
        <>
          <FundingSource viewModel={viewModel} state={state} source={source} />
          {source && !draft.reviewing && <FundingForm viewModel={viewModel} draft={draft} source={source} />}
          {source && draft.reviewing && (
            <FundingReview
              viewModel={viewModel}
              state={state}
              source={source}
              mayRecord={mayRecord}
              buttons={buttons}
            />
          )}
        </>
      ) : (
        <Spinner />
      )}
      {/* Messages appear close to the buttons that caused them. */}
      <FieldError message={error} />
      {result !== '' && (
        <Text accessibilityLiveRegion="polite" style={styles.success}>
          {result}
        </Text>
      )}
      <FundingRecords viewModel={viewModel} state={state} mayRecord={mayRecord} />
    </View>
  );
}
