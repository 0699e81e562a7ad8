import { createTaskQueue } from '@/core/actions/taskQueue';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { businessMoment } from '@/core/time/businessTime';
import { keyValueStore } from '@/platform/keyValueStore';

import type { ReportSchedule } from '../requests/assistantAction';

export interface ScheduledReport extends ReportSchedule {
  readonly id: string;
  /** The hour in which the report was last offered. */
  readonly lastRunKey?: string;
  readonly createdAt: string;
}

/** All users of a device share these schedules. */
const STORED = 'qim_assistant_scheduled_reports:v1';
const MOST_REPORTS = 20;
const WINDOW_MINUTES = 8;

/** Changes run one after another, because each one loads the whole list and saves it again. */
const inTurn = createTaskQueue();

/** Returns the newest schedule first. */
export async function loadScheduledReports(): Promise<readonly ScheduledReport[]> {
  const text = await keyValueStore.get(STORED);
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(stored) ? stored.filter(isScheduledReport) : [];
  } catch {
    return [];
  }
}

function isScheduledReport(stored: unknown): stored is ScheduledReport {
  return (
    isJsonRecord(stored) &&
    ['id', 'label', 'command', 'createdAt'].every((name) => typeof stored[name] === 'string') &&
    ['hour', 'minute'].every((name) => typeof stored[name] === 'number')
  );
}

function saveScheduledReports(reports: readonly ScheduledReport[]): Promise<void> {
  return keyValueStore.set(STORED, JSON.stringify(reports.slice(0, MOST_REPORTS)));
}

export function addScheduledReport(schedule: ReportSchedule): Promise<ScheduledReport> {
  return inTurn(async () => {
    const id = `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
    const report = { ...schedule, id, createdAt: new Date().toISOString() };
    await saveScheduledReports([report, ...(await loadScheduledReports())]);
    return report;
  });
}

/** Returns null if there is no schedule at this index. */
export function removeScheduledReport(place: number): Promise<ScheduledReport | null> {
  return inTurn(async () => {
    const reports = await loadScheduledReports();
    const removed = place >= 0 ? reports[place] : undefined;
    if (!removed) return null;
    await saveScheduledReports(reports.filter((report) => report !== removed));
    return removed;
  });
}

/** Offers the reports that are due now, once an hour. If `offer` returns false, they stay due. */
export function popDueScheduledCommands(
  offer: (due: readonly ScheduledReport[]) => boolean,
  now = Date.now(),
): Promise<void> {
  return inTurn(async () => {
    const reports = await loadScheduledReports();
    const runKey = runKeyOf(now);
    const due = reports.filter((report) => report.lastRunKey !== runKey && isDue(report, now));
    if (due.length === 0 || !offer(due)) return;
    await saveScheduledReports(
      reports.map((report) => (due.includes(report) ? { ...report, lastRunKey: runKey } : report)),
    );
  });
}

function isDue({ hour, minute, daily, weekday }: ScheduledReport, now: number): boolean {
  const moment = businessMoment(now);
  const today = new Date(Date.UTC(moment.year, moment.month - 1, moment.day)).getUTCDay();
  const isToday = daily || weekday === undefined || weekday === today;
  return isToday && hour === moment.hour && Math.abs(minute - moment.minute) <= WINDOW_MINUTES;
}

function runKeyOf(now: number): string {
  const { year, month, day, hour } = businessMoment(now);
  return [year, month - 1, day, hour].join('-');
}
