/*
 * Lays out a ModuleRow for each given module, in the order received, and binds the row's two
 * actions to that module's id. Sorting and filtering are up to the caller.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import type { OpenModule } from '@/navigation/workspace/moduleTab';

import { ModuleRow } from './ModuleRow';
import type { ModuleMenu } from './useModuleMenu';

interface ModuleRowsProps {
  readonly modules: readonly ModuleEntry[];
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
}

/** A list of modules, in two columns on wide screens. */
export function ModuleRows({ modules, menu, onOpen }: ModuleRowsProps) {
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={styles.rows}>
      {modules.map((module) => (
        <View key={module.id} style={isWide ? styles.half : styles.whole}>
          <ModuleRow
            module={module}
            pinned={menu.isPinned(module.id)}
            onOpen={() => onOpen(module.id)}
            onTogglePin={() => menu.togglePin(module.id)}
          />
        </View>
      ))}
    </View>
  );
}

/**
 * Two halves at 45% fit on a line and a third does not, so they grow to fill it. The 49.5% limit
 * keeps an odd last row at half width.
 */
const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  half: { flexBasis: '45%', flexGrow: 1, maxWidth: '49.5%' },
  whole: { width: '100%' },
});
