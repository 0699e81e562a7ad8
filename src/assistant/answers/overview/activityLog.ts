/*
 * Answers who did what on a day, from the server's activity log. The user's words are first
 * reduced to a possible name and turned into a user id, which narrows the request. The reply can
 * have several shapes, so it is brought into one flat list of events before it is written out. If
 * it holds users but no events, the answer counts the activities per user instead and suggests
 * asking about one of them.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { readTimestamp } from '@/records/rowDates';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';

import { collapseWhitespace, createPhraseRegex } from '../../language/phrases';
import type { AssistantAction } from '../../requests/assistantAction';
import { loadApiRows } from '../reading/companyLists';

const MOST_LINES = 15;
const LONGEST = 80;
const WHEN = fieldList('created_at', 'timestamp');
const WHO = fieldList('user_name', 'user_email');
const WHAT = fieldList('summary_line', 'action', 'event', 'description', 'module');
/** Words that can't be part of a user's name. "Staff activity leo" (today) names no user. */
const REQUEST_WORDS = createPhraseRegex(
  'activity, log, logs, audit, ukaguzi, shughuli, kazi, za, ya, wa, leo, today, jana, yesterday, the, for, of, on, ' +
    'nani, alifanya, nini',
  'gi',
);

/** Names of users, by user id. */
type Names = ReadonlyMap<string, string>;

/** Tells what users did on a day. */
export async function answerActivityLog(
  token: string,
  { date = businessDay(), userQuery = '' }: Omit<AssistantAction<'audit_query'>, 'kind'>,
): Promise<string> {
  // If the user list can't be loaded, the log's own names are used.
  const names = buildUserDisplayNameMap(await loadApiRows('/users', token).catch(() => []));
  // Dates and request words give way to a space, not to nothing, so that the words around them
  // don't run together. What remains is taken as the user's name.
  const asked = collapseWhitespace(userQuery.replace(/\b20\d\d-\d\d-\d\d\b/g, ' ').replace(REQUEST_WORDS, ' '));
  // If nothing remains, the user id is empty and the request is about no particular user.
  const query = buildListQuery({ date, user_id: asked && idOf(asked, names) });
  const reply = await fetchAuthedResource(`/activity-logs?${query}`, token, { priority: true });
  const people = isJsonRecord(reply) ? readRecords(reply.users) : [];
  // The people are kept apart from the events, because users without events call for the count per
  // user and not for the message that the log is empty.
  const events = eventsIn(reply, people);
  return events.length === 0 && people.length > 0
    ? formatPeople(people, names, date)
    : formatActivityLogMessage(events, date, names);
}

function idOf(asked: string, names: Names): string {
  const wanted = asked.toLowerCase();
  // Part of a name is enough, in any case, and the first user that matches wins. If none does, the
  // text itself is sent, so an id that the user typed still works.
  return [...names].find(([, name]) => name.toLowerCase().includes(wanted))?.[0] ?? asked;
}

/** Some servers group the events by user, others send none until the request names a user. */
function eventsIn(reply: unknown, people: readonly JsonRecord[]): readonly JsonRecord[] {
  if (isJsonRecord(reply) && Array.isArray(reply.events_flat)) return readRecords(reply.events_flat);
  // Grouped events get the id of their user, or they couldn't be named later. An event's own
  // `user_id` is spread last and wins.
  const sorted = people.flatMap(({ user_id, events }) => readRecords(events).map((event) => ({ user_id, ...event })));
  // The reply is read as a plain list only if it has no users. With users but no events, the
  // result must stay empty for the caller's check.
  return sorted.length > 0 || people.length > 0 ? sorted : normalizeApiListResponse(reply);
}

function formatPeople(people: readonly JsonRecord[], names: Names, date: string): string {
  const counts = people
    .map(({ user_id, event_count }) => ({ name: names.get(fieldText(user_id)) ?? 'User', count: Number(event_count) }))
    .sort((a, b) => b.count - a.count);
  // Sums all users, also those beyond the 15 that are listed.
  const total = counts.reduce((sum, { count }) => sum + count, 0);
  const [first] = counts;
  return [
    `Ukaguzi — shughuli ${date} (${total}):`,
    '',
    ...counts.slice(0, MOST_LINES).map(({ name, count }) => `• ${name}: ${count}`),
    '',
    `Kwa maelezo zaidi, sema "Ukaguzi user ${first?.name}".`,
  ].join('\n');
}

export function formatActivityLogMessage(rows: readonly JsonRecord[], date: string, names: Names = new Map()): string {
  if (rows.length === 0) return `Hakuna shughuli za ${date} kwenye log.`;
  const more = rows.length - MOST_LINES;
  // A name in the event itself comes before the user list, so the log can still name people if
  // that list failed to load.
  const who = (row: JsonRecord) => firstFilledText(row, WHO) || names.get(fieldText(row.user_id)) || 'User';
  const what = (row: JsonRecord) => codeToWords(firstFilledText(row, WHAT) || 'activity').slice(0, LONGEST);
  return [
    `Ukaguzi — shughuli ${date} (${rows.length}):`,
    '',
    ...rows.slice(0, MOST_LINES).map((row) => `• ${momentOf(row)} — ${who(row)}: ${what(row)}`),
    ...(more > 0 ? [`… na ${more} zingine.`] : []),
  ].join('\n');
}

function momentOf(row: JsonRecord): string {
  const stamp = firstFilledText(row, WHEN);
  const time = readTimestamp(stamp);
  // A time that can't be read is shown as the server wrote it, and a dash stands for a missing
  // one.
  return time === null ? fieldText(stamp) || '—' : `${businessDay(time)} ${formatBusinessTime(time)}`;
}
