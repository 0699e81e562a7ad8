import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { getBrowserPage } from '@/platform/browserPage';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { wantsWhatsAppShareFromText } from '@/reports/sharing/whatsAppExport';

import type { ActionHandler, ActionOptions, ActionPreview, AssistantActionResult } from '../actions/actionResult';
import { canAccessModule } from '../actions/moduleAccess';
import { LIMITED_PERIOD_PHRASE } from '../language/periods';
import type { ActionKind, AssistantAction, ReportFormat } from '../requests/assistantAction';

/** Mails always go to the company's own mailbox, even if they are about a customer. Previews say so. */
export const MAIL_RECIPIENT_LABEL = ASSISTANT_EMAIL_TO || 'ndani ya kampuni, si kwa mteja';

/** Names of the file formats in previews. */
export const REPORT_FORMAT_LABELS: Readonly<Record<ReportFormat, string>> = {
  pdf: 'PDF',
  xlsx: 'Excel',
  csv: 'CSV',
  picture: 'picture',
};

const MAYBE_MAILED = 'Hatuna uhakika kama email imetumwa. Angalia mailbox kabla ya kuituma tena.';

const ALL_DAYS = 'Hizi ni rekodi za tarehe zote. Kwa kipindi kimoja tu, fungua module na uchague tarehe.';

interface ExportSteps<Kind extends ActionKind> {
  /** Reply to users who aren't signed in. */
  readonly signIn?: string;
  /** Returns why the user may not have the export. Runs before anything is loaded, shown or sent. */
  refusal?(action: AssistantAction<Kind>, options: ActionOptions): string | null;
  /** Says what will be exported. Must count the rows in the same way as `run`. */
  preview?(action: AssistantAction<Kind>, token: string, options: ActionOptions): Promise<ActionPreview>;
  run(action: AssistantAction<Kind>, token: string, options: ActionOptions): Promise<AssistantActionResult>;
}

/**
 * Defines an action that exports a file or sends a mail. If the user's request mentions WhatsApp, so does the title of
 * the share sheet.
 */
export function createExportHandler<Kind extends ActionKind>({
  signIn = 'Please sign in again to export.',
  refusal,
  preview,
  run,
}: ExportSteps<Kind>): ActionHandler<Kind> {
  return {
    preview:
      preview &&
      (async (action, options) => {
        const refused = options.token ? refusal?.(action, options) : signIn;
        return refused || !options.token
          ? { ok: false, message: refused ?? signIn }
          : withAllDays(await preview(action, options.token, options), action, options);
      }),
    async run(action, options) {
      const { token } = options;
      const refused = token ? refusal?.(action, options) : signIn;
      if (refused || !token) return { message: refused ?? signIn };
      const work = () => run(action, token, options);
      try {
        const result = await (wantsWhatsAppShareFromText(options.userText) ? withWhatsAppShareTarget(work) : work());
        return result.exported || result.dataSnapshot ? withAllDays(result, action, options) : result;
      } catch (error) {
        // Only mails change something on the server, so an unconfirmed write is always a mail.
        if (isUnconfirmedWriteError(error)) return { message: MAYBE_MAILED };
        throw error;
      }
    },
  };
}

/** These files contain rows from all dates. If the user has named a period, the reply says that it wasn't applied. */
function withAllDays<Reply extends { readonly message: string }>(
  reply: Reply,
  action: object,
  { userText = '' }: ActionOptions,
): Reply {
  const isOfDays = isOfPeriod(action) || ('file' in action && isOfPeriod(action.file));
  return LIMITED_PERIOD_PHRASE.test(userText) && !isOfDays
    ? { ...reply, message: `${reply.message}\n\n${ALL_DAYS}` }
    : reply;
}

function isOfPeriod(action: unknown): boolean {
  return isJsonRecord(action) && action.period !== undefined;
}

/** Refuses users who may not see the module. */
export function createModuleAccessRefusal(moduleId: ModuleId, sentence: string) {
  return (_: unknown, { role, showAllModules }: ActionOptions): string | null =>
    canAccessModule(moduleId, role, showAllModules) ? null : sentence;
}

export function buildActionPreview(...lines: readonly (string | false | undefined)[]): ActionPreview {
  return { ok: true, message: lines.filter(Boolean).join('\n') };
}

export function buildRefusedPreview(message: string): ActionPreview {
  return { ok: false, message };
}

/** Leaves the hint out in browsers, because they download the file and show no share sheet. */
export function whatsAppHint({ userText }: ActionOptions, hint: string): string {
  return wantsWhatsAppShareFromText(userText) && !getBrowserPage() ? hint : '';
}
