/** A file that was picked for an employee and isn't saved yet. */
export interface PickedPaper {
  /** Empty while nobody was selected. */
  readonly employeeId: string;
  readonly name: string;
  readonly mime: string;
  readonly base64: string;
}

const SENT_TYPES = ['image/jpeg', 'image/png', 'application/pdf'];

/** What the server is told that a file is; it knows these three. */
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

/** What a browser can show safely: a PDF or a picture made of dots, by its first bytes. Null for anything else. */
export function shownType(content: Uint8Array): string | null {
  const start = String.fromCharCode(...content.subarray(0, 1024));
  const picture = PICTURE_SIGNS.find(([, sign]) => sign.test(start));
  return picture?.[0] ?? (start.includes('%PDF-') ? 'application/pdf' : null);
}

/** What is left of a picked file once `employeeId` is shown: it never goes to somebody else. */
export function documentDraftForEmployee(paper: PickedPaper | null, employeeId: string): PickedPaper | null {
  if (!paper || !employeeId || paper.employeeId === employeeId) return paper;
  // Picked before anybody was selected, it is for the first one who is.
  return paper.employeeId ? null : { ...paper, employeeId };
}
