import { type DocumentPickerAsset, getDocumentAsync } from 'expo-document-picker';

export interface ChosenDocument {
  readonly name: string;
  readonly mime: string;
  /** Where a picture of it can be shown from. */
  readonly uri: string;
  /** In bytes, where the device says it. */
  readonly size?: number;
  /** The browser's own file: `readPickedFileBase64` reads it. */
  readonly file?: File;
  /** Puts the file itself into a form that is sent, under its name and type; `mime` where that is better known. */
  addTo(form: FormData, field: string, mime?: string): void;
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
  return chosenFile({ name, mime, uri: asset.uri, size: asset.size }, asset.file);
}

/** A file with what is known of it; `file` is the browser's own. */
export function chosenFile(facts: Omit<ChosenDocument, 'addTo' | 'file'>, file?: File): ChosenDocument {
  const { name, uri } = facts;
  return {
    ...facts,
    file,
    addTo(form, field, type = facts.mime) {
      if (file) form.append(field, new File([file], name, { type }));
      // A phone reads the file from its place while it sends the form.
      else form.append(field, { uri, name, type });
    },
  };
}
