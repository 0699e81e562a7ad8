import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from '../language/phrases';
import type { AssistantTurnOptions } from '../turn/turn';
import type { ActionKind, AssistantAction } from './assistantAction';

/** Files, mails and new records. The user sees what they will contain, and confirms them. */
const SHOWN_FIRST: ReadonlySet<ActionKind> = new Set([
  'export_bank_pdf',
  'export_bank_picture',
  'export_invoices_pdf',
  'export_invoices_excel',
  'export_invoices_picture',
  'export_truck_owner_report',
  'export_bank_balance_report',
  'export_supplier_balance_report',
  'export_module_list',
  'export_data',
  'export_records',
  'export_shown',
  'export_routes_without_invoice',
  'email_truck_owner_report',
  'email_invoices',
  'email_file',
  'crud_create',
  'post_position',
]);

/** These always need a yes: a mail can't be called back, and colleagues see a new record at once. */
const NEVER_AT_ONCE: readonly ActionKind[] = [
  'crud_create',
  'post_position',
  'email_truck_owner_report',
  'email_invoices',
  'email_file',
];

const ORDERED = createPhraseRegex(
  'amri, amuuru, amurisha, amuru, fanya, kifanye, ifanye, ufanye, nitumie, execute, do it now, kazi gani, fanya sasa, ' +
    'fanya hiyo, kifanyie, ifanyie',
);
const FILE_ORDERED =
  /\b(?:export|toa|nipatie|nipe|pakua|download|hifadhi)\b.*\b(?:pdf|excel|xlsx|csv|picture|picha|png)\b/;

/** Removed from the start of a message in this order, each once. */
const YES = /^(?:ndio|yes|sawa|ok|okay)[,\s-]+/i;
// "Amri zangu" (my commands) asks for the log of commands.
const COMMAND = /^(?:amri(?!\s+zangu)|amuuru|amurisha|amuru)[,\s:-]+/i;
const DO_IT = /^(?:fanya|kifanye|ifanye|ufanye|nitumie|execute)[,\s:-]+/i;
const DASHES = /^[-–—,:;\s]+/;

function without(text: string, announcements: readonly RegExp[]): string {
  const typed = text.trim();
  return announcements.reduce((left, words) => left.replace(words, ''), typed).trim() || typed;
}

/** Removes words that only announce a command, such as "yes" and "execute". */
export function stripExecuteCommandPrefix(text: string | null | undefined): string {
  return without(text ?? '', [YES, COMMAND, DO_IT, DASHES]);
}

/** Like `stripExecuteCommandPrefix`, but keeps "fanya" (do) and "nitumie" (send me), which also say what is wanted. */
export function stripCommandIntroduction(text: string): string {
  return without(text, [YES, COMMAND, DASHES]);
}

export function actionNeedsConfirmation(action: AssistantAction): boolean {
  return SHOWN_FIRST.has(action.kind);
}

export function isImperativeExecuteRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  return ORDERED.test(said) || FILE_ORDERED.test(said);
}

type Speaker = Pick<AssistantTurnOptions, 'userContext' | 'voiceVerified'>;

/** True if the action may run without a yes. */
export function shouldExecuteActionImmediately(options: Speaker, text: string, action: AssistantAction): boolean {
  if (!actionNeedsConfirmation(action)) return true;
  if (NEVER_AT_ONCE.includes(action.kind)) return false;
  if (action.kind === 'export_data' || FILE_ORDERED.test(normalizeAssistantText(text))) return true;
  const isAdmin = options.userContext?.isAdmin === true;
  return isAdmin && (options.voiceVerified === true || isImperativeExecuteRequest(text));
}

/** The line above the result, if an action ran without its usual confirmation. */
export function directExecuteAck(options: Speaker, text: string, action: AssistantAction): string | undefined {
  if (!actionNeedsConfirmation(action) || !shouldExecuteActionImmediately(options, text, action)) return undefined;
  if (options.voiceVerified && options.userContext?.isAdmin) return '✓ Amri imepokelewa — nafanya sasa.';
  return isImperativeExecuteRequest(text) ? '✓ Nafanya sasa.' : undefined;
}
