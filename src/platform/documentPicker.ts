import { type DocumentPickerAsset, getDocumentAsync } from 'expo-document-picker';

export interface ChosenDocument {
  readonly name: string;
  readonly mime: string;
  /** Puts the file itself into a form that is sent, under its name and type. */
  addTo(form: FormData, field: string): void;
}

/** What a file is called where the device doesn't say it. */
type Unnamed = Pick<ChosenDocument, 'name' | 'mime'>;

const UNNAMED: Unnamed = { name: 'document', mime: 'application/octet-stream' };

export interface DocumentPicker {
  /** Lets the user choose one file of these media types; null when cancelled. */
  choose(types: readonly string[], unnamed?: Unnamed): Promise<ChosenDocument | null>;
  /** The same for several files; none when cancelled. */
  chooseSeveral(types: readonly string[]): Promise<readonly ChosenDocument[]>;
}

export const documentPicker: DocumentPicker = {
  async choose(types, unnamed = UNNAMED) {
    const { assets } = await getDocumentAsync({ type: [...types], copyToCacheDirectory: true });
    const [asset] = assets ?? [];
    return asset ? chosenDocument(asset, unnamed) : null;
  },
  async chooseSeveral(types) {
    const { assets } = await getDocumentAsync({ type: [...types], multiple: true, copyToCacheDirectory: true });
    return (assets ?? []).map((asset) => chosenDocument(asset, UNNAMED));
  },
};

function chosenDocument(asset: DocumentPickerAsset, unnamed: Unnamed): ChosenDocument {
  const name = asset.name || unnamed.name;
  const mime = asset.mimeType || unnamed.mime;
  return {
    name,
    mime,
    addTo(form, field) {
      if (asset.file) form.append(field, asset.file);
      // A phone reads the file from its place while it sends the form.
      else form.append(field, { uri: asset.uri, name, type: mime });
    },
  };
}
