const ALLOWED = { pdf: 'application/pdf', png: 'image/png', jpg: 'image/jpeg', jpeg: 'image/jpeg' } as const;
const REFUSED = ['exe', 'js', 'mjs', 'html', 'htm', 'svg', 'sh', 'bat', 'php'];
const TYPES = ['application/pdf', 'image/png', 'image/jpeg', 'image/jpg'];
const UNTOLD = 'application/octet-stream';
const MOST_BYTES = 12 * 1024 * 1024;

interface FileFacts {
  readonly name: string;
  /** The MIME type that the device reports. May be empty. */
  readonly type: string;
  readonly size?: number;
}

function typeByName(name: string): string {
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  return Object.entries(ALLOWED).find(([known]) => known === extension)?.[1] ?? '';
}

/** Explains why the file can't be attached to a document. Null if it can. */
export function validateDocumentFile({ name, type, size }: FileFacts): string | null {
  const file = name.trim();
  const extension = file.slice(file.lastIndexOf('.') + 1).toLowerCase();
  if (!file || REFUSED.includes(extension)) return 'Choose a PDF or image. Executable files are not allowed.';
  const kind = type.trim().toLowerCase();
  const isUntold = kind === '' || kind === UNTOLD;
  if (!TYPES.includes(kind) && !(isUntold && typeByName(file))) return 'Choose a PDF, PNG, or JPG file.';
  return size !== undefined && size > MOST_BYTES ? 'Document file is too large (max 12 MB).' : null;
}

/** The MIME type to send. If the device doesn't know it, the file name decides. */
export function documentFileType({ name, type }: Omit<FileFacts, 'size'>): string {
  return type && type !== UNTOLD ? type : typeByName(name) || type || UNTOLD;
}
