import type { PickedFile } from '@/platform/pickedFile';

/** A paper that the user chose, photographed, shared or dropped: all readers of papers take it. */
export interface PickedFileAsset extends PickedFile {
  /** As the user sees it. Where there is none, the location tells what kind of file it is. */
  readonly name?: string;
}

function endsLike({ name, uri }: PickedFileAsset, ending: RegExp): boolean {
  return ending.test(name ?? uri);
}

export function isPdfFile(file: PickedFileAsset): boolean {
  return endsLike(file, /\.pdf$/i);
}

export function isPictureFile(file: PickedFileAsset): boolean {
  return endsLike(file, /\.(?:png|jpe?g|webp|heic|gif)$/i);
}

export function isSheetFile(file: PickedFileAsset): boolean {
  return endsLike(file, /\.(?:xlsx?|csv)$/i);
}
