/*
 * Lists the visible modules in one card per navigation group, each line with a button to open the
 * module and another to pin it. NAV_GROUPS decides the order of cards and lines, while the menu
 * decides which modules exist for this user and which are pinned. Opening and pinning go straight
 * to onOpen and menu.togglePin, so no state is kept here.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { NAV_GROUPS } from '@/navigation/modules/registry';
import type { OpenModule } from '@/navigation/workspace/moduleTab';

import { PinButton } from './PinButton';
import type { ModuleMenu } from './useModuleMenu';

interface ModuleGroupCardsProps {
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
}

export function ModuleGroupCards({ menu, onOpen }: ModuleGroupCardsProps) {
  const styles = useStyles(buildStyles);
  const { lang } = useDriverLanguage();
  const { isWide } = useLayoutBreakpoint();
  // Lookup by id, since the groups hold only ids. A visible module whose id is in no group gets no
  // line in these cards.
  const byId = new Map(menu.visibleModules.map((module) => [module.id, module]));
  return (
    <View aria-label="All module groups" style={[styles.cards, isWide && styles.sideBySide]}>
      {NAV_GROUPS.map((group) => {
        // An id without a visible module becomes an empty array, which flatMap drops: three ids
        // with one hidden give two modules, still in the group's order.
        const modules = group.ids.flatMap((id) => byId.get(id) ?? []);
        // A group whose modules are all hidden gets no card, not even a heading.
        if (modules.length === 0) return null;
        const title = lang === 'en' ? group.titleEn : group.titleSw;
        return (
          <View key={group.id} role="group" aria-label={title} style={[styles.card, isWide && styles.quarter]}>
            <View style={styles.head}>
              <Text role="heading" style={styles.title}>
                {title}
              </Text>
              <Text style={styles.subtitle}>
                {`${lang === 'en' ? group.subtitleEn : group.subtitleSw}\u00a0·\u00a0${modules.length}`}
              </Text>
            </View>
            {modules.map((module) => {
              // Decides the label, the icon and the colour together, so they cannot disagree about
              // the state.
              const pinned = menu.isPinned(module.id);
              return (
                <View key={module.id} style={styles.line}>
                  <ChromePressable onPress={() => onOpen(module.id)} style={styles.open}>
                    <Text style={styles.module}>{module.title}</Text>
                  </ChromePressable>
                  <PinButton
                    label={`${pinned ? 'Unpin' : 'Pin'} ${module.title}`}
                    pinned={pinned}
                    icon={pinned ? 'star' : 'add'}
                    onPress={() => menu.togglePin(module.id)}
                  />
                </View>
              );
            })}
          </View>
        );
      })}
    </View>
  );
}

/**
 * On wide screens four cards at 23% take 92% of the row, which leaves 8% for the gaps. The minimum
 * of 220 reduces the number per row: at a width of 800 four cards would need 880, so one wraps.
 * The maximum of 49% stops a lone last card from filling its row.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    cards: { gap: PREMIUM_SPACE.md },
    sideBySide: { flexDirection: 'row', flexWrap: 'wrap' },
    card: {
      paddingBottom: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    quarter: { flexBasis: '23%', flexGrow: 1, minWidth: 220, maxWidth: '49%' },
    head: { gap: 2, padding: PREMIUM_SPACE.lg, paddingBottom: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    line: { flexDirection: 'row', alignItems: 'center', paddingLeft: PREMIUM_SPACE.sm, paddingRight: PREMIUM_SPACE.xs },
    open: {
      flex: 1,
      minWidth: 0,
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderRadius: PREMIUM_RADIUS.control,
    },
    module: { fontSize: PREMIUM_TYPE.body, color: palette.ink },
  });
