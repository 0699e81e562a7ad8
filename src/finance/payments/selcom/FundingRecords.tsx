import { useState } from 'react';
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildPaymentStyles } from '../paymentStyles';
import type { FundingState } from './fundingInternals';
import type { SelcomFundingRecord } from './fundingRecord';
import { formatMoneyInCurrency } from './fundingRules';
import type { FundingViewModel } from './fundingViewModel';

interface FundingRecordsProps {
  readonly viewModel: FundingViewModel;
  readonly state: FundingState;
  readonly mayRecord: boolean;
}

const FIRST_RECORDS = 10;

/** The recorded transfers. Once the money of a pending one has arrived, the user confirms it here. */
export function FundingRecords({ viewModel, state: { records, running }, mayRecord }: FundingRecordsProps) {
  const styles = useStyles(buildPaymentStyles);
  const [showsAll, setShowsAll] = useState(false);
  if (!records) return null;
  const shown = showsAll ? records : records.slice(0, FIRST_RECORDS);
  return (
    <>
      <Text role="heading" style={styles.strong}>
        Funding records
      </Text>
      {records.length === 0 && <Text style={styles.hint}>No transfers recorded yet.</Text>}
      {shown.map((record) => (
        <View key={record.id} role="group" aria-label={record.reference} style={[styles.innerBox, styles.head]}>
          <View style={styles.headText}>
            <Text style={styles.text}>{recordLine(record)}</Text>
            <Text style={styles.hint}>
              {joinFilled([booksLine(record), record.proof && `proof ${record.proof}`], ' · ')}
            </Text>
          </View>
          {record.status === 'pending' && mayRecord && (
            <SmallButton
              label={running === record.id ? 'Confirming…' : 'Confirm received'}
              disabled={running !== ''}
              onPress={() => void viewModel.confirmRecord(record)}
            />
          )}
        </View>
      ))}
      {shown.length < records.length && (
        <ActionButton tone="quiet" label={`Show all ${records.length} records`} onPress={() => setShowsAll(true)} />
      )}
    </>
  );
}

function recordLine({ date, status, currency, amount, reference }: SelcomFundingRecord): string {
  return [date, status, formatMoneyInCurrency(currency, amount), reference].join(' · ');
}

function booksLine({ booksPosted }: SelcomFundingRecord): string {
  return booksPosted ? 'Books posted once' : 'Pending — books not moved, Selcom not claimed';
}
