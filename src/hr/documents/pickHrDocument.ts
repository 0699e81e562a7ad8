import { shrinkPhoto } from '@/core/camera/takePhotoFor';
import { showAlert } from '@/platform/dialogs';
import { documentCamera } from '@/platform/documentCamera';
import { documentPicker, type PickedDocument } from '@/platform/documentPicker';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { base64ToBytes } from '@/reports/writers/base64';

import { detectViewableFileType, mimeFor, type PickedHrDocument } from './pickedHrDocument';

export type HrDocumentSource = 'files' | 'gallery' | 'camera';

type Chosen = Pick<PickedDocument, 'name' | 'mime' | 'uri' | 'size' | 'file'>;

const ACCEPTED = ['application/pdf', 'image/*'];
/** Size in bytes up to which a photo is uploaded without being compressed. */
const LIGHT_ENOUGH = 1_000_000;

/** Lets the user pick a file. Null if they cancel. Throws if it is neither a PDF nor a photo. */
export async function pickHrDocument(source: HrDocumentSource, employeeId: string): Promise<PickedHrDocument | null> {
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
  const uri = await shrinkPhoto(photo.uri);
  return uri === photo.uri ? photo : { name: photo.name, mime: 'image/jpeg', uri };
}

async function readPaper(chosen: Chosen, employeeId: string): Promise<PickedHrDocument> {
  const base64 = await readPickedFileBase64(chosen);
  const { name, mime } = chosen;
  // Accepts every image type, because some cameras have their own formats. SVG is refused because it can contain code.
  const isPaper = detectViewableFileType(base64ToBytes(base64.slice(0, 1368))) !== null || /^image\/(?!svg)/.test(mime);
  if (!isPaper || !base64) throw new Error(`${name} is neither a PDF nor a photo. Choose another file.`);
  return { employeeId, name, mime: mimeFor(name, mime), base64 };
}
