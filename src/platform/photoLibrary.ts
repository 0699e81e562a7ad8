import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

import { openOnce } from './openOnce';

export interface PhotoLibrary {
  /** Asks for permission, which browsers always have. */
  requestAccess(): Promise<boolean>;
  /** Lets the user choose one picture. Returns the location of a temporary copy, or null if cancelled. */
  choosePicture(): Promise<string | null>;
  /** Like `choosePicture`, for several pictures in the chosen order. */
  choosePictures(): Promise<readonly string[]>;
}

const openGallery = openOnce(launchImageLibraryAsync);

export const photoLibrary: PhotoLibrary = {
  requestAccess: async () => (await requestMediaLibraryPermissionsAsync()).granted,
  async choosePicture() {
    const picked = await openGallery({ mediaTypes: ['images'], quality: 0.85, allowsEditing: false });
    return picked?.assets?.[0]?.uri || null;
  },
  async choosePictures() {
    const picked = await openGallery({
      mediaTypes: ['images'],
      quality: 0.85,
      allowsMultipleSelection: true,
      orderedSelection: true,
    });
    return (picked?.assets ?? []).flatMap(({ uri }) => uri || []);
  },
};
