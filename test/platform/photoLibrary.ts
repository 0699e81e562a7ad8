import type { PhotoLibrary } from '../../src/platform/photoLibrary';

let allowed = true;
let chosen: string | null = null;

/** Sets what the user does when asked for a picture. */
export function setPhotoChoice(next: { readonly allowed?: boolean; readonly chosen?: string | null }): void {
  allowed = next.allowed ?? true;
  chosen = next.chosen ?? null;
}

export const photoLibrary: PhotoLibrary = {
  requestAccess: async () => allowed,
  choosePicture: async () => chosen,
  choosePictures: async () => (chosen ? [chosen] : []),
};
