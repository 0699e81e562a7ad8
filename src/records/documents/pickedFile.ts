import type { PickedFile } from '@/platform/pickedFile';

/** A document that the user has chosen, photographed, shared or dropped. */
export interface PickedFileAsset extends PickedFile {
  /** The file's name as the user sees it. If there is none, `uri` tells the type of the file. */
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
