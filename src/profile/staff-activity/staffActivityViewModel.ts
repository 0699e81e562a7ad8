import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiErrorWithRouteDeployHint } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { fieldText } from '@/core/json/jsonRecord';
import { deleteActivityLog } from '@/core/server-calls/deleteActivityLog';
import { sendDailyActivityDigestEmail } from '@/core/server-calls/reportMailCalls';
import { addCalendarDays } from '@/core/time/calendarDays';
import { localTodayYmd } from '@/core/time/deviceDay';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import {
  readActivityDay,
  readActivityEvents,
  readStaffUsers,
  type StaffActivityDay,
  type StaffActivityEvent,
  type StaffUser,
} from './staffActivity';

export interface StaffActivityState {
  /** The text in the date field, complete or not. */
  readonly typedDay: string;
  /** The last complete date. The page shows the activity of this day. */
  readonly day: string;
  readonly selectedId: string;
  readonly users: Loaded<readonly StaffUser[]>;
  readonly activity: Loaded<StaffActivityDay>;
  /** What the selected employee did on this day. */
  readonly events: Loaded<readonly StaffActivityEvent[]>;
}

export interface StaffActivityViewModel extends ViewModel<StaffActivityState> {
  setDay(typed: string): void;
  select(userId: string): void;
  setStatus(user: StaffUser): Promise<boolean>;
  deleteEvent(id: string): Promise<boolean>;
  sendDigest(day: string): Promise<boolean>;
}

const LOGS = '/activity-logs';
const UNREAD = 'Could not load activity.';

export function createStaffActivityViewModel(token: string): StaffActivityViewModel {
  const today = localTodayYmd();
  const first: StaffActivityState = {
    typedDay: today,
    day: today,
    selectedId: '',
    users: LOADING,
    activity: LOADING,
    events: ready([]),
  };
  const viewModel = createViewModel(first);
  const { getState, setState } = viewModel.store;
  const unread = (error: unknown) => parseApiErrorWithRouteDeployHint(error, UNREAD);

  autoLoadField(viewModel, 'users', {
    dependsOn: ['/users'],
    load: async () => readStaffUsers(normalizeApiListResponse(await fetchAuthedResource('/users', token))),
    failure: unread,
  });
  const readActivity = autoLoadField(viewModel, 'activity', {
    dependsOn: [LOGS],
    async load() {
      const { day } = getState();
      return readActivityDay(await fetchAuthedResource(`${LOGS}?date=${day}`, token), day);
    },
    failure: unread,
  });
  const readEvents = autoLoadField(viewModel, 'events', {
    dependsOn: [LOGS],
    async load() {
      const { day, selectedId } = getState();
      if (!selectedId) return [];
      const query = `date=${day}&user_id=${encodeURIComponent(selectedId)}&summaries=1`;
      return readActivityEvents(await fetchAuthedResource(`${LOGS}?${query}`, token));
    },
    failure: unread,
  });

  /** Removes the old events at once, before loading those of another employee or day. */
  function showOthers(change: Partial<StaffActivityState>): void {
    setState({ ...change, events: LOADING });
    void readEvents();
  }

  const failure = (title: string, sentence: string) => (error: unknown) =>
    [writeFailureTitle(error, title), parseApiErrorWithRouteDeployHint(error, sentence)] as const;

  return {
    ...viewModel,

    setDay(typed) {
      setState({ typedDay: typed });
      if (!isCompleteDate(typed) || typed === getState().day) return;
      showOthers({ day: typed, activity: LOADING });
      void readActivity();
    },

    select(userId) {
      if (userId !== getState().selectedId) showOthers({ selectedId: userId });
    },

    setStatus: ({ id, isActive }) =>
      viewModel.runAction(
        'status',
        async () => {
          const path = isActive ? apiPath`/users/deactivate/${id}` : apiPath`/users/activate/${id}`;
          await mutateAuthedResource('PUT', path, token, {});
          return ['Done', isActive ? 'User deactivated.' : 'User activated.'];
        },
        failure('Failed', 'Could not update user status.'),
      ),

    deleteEvent: (id) =>
      viewModel.runAction(
        `event ${id}`,
        async () => void (await deleteActivityLog(token, id)),
        failure('Delete failed', 'Could not delete activity record.'),
      ),

    sendDigest: (day) =>
      viewModel.runAction(
        'digest',
        async () => {
          const sent = await sendDailyActivityDigestEmail(token, day);
          const [date, to] = [fieldText(sent.report_date) || day, fieldText(sent.to) || 'configured recipients'];
          const [users, writes] = [fieldText(sent.users) || '—', fieldText(sent.write_events) || '—'];
          return [
            'Email sent',
            `Activity report for ${date} was sent to ${to}.\n\nUsers: ${users} · Write events: ${writes}`,
          ];
        },
        failure('Send failed', 'Could not send activity email.'),
      ),
  };
}

export function isCompleteDate(text: string): boolean {
  return addCalendarDays(text, 0) === text && text !== '';
}
