import { chosenFile } from '@/platform/documentPicker';
import { clearSharedInbox } from '@/records/clearSharedInbox';
import { takePendingFleetDocument } from '@/records/trucks/pendingFleetDocument';

import { documentFileType } from './documentFile';
import type { DocumentFormDesk } from './documentFormDesk';
import { formOfSharedDocument } from './sharedDocument';

/** Opens the form of a paper that was shared into the app, if one waits. Its file was read already. */
export function openFormFromSharedDocument(desk: DocumentFormDesk): void {
  const shared = takePendingFleetDocument();
  if (!shared) return;
  const { name, mime: type = '', uri } = shared;
  const mime = documentFileType({ name, type });
  desk.open(formOfSharedDocument(shared), uri ? chosenFile({ name, mime, uri }) : null);
  if (!shared.keepInbox) void clearSharedInbox();
}
