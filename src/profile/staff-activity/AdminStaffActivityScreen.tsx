import { type ReactElement, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Spinner } from '@/ui/icons/Spinner';
import { RowList } from '@/ui/lists/RowList';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { DayTools } from './DayTools';
import { EventCard } from './EventCard';
import { PersonHead } from './PersonHead';
import { StaffCard } from './StaffCard';
import { type ActiveStaff, rankActiveStaff } from './staffActivity';
import { createStaffActivityViewModel, type StaffActivityViewModel } from './staffActivityViewModel';

export function AdminStaffActivityScreen() {
  const { token } = useAuth();
  return token && <Activity key={token} token={token} />;
}

function Activity({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const [viewModel] = useState(() => createStaffActivityViewModel(token));
  useAutoReload(viewModel);
  const { users, activity, selectedId } = useStore(viewModel.store);
  const staff = users.value && activity.value ? rankActiveStaff(users.value, activity.value) : null;
  const person = users.value?.find(({ id }) => id === selectedId);
  const selected = person && { ...person, eventCount: activity.value?.counts.get(person.id) ?? 0 };
  useBackToClose(() => viewModel.select(''), selected !== undefined && !isWide);

  const tools = <DayTools viewModel={viewModel} staff={staff ?? []} />;
  if (!isWide) {
    return (
      <View style={styles.screen}>
        {selected ? (
          <EventList viewModel={viewModel} person={selected} tools={tools} />
        ) : (
          <StaffList viewModel={viewModel} staff={staff} tools={tools} />
        )}
      </View>
    );
  }
  return (
    <View style={[styles.screen, layout.panes]}>
      <View style={layout.staff}>
        <StaffList viewModel={viewModel} staff={staff} tools={tools} />
      </View>
      <View style={layout.events}>
        {selected ? (
          <EventList viewModel={viewModel} person={selected} />
        ) : (
          <Text style={[styles.hint, layout.padded]}>Choose an employee to see what they did.</Text>
        )}
      </View>
    </View>
  );
}

interface StaffListProps {
  readonly viewModel: StaffActivityViewModel;
  /** Null while the list is loading. */
  readonly staff: readonly ActiveStaff[] | null;
  readonly tools: ReactElement;
}

function StaffList({ viewModel, staff, tools }: StaffListProps) {
  const styles = useStyles(buildCardPageStyles);
  const { users, activity, selectedId } = useStore(viewModel.store);
  const failure = activity.message ?? users.message;
  return (
    <RowList
      items={staff ?? []}
      keyOf={({ id }) => id}
      renderItem={(person) => (
        <StaffCard person={person} isChosen={person.id === selectedId} onPress={() => viewModel.select(person.id)} />
      )}
      header={
        <>
          {tools}
          <ReadFailure message={failure} onRetry={viewModel.load} style={layout.padded} />
        </>
      }
      empty={
        failure ? undefined : staff ? (
          <Text style={[styles.text, layout.padded]}>Hakuna mtu aliyefanya kitu kwa siku hii.</Text>
        ) : (
          <View style={[styles.row, layout.padded]}>
            <Spinner aria-hidden />
            <Text style={styles.text}>Loading staff activity…</Text>
          </View>
        )
      }
      bottomSpace={PREMIUM_SPACE.xl}
      onRefresh={viewModel.load}
    />
  );
}

interface EventListProps {
  readonly viewModel: StaffActivityViewModel;
  readonly person: ActiveStaff;
  readonly tools?: ReactElement;
}

function EventList({ viewModel, person, tools }: EventListProps) {
  const styles = useStyles(buildCardPageStyles);
  const { events } = useStore(viewModel.store);
  return (
    <RowList
      items={events.value ?? []}
      keyOf={({ id }, place) => id || String(place)}
      renderItem={(event) => <EventCard key={event.id} viewModel={viewModel} event={event} />}
      header={
        <>
          {tools}
          <PersonHead viewModel={viewModel} person={person} />
          <ReadFailure message={events.message} onRetry={viewModel.load} style={layout.padded} />
        </>
      }
      empty={
        events.status === 'loading' ? (
          <Spinner style={layout.padded} />
        ) : events.status === 'ready' ? (
          <Text style={[styles.text, layout.padded]}>No recorded activity for this user on this day.</Text>
        ) : undefined
      }
      bottomSpace={PREMIUM_SPACE.xl}
      onRefresh={viewModel.load}
    />
  );
}

const layout = StyleSheet.create({
  panes: { flexDirection: 'row' },
  staff: { width: 440 },
  events: { flex: 1 },
  padded: { padding: PREMIUM_SPACE.md },
});
