import { useState, useSyncExternalStore } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getModuleIconName } from '@/navigation/modules/icons';
import { findModule } from '@/navigation/modules/registry';
import {
  type CeoChromeAction,
  getLastCeoChromeNavId,
  subscribeLastCeoChromeNavId,
} from '@/navigation/opening/chromeDestination';
import type { AppWorkspace } from '@/navigation/roles/workspaces';

import { ChromeIconButton } from './ChromeIconButton';
import { ChromePressable } from './ChromePressable';
import { chromeInk, chromeMuted, chromeSurface } from './chromeColours';
import { HarboBrandMark } from './HarboBrandMark';
import { ceoSideNavRailSizeStyle } from './railSize';
import { SideNavRow } from './SideNavRow';
import { type CeoSideNavItem, filterCeoSideNav, isCeoSideNavActive, visibleCeoPinnedModules } from './sideNav';

interface CeoWebSideNavProps {
  readonly workspace: AppWorkspace;
  readonly availableTabs: ReadonlySet<string>;
  readonly currentTab?: string;
  readonly openModuleId?: ModuleId;
  onNavigate(action: CeoChromeAction, item: CeoSideNavItem): void;
  /** If missing, the sidebar manages this itself. */
  readonly collapsed?: boolean;
  onToggleCollapsed?(): void;
  /** The sidebar is in a drawer, on narrow windows. There it is always expanded. */
  readonly drawerMode?: boolean;
  onCloseDrawer?(): void;
  readonly topInset?: number;
  readonly pinnedModuleIds?: readonly string[];
  onOpenPinned(moduleId: ModuleId): void;
  onEditPinned?(): void;
}

/** The sidebar of the office frame: the main pages of the user's workspace, and the pinned modules. */
export function CeoWebSideNav({
  workspace,
  availableTabs,
  currentTab,
  openModuleId,
  onNavigate,
  collapsed,
  onToggleCollapsed,
  drawerMode = false,
  onCloseDrawer,
  topInset = 0,
  pinnedModuleIds = [],
  onOpenPinned,
  onEditPinned,
}: CeoWebSideNavProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [ownCollapsed, setOwnCollapsed] = useState(false);
  const lastDestinationId = useSyncExternalStore(subscribeLastCeoChromeNavId, getLastCeoChromeNavId);
  const iconsOnly = !drawerMode && (collapsed ?? ownCollapsed);
  const items = filterCeoSideNav(workspace, availableTabs);
  const pinned = visibleCeoPinnedModules(pinnedModuleIds, items).map(findModule);

  return (
    <View
      role="navigation"
      aria-label="HARBO navigation"
      style={[
        styles.rail,
        ceoSideNavRailSizeStyle(iconsOnly, drawerMode),
        { paddingTop: drawerMode ? Math.max(PREMIUM_SPACE.md, topInset + 8) : PREMIUM_SPACE.md },
      ]}
    >
      <View style={[styles.brand, iconsOnly && styles.narrowBrand]}>
        <HarboBrandMark
          size={iconsOnly ? 36 : 40}
          showName={!iconsOnly}
          nameColor={chromeInk(palette)}
          style={!iconsOnly && styles.mark}
        />
        {drawerMode ? (
          <ChromeIconButton icon="close" label="Close menu" onPress={() => onCloseDrawer?.()} />
        ) : (
          <ChromeIconButton
            icon={iconsOnly ? 'chevron-forward' : 'chevron-back'}
            label={iconsOnly ? 'Expand sidebar' : 'Collapse sidebar'}
            onPress={onToggleCollapsed ?? (() => setOwnCollapsed(!ownCollapsed))}
          />
        )}
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.list} contentContainerStyle={styles.scrolled}>
        <View role="menu" aria-label="Menu items" style={styles.rows}>
          {items.map((item) => {
            const active = isCeoSideNavActive(item, currentTab, openModuleId, lastDestinationId);
            return (
              <SideNavRow
                key={item.id}
                label={item.labelEn}
                hint={item.labelSw}
                icon={active ? item.iconFilled : item.icon}
                active={active}
                collapsed={iconsOnly}
                onPress={() => onNavigate(item.action, item)}
              />
            );
          })}
        </View>
        {pinned.length > 0 && (
          <View style={styles.pinned}>
            {!iconsOnly && (
              <View style={styles.pinnedHead}>
                <Text style={styles.pinnedTitle}>Pinned to My Menu</Text>
                {onEditPinned && (
                  <ChromePressable aria-label="Edit my menu" onPress={onEditPinned} style={styles.edit}>
                    <Text style={styles.editText}>Edit</Text>
                  </ChromePressable>
                )}
              </View>
            )}
            <View role="menu" aria-label="Pinned to My Menu" style={styles.rows}>
              {pinned.map(({ id, title }) => (
                <SideNavRow
                  key={id}
                  label={title}
                  icon={getModuleIconName(id)}
                  active={openModuleId === id}
                  collapsed={iconsOnly}
                  onPress={() => onOpenPinned(id)}
                />
              ))}
            </View>
          </View>
        )}
      </ScrollView>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    rail: {
      height: '100%',
      borderRightWidth: 1,
      borderRightColor: palette.line,
      backgroundColor: chromeSurface(palette),
    },
    brand: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingLeft: PREMIUM_SPACE.md,
      paddingRight: 2,
      paddingBottom: PREMIUM_SPACE.sm,
    },
    narrowBrand: { flexDirection: 'column', paddingLeft: 0, paddingRight: 0 },
    mark: { flex: 1 },
    list: { flex: 1 },
    rows: { gap: 2 },
    scrolled: { paddingHorizontal: PREMIUM_SPACE.sm, paddingVertical: PREMIUM_SPACE.xs },
    pinned: {
      gap: 2,
      marginTop: PREMIUM_SPACE.sm,
      paddingTop: PREMIUM_SPACE.sm,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    pinnedHead: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingLeft: PREMIUM_SPACE.md,
    },
    pinnedTitle: {
      flexShrink: 1,
      fontSize: 11,
      fontWeight: '700',
      letterSpacing: 0.4,
      textTransform: 'uppercase',
      color: chromeMuted(palette),
    },
    edit: {
      minWidth: 44,
      minHeight: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: PREMIUM_RADIUS.control,
    },
    editText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
  });
