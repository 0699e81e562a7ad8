export type ExportShareTarget = 'default' | 'whatsapp';

export type ExportFileKind = 'pdf' | 'xlsx' | 'picture' | 'zip' | 'csv' | 'attachment';

/** How the share dialog names an export. */
export interface ShareTitleOptions {
  readonly reportTitle?: string;
  /** Absent: the target that is active at the time. */
  readonly shareTarget?: ExportShareTarget;
}

const KIND_NAMES: Readonly<Record<ExportFileKind, string>> = {
  pdf: 'PDF',
  xlsx: 'Excel',
  picture: 'Picture',
  zip: 'ZIP',
  csv: 'CSV',
  attachment: 'File',
};

export function fileKindName(kind: ExportFileKind): string {
  return KIND_NAMES[kind];
}

let activeTarget: ExportShareTarget = 'default';

export function getActiveExportShareTarget(): ExportShareTarget {
  return activeTarget;
}

/** Titles every share dialog that opens during the action for WhatsApp. */
export async function withWhatsAppShareTarget<T>(action: () => Promise<T>): Promise<T> {
  activeTarget = 'whatsapp';
  try {
    return await action();
  } finally {
    activeTarget = 'default';
  }
}

export function resolveExportShareTarget(explicit?: ExportShareTarget): ExportShareTarget {
  return explicit ?? activeTarget;
}

export function resolveExportShareDialogTitle({
  fileKind,
  defaultTitle,
  reportTitle,
  shareTarget,
}: ShareTitleOptions & { readonly fileKind: ExportFileKind; readonly defaultTitle: string }): string {
  if (resolveExportShareTarget(shareTarget) !== 'whatsapp') return defaultTitle;
  const title = (reportTitle ?? defaultTitle).trim() || 'Report';
  return `WhatsApp — ${title} (${fileKindName(fileKind)})`;
}
