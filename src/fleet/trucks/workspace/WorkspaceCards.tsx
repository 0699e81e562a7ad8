import { type Dispatch, type SetStateAction, useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { DuzadezozWorkspaceTabs } from '@/fleet/trips/workspace/DuzadezozWorkspaceTabs';
import { TRUCK_WORKSPACE_TABS } from '@/fleet/trips/workspace/workspaceTabs';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { ExpenseSearchCard } from './ExpenseSearchCard';
import { FinancialSummaryCard } from './FinancialSummaryCard';
import { GpsAssignmentSection } from './GpsAssignmentSection';
import { InvoicePaymentCard } from './InvoicePaymentCard';
import { PositionCard } from './PositionCard';
import { ReportPeriodBlock } from './ReportPeriodBlock';
import type { ReportPeriod } from './reportPeriod';
import { TruckDetailsCard } from './TruckDetailsCard';
import type { FoundExpenses } from './truckWorkspaceRows';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckPermissions, useTruckWorkspace } from './useTruckWorkspace';

interface WorkspaceCardsProps {
  readonly tab: string;
  onTab(tab: string): void;
  readonly period: ReportPeriod;
  readonly onPeriod: Dispatch<SetStateAction<ReportPeriod>>;
  readonly search: string;
  onSearch(text: string): void;
  readonly found: FoundExpenses;
}

export function WorkspaceCards({ tab, onTab, period, onPeriod, search, onSearch, found }: WorkspaceCardsProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel } = useTruckWorkspace();
  const { mayChange } = useTruckPermissions();
  const [manages, setManages] = useState(false);
  const { truckId, plate, file } = view;
  const isOn = (...tabs: readonly string[]) => tabs.includes(tab);
  const truckCards = [
    (isOn('Overview') || manages) && <PositionCard key={`position ${truckId}`} />,
    mayChange && (isOn('Assignment') || (isOn('Overview') && manages)) && <GpsAssignmentSection key="gps" />,
    isOn('Overview') && (
      <TruckDetailsCard key="truck">
        <ReportPeriodBlock period={period} onChange={onPeriod} />
      </TruckDetailsCard>
    ),
  ].filter((card) => card !== false);
  const moneyCards = [
    isOn('Overview', 'Expenses', 'Invoices') && <FinancialSummaryCard key="summary" />,
    isOn('Overview', 'Expenses') && (
      <ExpenseSearchCard key="expenses" search={search} onSearch={onSearch} found={found} />
    ),
    isOn('Overview', 'Invoices') && <InvoicePaymentCard key="payments" />,
  ].filter((card) => card !== false);
  // The overview has enough cards for two columns. On the other tabs, the few cards stand side by side.
  const groups = isOn('Overview') ? [truckCards, moneyCards] : [...truckCards, ...moneyCards].map((card) => [card]);
  return (
    <View style={styles.cards}>
      <View style={styles.wholeLine}>
        <View style={styles.line}>
          <Text role="heading" aria-level={1} style={[styles.heading, styles.large]}>
            {plate || truckId || 'Lori'}
          </Text>
          <SmallButton
            label={manages ? 'Hide manage truck' : 'Manage truck'}
            aria-expanded={manages}
            onPress={() => setManages(!manages)}
          />
          <SmallButton
            label={file.refreshing ? 'Refreshing…' : 'Refresh'}
            disabled={file.refreshing}
            onPress={() => void viewModel.trucks.load(truckId, 'pull')}
          />
        </View>
        {file.loadError && (
          <View role="alert" style={[styles.innerCard, styles.failure]}>
            <Text style={[styles.text, styles.failureText]}>{file.loadError}</Text>
            <View style={styles.line}>
              <ActionButton
                label="Jaribu tena"
                tone="plain"
                onPress={() => void viewModel.trucks.load(truckId, 'full')}
              />
            </View>
          </View>
        )}
        <DuzadezozWorkspaceTabs value={tab} onChange={onTab} tabs={TRUCK_WORKSPACE_TABS} />
      </View>
      {groups.map((cards) => (
        <View key={cards.map(({ key }) => key).join()} style={styles.column}>
          {cards}
        </View>
      ))}
    </View>
  );
}
