import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import type { PickedDocument } from '@/platform/documentPicker';
import type { AllocationBoardInternals } from './allocationBoardInternals';
import { type AllocationCard, allocationSaveKey, readSavedAllocationCard } from './allocationLanes';

/** Uploads and opens a truck's PDF. It always comes from the user, never from the app. */
export function createTruckPdfActions({ token, viewModel, putCard }: AllocationBoardInternals) {
  return {
    async uploadPdf({ truckId }: AllocationCard, file: PickedDocument): Promise<void> {
      // With its own key, an upload doesn't block finishing the truck's loading.
      await viewModel.runAction(allocationSaveKey('pdf', truckId, file.name), async () => {
        const body = new FormData();
        file.addTo(body, 'document', 'application/pdf');
        const path = apiPath`/trucks/allocation-board/${truckId}/pdf`;
        const card = readSavedAllocationCard(await mutateAuthedResource('POST', path, token, body));
        if (card) putCard(card);
      }, ['PDF not saved', 'The truck PDF could not be uploaded.']);
    },

    async shareStoredPdf({ pdf }: AllocationCard, fallback: string): Promise<void> {
      if (!pdf?.url) {
        return showAlert(
          'No stored PDF',
          'Upload a truck PDF on this card. A generated summary is not used in its place.',
        );
      }
      try {
        const { bytes, fileName } = await fetchAuthedBinary(pdf.url, token);
        if (new TextDecoder().decode(bytes.subarray(0, 4)) !== '%PDF') {
          throw new Error("Couldn't open the saved PDF. Upload it again.");
        }
        const [{ bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
          import('@/reports/writers/base64'),
          import('@/reports/writers/fileHandoff'),
        ]);
        const name = fileName.split(/[/\\]/).pop() || 'truck.pdf';
        await shareAttachmentFromBase64(bytesToBase64(bytes), name, 'application/pdf');
      } catch (error) {
        await showAlert('File unavailable', parseApiError(error, fallback));
      }
    },
  };
}
