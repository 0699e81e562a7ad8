import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { FilterChip } from '@/ui/buttons/FilterChips';

import { DUZADEZOZ_TABS } from './workspaceTabs';

interface DuzadezozWorkspaceTabsProps {
  readonly value: string;
  onChange(tab: string): void;
  readonly tabs?: readonly string[];
}

export function DuzadezozWorkspaceTabs({ value, onChange, tabs = DUZADEZOZ_TABS }: DuzadezozWorkspaceTabsProps) {
  return (
    <View role="tablist" style={styles.tabs}>
      {tabs.map((tab) => (
        <FilterChip key={tab} role="tab" label={tab} selected={tab === value} onPress={() => onChange(tab)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
