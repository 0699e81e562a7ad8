import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

export interface PhotoLibrary {
  /** Asks for the right to read the library; a browser always has it. */
  requestAccess(): Promise<boolean>;
  /** Lets the user choose one picture and gives the location of a passing copy; null when cancelled. */
  choosePicture(): Promise<string | null>;
  /** The same for several, in the order in which they were chosen. */
  choosePictures(): Promise<readonly string[]>;
}

export const photoLibrary: PhotoLibrary = {
  requestAccess: async () => (await requestMediaLibraryPermissionsAsync()).granted,
  async choosePicture() {
    const { assets } = await launchImageLibraryAsync({ mediaTypes: ['images'], quality: 0.85, allowsEditing: false });
    return assets?.[0]?.uri || null;
  },
  async choosePictures() {
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: ['images'],
      quality: 0.85,
      allowsMultipleSelection: true,
      orderedSelection: true,
    });
    return (assets ?? []).flatMap(({ uri }) => uri || []);
  },
};
