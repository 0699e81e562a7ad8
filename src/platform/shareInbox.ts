import { Directory, File, Paths } from 'expo-file-system';
import { clearSharedPayloads, getResolvedSharedPayloadsAsync } from 'expo-sharing';

import { addFileEnding, FILE_ENDING } from './fileTypes';
import { keyValueStore } from './keyValueStore';

/** A file that another app has shared with this one waits here until the user has dealt with it. */
export interface ShareInbox {
  /** The last shared file with its name, type and location. It stays here even if the app closes. */
  peek(): Promise<unknown>;
  /** Removes the file from the inbox. A form that has already taken the file can read it until the app starts again. */
  clear(): Promise<void>;
}

const NOTE = 'harbo.shared-file';

interface Note {
  readonly file: string;
  readonly name: string;
  readonly mime: string;
}

let isSwept = false;
let taking = Promise.resolve();

const folder = () => new Directory(Paths.document, 'shared');

async function readNote(): Promise<Note | null> {
  const text = await keyValueStore.get(NOTE);
  return text ? JSON.parse(text) : null;
}

export const shareInbox: ShareInbox = {
  async peek() {
    // Several callers ask at the same time, but the file must be copied only once.
    taking = taking.then(takeIn, takeIn);
    await taking;
    const note = await readNote();
    sweep(note);
    const file = note && new File(folder(), note.file);
    // An app update may have moved the folder, so the address is built anew.
    return file?.exists ? { name: note?.name, mime: note?.mime, uri: file.uri } : null;
  },
  clear: () => keyValueStore.remove(NOTE),
};

/** Copies the shared file immediately: its address may stop working when this app closes. */
async function takeIn(): Promise<void> {
  const payloads = await getResolvedSharedPayloadsAsync();
  const shared = payloads.find(({ shareType }) => shareType === 'image' || shareType === 'file');
  if (!shared) return;
  const source = new File(shared.value);
  const mime = shared.mimeType ?? '';
  const name = addFileEnding(shared.originalName || 'document', mime);
  const file = `${Date.now()}${FILE_ENDING.exec(name) ?? ''}`;
  folder().create({ intermediates: true, idempotent: true });
  await source.copy(new File(folder(), file));
  const note: Note = { file, name, mime };
  await keyValueStore.set(NOTE, JSON.stringify(note));
  clearSharedPayloads();
}

/** Deletes old shared files, once after the start, when no form needs them any more. */
function sweep(note: Note | null): void {
  if (isSwept) return;
  isSwept = true;
  if (!folder().exists) return;
  for (const entry of folder().list()) if (entry instanceof File && entry.name !== note?.file) entry.delete();
}
