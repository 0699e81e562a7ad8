/*
 * Puts the search field above a scrolling area that shows either the search results or the normal
 * catalogue. The search text lives in the menu object: typing calls menu.setSearch, and the next
 * render filters the visible modules and passes the number found back to the field.
 * CatalogueBrowser is unmounted during a search, so state held inside it starts afresh afterwards.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { languageProps, useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { moduleMatchesSearch } from '@/navigation/modules/moduleWords';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { CatalogueBrowser } from './CatalogueBrowser';
import { CatalogueSearch } from './CatalogueSearch';
import { buildCatalogueStyles } from './catalogueStyles';
import { ModuleRows } from './ModuleRows';
import type { ModuleMenu } from './useModuleMenu';

interface ModuleCatalogueProps {
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
  /**
   * This and the other notice props are gathered into noticeProps and go to CatalogueBrowser
   * alone, so search results show no notices.
   */
  readonly unreadNotices: number;
  /** The open notification panel, if any. */
  readonly notices: ReactNode;
  onToggleNotices(): void;
}

/** All modules that the user's roles allow. Shown while no module is open. */
export function ModuleCatalogue({ menu, onOpen, ...noticeProps }: ModuleCatalogueProps) {
  const { lang } = useDriverLanguage();
  // Must follow the same trim rule as CatalogueSearch, or the caption and the list would disagree
  // about whether a search is on.
  const searching = menu.search.trim() !== '';
  const found = searching ? findModules(menu) : menu.visibleModules;
  return (
    <View {...languageProps(lang)} style={styles.page}>
      <CatalogueSearch text={menu.search} onChangeText={menu.setSearch} count={found.length} />
      <FormScrollView contentContainerStyle={styles.list}>
        {searching ? (
          <FoundModules modules={found} menu={menu} onOpen={onOpen} />
        ) : (
          <CatalogueBrowser menu={menu} onOpen={onOpen} {...noticeProps} />
        )}
      </FormScrollView>
    </View>
  );
}

/** Modules that match the search, with pinned ones first. */
function findModules({ visibleModules, search, isPinned }: ModuleMenu): ModuleMenu['visibleModules'] {
  // Because filter returns a new array, sort does not reorder the menu's own list. If a is the
  // unpinned Expenses and b the pinned Invoices, the first part gives 1 - 0 = 1 and Invoices goes
  // first; a difference of 0 falls through to the titles.
  return visibleModules
    .filter((module) => moduleMatchesSearch(module, search))
    .sort((a, b) => Number(isPinned(b.id)) - Number(isPinned(a.id)) || a.title.localeCompare(b.title));
}

interface FoundModulesProps {
  readonly modules: ModuleMenu['visibleModules'];
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
}

function FoundModules({ modules, menu, onOpen }: FoundModulesProps) {
  const shared = useStyles(buildCatalogueStyles);
  const { t } = useDriverLanguage();
  return (
    <View style={shared.section}>
      <Text role="heading" style={shared.title}>
        {t('Matokeo', 'Results')}
      </Text>
      {modules.length > 0 ? (
        <ModuleRows modules={modules} menu={menu} onOpen={onOpen} />
      ) : (
        <Text style={shared.text}>{t('Hakuna moduli inayofanana.', 'No matching modules.')}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  list: { gap: PREMIUM_SPACE.xl, padding: PREMIUM_SPACE.lg, paddingTop: PREMIUM_SPACE.xs },
});
