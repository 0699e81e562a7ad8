import type { PhotoLibrary } from '../../src/platform/photoLibrary';

let allowed = true;
let chosen: string | null = null;

/** Sets whether the user allows access to photos, and which one they choose. */
export function setPhotoChoice(next: { readonly allowed?: boolean; readonly chosen?: string | null }): void {
  allowed = next.allowed ?? true;
  chosen = next.chosen ?? null;
}

export const photoLibrary: PhotoLibrary = {
  requestAccess: async () => allowed,
  choosePicture: async () => chosen,
  choosePictures: async () => (chosen ? [chosen] : []),
};
