import type { ActionOptions, AssistantActionResult } from '../actions/actionResult';
import { withSuggestions } from '../actions/withSuggestions';
import { beginsWithVerb } from '../language/commandWords';
import { namesFileFormat } from '../language/reportFormats';
import type { AssistantAction } from '../requests/assistantAction';
import {
  addScheduledReport,
  loadScheduledReports,
  popDueScheduledCommands,
  removeScheduledReport,
} from './scheduledReports';
import { formatScheduleListMessage } from './scheduleRequest';

export async function manageSchedules(
  action: AssistantAction<'manage_schedule'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  return withSuggestions(await answerTo(action), options);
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

/** Reminds of the reports that are due; a press on a chip makes them. */
export async function remindOfReports(tell: (text: string, chips: readonly string[]) => boolean): Promise<void> {
  try {
    await popDueScheduledCommands((due) => {
      const lines = due.map(({ label, command }) => `• ${label}: ${command}`);
      const text = ['⏰ Ratiba ya ripoti imewadia:', ...lines, '', 'Gusa suggestion hapa chini au andika amri tena.'];
      return tell(
        text.join('\n'),
        due.map(({ command }) => asCommand(command)),
      );
    });
  } catch {
    // Nobody has asked: the reports stay due.
  }
}

/** A planned report is kept without its verb, and would be shown in the chat. */
function asCommand(command: string): string {
  return namesFileFormat(command) && !beginsWithVerb(command) ? `Export ${command}` : command;
}
