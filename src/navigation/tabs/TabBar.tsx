import { CommonActions, type NavigationHelpers, type ParamListBase } from '@react-navigation/native';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { tabBarStyleForKeyboard, useHideTabBarForKeyboard } from '@/reports/sharing/tabBarForKeyboard';
import { Icon } from '@/ui/icons/Icon';
import { useIsScreenCrowded } from '@/ui/keyboard/useIsScreenCrowded';
import type { TabRoute } from './buildTabRoutes';
import { tabBarHeight, tabSlotWidth } from './tabLabels';

const EDGE = 6;

interface TabBarProps {
  readonly routes: readonly TabRoute[];
  readonly state: {
    readonly index: number;
    readonly routes: readonly { readonly key: string; readonly name: string }[];
  };
  readonly navigation: Pick<NavigationHelpers<ParamListBase, TabPress>, 'dispatch' | 'emit'>;
}

type TabPress = { tabPress: { data: undefined; canPreventDefault: true } };

export function TabBar({ routes, state, navigation }: TabBarProps) {
  const styles = useStyles(buildStyles);
  const bottom = Math.max(useSafeAreaInsets().bottom, EDGE);
  const hidden = useHideTabBarForKeyboard();
  const isCrowded = useIsScreenCrowded();
  const buttons = routes.filter(({ hasButton }) => hasButton);
  const shown = state.routes[state.index];

  const open = ({ name }: TabRoute) => {
    const target = state.routes.find((route) => route.name === name);
    // Screens can handle the press themselves: a list scrolls to its top, a stack returns to its first screen.
    const press = navigation.emit({ type: 'tabPress', target: target?.key, canPreventDefault: true });
    if (!press.defaultPrevented && target !== shown) navigation.dispatch(CommonActions.navigate(name));
  };

  return (
    <View
      role="tablist"
      style={tabBarStyleForKeyboard(
        [styles.bar, { paddingBottom: bottom, minHeight: tabBarHeight(bottom) }],
        hidden || isCrowded,
      )}
    >
      {buttons.map((route) => {
        const focused = route.name === shown?.name;
        const look = focused ? styles.focused : styles.idle;
        return (
          <Pressable
            key={route.name}
            role="tab"
            aria-selected={focused}
            aria-label={route.label}
            onPress={() => open(route)}
            style={[styles.button, { flexBasis: tabSlotWidth(route.label) }]}
          >
            <Icon name={focused ? route.icon : `${route.icon}-outline`} size={20} color={look.color} />
            <Text allowFontScaling={false} style={[styles.label, look]}>
              {route.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      paddingTop: EDGE,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
      backgroundColor: palette.card,
    },
    button: { flexGrow: 1, flexShrink: 1, minWidth: 0, minHeight: 48, alignItems: 'center', gap: 3 },
    label: { width: '100%', paddingHorizontal: 1, fontSize: PREMIUM_TYPE.caption, lineHeight: 14, textAlign: 'center' },
    focused: { fontWeight: '800', color: accentTextColour(palette) },
    idle: { fontWeight: '600', color: palette.muted },
  });
