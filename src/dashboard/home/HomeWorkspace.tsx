import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ModuleId } from '@/core/navigation/moduleIds';
import { canPostFinancialDocument } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { ModuleOpenOptions } from '@/navigation/workspace/moduleTab';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { CommandCenterPanel } from '../command-center/CommandCenterPanel';
import type { OpenModuleFromHome } from '../openModuleFromHome';
import { OperationsActionList } from './OperationsActionList';
import { RoleWorkQueue } from './RoleWorkQueue';

const CeoSmartDashboard = createLazyComponent(async () => (await import('./CeoSmartDashboard')).CeoSmartDashboard);

interface HomeWorkspaceProps {
  onOpen(action: DailyMoneyAction): void;
  readonly onOpenCommand: OpenModuleFromHome;
  /** Undefined if the user has no "Tracking" tab. */
  onOpenTracking?(): void;
}

type WorkspaceTab = 'Operations' | 'Finance';

/** The user's open work. Each card loads its own data. */
export function HomeWorkspace({ onOpen, onOpenCommand, onOpenTracking }: HomeWorkspaceProps) {
  const styles = useStyles(buildStyles);
  const { token, currentRoles, canViewFullTruckFleet } = useAuth();
  const { isWide } = useLayoutBreakpoint();
  const [tab, setTab] = useState<WorkspaceTab>('Operations');
  const [hasFinance, setHasFinance] = useState(false);
  const tabs: readonly WorkspaceTab[] = canViewFullTruckFleet ? ['Operations', 'Finance'] : ['Operations'];

  const choose = (name: WorkspaceTab) => {
    setTab(name);
    if (name === 'Finance') setHasFinance(true);
  };
  const openWork = (openModuleId: ModuleId, options: ModuleOpenOptions = {}) =>
    onOpenCommand({
      openModuleId,
      openSearchQuery: options.query,
      openItemId: options.focusId,
      openWorkflow: options.expenseWorkflow,
      openInvoiceFilter: options.invoiceFilter,
      openTruckDocumentFilter: options.truckDocumentFilter,
      openAction: options.openAction,
    });

  if (!token) return null;
  return (
    <View role="group" aria-label="Home workspace" style={styles.workspace}>
      <View style={[styles.workspace, isWide && styles.columns]}>
        <View style={isWide && styles.narrow}>
          <OperationsActionList token={token} onOpen={openWork} />
        </View>
        <View style={[styles.workspace, isWide && styles.broad]}>
          <RoleWorkQueue onOpen={openWork} />
          <AppScreen name="DailyMoneyWorkBar" props={{ mode: 'shell', onOpen }} />
        </View>
      </View>
      <View role="tablist" style={styles.tabs}>
        {tabs.map((name) => (
          <Pressable
            key={name}
            role="tab"
            aria-label={name}
            aria-selected={name === tab}
            onPress={() => choose(name)}
            style={[styles.tab, name === tab && styles.chosen]}
          >
            <Text style={[styles.tabText, name === tab && styles.chosenText]}>{name}</Text>
          </Pressable>
        ))}
      </View>
      {/* Each panel mounts when it is first chosen. It then stays mounted, so that it doesn't reload. */}
      <View role="group" aria-label="Operations" style={tab !== 'Operations' && styles.hidden}>
        <CommandCenterPanel layout="home" onOpen={onOpenCommand} onOpenTracking={onOpenTracking} />
      </View>
      {canViewFullTruckFleet && hasFinance && (
        <View role="group" aria-label="Finance" style={[styles.workspace, tab !== 'Finance' && styles.hidden]}>
          <AppScreen name="DailyMoneyWorkBar" props={{ mode: 'finance', onOpen }} />
          {canPostFinancialDocument(currentRoles) && (
            <CeoSmartDashboard token={token} onOpen={(moduleId, query) => openWork(moduleId, { query })} />
          )}
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    workspace: { gap: PREMIUM_SPACE.md },
    columns: { flexDirection: 'row', alignItems: 'flex-start' },
    narrow: { flex: 3 },
    broad: { flex: 5 },
    tabs: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    tab: {
      flex: 1,
      minHeight: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    chosen: selectedStyle(palette),
    tabText: { fontSize: 14, fontWeight: '700', color: palette.ink },
    chosenText: { color: selectedTextColour(palette) },
    hidden: { display: 'none' },
  });
