import type { UploadedFile } from './upload';

export function classifyWebFile(file: { readonly name: string; readonly type: string }): UploadedFile['kind'] {
  const [name, type] = [file.name.toLowerCase(), file.type.toLowerCase()];
  if (type.startsWith('image/') || /\.(?:png|jpe?g|webp|gif|heic|bmp)$/.test(name)) return 'image';
  if (type === 'application/pdf' || name.endsWith('.pdf')) return 'pdf';
  return /spreadsheet|excel|^text\/csv$/.test(type) || /\.(?:xlsx?|csv)$/.test(name) ? 'excel' : 'other';
}

/** Files from the browser are read directly, so there is no object URL to release. */
export function webFilesFromFileList(files: readonly File[]): readonly UploadedFile[] {
  return files.map((file) => ({ uri: '', name: file.name || 'upload', file, kind: classifyWebFile(file) }));
}
