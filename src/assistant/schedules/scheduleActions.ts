import { padTwoDigits } from '@/core/time/businessTime';

import type { ActionOptions, AssistantActionResult } from '../actions/actionResult';
import { withSuggestions } from '../actions/withSuggestions';
import { beginsWithVerb } from '../language/commandWords';
import { impliesEmailDelivery } from '../language/ownerReportRequest';
import { mentionsFileFormat } from '../language/reportFormats';
import type { AssistantAction, ReportSchedule } from '../requests/assistantAction';
import { formatScheduleListMessage } from './scheduleCommands';
import {
  addScheduledReport,
  loadScheduledReports,
  popDueScheduledCommands,
  removeScheduledReport,
} from './scheduledReports';

export async function manageSchedules(
  action: AssistantAction<'manage_schedule'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (action.operation === 'refuse') return tellPlans(action.schedule);
  return withSuggestions(await answerTo(action), options);
}

/** Suggests schedules that are possible. Nothing is sent now, because the user wanted it at another time. */
function tellPlans({ command, hour, minute }: ReportSchedule): AssistantActionResult {
  const time = `${hour}:${padTwoDigits(minute)}`;
  const message = [
    'Siwezi kuweka ratiba kama hiyo, na sijatuma chochote.',
    `Ripoti inaweza kuja kila siku, au siku moja ya wiki, kwa saa unayotaja, mfano ${time}.`,
    'Bonyeza ratiba unayotaka hapa chini, au omba ripoti sasa hivi.',
  ].join('\n');
  const order = withVerb(command);
  return { message, suggestions: [`Kila siku ${time} ${order}`, `Kila jumatatu ${time} ${order}`, order] };
}

async function answerTo(action: AssistantAction<'manage_schedule'>): Promise<string> {
  if (action.operation === 'add') {
    const { label, command } = await addScheduledReport(action.schedule);
    return [
      `Ratiba imewekwa: ${label}`,
      `Amri: "${command}"`,
      '(Inatekelezwa ukifungua HARBO Assistant kwa wakati huo.)',
    ].join('\n');
  }
  if (action.operation === 'remove') {
    const removed = await removeScheduledReport(action.removeIndex);
    return removed ? `Ratiba imefutwa: ${removed.label}` : 'Ratiba haijapatikana. Sema "Ratiba zangu" kuona orodha.';
  }
  return formatScheduleListMessage(await loadScheduledReports());
}

/** Reminds the user of reports that are due. Pressing a suggestion creates the report. */
export async function remindOfReports(tell: (text: string, chips: readonly string[]) => boolean): Promise<void> {
  try {
    await popDueScheduledCommands((due) => {
      const lines = due.map(({ label, command }) => `• ${label}: ${command}`);
      const text = ['⏰ Ratiba ya ripoti imewadia:', ...lines, '', 'Gusa suggestion hapa chini au andika amri tena.'];
      return tell(
        text.join('\n'),
        due.map(({ command }) => withVerb(command)),
      );
    });
  } catch {
    // The user hasn't asked for anything, so we show no error. The reports stay due.
  }
}

/** Schedules are saved without their verb. Without a verb, the chat would show the report instead of sending it. */
function withVerb(command: string): string {
  if (beginsWithVerb(command)) return command;
  if (impliesEmailDelivery(command)) return `Nitumie ${command}`;
  return mentionsFileFormat(command) ? `Export ${command}` : command;
}
