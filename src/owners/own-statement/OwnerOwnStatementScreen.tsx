import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { fieldText, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { SessionUser } from '@/core/session/sessionUser';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FactLines } from '@/ui/figures/FactLines';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NoticeInSight } from '@/ui/pages/Notice';

import {
  buildStatementAccountLines,
  buildStatementPeriodLines,
  buildTruckResultLines,
  formatOwnedTruckPlates,
  type OwnStatement,
  outstandingInvoicesText,
  truckLabel,
} from './ownStatement';
import {
  createOwnStatementViewModel,
  hasReversedOwnerDates,
  type OwnStatementViewModel,
} from './ownStatementViewModel';

const ALL_TIME = 'Not applied · All time';
const FORMATS = [
  ['pdf', 'PDF'],
  ['excel', 'Excel'],
] as const;

export function OwnerOwnStatementScreen() {
  const { token, user } = useAuth();
  return token && user && <Statement key={token} token={token} user={user} />;
}

function Statement({ token, user }: { readonly token: string; readonly user: SessionUser }) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createOwnStatementViewModel(token, user));
  const { statement, complaint } = useStore(viewModel.store);
  useAutoReload(viewModel);
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <View>
        <Text role="heading" style={styles.heading}>
          Statement · Taarifa ya akaunti
        </Text>
        <Text style={styles.hint}>Your own statement. Other owners are not listed.</Text>
      </View>
      <NoticeInSight message={{ text: complaint, isError: true }} />
      <StatementChoice viewModel={viewModel} />
      {statement.value && (
        <StatementCard
          viewModel={viewModel}
          statement={statement.value}
          ownerName={joinFilled([user.first_name, user.last_name], ' ')}
        />
      )}
    </FormScrollView>
  );
}

function StatementChoice({ viewModel }: { readonly viewModel: OwnStatementViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { days, truckId, statement, isReading } = useStore(viewModel.store);
  const trucks = readRecords(statement.value?.root.trucks).map((truck) => ({
    value: fieldText(truck.id),
    label: truckLabel(truck),
  }));
  const change = (next: Partial<typeof days>) => viewModel.store.setState({ days: { ...days, ...next } });
  return (
    <View style={styles.card}>
      <View style={[styles.fields, layout.choice]}>
        <View style={styles.field}>
          <DatePickField
            label="From"
            value={days.from}
            onChange={(from) => change({ from })}
            allowEmpty
            emptyLabel={ALL_TIME}
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="To"
            value={days.to}
            onChange={(to) => change({ to })}
            allowEmpty
            emptyLabel={ALL_TIME}
            error={hasReversedOwnerDates(days) ? 'The From date is after the To date.' : null}
          />
        </View>
      </View>
      <Text style={styles.strong}>Owned truck (optional)</Text>
      <FilterChips
        withoutMargin
        label="Owned truck"
        choices={[{ value: '', label: 'All owned trucks' }, ...trucks]}
        chosen={trucks.some(({ value }) => value === truckId) ? truckId : ''}
        onChoose={(id) => viewModel.store.setState({ truckId: id })}
      />
      <ActionButton label="Show results" busy={isReading} onPress={() => void viewModel.show()} style={layout.send} />
    </View>
  );
}

interface StatementCardProps {
  readonly viewModel: OwnStatementViewModel;
  readonly statement: OwnStatement;
  readonly ownerName: string;
}

function StatementCard({ viewModel, statement, ownerName }: StatementCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { truckId, busy } = useStore(viewModel.store);
  const period = useCurrentDay(() => reportPeriodPresentation(statement.from, statement.to, '').value);
  const exporting = busy.get('export');
  const { root } = statement;
  const truck = readRecords(root.trucks).find(({ id }) => truckId !== '' && fieldText(id) === truckId);
  const ofAll = truck ? ' · all owned trucks' : '';
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        {ownerName}
      </Text>
      <Text style={styles.text}>{`Report period: ${period}`}</Text>
      <Text style={styles.hint}>{formatOwnedTruckPlates(root)}</Text>
      {truck && <FactLines heading={truckLabel(truck)} lines={buildTruckResultLines(truck)} />}
      <View style={[styles.halves, layout.halves]}>
        <View style={styles.half}>
          <FactLines heading={`Account with HARBO${ofAll}`} lines={buildStatementAccountLines(statement)} />
        </View>
        <View style={styles.half}>
          <FactLines heading={`Period income and costs${ofAll}`} lines={buildStatementPeriodLines(root)} />
        </View>
      </View>
      <Text style={styles.hint}>{outstandingInvoicesText(root)}</Text>
      <View style={styles.row}>
        {FORMATS.map(([format, label]) => (
          <ExportButton
            key={format}
            label={exporting === format ? 'Preparing…' : label}
            aria-label={label}
            busy={exporting !== undefined}
            onPress={() => void viewModel.export(format)}
          />
        ))}
      </View>
      {truck && <Text style={styles.hint}>The files contain the whole account, with all owned trucks.</Text>}
    </View>
  );
}

const layout = StyleSheet.create({
  choice: { maxWidth: 640 },
  send: { width: '100%', maxWidth: 240 },
  halves: { columnGap: 3 * PREMIUM_SPACE.lg },
});
