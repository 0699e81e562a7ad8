import { fieldText } from '@/core/json/jsonRecord';
import { assistantSendDocumentEmail } from '@/core/server-calls/reportMailCalls';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { collectExportedFiles } from '@/reports/sharing/shareOrCollectFile';
import { bytesToBase64 } from '@/reports/writers/base64';

import type { ActionOptions, ActionPreview, AssistantActionResult } from '../actions/actionResult';
import type { AssistantAction } from '../requests/assistantAction';
import { buildRefusedPreview, createExportHandler, MAIL_RECIPIENT_LABEL } from './createExportHandler';

const TWO_FILES = 'Faili nyingine imetengenezwa wakati huo huo, kwa hiyo sijatuma email. Jaribu tena.';

interface Exports {
  preview(file: AssistantAction, options: ActionOptions): Promise<ActionPreview | undefined>;
  run(file: AssistantAction, options: ActionOptions): Promise<AssistantActionResult>;
}

/** Creates a file as if it were shared, but mails it instead. */
export function createFileMailHandler({ preview, run }: Exports) {
  return createExportHandler<'email_file'>({
    signIn: 'Tafadhali ingia tena.',
    async preview({ file }, _token, options) {
      const shown = await preview(file, options);
      if (!shown) return buildRefusedPreview('Hiyo siwezi kuituma kwa email.');
      return shown.ok ? { ok: true, message: `Kwa email: ${shown.message}\nTo: ${MAIL_RECIPIENT_LABEL}` } : shown;
    },
    async run({ file: asked }, token, options) {
      const { result, files } = await collectExportedFiles(() => run(asked, options));
      const [file, another] = files;
      // If the user creates another file at the same moment, we don't know which one to mail. So both are shared, and
      // none is mailed.
      if (!result.exported || another) for (const each of files) await each.share();
      if (another) return { ...result, message: TWO_FILES, exported: false };
      if (!result.exported || !file) return result;
      const { to } = await assistantSendDocumentEmail(token, {
        subject: `[QIM] ${file.name}`,
        text: `${result.message}\n\n— HARBO Duzadezoz Assistant`,
        attachments: [{ filename: file.name, content_base64: bytesToBase64(file.bytes), content_type: file.mimeType }],
      });
      return {
        ...result,
        message: `Nimetuma ${file.name} kwa ${fieldText(to) || ASSISTANT_EMAIL_TO}.`,
        exported: true,
      };
    },
  });
}
