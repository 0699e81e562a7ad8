import { StyleSheet, Text, View } from 'react-native';

import { reloadVisibleScreens } from '@/core/server-calls/autoReload';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';

import type { EmbeddedModuleActions } from './moduleTab';
import { ToolbarButton } from './ToolbarButton';

interface ModuleToolbarProps {
  readonly module: ModuleEntry;
  readonly pinned: boolean;
  /** Returns the current actions of the module's screen. */
  screenActions(): EmbeddedModuleActions | null;
  onTogglePin(): void;
  onShowCatalogue(): void;
}

export function ModuleToolbar({ module, pinned, screenActions, onTogglePin, onShowCatalogue }: ModuleToolbarProps) {
  const styles = useStyles(buildStyles);
  const showMore = async () => {
    const addsTab = await showChoiceDialog('More', undefined, [
      { label: 'Add Module tab', value: true },
      { label: 'Cancel', value: false, tone: 'cancel' },
    ]);
    if (addsTab) onShowCatalogue();
  };
  return (
    <View role="toolbar" style={styles.toolbar}>
      <ToolbarButton text="Back" label="Back to module list" onPress={onShowCatalogue} />
      {module.listOnly ? (
        <Text style={styles.listOnly}>List only</Text>
      ) : (
        <ToolbarButton
          text="Create"
          label="Open create form or scroll to top"
          onPress={() => createIn(screenActions())}
        />
      )}
      <ToolbarButton text="All Modules" label="Open all modules list" onPress={onShowCatalogue} />
      <ToolbarButton
        text={pinned ? 'Pinned' : 'Pin'}
        label={pinned ? `Pinned: unpin ${module.title} from my menu` : `Pin ${module.title} to my menu`}
        icon={pinned ? 'pin' : 'pin-outline'}
        highlighted={pinned}
        onPress={onTogglePin}
      />
      <ToolbarButton text="Load" label="Load: reload this module" onPress={() => reload(screenActions())} />
      <ToolbarButton text="More" label="More workspace actions" onPress={showMore} />
    </View>
  );
}

function createIn(actions: EmbeddedModuleActions | null): void {
  const create = actions?.openInlineCreate ?? actions?.scrollToTop ?? explainCreate;
  create();
}

function explainCreate(): void {
  showAlert(
    'Create',
    'Use the create or + controls inside this module. Reports and some lists open from here without the quick-add bar.',
  );
}

function reload(actions: EmbeddedModuleActions | null): void {
  if (actions?.reload) actions.reload();
  else if (!reloadVisibleScreens()) explainLoad();
}

function explainLoad(): void {
  showAlert('Load', 'This module is still opening. Wait a second and tap Load again, or switch tabs and return.');
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    toolbar: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.xs,
      rowGap: PREMIUM_SPACE.sm,
    },
    listOnly: { paddingHorizontal: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
