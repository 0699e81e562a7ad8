/*
 * Gets files from the camera, the photo library or the document picker, and turns each into an
 * `UploadedFile` with an address, a name and a kind. Intents that have an entry in `PAPERS` first
 * ask for the source; the others go straight to the document picker. Refused access gives an empty
 * list, just as cancelling does, so callers can't tell the two apart.
 */
import { showChoiceDialog } from '@/platform/dialogs';
import { documentCamera } from '@/platform/documentCamera';
import { documentPicker } from '@/platform/documentPicker';
import { photoLibrary } from '@/platform/photoLibrary';
import { acceptedFiles } from './fileNames';
import { unreadableFilesMessage } from './unreadableFilesMessage';
import type { UploadedFile, UploadIntent } from './upload';
import { classifyWebFile } from './uploadedFiles';

/** Lets the user choose files. Returns none if the user cancels. */
export type ChooseFiles = (intent: UploadIntent) => Promise<readonly UploadedFile[]>;

const TYPES = [
  [
    'excel',
    ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'application/vnd.ms-excel', 'text/csv'],
  ],
  ['pdf', ['application/pdf']],
  ['image', ['image/png', 'image/jpeg', 'image/*']],
] as const;

interface PaperTexts {
  readonly title: string;
  readonly message: string;
  readonly pictures: string;
  /** The name for a photo, such as "Slip". */
  readonly picture: string;
}

/** Documents that users may also photograph. */
const PAPERS: Partial<Readonly<Record<UploadIntent, PaperTexts>>> = {
  slip: {
    title: 'Pakia slip',
    message: 'Chagua picha moja au nyingi, au faili (PDF/picha).',
    pictures: 'Picha (wingi)',
    picture: 'Slip',
  },
  invoice: {
    title: 'Pakia invoice',
    message: 'Chagua picha ya invoice au faili (PDF/picha).',
    pictures: 'Picha',
    picture: 'Invoice photo',
  },
};

export const chooseFiles: ChooseFiles = async (intent) => {
  const paper = PAPERS[intent];
  if (!paper) return chooseDocuments(intent);
  // The choices carry functions and not files, so the camera or a picker opens only once the user
  // has chosen it.
  const choose = await showChoiceDialog<() => Promise<readonly UploadedFile[]>>(paper.title, paper.message, [
    { label: 'Piga picha', value: () => takePicture(paper.picture) },
    { label: paper.pictures, value: () => choosePictures(paper.picture) },
    { label: 'Faili (PDF/picha)', value: () => chooseDocuments(intent) },
    { label: 'Ghairi', value: async () => [], tone: 'cancel' },
  ]);
  return choose();
};

async function chooseDocuments(intent: UploadIntent): Promise<readonly UploadedFile[]> {
  // Asks the check for unreadable files about one sample of each kind, so the picker offers what
  // this intent can read. If only the sheet is refused, the types of PDF and pictures remain.
  const types = TYPES.flatMap(([kind, ofKind]) =>
    unreadableFilesMessage(intent, [{ name: '', kind }]) === null ? ofKind : [],
  );
  // Both pickers must end in a list. For one file, `flat()` turns `[file]` into itself, and
  // `[[]]`, when nothing was chosen, into an empty list.
  const chosen = acceptedFiles[intent].oneOnly
    ? [(await documentPicker.choose(types)) ?? []].flat()
    : await documentPicker.chooseSeveral(types);
  return chosen.map(({ uri, name, mime }) => ({ uri, name, kind: classifyWebFile({ name, type: mime }) }));
}

/**
 * The library gives only addresses, so the names are made from the position: two pictures of a
 * slip become "Slip 1" and "Slip 2".
 */
async function choosePictures(name: string): Promise<readonly UploadedFile[]> {
  if (!(await photoLibrary.requestAccess())) return [];
  const pictures = await photoLibrary.choosePictures();
  return pictures.map((uri, index) => ({ uri, name: `${name} ${index + 1}`, kind: 'image' }));
}

async function takePicture(name: string): Promise<readonly UploadedFile[]> {
  if (!(await documentCamera.requestAccess('camera'))) return [];
  const picture = await documentCamera.takePicture('camera');
  return picture ? [{ uri: picture.uri, name, kind: 'image' }] : [];
}
