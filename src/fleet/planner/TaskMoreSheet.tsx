import { use } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { dismissKeyboard } from '@/platform/keyboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';
import type { PlannerTask } from './plannerTask';
import { usePlannerViewModel } from './plannerViewModel';
import type { SnoozeChoice } from './taskActions';

interface TaskMoreSheetProps {
  readonly task: PlannerTask;
  readonly comment: string;
  readonly complaint: string;
}

const SNOOZES: readonly { readonly id: SnoozeChoice; readonly label: string }[] = [
  { id: '15m', label: '15 minutes' },
  { id: '1h', label: '1 hour' },
  { id: 'tomorrow_morning', label: 'Tomorrow morning' },
];

/** Further actions for a task: snooze its reminder, or add a comment. */
export function TaskMoreSheet({ task, comment, complaint }: TaskMoreSheetProps) {
  const styles = useStyles(buildStyles);
  const { tasks: viewModel } = usePlannerViewModel();
  const isBusy = useStore(viewModel.store, ({ busy }) => busy.has(task.id));
  const bottom = use(SafeAreaInsetsContext)?.bottom ?? 0;
  const keyboard = useKeyboardCoveredInset();
  const close = () => {
    dismissKeyboard();
    void viewModel.closeMore();
  };
  return (
    <OverlayWindow animationType="slide" aria-label={task.title} onRequestClose={close}>
      <View style={styles.page}>
        <Pressable
          aria-label="Dismiss keyboard"
          tabIndex={-1}
          onPress={dismissKeyboard}
          style={StyleSheet.absoluteFill}
        />
        <View style={[styles.sheet, { paddingBottom: Math.max(16, bottom, keyboard) }]}>
          <View style={styles.top}>
            <Text role="heading" style={styles.title}>
              {task.title}
            </Text>
            <ActionButton label="Close" tone="quiet" onPress={close} />
          </View>
          <FieldError message={complaint} />
          <Text style={styles.text}>Snooze the reminder. The due date stays the same.</Text>
          <View style={styles.row}>
            {SNOOZES.map(({ id, label }) => (
              <ChoiceChip key={id} label={label} onPress={() => void viewModel.snooze(id)} />
            ))}
          </View>
          {task.visibility === 'company' ? (
            <FormScrollView keyboardInsetTail={false} style={styles.comment} contentContainerStyle={styles.fields}>
              <FormTextField
                label="Comment on this company task"
                placeholder="Comment"
                value={comment}
                onChangeText={(text) =>
                  viewModel.store.setState(({ more }) => ({ more: more && { ...more, comment: text } }))
                }
              />
              <ActionButton
                label="Add comment"
                busy={isBusy}
                disabled={comment.trim() === ''}
                onPress={() => void viewModel.addComment()}
              />
            </FormScrollView>
          ) : (
            <Text style={styles.text}>Comments stay on company tasks.</Text>
          )}
        </View>
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', backgroundColor: BACKDROP_COLOUR },
    sheet: {
      width: '100%',
      maxWidth: 720,
      maxHeight: '80%',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingTop: PREMIUM_SPACE.sm,
      borderTopLeftRadius: PREMIUM_RADIUS.card,
      borderTopRightRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.muted },
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    comment: { flexGrow: 0, maxHeight: 180 },
    fields: { gap: PREMIUM_SPACE.sm },
  });
