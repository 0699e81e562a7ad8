import { type DialogChoice, showAlert, showChoiceDialog } from '@/platform/dialogs';
import { log } from '@/platform/log';
import { type ExportFileKind, fileKindName, withWhatsAppShareTarget } from './shareTarget';

/** Exports a list in the chosen format, and shows its own errors. */
export type ExportHandler = (format: ExportFileKind) => Promise<void>;

/** Whether the user's text asks for an export by WhatsApp. "wa.me" is the address of WhatsApp links. */
export function wantsWhatsAppShareFromText(text: string | null | undefined): boolean {
  return /\b(whats\s*app|wa\.me)\b/i.test(text ?? '');
}

export async function promptWhatsAppExportFormat(
  reportTitle: string,
  formats: readonly ExportFileKind[],
  onExport: ExportHandler,
): Promise<void> {
  const choices = [...new Set(formats)].map((value): DialogChoice<ExportFileKind | null> => {
    return { label: fileKindName(value), value };
  });
  if (choices.length === 0) {
    await showAlert('WhatsApp', 'No export formats available for this list.');
    return;
  }
  const format = await showChoiceDialog(
    'WhatsApp export',
    `Choose file type for ${reportTitle}. Pick WhatsApp on the share sheet to send the file.`,
    [...choices, { label: 'Cancel', value: null, tone: 'cancel' }],
  );
  if (!format) return;
  withWhatsAppShareTarget(() => onExport(format)).catch((error: unknown) => log.warn('WhatsApp export', error));
}
