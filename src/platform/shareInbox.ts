import { Directory, File, Paths } from 'expo-file-system';
import { clearSharedPayloads, getSharedPayloads } from 'expo-sharing';

import { keyValueStore } from './keyValueStore';

/** Where files that other apps share into this one wait until somebody has dealt with them. */
export interface ShareInbox {
  /** The last one, with its name, type and location; it stays, also when the app ends. */
  peek(): Promise<unknown>;
  /** Nothing waits any more. A file that a form has taken over can still be read until the app starts again. */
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
    // Several ask when the app comes back: the file is taken in once.
    taking = taking.then(takeIn, takeIn);
    await taking;
    const note = await readNote();
    sweep(note);
    const file = note && new File(folder(), note.file);
    // An update of the app may have moved its folder.
    return file?.exists ? { name: note?.name, mime: note?.mime, uri: file.uri } : null;
  },
  clear: () => keyValueStore.remove(NOTE),
};

/** The address that another app gives may end with this one: the file is copied at once. */
async function takeIn(): Promise<void> {
  const shared = getSharedPayloads().find(({ shareType }) => shareType === 'image' || shareType === 'file');
  if (!shared) return;
  const source = new File(shared.value);
  const mime = shared.mimeType ?? '';
  const name = named(decodeURIComponent(shared.value).split(/[/:]/).at(-1) ?? '', mime);
  const file = `${Date.now()}${Paths.extname(name)}`;
  folder().create({ intermediates: true, idempotent: true });
  await source.copy(new File(folder(), file));
  const note: Note = { file, name, mime };
  await keyValueStore.set(NOTE, JSON.stringify(note));
  clearSharedPayloads();
}

const ENDINGS: Readonly<Record<string, string>> = {
  'application/pdf': '.pdf',
  'image/png': '.png',
  'image/jpeg': '.jpg',
};

/** Some apps give a number for a name; readers go by its ending. */
function named(name: string, mime: string): string {
  return Paths.extname(name) ? name : `${name || 'document'}${ENDINGS[mime] ?? ''}`;
}

/** Once after the start, when no form can need them any more. */
function sweep(note: Note | null): void {
  if (isSwept) return;
  isSwept = true;
  if (!folder().exists) return;
  for (const entry of folder().list()) if (entry instanceof File && entry.name !== note?.file) entry.delete();
}
