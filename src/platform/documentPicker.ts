import { type DocumentPickerAsset, getDocumentAsync } from 'expo-document-picker';
import { Platform } from 'react-native';

import { ANDROID_CSV_TYPES, addFileEnding, findFileType, UNKNOWN_TYPE } from './fileTypes';
import { openOnce } from './openOnce';

export interface PickedDocument {
  readonly name: string;
  readonly mime: string;
  /** Pictures can be shown from this address. */
  readonly uri: string;
  /** In bytes, if the device says. */
  readonly size?: number;
  /** The browser's own file object. Read it with `readPickedFileBase64`. */
  readonly file?: File;
  /** Adds the file to a form, with its name and type. Pass `mime` if you know a better type. */
  addTo(form: FormData, field: string, mime?: string): void;
}

/** Name and type for files whose device gives none. */
type Unnamed = Pick<PickedDocument, 'name' | 'mime'>;

const UNNAMED: Unnamed = { name: 'document', mime: 'application/octet-stream' };

export interface DocumentPicker {
  /** Lets the user choose one file of these media types. Null if cancelled. */
  choose(types: readonly string[], unnamed?: Unnamed): Promise<PickedDocument | null>;
  /** Like `choose`, for several files. Empty if cancelled. */
  chooseSeveral(types: readonly string[]): Promise<readonly PickedDocument[]>;
}

const openFilePicker = openOnce(getDocumentAsync);

export const documentPicker: DocumentPicker = {
  async choose(types, unnamed = UNNAMED) {
    const picked = await openFilePicker({ type: choosableTypes(types), copyToCacheDirectory: true });
    const [asset] = picked?.assets ?? [];
    return asset ? chosenDocument(asset, unnamed) : null;
  },
  async chooseSeveral(types) {
    const picked = await openFilePicker({
      type: choosableTypes(types),
      multiple: true,
      copyToCacheDirectory: true,
    });
    return (picked?.assets ?? []).map((asset) => chosenDocument(asset, UNNAMED));
  },
};

/**
 * Browsers and iPhones recognise files by the ending of their name. Android only compares types, and the app that has
 * saved a file decides about its type. Other files are greyed out.
 */
function choosableTypes(types: readonly string[]): string[] {
  if (Platform.OS !== 'android') return [...types];
  return [...types, ...(types.includes('text/csv') ? ANDROID_CSV_TYPES : []), UNKNOWN_TYPE];
}

function chosenDocument(asset: DocumentPickerAsset, unnamed: Unnamed): PickedDocument {
  const given = asset.name || unnamed.name;
  const mime = findFileType(given, asset.mimeType ?? '') || unnamed.mime;
  const name = addFileEnding(given, mime);
  return createPickedDocument({ name, mime, uri: asset.uri, size: asset.size }, asset.file);
}

/** `file` is the browser's own file object. */
export function createPickedDocument(facts: Omit<PickedDocument, 'addTo' | 'file'>, file?: File): PickedDocument {
  const { name, uri } = facts;
  return {
    ...facts,
    file,
    addTo(form, field, type = facts.mime) {
      if (file) form.append(field, new File([file], name, { type }));
      // Phones read the file from its location while they send the form. They would send "a b.pdf" as "a%20b.pdf".
      else form.append(field, { uri, name: name.replace(/[^\w.()-]+/g, '_'), type });
    },
  };
}
