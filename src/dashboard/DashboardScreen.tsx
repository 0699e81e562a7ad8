import { useState } from 'react';
import { RefreshControl, StyleSheet, Text, View } from 'react-native';

import { canPostFinancialDocument } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useShowAllModules } from '@/navigation/catalogue/useModuleMenu';
import { openMainTab } from '@/navigation/opening/openModule';
import { workspaceTabNames } from '@/navigation/roles/workspaces';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { CentredPage } from '@/ui/pages/CentredPage';

import { HomeWorkspace } from './home/HomeWorkspace';
import { PlannerTodayCard } from './home/PlannerTodayCard';
import { DashboardLoaderContext } from './load/useDashboardLists';
import { useDashboardLoader } from './load/useDashboardLoader';
import { OpenRoutesCard } from './open-routes/OpenRoutesCard';
import { openDailyMoneyAction, openModuleFromHome, openOrShowAlert } from './openModuleFromHome';
import { createPostingHistoryStore } from './posting-history/postingHistoryState';
import { TruckDocumentsBanner } from './TruckDocumentsBanner';
import type { CeoCurrencyMode } from './totals/ceoSummary';
import type { PartySearchState } from './totals/SearchAndStockSection';

const CeoHomeSummary = createLazyComponent(async () => (await import('./totals/CeoHomeSummary')).CeoHomeSummary);
const SearchAndStockSection = createLazyComponent(
  async () => (await import('./totals/SearchAndStockSection')).SearchAndStockSection,
);
const OperationsSummaryCards = createLazyComponent(
  async () => (await import('./totals/OperationsSummaryCards')).OperationsSummaryCards,
);
const PostingHistory = createLazyComponent(
  async () => (await import('./posting-history/PostingHistory')).PostingHistory,
);

const openPlanner: OpenModule = (openModuleId, options) =>
  openModuleFromHome({ openModuleId, openSearchQuery: options?.query });

/** The office's home screen. The key resets it for each user. */
export function DashboardScreen() {
  const { token } = useAuth();
  return <Dashboard key={token} />;
}

function Dashboard() {
  const styles = useStyles(buildStyles);
  const { displayRole, currentRoles } = useAuth();
  const hasTracking = workspaceTabNames(currentRoles).includes('Tracking');
  const { isCompact, isWide } = useLayoutBreakpoint();
  const { data, loading, refreshing, message, load } = useDashboardLoader();
  const { reload } = load;
  const [showsAllModules] = useShowAllModules();
  // Kept here, because the sections below unmount when the user closes them.
  const [currency, setCurrency] = useState<CeoCurrencyMode>('tzs');
  const [history] = useState(createPostingHistoryStore);
  const [lookup, setLookup] = useState<PartySearchState>({ text: '', selected: null });

  if (loading) {
    return (
      <CentredPage>
        <Spinner size="large" />
      </CentredPage>
    );
  }
  return (
    <DashboardLoaderContext value={load}>
      <FormScrollView
        style={styles.screen}
        contentContainerStyle={styles.content}
        refreshControl={<RefreshControl refreshing={refreshing} onRefresh={reload} />}
      >
        <View style={styles.head}>
          <Text style={styles.role}>{displayRole && `Signed in as ${displayRole}`}</Text>
          <ActionButton
            tone="quiet"
            icon="refresh"
            label="Refresh"
            accessibilityLabel="Refresh home"
            busy={refreshing}
            onPress={() => void reload()}
          />
        </View>
        {message !== '' && (
          <Text role="status" style={styles.message}>
            {message}
          </Text>
        )}
        <TruckDocumentsBanner counts={data.truckDocumentExpiryCounts} onOpen={openModuleFromHome} />
        <HomeWorkspace
          onOpen={openDailyMoneyAction}
          onOpenCommand={openModuleFromHome}
          onOpenTracking={hasTracking ? () => openOrShowAlert(() => openMainTab('Tracking')) : undefined}
        />
        {canPostFinancialDocument(currentRoles) && (
          <ExpandableDetails label="More on Home">
            <CeoHomeSummary
              summary={data.ceoSummary}
              mode={currency}
              onMode={setCurrency}
              isCompact={isCompact}
              onOpen={openModuleFromHome}
            />
          </ExpandableDetails>
        )}
        <View style={[styles.section, isWide && styles.columns]}>
          {/* This card is hidden without a planner. Then the routes take the whole row. */}
          <PlannerTodayCard onOpen={openPlanner} />
          <View style={isWide && styles.broad}>
            <OpenRoutesCard data={data} reload={reload} />
          </View>
        </View>
        <ExpandableDetails label="Search, stock and extra lists">
          <SearchAndStockSection
            data={data}
            lookup={lookup}
            onLookup={setLookup}
            showsAllModules={showsAllModules}
            onOpen={openModuleFromHome}
          />
        </ExpandableDetails>
        <ExpandableDetails label="Detailed totals and posting history">
          <View style={styles.section}>
            <OperationsSummaryCards data={data} onOpen={openModuleFromHome} />
            <PostingHistory data={data} history={history} />
          </View>
        </ExpandableDetails>
      </FormScrollView>
    </DashboardLoaderContext>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    content: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.md, paddingBottom: 120 },
    section: { gap: PREMIUM_SPACE.md },
    columns: { flexDirection: 'row', alignItems: 'flex-start' },
    broad: { flex: 5 },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    role: { flexShrink: 1, fontSize: 14, color: palette.muted },
    message: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.danger },
  });
