import { askChoice, type DialogChoice, showAlert } from '@/platform/dialogs';
import { log } from '@/platform/log';
import { type ExportFileKind, fileKindName, withWhatsAppShareTarget } from './shareTarget';

/** Exports a list in the format that the user picked; tells about its own failures. */
export type ExportInFormat = (format: ExportFileKind) => Promise<void>;

/** Tells whether somebody asks for an export by WhatsApp, also by its short link. */
export function wantsWhatsAppShareFromText(text: string | null | undefined): boolean {
  return /\b(whats\s*app|wa\.me)\b/i.test(text ?? '');
}

/** Asks for the file type of an export that goes to WhatsApp, and runs it. */
export async function promptWhatsAppExportFormat(
  reportTitle: string,
  formats: readonly ExportFileKind[],
  onExport: ExportInFormat,
): Promise<void> {
  const choices = [...new Set(formats)].map((value): DialogChoice<ExportFileKind | null> => {
    return { label: fileKindName(value), value };
  });
  if (choices.length === 0) {
    await showAlert('WhatsApp', 'No export formats available for this list.');
    return;
  }
  const format = await askChoice(
    'WhatsApp export',
    `Choose file type for ${reportTitle}. Pick WhatsApp on the share sheet to send the file.`,
    [...choices, { label: 'Cancel', value: null, tone: 'cancel' }],
  );
  if (!format) return;
  withWhatsAppShareTarget(() => onExport(format)).catch((error: unknown) => log.warn('WhatsApp export', error));
}
