/*
 * Serves the activity log: the entries of one business day with a count per user, a digest of a
 * day, and the deletion of an entry. The list and the digest both get their entries from logsOf,
 * which compares business days instead of raw timestamps. The handlers share the records in
 * call.var.side, so a deletion shows in the next read.
 */
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';

import { type Call, endpoints, refuse, reply } from '../call';
import { isDay, recordAt } from '../fields';
import type { ActivityLog } from '../records/activityLogs';

export const activityLogEndpoints = endpoints()
  .get('/activity-logs', (call) => {
    const { date = businessDay(), user_id } = call.req.query();
    if (!isDay(date)) return refuse(call, 422, 'The date must be a day such as 2026-03-21.');
    const events = logsOf(call, date);
    const counts = countsOf(events.map((log) => log.user_id));
    const users = [...counts].map(([id, count]) => ({ user_id: id, event_count: count }));
    return reply(call, {
      date,
      timezone: 'Africa/Dar_es_Salaam',
      total_events: events.length,
      users,
      events_flat: user_id && events.filter((log) => log.user_id === user_id).map(shownEvent),
      available_dates: events.length > 0 ? [] : recentDays(call),
    });
  })
  .post('/activity-logs/send-daily-digest', (call) => {
    const date = call.req.query('date') ?? businessDay();
    if (!isDay(date)) return refuse(call, 422, 'The date must be a day such as 2026-03-21.');
    const events = logsOf(call, date);
    const users = new Set(events.map(({ user_id }) => user_id)).size;
    const writes = events.filter(({ action }) => action === 'api_write').length;
    return reply(call, { report_date: date, to: 'office@harbo.example', users, write_events: writes }, 'Sent.');
  })
  .delete('/activity-logs/:id', (call) => {
    const { activityLogs } = call.var.side.records;
    // Splices the shared array in place, because the other handlers read the same array.
    activityLogs.splice(activityLogs.indexOf(recordAt(call, activityLogs, 'entry')), 1);
    return reply(call, null, 'Entry deleted.');
  });

function logsOf(call: Call, day: string): readonly ActivityLog[] {
  return call.var.side.records.activityLogs.filter(({ created_at }) => dayOf(created_at) === day);
}

/**
 * Takes the first seven distinct days in stored order, since a Map keeps its keys in the order
 * they were first added. Nothing is sorted here.
 */
function recentDays(call: Call) {
  const days = countsOf(call.var.side.records.activityLogs.map(({ created_at }) => dayOf(created_at)));
  return [...days].slice(0, 7).map(([date, total]) => ({ date, total }));
}

function countsOf(names: readonly string[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  // The names a, b, a give a: 2 and b: 1.
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1);
  return counts;
}

function shownEvent(log: ActivityLog) {
  const at = new Date(log.created_at);
  return { ...log, created_at_local: `${businessDay(at)} ${formatBusinessTime(at)}` };
}

/**
 * Converts before comparing, because 22:30 UTC is already 01:30 on the next day in Dar es Salaam.
 */
function dayOf(moment: string): string {
  return businessDay(new Date(moment));
}
