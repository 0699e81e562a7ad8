/*
 * Shows the pinned modules as chips that open on a press, and lets the user unpin or reorder them.
 * Outside editing each chip has an unpin button; while editing it has two arrows instead. Every
 * press goes directly to the menu object, and the chips are drawn again from menu.pinnedModules,
 * so this component holds no copy of the order.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { ignoreSecondTap } from '@/ui/dialogs/ignoreSecondTap';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { buildCatalogueStyles } from './catalogueStyles';
import { ModuleChip } from './ModuleChip';
import type { ModuleMenu } from './useModuleMenu';

interface MyMenuProps {
  readonly menu: ModuleMenu;
  readonly onOpen: OpenModule;
}

/** The modules that the user has pinned. Each change is saved at once; the "Save" button only ends editing. */
export function MyMenu({ menu, onOpen }: MyMenuProps) {
  const shared = useStyles(buildCatalogueStyles);
  const { palette } = usePremiumTheme();
  const { t } = useDriverLanguage();
  // Only switches which buttons are drawn. No unsaved change depends on it, so losing it when the
  // component unmounts costs the user nothing but the mode.
  const [editing, setEditing] = useState(false);
  // The position in this list decides which arrows work. With three pins, the left arrow is
  // disabled at 0 and the right one at 2; a single pin has both disabled. A move passes -1 or 1 as
  // the step, so the second of three pins goes to the first place with -1.
  const modules = menu.pinnedModules;
  return (
    <View style={shared.section}>
      <View style={shared.head}>
        <Text role="heading" style={shared.title}>
          {t('Menyu yangu', 'My menu')}
        </Text>
        <ChromePressable
          aria-label={editing ? 'Save my menu' : 'Edit my menu'}
          onPress={() => setEditing(!editing)}
          style={styles.edit}
        >
          <Text style={[styles.editText, { color: accentTextColour(palette) }]}>
            {editing ? t('Hifadhi', 'Save') : t('Hariri menyu', 'Edit my menu')}
          </Text>
        </ChromePressable>
      </View>
      {editing && (
        <Text style={shared.text}>
          {t(
            'Tumia ← → kupanga. Unpin haiondoi moduli kwenye katalogi.',
            'Use ← → to reorder. Unpin keeps the module in All Modules.',
          )}
        </Text>
      )}
      <View style={shared.chips}>
        {modules.map((module, at) => (
          <View key={module.id} style={shared.chip}>
            {editing && (
              <>
                <ChipButton
                  icon="chevron-back"
                  label={`Move ${module.title} left`}
                  disabled={at === 0}
                  onPress={() => menu.movePin(module.id, -1)}
                />
                <ChipButton
                  icon="chevron-forward"
                  label={`Move ${module.title} right`}
                  disabled={at === modules.length - 1}
                  onPress={() => menu.movePin(module.id, 1)}
                />
              </>
            )}
            <ModuleChip module={module} onPress={() => onOpen(module.id)} />
            {!editing && (
              <ChipButton
                icon="close-circle"
                label={`Unpin ${module.title} from my menu`}
                onPress={() => menu.togglePin(module.id)}
              />
            )}
          </View>
        ))}
      </View>
    </View>
  );
}

interface ChipButtonProps {
  readonly icon: IconName;
  readonly label: string;
  /**
   * The unpin button leaves this out, which keeps it enabled and at full opacity.
   */
  readonly disabled?: boolean;
  onPress(): void;
}

/**
 * Shared by the arrows and the unpin button, because a press on each of them shifts the chips.
 * Unpinning the second of three, for example, slides the third under the user's finger, where a
 * quick second tap would hit it.
 */
function ChipButton({ icon, label, disabled, onPress }: ChipButtonProps) {
  const { palette } = usePremiumTheme();
  return (
    <ChromePressable
      aria-label={label}
      disabled={disabled}
      onPress={() => {
        // Another module's button takes this place.
        ignoreSecondTap();
        // Runs after the guard, so that the guard is in place before the chips move.
        onPress();
      }}
      style={[styles.button, disabled && styles.dimmed]}
    >
      <Icon name={icon} size={18} color={palette.muted} />
    </ChromePressable>
  );
}

/**
 * These styles use no palette and can be built once; the colour of the edit text is added during
 * rendering. The edit button stays 44 high to the touch, but its margins of -12 above and below
 * make it count as 44 - 24 = 20 in the row's height.
 */
const styles = StyleSheet.create({
  edit: {
    minHeight: 44,
    // As high as the heading beside it.
    marginVertical: -12,
    justifyContent: 'center',
    paddingHorizontal: PREMIUM_SPACE.sm,
    borderRadius: PREMIUM_RADIUS.control,
  },
  editText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700' },
  button: {
    width: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PREMIUM_RADIUS.control,
  },
  dimmed: { opacity: 0.35 },
});
