/*
 * Wraps a preview and a run of any export so that the finished files go out by mail. The preview
 * is passed on with a few words that name the mail. The run takes place inside filesOf, and what
 * that gathers becomes the attachments of a single message.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { assistantSendDocumentEmail } from '@/core/server-calls/reportMailCalls';
import { filesOf } from '@/reports/sharing/finishedFiles';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { bytesToBase64 } from '@/reports/writers/base64';

import type { ActionOptions, ActionPreview, AssistantActionResult } from '../actions/actionResult';
import type { AssistantAction } from '../requests/assistantAction';
import { exportRow, wontDo } from './exportRow';

interface Exports {
  preview(file: AssistantAction, options: ActionOptions): Promise<ActionPreview | undefined>;
  run(file: AssistantAction, options: ActionOptions): Promise<AssistantActionResult>;
}

/** Makes any file as if it were shared, and mails it. */
export function mailedFile({ preview, run }: Exports) {
  return exportRow<'email_file'>({
    signIn: 'Tafadhali ingia tena.',
    async preview({ file }, _token, options) {
      const shown = await preview(file, options);
      // No preview at all means that this action can't be mailed; a preview that isn't ok is
      // returned as it is, with its own reason.
      if (!shown) return wontDo('Hiyo siwezi kuituma kwa barua pepe.');
      return shown.ok ? { ok: true, message: `Kwa barua pepe: ${shown.message}` } : shown;
    },
    async run({ file }, token, options) {
      const { result, files } = await filesOf(() => run(file, options));
      const [first] = files;
      // An export can end with a message and no file, as when its list has no rows. Then that
      // message is the answer and no mail is sent.
      if (!first) return result;
      const { to } = await assistantSendDocumentEmail(token, {
        subject: `[QIM] ${first.name}`,
        text: `${result.message}\n\n— HARBO Duzadezoz Assistant`,
        attachments: files.map(({ name, mimeType, bytes }) => ({
          filename: name,
          content_base64: bytesToBase64(bytes),
          content_type: mimeType,
        })),
      });
      const names = files.map(({ name }) => name).join(', ');
      return { ...result, message: `Nimetuma ${names} kwa ${fieldText(to) || ASSISTANT_EMAIL_TO}.`, exported: true };
    },
  });
}
