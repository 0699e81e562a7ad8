import { Activity, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { AuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { isAdminRole, isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ModuleCatalogue } from '@/navigation/catalogue/ModuleCatalogue';
import { useModuleMenu } from '@/navigation/catalogue/useModuleMenu';
import { useCeoChromeActive } from '@/navigation/chrome/chromeActive';
import { NotificationCenter } from '@/navigation/notifications/NotificationCenter';
import { useUnreadNotificationCount } from '@/navigation/notifications/useUnreadNotificationCount';
import { appWorkspace } from '@/navigation/roles/workspaces';
import { OpenPanel } from '@/ui/dialogs/OpenPanel';
import { closeIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { screenReaderOnlyStyle } from '@/ui/pages/SpokenCount';

import { CatalogueTop } from './CatalogueTop';
import { EmployeeHome } from './EmployeeHome';
import { ModuleTabPanels } from './ModuleTabPanels';
import { ModuleTabStrip } from './ModuleTabStrip';
import { ModuleToolbar } from './ModuleToolbar';
import { ModuleWorkspaceChromeFallback, ModuleWorkspaceChromeProvider } from './ModuleWorkspaceChrome';
import type { HrNotice, OpenModule } from './moduleTab';
import { shouldHidePinnedModuleChrome } from './pinnedChrome';
import { ToolbarButton } from './ToolbarButton';
import { findReplacedExpenseForms, type TabForms } from './tabForms';
import { isExpensePostingModule } from './tabModel';
import { useAndroidBack } from './useAndroidBack';
import { useBrowserTabTitle } from './useBrowserTabTitle';
import { useModuleRequests } from './useModuleRequests';
import { type ModuleWorkspace, useModuleWorkspace } from './useModuleWorkspace';
import { useScreenActions } from './useScreenActions';

/** The module workspace: the catalogue, or an open module below the toolbar and the tabs. */
export function ModulesScreen() {
  const { token, currentRoles } = useAuth();
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  const { height, isWide } = useLayoutBreakpoint();
  const menu = useModuleMenu();
  const modules = useModuleWorkspace(menu.recordOpen);
  const { tabs, activeTab } = modules;
  const [tabForms] = useState((): TabForms => new Map());
  const screenActions = useScreenActions(activeTab?.key, tabForms);
  const { leave } = screenActions;
  const workspace: ModuleWorkspace = {
    ...modules,
    // Modules for recording expenses share one tab. Opening another one would discard its forms, so ask first.
    open(moduleId, options) {
      const open = () => modules.open(moduleId, options);
      if (!isExpensePostingModule(moduleId)) return open();
      const replace = () => void closeIfAllowed(findReplacedExpenseForms(tabForms, moduleId), open, true);
      if (activeTab && isExpensePostingModule(activeTab.moduleId)) void leave(replace);
      else replace();
    },
  };
  const { replaceActive } = modules;
  const openInPlace: OpenModule = (moduleId, options) => void leave(() => replaceActive(moduleId, options));
  const [noticesOpen, setNoticesOpen] = useState(false);
  const [hrNotice, setHrNotice] = useState<HrNotice | null>(null);
  // The office frame has its own count.
  const { unread, recount } = useUnreadNotificationCount(useCeoChromeActive() ? null : token, noticesOpen);

  const isEmployee = currentRoles.length === 1 && appWorkspace(currentRoles) === 'employee';
  // Employees see their own HR pages instead of the catalogue.
  const shownModule = isEmployee && workspace.activeModule?.id === 'hr' ? undefined : workspace.activeModule;
  const shownKey = shownModule && activeTab?.key;
  const ownerStatementFocus = isTruckOwnerRole(currentRoles) && shownModule?.id === 'truck-owners';
  const hidesChrome = shouldHidePinnedModuleChrome({ ownerStatementFocus });

  const openDestination = ({ screen, recordId, eventType, employeeId, category }: AuthorizedDestination) => {
    setNoticesOpen(false);
    switch (screen) {
      case 'requests-approvals':
        return workspace.open('requests-approvals', { focusId: recordId, query: category, isNewVisit: true });
      case 'breakdown':
      case 'trip-location':
        return workspace.open('fleet-maintenance', { focusId: recordId, isNewVisit: true });
      default:
        setHrNotice({ screen, recordId, eventType, employeeId: employeeId ?? null });
        return workspace.open('hr', { isNewVisit: true });
    }
  };
  const openTruck = (truckId: string, truckSummary: object) =>
    showMainScreens('Trucks', { screen: 'TruckDetail', params: { truckId, truckSummary } });
  const started = useModuleRequests(workspace, {
    onDestination: openDestination,
    onSearch(text) {
      menu.setSearch(text);
      workspace.select(null);
    },
  });
  const showHome = () => leave(() => workspace.select(null));
  useAndroidBack(shownModule !== undefined && !hidesChrome, showHome);
  useBrowserTabTitle(shownModule?.title);
  if (!token || !started) return <View style={styles.page} />;

  const strip = tabs.length > 0 && (
    <ModuleTabStrip
      tabs={tabs}
      activeKey={shownKey}
      onSelect={(key) => leave(() => workspace.select(key), key === shownKey)}
      onClose={(key) =>
        leave(
          () => void closeIfAllowed(tabForms.get(key)?.checks ?? null, () => workspace.close(key), true),
          key !== shownKey,
        )
      }
    />
  );
  const chrome = shownModule && !hidesChrome && (
    <View style={[styles.chrome, isWide && styles.wideChrome]}>
      {isEmployee ? (
        <ToolbarButton text="Back" label="Back to my HR pages" onPress={showHome} />
      ) : (
        <ModuleToolbar
          module={shownModule}
          pinned={menu.isPinned(shownModule.id)}
          screenActions={screenActions.current}
          onTogglePin={() => menu.togglePin(shownModule.id)}
          onShowCatalogue={showHome}
        />
      )}
      {/* For most users, the active tab shows the title, and only screen readers need this one. */}
      <Text role="heading" style={isEmployee ? styles.title : screenReaderOnlyStyle}>
        {shownModule.title}
      </Text>
      {!isEmployee && <View style={isWide && styles.beside}>{strip}</View>}
    </View>
  );

  const toggleNotices = () => setNoticesOpen(!noticesOpen);
  const closeNotices = () => setNoticesOpen(false);
  const notices = noticesOpen && (
    <OpenPanel onClose={closeNotices} style={isEmployee ? styles.wholePage : { maxHeight: height * 0.7 }}>
      <NotificationCenter
        token={token}
        canConfigure={isAdminRole(currentRoles)}
        onOpen={(screen, recordId, eventType, employeeId, category) =>
          openDestination({ screen, recordId, eventType, employeeId, category })
        }
        onAllRead={recount}
        onClose={closeNotices}
      />
    </OpenPanel>
  );
  return (
    <ModuleWorkspaceChromeProvider chrome={chrome}>
      {/* The toolbar may scroll away, but nothing may scroll under the status bar. */}
      <View style={[styles.page, chrome && { paddingTop: top }]}>
        <ModuleWorkspaceChromeFallback />
        <ModuleTabPanels
          tabs={isEmployee ? tabs.filter(({ moduleId }) => moduleId !== 'hr') : tabs}
          shownKey={shownKey}
          hrNotice={hrNotice}
          showAllModules={menu.showAll}
          token={token}
          onOpenModule={openInPlace}
          onOpenTruck={openTruck}
          onReport={screenActions.report}
          onClearFocus={workspace.clearFocus}
          tabForms={tabForms}
        />
        <Activity mode={shownModule ? 'hidden' : 'visible'}>
          {isEmployee ? (
            <EmployeeHome
              unreadNotices={unread}
              notices={notices}
              onToggleNotices={toggleNotices}
              notice={hrNotice}
              initialQuery={activeTab?.initialQuery ?? ''}
              onOpenModule={workspace.open}
            />
          ) : (
            <>
              <CatalogueTop openTabs={!shownModule && strip} />
              <ModuleCatalogue
                menu={menu}
                onOpen={workspace.open}
                unreadNotices={unread}
                notices={notices}
                onToggleNotices={toggleNotices}
              />
            </>
          )}
        </Activity>
      </View>
    </ModuleWorkspaceChromeProvider>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    wholePage: { flex: 1 },
    chrome: {
      gap: PREMIUM_SPACE.xs,
      paddingTop: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingBottom: 6,
      backgroundColor: palette.canvas,
    },
    // On wide windows, the tabs are on the left and the toolbar is on the right.
    wideChrome: { flexDirection: 'row-reverse', alignItems: 'center', gap: PREMIUM_SPACE.lg },
    beside: { flex: 1 },
    title: { marginTop: PREMIUM_SPACE.xs, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
  });
