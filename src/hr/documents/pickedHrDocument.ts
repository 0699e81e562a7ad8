/** A file that was picked for an employee and isn't saved yet. */
export interface PickedHrDocument {
  /** Empty if no employee was selected when the file was picked. */
  readonly employeeId: string;
  readonly name: string;
  readonly mime: string;
  readonly base64: string;
}

const SENT_TYPES = ['image/jpeg', 'image/png', 'application/pdf'];

/** The file type to send. The server accepts only these three. */
export function mimeFor(name: string, givenType: string): string {
  const type = givenType.toLowerCase().replace('image/jpg', 'image/jpeg');
  if (SENT_TYPES.includes(type)) return type;
  if (/\.png$/i.test(name)) return 'image/png';
  return /\.pdf$/i.test(name) ? 'application/pdf' : 'image/jpeg';
}

const PICTURE_SIGNS: readonly (readonly [type: string, sign: RegExp])[] = [
  ['image/png', /^\x89PNG/],
  ['image/jpeg', /^\xff\xd8\xff/],
  ['image/gif', /^GIF8/],
  ['image/webp', /^RIFF.{4}WEBP/s],
  ['image/bmp', /^BM/],
];

/** Detects a PDF or an image by its first bytes. Null for files that a browser can't show safely. */
export function detectViewableFileType(content: Uint8Array): string | null {
  const start = String.fromCharCode(...content.subarray(0, 1024));
  const picture = PICTURE_SIGNS.find(([, sign]) => sign.test(start));
  return picture?.[0] ?? (start.includes('%PDF-') ? 'application/pdf' : null);
}

/** Returns the picked file if it may be saved for `employeeId`. Null if it was picked for another employee. */
export function documentDraftForEmployee(paper: PickedHrDocument | null, employeeId: string): PickedHrDocument | null {
  if (!paper || !employeeId || paper.employeeId === employeeId) return paper;
  // A file picked before any employee was selected belongs to the first one selected.
  return paper.employeeId ? null : { ...paper, employeeId };
}
