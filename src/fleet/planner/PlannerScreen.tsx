/*
 * Shows the planner with its three sections: tasks, document inbox and document memory. The outer
 * component waits for a session and builds the planner user from it. The inner one creates a
 * single view model for that user and shares it through context, so the section, the notice and
 * the head all work on the same stores. Just one section is mounted at a time.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useNewVisit, useVisitState } from '@/core/navigation/newVisit';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { PageHead } from '@/ui/pages/PageHead';

import { DocumentInbox } from './DocumentInbox';
import { DocumentMemory } from './DocumentMemory';
import { createPlannerViewModel, PlannerViewModelContext, usePlannerViewModel } from './plannerViewModel';
import { TaskList } from './TaskList';
import type { PlannerUser } from './tasksInternals';

type Section = 'tasks' | 'inbox' | 'memory';
type PlannerScreenProps = AppScreenProps['PlannerScreen'];

const SECTIONS = [
  { value: 'tasks', label: 'Tasks' },
  { value: 'inbox', label: 'Inbox' },
  { value: 'memory', label: 'Memory' },
] as const;

/**
 * Needs an entry for each Section value, because the head looks up its title here without a
 * fallback.
 */
const TITLES = { tasks: 'Tasks & Reminders', inbox: 'Document Inbox', memory: 'Smart Document Memory' };

export function PlannerScreen(props: PlannerScreenProps) {
  const { token, user, currentRole } = useAuth();
  // Without a token nothing is mounted, so no view model is ever created without one.
  if (!token) return null;
  // The operator is || and not ??, so an empty string also moves on to the next source: first the
  // current role, then role_name, then role.
  const role = currentRole || user?.role_name || user?.role;
  const planner: PlannerUser = { token, id: user?.id ?? '', isTruckOwner: isTruckOwnerRole(role) };
  // The key ties the planner to one session. Planner creates its view model only on mount, so
  // without a new key a second user would go on with the first user's model and its data.
  return <Planner key={`${token} ${planner.id}`} user={planner} {...props} />;
}

function Planner({
  user,
  initialSection = 'tasks',
  highlightQuery = '',
  onOpenModule,
}: PlannerScreenProps & { readonly user: PlannerUser }) {
  // The initializer function runs once per mount. Calling createPlannerViewModel directly would
  // build a new model on each render and throw it away.
  const [viewModel] = useState(() => createPlannerViewModel(user));
  const [section, setSection] = useVisitState<Section>(initialSection);
  useNewVisit(() => viewModel.tasks.showAnew(highlightQuery));
  // Subscribed to here only so that the effect below runs again for each new list. The effect also
  // returns the result of highlight, which React treats as a cleanup, so highlight has to return
  // nothing or a function.
  const tasks = useStore(viewModel.tasks.store, (state) => state.tasks);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a search that found nothing is tried on each new list
  useEffect(() => viewModel.tasks.highlight(highlightQuery), [viewModel, highlightQuery, tasks]);

  const styles = useStyles(buildStyles);
  // Passed down as an element so that each section can place it inside its own scrolling content.
  const head = <PlannerHead section={section} onSection={setSection} />;
  return (
    <PlannerViewModelContext value={viewModel}>
      <View style={styles.screen}>
        <PlannerNotice />
        {section === 'tasks' && <TaskList head={head} />}
        {section === 'inbox' && <DocumentInbox head={head} onOpenModule={onOpenModule} />}
        {section === 'memory' && <DocumentMemory head={head} />}
      </View>
    </PlannerViewModelContext>
  );
}

/** Stays visible while the list scrolls, because the user may have pressed a button far down. */
function PlannerNotice() {
  const styles = useStyles(buildStyles);
  const { text, isError } = useStore(usePlannerViewModel().notice);
  // An empty text means that there is no notice. Errors get the alert role and, because their
  // style comes later in the array, their colours replace the success colours.
  if (!text) return null;
  return (
    <Text role={isError ? 'alert' : 'status'} style={[styles.notice, isError && styles.error]}>
      {text}
    </Text>
  );
}

function PlannerHead({ section, onSection }: { readonly section: Section; onSection(section: Section): void }) {
  const styles = useStyles(buildStyles);
  const { user } = usePlannerViewModel();
  // Truck owners get no section chips, so they can't switch from here and stay in the section that
  // the visit opened with.
  return (
    <View>
      <View style={styles.head}>
        <PageHead title={TITLES[section]} help="Private tasks stay with you. A reminder never posts money." />
      </View>
      {!user.isTruckOwner && <FilterChips label="Section" choices={SECTIONS} chosen={section} onChoose={onSection} />}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    head: { padding: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    notice: {
      marginHorizontal: PREMIUM_SPACE.md,
      marginTop: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: 12,
      fontSize: 14,
      fontWeight: '600',
      color: palette.success,
      backgroundColor: palette.successSoft,
    },
    error: { color: palette.danger, backgroundColor: palette.dangerSoft },
  });
