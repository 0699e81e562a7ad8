export type ExportShareTarget = 'default' | 'whatsapp';

export type ExportFileKind = 'pdf' | 'xlsx' | 'picture' | 'zip' | 'csv' | 'attachment';

/** Determines the title of the share dialog. */
export interface ShareTitleOptions {
  readonly reportTitle?: string;
  /** If missing, the target set by `withWhatsAppShareTarget` applies. */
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

/** While the action runs, the titles of all share dialogs mention WhatsApp. */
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
