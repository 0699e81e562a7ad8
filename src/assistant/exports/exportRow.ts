import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { browserPage } from '@/platform/browserPage';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { wantsWhatsAppShareFromText } from '@/reports/sharing/whatsAppExport';

import type { ActionOptions, ActionPreview, ActionRow, AssistantActionResult } from '../actions/actionResult';
import { canAccessModule } from '../actions/moduleAccess';
import { SOME_DAYS } from '../language/periods';
import type { ActionKind, AssistantAction, ReportFormat } from '../requests/assistantAction';

/** Mails go to the company's own mailbox, whoever they are about: previews say so. */
export const MAILBOX = ASSISTANT_EMAIL_TO || 'ndani ya kampuni, si kwa mteja';

/** What previews call a kind of file. */
export const FORMAT_WORDS: Readonly<Record<ReportFormat, string>> = {
  pdf: 'PDF',
  xlsx: 'Excel',
  csv: 'CSV',
  picture: 'picture',
};

const MAYBE_MAILED =
  'Haijulikani kama barua pepe imetumwa: jibu la server halikufika. Angalia mailbox kabla ya kuituma tena.';

const ALL_DAYS = 'Sikuchuja kwa tarehe: ni za siku zote. Kwa kipindi kimoja, fungua module na uchague tarehe.';

interface ExportSteps<Kind extends ActionKind> {
  /** For somebody who isn't signed in. */
  readonly signIn?: string;
  /** Why the user may not have it: asked before anything is read, shown or sent. */
  refusal?(action: AssistantAction<Kind>, options: ActionOptions): string | null;
  /** What will be made, counted by the rules by which it is made. */
  preview?(action: AssistantAction<Kind>, token: string, options: ActionOptions): Promise<ActionPreview>;
  run(action: AssistantAction<Kind>, token: string, options: ActionOptions): Promise<AssistantActionResult>;
}

/** What leaves the chat as a file or a mail. A text that names WhatsApp titles the share sheet for it. */
export function exportRow<Kind extends ActionKind>({
  signIn = 'Please sign in again to export.',
  refusal,
  preview,
  run,
}: ExportSteps<Kind>): ActionRow<Kind> {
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
        // Of all these, only mails change something.
        if (isUnclearWriteError(error)) return { message: MAYBE_MAILED };
        throw error;
      }
    },
  };
}

/** A file holds the rows of all days: whoever named some of them must not take it for theirs. */
function withAllDays<Reply extends { readonly message: string }>(
  reply: Reply,
  action: object,
  { userText = '' }: ActionOptions,
): Reply {
  const isOfDays = isOfPeriod(action) || ('file' in action && isOfPeriod(action.file));
  return SOME_DAYS.test(userText) && !isOfDays ? { ...reply, message: `${reply.message}\n\n${ALL_DAYS}` } : reply;
}

function isOfPeriod(action: unknown): boolean {
  return isJsonRecord(action) && action.period !== undefined;
}

/** For what belongs to a module: whoever may not see it reads the sentence. */
export function onlyWith(moduleId: string, sentence: string) {
  return (_: unknown, { role, showAllModules }: ActionOptions): string | null =>
    canAccessModule(moduleId, role, showAllModules) ? null : sentence;
}

export function willDo(...lines: readonly (string | false | undefined)[]): ActionPreview {
  return { ok: true, message: lines.filter(Boolean).join('\n') };
}

export function wontDo(message: string): ActionPreview {
  return { ok: false, message };
}

/** A browser downloads the file: there is no share sheet to speak of. */
export function whatsAppHint({ userText }: ActionOptions, hint: string): string {
  return wantsWhatsAppShareFromText(userText) && !browserPage() ? hint : '';
}
