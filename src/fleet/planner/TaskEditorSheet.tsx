import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { dismissKeyboard } from '@/platform/keyboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { useWindowInsets } from '@/ui/dialogs/windowFrame';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';

import { PlannerTaskForm, type PlannerTaskFormProps } from './PlannerTaskForm';

interface TaskEditorSheetProps extends PlannerTaskFormProps {
  readonly saving: boolean;
  /** Why the task couldn't be saved. Empty if nothing failed. */
  readonly complaint: string;
  onSave(): void;
  onClose(): void;
}

const WIDE = 768;

/** The task editor fills the screen of a phone, and is a window on larger screens. */
export function TaskEditorSheet({ saving, complaint, onSave, onClose, ...form }: TaskEditorSheetProps) {
  const styles = useStyles(buildStyles);
  const isWide = useWindowDimensions().width >= WIDE;
  const insets = useWindowInsets();
  const keyboard = useKeyboardCoveredInset();
  const title = form.draft.id ? 'Edit Task' : 'Add Task';
  const close = () => {
    dismissKeyboard();
    onClose();
  };
  return (
    <OverlayWindow animationType="slide" aria-label={title} onRequestClose={close}>
      <View style={[styles.page, isWide && styles.shade]}>
        {isWide && (
          <Pressable
            aria-label="Dismiss keyboard"
            tabIndex={-1}
            onPress={dismissKeyboard}
            style={StyleSheet.absoluteFill}
          />
        )}
        <View
          style={[
            styles.sheet,
            isWide ? styles.panel : { paddingTop: insets.top },
            { paddingBottom: Math.max(insets.bottom, keyboard) },
          ]}
        >
          <View style={styles.top}>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            <ActionButton label="Close" tone="quiet" onPress={close} />
          </View>
          {complaint !== '' && (
            <Text role="alert" style={styles.complaint}>
              {complaint}
            </Text>
          )}
          <FormScrollView keyboardInsetTail={false} style={styles.body} contentContainerStyle={styles.content}>
            <PlannerTaskForm {...form} />
          </FormScrollView>
          <View style={styles.footer}>
            <ActionButton label="Cancel" tone="plain" disabled={saving} onPress={close} />
            <ActionButton
              isPressedByEnter
              label={saving ? 'Saving...' : 'Save Task'}
              disabled={saving}
              onPress={onSave}
              style={styles.save}
            />
          </View>
        </View>
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    shade: { backgroundColor: BACKDROP_COLOUR },
    sheet: { flex: 1, width: '100%', backgroundColor: palette.card },
    panel: { flexGrow: 0, flexBasis: '88%', maxWidth: 720, borderRadius: 16, overflow: 'hidden' },
    top: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingLeft: PREMIUM_SPACE.lg,
      paddingRight: PREMIUM_SPACE.xs,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    complaint: {
      marginHorizontal: PREMIUM_SPACE.lg,
      marginBottom: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: 12,
      fontSize: 14,
      fontWeight: '600',
      color: palette.danger,
      backgroundColor: palette.dangerSoft,
    },
    body: { flex: 1 },
    content: { paddingHorizontal: PREMIUM_SPACE.lg, paddingBottom: PREMIUM_SPACE.lg },
    footer: {
      flexDirection: 'row',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    save: { flex: 1 },
  });
