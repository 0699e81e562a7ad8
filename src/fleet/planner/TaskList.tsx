import { type ReactElement, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ViewModelState } from '@/core/view-models/viewModel';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { HiddenMatches } from '@/ui/lists/HiddenMatches';
import { RowList } from '@/ui/lists/RowList';

import { usePlannerViewModel } from './plannerViewModel';
import { SummaryCount } from './SummaryCount';
import { TaskCard } from './TaskCard';
import { TaskEditorSheet } from './TaskEditorSheet';
import { TaskMoreSheet } from './TaskMoreSheet';
import { filterTaskTruckChoices } from './taskDraft';
import type { TasksState } from './tasksInternals';
import { TASK_LIST_VIEWS } from './taskTables';
import { assigneeLabel, filterAndSortTasks, filterAssignableUsers, taskSummaryCounts } from './taskViews';

const VIEW_CHOICES = TASK_LIST_VIEWS.map(({ id, label }) => ({ value: id, label }));
const MOST_USERS = 12;

/** Redraws the component only when a selected value changes, not with each letter typed in the task editor. */
function useTasks<T>(select: (state: ViewModelState<TasksState>) => T): T {
  return useStore(usePlannerViewModel().tasks.store, useShallow(select));
}

export function TaskList({ head }: { readonly head: ReactElement }) {
  const styles = useStyles(buildStyles);
  const { tasks: viewModel, user } = usePlannerViewModel();
  useAutoReload(viewModel);
  const { tasks, view, scope, canFilterByUser, highlightedId } = useTasks((state) => ({
    tasks: state.tasks,
    view: state.view,
    scope: state.scope,
    canFilterByUser: state.canFilterByUser,
    highlightedId: state.highlightedId,
  }));
  const today = useCurrentDay(businessDay);
  const shown = filterAndSortTasks(tasks.value ?? [], {
    view,
    scope: canFilterByUser ? scope : null,
    actorId: user.id,
    today,
    highlightedId,
  });
  const viewLabel = TASK_LIST_VIEWS.find(({ id }) => id === view)?.label;
  const empty =
    tasks.status === 'loading' ? (
      <Spinner style={styles.empty} />
    ) : tasks.status === 'failed' ? (
      <View style={styles.empty}>
        <Text style={styles.text}>{tasks.message}</Text>
        <ActionButton label="Retry" tone="plain" onPress={() => void viewModel.load()} />
      </View>
    ) : (
      <Text style={[styles.text, styles.empty]}>{`No tasks in ${viewLabel}.`}</Text>
    );
  return (
    <View style={styles.screen}>
      <RowList
        items={shown}
        keyOf={({ id }) => id}
        renderItem={(task) => (
          <TaskCard
            task={task}
            today={today}
            actorId={user.id}
            showCreator={canFilterByUser}
            isHighlighted={task.id === highlightedId}
          />
        )}
        header={
          <View>
            {head}
            <ListHead today={today} />
          </View>
        }
        empty={empty}
        bottomSpace={PREMIUM_SPACE.xl}
      />
      <OpenSheets />
    </View>
  );
}

function OpenSheets() {
  const { tasks: viewModel, user } = usePlannerViewModel();
  const state = useTasks((all) => all);
  const { editor, more } = state;
  return (
    <>
      {editor && !editor.isHidden && (
        <TaskEditorSheet
          key={editor.opening}
          draft={editor.draft}
          complaint={editor.complaint}
          saving={state.busy.has(editor.opening)}
          assignees={state.assignees}
          canAssignOthers={state.canAssignOthers}
          truckChoices={filterTaskTruckChoices(editor.draft, { ...state, isTruckOwner: user.isTruckOwner })}
          onChange={viewModel.changeDraft}
          onSave={() => void viewModel.save()}
          onClose={viewModel.closeEditor}
        />
      )}
      {more && <TaskMoreSheet {...more} />}
    </>
  );
}

function ListHead({ today }: { readonly today: string }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { tasks: viewModel } = usePlannerViewModel();
  const { tasks, view, canFilterByUser } = useTasks((state) => ({
    tasks: state.tasks,
    view: state.view,
    canFilterByUser: state.canFilterByUser,
  }));
  const counts = tasks.value && taskSummaryCounts(tasks.value, today);
  const tile = (id: 'today' | 'upcoming' | 'overdue', label: string) => (
    <SummaryCount
      label={label}
      count={counts?.[id] ?? null}
      selected={view === id}
      onPress={() => viewModel.store.setState({ view: id })}
    />
  );
  return (
    <View style={styles.head}>
      <View style={[styles.first, isWide && styles.line]}>
        <ActionButton label="+ Add Task" onPress={() => viewModel.openEditor(null)} style={isWide && styles.add} />
        <View style={styles.tiles}>
          {tile('today', 'Today')}
          {tile('upcoming', 'Upcoming')}
          {tile('overdue', 'Overdue')}
        </View>
      </View>
      {canFilterByUser && <UserFilter />}
      <FilterChips
        label="Tasks shown"
        wraps={isWide}
        choices={VIEW_CHOICES}
        chosen={view}
        onChoose={(id) => viewModel.store.setState({ view: id })}
      />
    </View>
  );
}

/** For users who may see their colleagues' tasks. */
function UserFilter() {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { store } = usePlannerViewModel().tasks;
  const { assignees, scope, view } = useTasks((state) => ({
    assignees: state.assignees,
    scope: state.scope,
    view: state.view,
  }));
  const [search, setSearch] = useState('');
  const [isSearching, setSearching] = useState(false);
  const isPlain = scope.mode === 'none';
  const chosenId = scope.mode === 'user' ? scope.assigneeId : '';
  // Colleagues are listed only during a search. The whole staff would push the tasks off the screen.
  const users = isSearching ? filterAssignableUsers(assignees, search) : assignees.filter(({ id }) => id === chosenId);
  const choose = (chosen: Pick<TasksState, 'scope' | 'view'>) => {
    store.setState(chosen);
    setSearch('');
    setSearching(false);
  };
  return (
    <>
      <View style={isWide && styles.users}>
        <FilterChipRow label="Whose tasks" wraps={isWide}>
          <FilterChip
            label="All Users"
            selected={scope.mode === 'all_users'}
            onPress={() => choose({ scope: { mode: 'all_users' }, view: 'all' })}
          />
          <FilterChip
            label="My Tasks"
            selected={isPlain && view === 'mine'}
            onPress={() => choose({ scope: { mode: 'none' }, view: 'mine' })}
          />
          <FilterChip
            label="Assigned by Me"
            selected={isPlain && view === 'assigned_by_me'}
            onPress={() => choose({ scope: { mode: 'none' }, view: 'assigned_by_me' })}
          />
        </FilterChipRow>
        <SearchTextField
          placeholder="Filter by user"
          value={search}
          onFocus={() => setSearching(true)}
          onChangeText={setSearch}
          containerStyle={styles.search}
        />
      </View>
      {users.length > 0 && (
        <FilterChipRow label="Users" wraps={isWide}>
          {users.slice(0, MOST_USERS).map((user) => (
            <FilterChip
              key={user.id}
              label={assigneeLabel(user)}
              selected={user.id === chosenId}
              onPress={() => choose({ scope: { mode: 'user', assigneeId: user.id }, view: 'all' })}
            />
          ))}
        </FilterChipRow>
      )}
      {users.length > MOST_USERS && (
        <View style={styles.hidden}>
          <HiddenMatches shown={MOST_USERS} total={users.length} search={search} />
        </View>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    head: { gap: PREMIUM_SPACE.xs, paddingBottom: PREMIUM_SPACE.sm },
    first: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md },
    line: { flexDirection: 'row', alignItems: 'center' },
    add: { minWidth: 200 },
    tiles: { flexGrow: 1, flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    users: { flexDirection: 'row', alignItems: 'center' },
    search: { minWidth: 220, marginHorizontal: PREMIUM_SPACE.md },
    hidden: { marginHorizontal: PREMIUM_SPACE.md },
    text: { fontSize: PREMIUM_TYPE.body, textAlign: 'center', color: palette.muted },
    empty: { alignItems: 'center', gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.xl },
  });
