import { getDocumentAsync } from 'expo-document-picker';

export interface ChosenDocument {
  readonly name: string;
  readonly mime: string;
  /** Puts the file itself into a form that is sent, under its name and type. */
  addTo(form: FormData, field: string): void;
}

export interface DocumentPicker {
  /** Lets the user choose one file of these media types; null when cancelled. */
  choose(types: readonly string[]): Promise<ChosenDocument | null>;
}

export const documentPicker: DocumentPicker = {
  async choose(types) {
    const { assets } = await getDocumentAsync({ type: [...types], copyToCacheDirectory: true });
    const [asset] = assets ?? [];
    if (!asset) return null;
    const name = asset.name || 'delivery-proof';
    const mime = asset.mimeType || 'application/pdf';
    return {
      name,
      mime,
      addTo(form, field) {
        if (asset.file) form.append(field, asset.file);
        // A phone reads the file from its place while it sends the form.
        else form.append(field, { uri: asset.uri, name, type: mime });
      },
    };
  },
};
