/*
 * Generates the notifications of each account for the last 18 days, and the settings that say who
 * is notified of an event and how. The templates in EVENTS name the records an event is about, the
 * roles that see it and the text built from a route. seedNotifications attaches the matching
 * records to the templates, then gives each day one event in rotation and leaves the day out for
 * accounts without a fitting role. The settings are built separately, from the accounts' roles
 * alone.
 */
import type { Account } from './accounts';
import type { MileageStage } from './hrMileage';
import type { HrEmployee } from './hrStaff';
import type { Breakdown } from './maintenance';
import type { Route } from './routes';
import type { Seed } from './seed';

/** A notification for one user, and the screen it opens. */
export interface Notification {
  readonly id: string;
  readonly user_id: string;
  readonly event_type: string;
  readonly title: string;
  readonly body: string;
  readonly current_status_label: string | null;
  readonly created_at: string;
  /**
   * Null while unread. This is the one field that can change after the notification is created.
   */
  read_at: string | null;
  readonly screen: string;
  /**
   * The id of a route, a mileage stage or a breakdown, depending on what the event is about.
   */
  readonly record_id: string;
  /**
   * Set only for the leave, loan and documents screens, and null even there if no employee has the
   * driver's full name.
   */
  readonly employee_id: string | null;
  readonly category: string | null;
}

/** Which notifications a user gets for an event. Each event has one row per user. */
export interface NotificationRoute {
  readonly event_type: string;
  readonly user_id: string;
  readonly name: string;
  readonly role: string;
  readonly push_enabled: boolean;
  readonly in_app_enabled: boolean;
}

interface Event {
  readonly type: string;
  readonly title: string;
  /** The records that the event is about. Without this, it is about routes. */
  readonly about?: 'breakdowns' | MileageStage['status'];
  /**
   * Gets the route even if the event is about a breakdown or mileage stage, so the text can only
   * use facts of the trip.
   */
  body(route: Route): string;
  /**
   * One of these is picked for each notification as its current_status_label. Null stands for no
   * label.
   */
  readonly statuses: readonly (string | null)[];
  readonly screen: string;
  readonly category?: string;
  /**
   * One matching role among an account's role_names is enough to get the event.
   */
  readonly roles: readonly string[];
}

const ADMINS = ['CEO', 'Super Admin', 'Admin'];
const PERSONNEL = [...ADMINS, 'HR Manager'];

/**
 * The order decides the day: with 8 events, days 0, 8 and 16 use the first one and day 7 the last.
 * Adding or moving an event shifts the others to different days.
 */
const EVENTS: readonly Event[] = [
  {
    type: 'mileage_requested',
    title: 'Driver mileage request',
    about: 'requested',
    body: ({ driver_name, trip_number, route_name }) =>
      `${driver_name} asks for the mileage of trip ${trip_number}, ${route_name}.`,
    statuses: ['Awaiting approval'],
    screen: 'requests-approvals',
    category: 'mileage_overstay',
    roles: [...PERSONNEL, 'Accountant'],
  },
  {
    type: 'mileage_approved',
    title: 'Mileage approved',
    about: 'approved',
    body: ({ trip_number }) => `The mileage of trip ${trip_number} was approved and waits for its payment.`,
    statuses: ['Approved'],
    screen: 'mileage',
    roles: ['Accountant', 'Finance', 'Clerk'],
  },
  {
    type: 'mileage_paid',
    title: 'Mileage paid',
    about: 'paid',
    body: ({ trip_number }) => `The mileage of trip ${trip_number} was paid.`,
    statuses: ['Paid'],
    screen: 'mileage',
    roles: ['Driver'],
  },
  {
    type: 'breakdown_reported',
    title: 'Breakdown reported',
    about: 'breakdowns',
    body: ({ truck_registration_number, final_location }) =>
      `${truck_registration_number} stands with a breakdown on its way to ${final_location}.`,
    statuses: ['Open'],
    screen: 'breakdown',
    roles: ADMINS,
  },
  {
    type: 'leave_review',
    title: 'Leave to review',
    body: ({ driver_name }) => `${driver_name} asks for annual leave.`,
    statuses: ['Pending', 'Approved'],
    screen: 'leave',
    roles: PERSONNEL,
  },
  {
    type: 'trip_location',
    title: 'Truck off its route',
    body: ({ truck_registration_number, initial_location }) =>
      `${truck_registration_number} has left the road from ${initial_location}.`,
    statuses: [null],
    screen: 'trip-location',
    roles: [...ADMINS, 'Maintenance Officer'],
  },
  {
    type: 'loan_review',
    title: 'Loan to review',
    body: ({ driver_name }) => `${driver_name} asks for a loan.`,
    statuses: ['Pending'],
    screen: 'loan',
    roles: PERSONNEL,
  },
  {
    type: 'document_expiring_30',
    title: 'Document expires soon',
    body: ({ driver_name }) => `The driving licence of ${driver_name} expires in 30 days.`,
    statuses: ['Expiring', 'Renewed'],
    screen: 'documents',
    roles: PERSONNEL,
  },
];

/**
 * Also spaces out the index behind each notification id: account 2 on day 3 uses 2 * 18 + 3 = 39.
 * The day has to stay below this number, or two accounts would share an index.
 */
const DAYS = 18;

interface Happenings {
  readonly routes: readonly Route[];
  readonly mileage: readonly MileageStage[];
  readonly breakdowns: readonly Breakdown[];
  readonly employees: readonly HrEmployee[];
}

/** Creates one event for each of the last days, newest first. */
export function seedNotifications(seed: Seed, accounts: readonly Account[], happenings: Happenings): Notification[] {
  const dice = seed.dice('notification');
  // Routes carry the driver's name but no employee id, so the id is looked up by full name. If two
  // employees share a name, the later one wins.
  const idOf = new Map(happenings.employees.map(({ id, full_name }) => [full_name, id]));
  // The subjects don't depend on the account or day, so they are collected once per event.
  const events = EVENTS.map((event) => ({ ...event, subjects: subjectsOf(event, happenings) }));
  return accounts.flatMap((account, accountIndex) => {
    const name = `${account.first_name} ${account.last_name}`;
    return Array.from({ length: DAYS }, (_, day) => day).flatMap((day) => {
      const event = events[day % events.length] ?? dice.pick(events);
      // The empty array makes flatMap drop the day. No other event takes its place, so accounts
      // with few roles get fewer than 18 notifications.
      if (!account.role_names.some((role) => event.roles.includes(role))) return [];
      // Drivers are notified about their own trips, if there are any.
      const driven = event.subjects.filter(({ route }) => route.driver_name === name);
      // Accounts that drove none of the matching trips, such as office staff, draw from all
      // subjects.
      const { id, route } = dice.pick(driven.length > 0 ? driven : event.subjects);
      // Today's event is just after midnight, so that it is never in the future.
      const hour = day === 0 ? 0 : dice.whole(6, 19);
      // Hour 7 and minute 5 become "07:05". The padding is needed for a valid ISO time.
      const clock = [hour, dice.whole(0, 29)].map((part) => String(part).padStart(2, '0')).join(':');
      // The offset is written out, so the moment doesn't depend on the server's time zone.
      const createdAt = `${seed.daysAgo(day)}T${clock}:00+03:00`;
      return {
        id: seed.id('notification', accountIndex * DAYS + day),
        user_id: account.id,
        event_type: event.type,
        title: event.title,
        body: event.body(route),
        current_status_label: dice.pick(event.statuses),
        created_at: createdAt,
        read_at: day < 2 || dice.happens(0.2) ? null : createdAt,
        screen: event.screen,
        record_id: id,
        employee_id: isAboutPerson(event.screen) ? (idOf.get(route.driver_name ?? '') ?? null) : null,
        category: event.category ?? null,
      };
    });
  });
}

/** The records that an event can be about, each with its route. */
function subjectsOf({ about }: Event, { routes, mileage, breakdowns }: Happenings) {
  // A route is its own record here, so both the id and the text come from it.
  if (!about) return routes.map((route) => ({ id: route.id, route }));
  // Every value of `about` except "breakdowns" is a mileage status, so it serves directly as the
  // filter: "paid" keeps the stages that are paid.
  const records = about === 'breakdowns' ? breakdowns : mileage.filter(({ status }) => status === about);
  return records.flatMap(({ id, tripNumber }) => {
    // Records are tied to routes by trip number. One without a route is dropped, because the text
    // can't be built without it.
    const route = routes.find(({ trip_number }) => trip_number === tripNumber);
    return route ? { id, route } : [];
  });
}

/**
 * Decides whether a notification carries an employee_id. A new screen about an employee has to be
 * added here, or its notifications get null.
 */
function isAboutPerson(screen: string | undefined): boolean {
  return ['leave', 'loan', 'documents'].includes(screen ?? '');
}

/**
 * The two flags are push and in-app, in that order, so leave reviews are shown in the app without
 * a push.
 */
export function seedNotificationRoutes(accounts: readonly Account[]): NotificationRoute[] {
  return [
    ...notificationRoutes('mileage_requested', namedRoles(accounts, 'Accountant', 'HR Manager'), true, true),
    ...notificationRoutes('leave_review', namedRoles(accounts, 'HR Manager'), false, true),
  ];
}

/**
 * Makes one row per recipient with the same flags for all. Pass each account once, or the rule of
 * one row per user and event breaks.
 */
export function notificationRoutes(
  event_type: string,
  recipients: readonly Account[],
  push_enabled: boolean,
  in_app_enabled: boolean,
): NotificationRoute[] {
  return recipients.map(({ id, first_name, last_name, role_name }) => ({
    event_type,
    user_id: id,
    name: `${first_name} ${last_name}`,
    role: role_name,
    push_enabled,
    in_app_enabled,
  }));
}

/**
 * Compares the single role_name, whereas seedNotifications checks the whole role_names list.
 */
function namedRoles(accounts: readonly Account[], ...roles: readonly string[]): readonly Account[] {
  return accounts.filter(({ role_name }) => roles.includes(role_name));
}
