import { type PropsWithChildren, useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';

import { publishAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { isAdminRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { loadUserMenuPreferences } from '@/navigation/catalogue/menuPreferences';
import { useMenuPreferences } from '@/navigation/catalogue/useMenuPreferences';
import { useUnreadNotificationCount } from '@/navigation/notifications/useUnreadNotificationCount';
import { navigateCeoChromeAction, navigateCeoModuleOpen, navigateCeoSearch } from '@/navigation/opening/openModule';
import { appWorkspace, workspaceTabNames } from '@/navigation/roles/workspaces';
import { OpenPanel } from '@/ui/dialogs/OpenPanel';
import { useIsScreenCrowded } from '@/ui/keyboard/useIsScreenCrowded';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { CeoWebSideNav } from './CeoWebSideNav';
import { ChromeDrawer } from './ChromeDrawer';
import { ChromeHeader } from './ChromeHeader';
import { useCeoChromeActive } from './chromeActive';
import { chromeSurface } from './chromeColours';
import { useCurrentTab } from './useCurrentTab';
import { useModuleIdFromUrl } from './useModuleIdFromUrl';

const NotificationCenter = createLazyComponent(
  async () => (await import('@/navigation/notifications/NotificationCenter')).NotificationCenter,
);

/** The office frame: header and sidebar around the main tabs. Some users have only the tabs. */
export function CeoDesktopChrome({ children }: PropsWithChildren) {
  const { token, user } = useAuth();
  const userId = user?.id ?? '';
  useEffect(() => {
    loadUserMenuPreferences(token, userId);
  }, [token, userId]);
  return useCeoChromeActive() ? <Frame>{children}</Frame> : children;
}

const ROOMY_WIDTH = 1100;

function Frame({ children }: PropsWithChildren) {
  const styles = useStyles(buildStyles);
  const { token, currentRoles } = useAuth();
  const { isWide, width, height, contentPaddingHorizontal, contentMaxWidth } = useLayoutBreakpoint();
  const insets = useSafeAreaInsets();
  const currentTab = useCurrentTab();
  const openModuleId = useModuleIdFromUrl();
  const { pinnedModuleIds } = useMenuPreferences();
  const [collapsed, setCollapsed] = useState(width < ROOMY_WIDTH);
  const [drawerOpen, setDrawerOpen] = useState(false);
  const [noticesOpen, setNoticesOpen] = useState(false);
  const { unread, recount } = useUnreadNotificationCount(token, noticesOpen);
  const closeNotices = () => setNoticesOpen(false);
  const noticesHeight = useIsScreenCrowded() ? height : Math.min(360, height * 0.6);

  // A narrow window collapses the sidebar. Expanding it again is up to the user.
  useEffect(() => {
    if (width < ROOMY_WIDTH) setCollapsed(true);
  }, [width]);

  const rail = (
    <CeoWebSideNav
      workspace={appWorkspace(currentRoles)}
      availableTabs={new Set(workspaceTabNames(currentRoles))}
      currentTab={currentTab}
      openModuleId={openModuleId}
      pinnedModuleIds={pinnedModuleIds}
      collapsed={collapsed}
      onToggleCollapsed={() => setCollapsed(!collapsed)}
      drawerMode={!isWide}
      topInset={insets.top}
      onCloseDrawer={() => setDrawerOpen(false)}
      onNavigate={(action, item) => {
        setDrawerOpen(false);
        navigateCeoChromeAction(action, item);
      }}
      onOpenPinned={(moduleId) => {
        setDrawerOpen(false);
        navigateCeoModuleOpen(moduleId, { asLeft: true });
      }}
      onEditPinned={() => {
        setDrawerOpen(false);
        navigateCeoSearch('');
      }}
    />
  );

  // `children` stay at the same place in the tree at every width, so the tabs keep their state.
  return (
    <View
      aria-label="HARBO workspace"
      // Negative margins cancel the padding around the app, so that the frame reaches the edges.
      style={[styles.frame, { marginHorizontal: -contentPaddingHorizontal }, width > contentMaxWidth && styles.sides]}
    >
      {isWide && rail}
      <View style={styles.column}>
        <ChromeHeader
          unreadNotices={unread}
          noticesOpen={noticesOpen}
          onToggleNotices={() => setNoticesOpen(!noticesOpen)}
          onOpenMenu={() => setDrawerOpen(true)}
        />
        <View style={styles.page}>
          {/* The notifications cover the page. A press outside only closes them. */}
          {noticesOpen && <Pressable aria-hidden tabIndex={-1} onPress={closeNotices} style={styles.cover} />}
          {noticesOpen && token && (
            <OpenPanel
              onClose={closeNotices}
              style={[styles.notices, isWide && styles.beneathBell, { maxHeight: noticesHeight }]}
            >
              <NotificationCenter
                token={token}
                canConfigure={isAdminRole(currentRoles)}
                onAllRead={recount}
                onClose={closeNotices}
                onOpen={(screen, recordId, eventType, employeeId, category) => {
                  closeNotices();
                  publishAuthorizedDestination({ screen, recordId, eventType, employeeId, category });
                  showMainScreens('Modules');
                }}
              />
            </OpenPanel>
          )}
          {/* The header above already leaves space for the status bar. */}
          <SafeAreaInsetsContext value={{ ...insets, top: 0 }}>{children}</SafeAreaInsetsContext>
        </View>
      </View>
      {!isWide && drawerOpen && <ChromeDrawer onClose={() => setDrawerOpen(false)}>{rail}</ChromeDrawer>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: { flex: 1, flexDirection: 'row', backgroundColor: palette.canvas },
    sides: { borderLeftWidth: 1, borderRightWidth: 1, borderColor: palette.line },
    column: { flex: 1, minWidth: 0 },
    notices: {
      position: 'absolute',
      zIndex: 2,
      top: 0,
      left: 0,
      right: 0,
      overflow: 'hidden',
      borderWidth: 1,
      borderTopWidth: 0,
      borderColor: palette.line,
      borderBottomLeftRadius: PREMIUM_RADIUS.card,
      borderBottomRightRadius: PREMIUM_RADIUS.card,
      backgroundColor: chromeSurface(palette),
      boxShadow: '0 12px 32px rgba(7, 14, 26, 0.20)',
    },
    beneathBell: { left: 'auto', right: PREMIUM_SPACE.md, width: 520 },
    page: { flex: 1, minHeight: 0 },
    cover: { ...StyleSheet.absoluteFill, zIndex: 1 },
  });
