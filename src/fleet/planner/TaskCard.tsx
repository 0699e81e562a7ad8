/*
 * Draws one task as a card with its schedule, its details and its actions. The task itself arrives
 * as a prop, while the busy flag comes from the tasks store. The buttons call the view model or
 * write to its store, so the card holds no state and changes only through new props, the store,
 * the theme or the layout.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney } from '@/core/money/moneyText';
import { capitalize } from '@/core/text/codeToWords';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';
import type { PlannerTask } from './plannerTask';
import { usePlannerViewModel } from './plannerViewModel';
import { taskScheduleLabel } from './taskClock';
import { typeLabel } from './taskTables';
import { isOverdue, taskCardLines } from './taskViews';

interface TaskCardProps {
  readonly task: PlannerTask;
  /**
   * Handed in by the parent and not read from a clock here. As a prop it also gets past the memo:
   * when the day changes, the card renders again and its overdue mark is worked out anew.
   */
  readonly today: string;
  readonly actorId: string;
  readonly showCreator: boolean;
  readonly isHighlighted: boolean;
}

/**
 * The memo compares props by identity. An edited task must therefore arrive as a new object,
 * because a task changed in place would leave the old text on screen.
 */
export const TaskCard = memo(function TaskCard({ task, today, actorId, showCreator, isHighlighted }: TaskCardProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { tasks: viewModel } = usePlannerViewModel();
  // Yields a boolean, so work on one task doesn't make every other card in the list render again.
  const isBusy = useStore(viewModel.store, ({ busy }) => busy.has(task.id));
  const isLate = isOverdue(task, today);
  // Hides only "Complete". Finished and cancelled tasks can still be edited and opened under
  // "More".
  const isOver = task.status === 'completed' || task.status === 'cancelled';
  const status = task.status === 'in_progress' ? 'In progress' : capitalize(task.status);
  // Any value other than 'company' is shown as private.
  const visibility = task.visibility === 'company' ? 'Company' : 'Private';
  // The order of the styles decides. Late and urgent both set the border colour, so a task that is
  // both gets the urgent border, while its date keeps the late colour. The highlight changes only
  // the background and combines with either. The amount is compared with null, so a reminder over
  // 0 still shows its line. "More" starts with an empty comment and complaint, so no text carries
  // over from another task.
  return (
    <View
      style={[
        styles.card,
        isLate && styles.late,
        task.priority === 'urgent' && styles.urgent,
        isHighlighted && styles.highlighted,
        isWide && styles.line,
      ]}
    >
      <View style={isWide && styles.first}>
        <Text style={styles.title}>{task.title}</Text>
        <Text style={[styles.text, isLate && styles.lateText]}>
          {taskScheduleLabel(task.dueDate, task.dueTime) || 'No due date'}
        </Text>
      </View>
      <View style={isWide && styles.second}>
        <Text style={styles.text}>
          {[typeLabel(task.taskType), status, capitalize(task.priority), visibility].join(' · ')}
        </Text>
        {taskCardLines(task, actorId, showCreator).map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ))}
        {task.amount !== null && (
          <Text style={styles.text}>{`${formatMoney(task.amount, task.currency)} reminder only`}</Text>
        )}
      </View>
      <View style={styles.actions}>
        {!isOver && (
          <ActionButton label="Complete" tone="quiet" busy={isBusy} onPress={() => void viewModel.complete(task)} />
        )}
        <ActionButton label="Edit" tone="quiet" onPress={() => viewModel.openEditor(task)} />
        <ActionButton
          label="More"
          tone="quiet"
          onPress={() => viewModel.store.setState({ more: { task, comment: '', complaint: '' } })}
        />
      </View>
    </View>
  );
});

const buildStyles = (palette: PremiumPalette) => {
  // Computed once, because the late border and the late date text have to show the same colour.
  const warning = premiumPaint(palette, 'color', PREMIUM_CHROME.warning);
  return StyleSheet.create({
    card: { ...recordCardStyle(palette), padding: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.xs, gap: 2 },
    line: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.lg, paddingBottom: PREMIUM_SPACE.md },
    late: { borderColor: warning },
    urgent: { borderColor: palette.danger },
    highlighted: { backgroundColor: palette.accentSoft },
    first: { flex: 2, gap: 2 },
    second: { flex: 3, gap: 2 },
    title: { fontSize: 16, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.muted },
    lateText: { fontWeight: '700', color: warning },
    actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end' },
  });
};
