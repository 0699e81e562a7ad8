import { type ReactNode, use } from 'react';
import { StyleSheet, Switch, Text, View } from 'react-native';

import { languageProps, useDriverLanguage } from '@/core/language/DriverLanguage';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { hasFullAppModuleAccess } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { RecordSearchHit } from '@/navigation/chrome/recordHits';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { ScreenNote } from '@/navigation/screens/ScreenNote';
import type { OpenModule } from '@/navigation/workspace/moduleTab';

import { CatalogueHeader } from './CatalogueHeader';
import { buildCatalogueStyles } from './catalogueStyles';
import { ModuleChip } from './ModuleChip';
import { ModuleGroupCards } from './ModuleGroupCards';
import { ModuleRows } from './ModuleRows';
import { MyMenu } from './MyMenu';
import { getUngroupedModules } from './moduleGroups';
import type { ModuleMenu } from './useModuleMenu';

interface CatalogueBrowserProps {
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
  readonly unreadNotices: number;
  readonly notices: ReactNode;
  onToggleNotices(): void;
}

/** The module catalogue while the search is empty. The most used parts come first. */
export function CatalogueBrowser({ menu, onOpen, unreadNotices, notices, onToggleNotices }: CatalogueBrowserProps) {
  const shared = useStyles(buildCatalogueStyles);
  const { t } = useDriverLanguage();
  const { currentRoles } = useAuth();
  const parts = use(AppScreensContext);
  const ungrouped = getUngroupedModules(menu.visibleModules);
  return (
    <>
      <CatalogueHeader unreadNotices={unreadNotices} noticesOpen={Boolean(notices)} onToggleNotices={onToggleNotices} />
      {parts.RoleWorkQueue && (
        <AppScreen name="RoleWorkQueue" props={{ onOpen }} whileLoading={null} whenFailed={() => null} />
      )}
      {notices && <View style={shared.fullWidth}>{notices}</View>}
      {parts.GlobalRecordSearch && <RecordSearch allowedModuleIds={menu.visibleIds} onOpen={onOpen} />}
      {!hasFullAppModuleAccess(currentRoles) && <ShowAllSwitch menu={menu} />}
      {menu.pinnedModules.length > 0 && <MyMenu menu={menu} onOpen={onOpen} />}
      {menu.hasRecentModules && (
        <View style={shared.section}>
          <Text role="heading" style={shared.title}>
            {t('Zilizotumika hivi karibuni', 'Recently used')}
          </Text>
          <View style={shared.chips}>
            {menu.recentModules.map((module) => (
              <View key={module.id} style={shared.chip}>
                <ModuleChip module={module} onPress={() => onOpen(module.id)} />
              </View>
            ))}
          </View>
        </View>
      )}
      <View style={shared.section}>
        <Text role="heading" style={shared.title}>
          {t('Moduli zote', 'All Modules')}
        </Text>
        <Text style={shared.text}>
          {`${menu.visibleModules.length} ${t('zinazoonekana kwa jukumu lako.', 'entries visible for your role.')}`}
        </Text>
        <Text style={shared.text}>
          {t(
            'Makundi manane yanayoonekana wazi. Pin moduli kwenye My Menu bila kuondoa ruhusa.',
            'Eight clear groups. Pin modules to My Menu without changing permissions.',
          )}
        </Text>
        <ModuleGroupCards menu={menu} onOpen={onOpen} />
      </View>
      {ungrouped.length > 0 && (
        <View style={shared.section}>
          <Text role="heading" style={shared.title}>
            {t('Nyingine', 'More')}
          </Text>
          <ModuleRows modules={ungrouped} menu={menu} onOpen={onOpen} />
        </View>
      )}
    </>
  );
}

interface RecordSearchProps {
  readonly allowedModuleIds: ReadonlySet<ModuleId>;
  readonly onOpen: OpenModule;
}

function RecordSearch({ allowedModuleIds, onOpen }: RecordSearchProps) {
  const shared = useStyles(buildCatalogueStyles);
  const { t } = useDriverLanguage();
  const { token } = useAuth();
  if (!token) return null;
  const openHit = ({ openModuleId, openSearchQuery, openItemId }: RecordSearchHit) =>
    onOpen(openModuleId, {
      query: openSearchQuery,
      focusId: openItemId,
      truckDocumentFilter: openModuleId.includes('document') ? 'expiring' : undefined,
      isNewVisit: true,
    });
  return (
    <View style={shared.section}>
      <Text style={shared.title}>{t('Tafuta rekodi', 'Search records')}</Text>
      <AppScreen
        name="GlobalRecordSearch"
        props={{ token, allowedModuleIds, onOpen: openHit }}
        whileLoading={null}
        whenFailed={(_, retry) => <ScreenNote text="Search could not be loaded." onRetry={retry} />}
      />
    </View>
  );
}

/** `activeThumbColor` is for browsers. */
const WHITE_THUMB = { thumbColor: '#FFFFFF', activeThumbColor: '#FFFFFF' };

function ShowAllSwitch({ menu }: { readonly menu: ModuleMenu }) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text {...languageProps('sw')} style={styles.title}>
          Onyesha moduli zote
        </Text>
        <Text {...languageProps('en')} style={styles.hint}>
          Show modules that are usually hidden for this role.
        </Text>
      </View>
      <Switch
        accessibilityLabel="Toggle show all modules"
        value={menu.showAll}
        onValueChange={menu.setShowAll}
        trackColor={{ true: palette.accent, false: palette.line }}
        {...WHITE_THUMB}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    texts: { flex: 1 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
