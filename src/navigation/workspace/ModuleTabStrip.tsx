import { useEffect, useRef } from 'react';
import { Pressable, type ScrollViewInstance, StyleSheet, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { controlChipBg, controlChipBorder, controlChipText } from '@/navigation/chrome/chromeColours';
import { findModule } from '@/navigation/modules/registry';
import { tooltipProps } from '@/platform/tooltipProps';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { Icon } from '@/ui/icons/Icon';
import { SideScroll } from '@/ui/lists/SideScroll';

import type { ModuleTab } from './moduleTab';

/** Pixels of the previous tab that stay visible, too few to press its "×" by accident. */
const NEIGHBOUR_IN_SIGHT = 14;

interface ModuleTabStripProps {
  readonly tabs: readonly ModuleTab[];
  readonly activeKey: string | undefined;
  onSelect(key: string): void;
  onClose(key: string): void;
}

/** The tabs of the open modules. Scrolls to the active one. */
export function ModuleTabStrip({ tabs, activeKey, onSelect, onClose }: ModuleTabStripProps) {
  const styles = useStyles(buildStyles);
  const strip = useRef<ScrollViewInstance>(null);
  // Browsers don't tell a tab that it has moved, so its place is calculated from the tabs before it.
  const widths = useRef(new Map<string, number>());

  function showActiveTab(): void {
    const before = tabs.slice(
      0,
      tabs.findIndex(({ key }) => key === activeKey),
    );
    const x = before.reduce((sum, { key }) => sum + (widths.current.get(key) ?? 0), 0);
    strip.current?.scrollTo({ x: Math.max(0, x - NEIGHBOUR_IN_SIGHT), animated: false });
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: closing another tab must not scroll the strip
  useEffect(showActiveTab, [activeKey]);

  return (
    // The strip gets narrower when the sidebar opens or a tablet is turned.
    <SideScroll ref={strip} role="tablist" style={styles.strip} onLayout={showActiveTab}>
      {tabs.map((tab) => (
        <View
          key={tab.key}
          onLayout={({ nativeEvent }) => {
            const isNew = !widths.current.has(tab.key);
            widths.current.set(tab.key, nativeEvent.layout.width);
            if (isNew) showActiveTab();
          }}
        >
          <TabChip
            label={findModule(tab.moduleId).title}
            active={tab.key === activeKey}
            onSelect={() => onSelect(tab.key)}
            onClose={() => onClose(tab.key)}
          />
        </View>
      ))}
    </SideScroll>
  );
}

interface TabChipProps {
  readonly label: string;
  readonly active: boolean;
  onSelect(): void;
  onClose(): void;
}

function TabChip({ label, active, onSelect, onClose }: TabChipProps) {
  const { palette } = usePremiumTheme();
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.chip}>
      <View style={[styles.face, active && styles.activeFace]} />
      <Pressable
        role="tab"
        aria-selected={active}
        aria-label={label}
        {...tooltipProps(label)}
        onPress={onSelect}
        style={styles.body}
      >
        <Text style={[styles.label, active && styles.activeLabel]}>{label}</Text>
      </Pressable>
      <ButtonPressable aria-label={`Close ${label}`} onPress={onClose} style={styles.close}>
        <Icon name="close" size={16} color={controlChipText(palette, active)} />
      </ButtonPressable>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // Tabs look smaller than their touch area, to leave more room for the module below.
    strip: { flexGrow: 0, marginVertical: -6 },
    chip: { flexDirection: 'row', maxWidth: 260, minHeight: 44, marginRight: PREMIUM_SPACE.sm },
    face: {
      position: 'absolute',
      top: 6,
      bottom: 6,
      left: 0,
      right: 0,
      borderWidth: 1,
      borderRadius: PREMIUM_RADIUS.control,
      borderColor: controlChipBorder(palette, false),
      backgroundColor: controlChipBg(palette, false),
    },
    activeFace: { borderColor: controlChipBorder(palette, true), backgroundColor: controlChipBg(palette, true) },
    body: { flexShrink: 1, justifyContent: 'center', paddingLeft: PREMIUM_SPACE.md, paddingVertical: PREMIUM_SPACE.sm },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: controlChipText(palette, false) },
    activeLabel: { color: controlChipText(palette, true) },
    close: { width: 44, alignItems: 'center', justifyContent: 'center' },
  });
