/*
 * Shows accounts their own notifications, marks them as read, and sets who is told about which
 * event. Reading and opening go through one filter on the caller's account, so a notification of
 * someone else isn't found.
 */
import { type Call, endpoints, reply } from '../call';
import { flag, listOf, orElse, readFields, record, recordAt, recordIn } from '../fields';
import { searched } from '../listPages';
import { type Notification, notificationRoutes } from '../records/notifications';
import { userRecord } from './session';

export const notificationEndpoints = endpoints()
  .get('/notifications', (call) => {
    const own = ownNotifications(call);
    const unread = own.filter(({ read_at }) => !read_at);
    // The unread count is the same with or without the filter.
    return reply(call, { items: call.req.query('filter') === 'unread' ? unread : own, unread: unread.length });
  })
  .post('/notifications/read-all', (call) => {
    // `??=` keeps the time of the first reading when this is called again.
    for (const notification of ownNotifications(call)) notification.read_at ??= new Date().toISOString();
    return reply(call, null, 'All notifications are read.');
  })
  .get('/notifications/:id/open', (call) => {
    const notification = recordAt(call, ownNotifications(call), 'notification');
    notification.read_at ??= new Date().toISOString();
    const { screen, record_id, event_type, employee_id, category } = notification;
    return reply(call, { screen, record_id, event_type, employee_id, category });
  })
  .get('/notifications/user-options', (call) => {
    const users = call.var.side.records.accounts.map((account) => ({
      id: account.id,
      label: userRecord(account).name,
      subtitle: account.role_name,
    }));
    return reply(call, searched(users, call.req.query('q')));
  })
  .get('/notifications/routes', (call) => reply(call, call.var.side.records.notificationRoutes))
  .put('/notifications/routes/:event', async (call) => {
    // Renamed because the imported function that builds routes has the same name.
    const { accounts, notificationRoutes: routes } = call.var.side.records;
    const event = call.req.param('event');
    const recipient = record({ user_id: recordIn(accounts), push_enabled: flag, in_app_enabled: flag });
    const { recipients } = await readFields(call, { recipients: orElse(listOf(recipient), []) });
    const others = routes.filter(({ event_type }) => event_type !== event);
    const told = recipients.flatMap(({ user_id: account, push_enabled, in_app_enabled }) =>
      notificationRoutes(event, [account], push_enabled, in_app_enabled),
    );
    // Replaces the event's routes inside the existing array, leaving other events alone. An empty
    // list of recipients removes all routes of the event.
    routes.splice(0, routes.length, ...others, ...told);
    return reply(call, told, 'Recipients saved.');
  });

/**
 * The array is new but its notifications are the stored objects, so setting `read_at` on them
 * lasts.
 */
function ownNotifications(call: Call): readonly Notification[] {
  return call.var.side.records.notifications.filter(({ user_id }) => user_id === call.var.account.id);
}
