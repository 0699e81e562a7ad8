/** Types of the files that users attach or have read, by the ending of their name. */
const TYPES: Readonly<Record<string, string>> = {
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.csv': 'text/csv',
  '.xls': 'application/vnd.ms-excel',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  '.doc': 'application/msword',
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
};

/** Not the year in "Invoice 3.12.2026". */
export const FILE_ENDING = /\.[a-z]\w{1,4}$/i;

/** Types that Android reports for CSV files, depending on the app that has saved them. */
export const ANDROID_CSV_TYPES = [
  'text/comma-separated-values',
  'application/csv',
  'application/vnd.ms-excel',
  'text/plain',
];

/** Android's type for files that it doesn't know, such as many downloads. */
export const UNKNOWN_TYPE = 'application/octet-stream';

const VAGUE_TYPES = ['', UNKNOWN_TYPE, ...ANDROID_CSV_TYPES];

/** The file's type. If the device may be wrong, the name decides. */
export function findFileType(name: string, reported: string): string {
  const [ending = ''] = FILE_ENDING.exec(name.toLowerCase()) ?? [];
  return (VAGUE_TYPES.includes(reported) && TYPES[ending]) || reported;
}

/** Some apps give a name without an ending, but other code needs it. */
export function addFileEnding(name: string, type: string): string {
  const [ending = ''] = Object.entries(TYPES).find(([, known]) => known === type) ?? [];
  return FILE_ENDING.test(name) ? name : `${name}${ending}`;
}
