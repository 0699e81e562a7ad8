import { lightPhoto } from '@/core/camera/photoFor';
import { showAlert } from '@/platform/dialogs';
import { documentCamera } from '@/platform/documentCamera';
import { type ChosenDocument, documentPicker } from '@/platform/documentPicker';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { base64ToBytes } from '@/reports/writers/base64';

import { mimeFor, type PickedPaper, shownType } from './pickedPaper';

export type PaperSource = 'files' | 'gallery' | 'camera';

type Chosen = Pick<ChosenDocument, 'name' | 'mime' | 'uri' | 'size' | 'file'>;

const ACCEPTED = ['application/pdf', 'image/*'];
/** In bytes: what goes over a weak line as it is. */
const LIGHT_ENOUGH = 1_000_000;

/** Reads what the user picks for an employee; null when nothing was picked. Fails for what is no PDF and no photo. */
export async function pickPaper(source: PaperSource, employeeId: string): Promise<PickedPaper | null> {
  if (source !== 'files' && !(await documentCamera.requestAccess(source))) {
    await showAlert('Photos', 'Permission is required to choose a photo.');
    return null;
  }
  const chosen =
    source === 'files'
      ? await documentPicker.choose(ACCEPTED, { name: 'document.pdf', mime: '' })
      : await documentCamera.takePicture(source, `photo-${Date.now()}.jpg`);
  if (!chosen) return null;
  return readPaper(source === 'files' ? chosen : await madeLight(chosen), employeeId);
}

async function madeLight(photo: Chosen): Promise<Chosen> {
  if (photo.size !== undefined && photo.size <= LIGHT_ENOUGH) return photo;
  const uri = await lightPhoto(photo.uri);
  return uri === photo.uri ? photo : { name: photo.name, mime: 'image/jpeg', uri };
}

async function readPaper(chosen: Chosen, employeeId: string): Promise<PickedPaper> {
  const base64 = await readPickedFileBase64(chosen);
  const { name, mime } = chosen;
  // Some cameras have formats of their own. A drawing is a page with code in it.
  const isPaper = shownType(base64ToBytes(base64.slice(0, 1368))) !== null || /^image\/(?!svg)/.test(mime);
  if (!isPaper || !base64) throw new Error(`${name} is no PDF and no photo. Choose another file.`);
  return { employeeId, name, mime: mimeFor(name, mime), base64 };
}
