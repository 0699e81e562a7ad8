import { loadInterruptedPhoto } from '@/core/camera/takePhotoFor';
import { fieldText } from '@/core/json/jsonRecord';
import { createStoredDraft, readTokenUserId } from '@/core/requests/storedDraft';
import {
  addBreakdownPhoto,
  attachPhotosToReport,
  type BreakdownPhoto,
  findPhotosByTarget,
  loadBreakdownPhotos,
  moveBreakdownPhotos,
  type PhotoTarget,
} from '@/records/breakdowns/breakdownPhotos';

import { type BreakdownDraft, EMPTY_BREAKDOWN_DRAFT, readBreakdownDraft } from './breakdownReport';
import { type BreakdownsInternals, EMPTY_BREAKDOWN_LOCATION } from './breakdownsInternals';

export type BreakdownDraftStorage = ReturnType<typeof createBreakdownDraftStorage>;

/** The report that the driver is writing. It stays on the phone, with its photos, until the office has received it. */
export function createBreakdownDraftStorage({ token, viewModel }: BreakdownsInternals) {
  const { getState, setState } = viewModel.store;
  const stored = createStoredDraft('harbo.driverBreakdownDraft', token);
  const photoPlace: PhotoTarget = readTokenUserId(token) ? `form ${readTokenUserId(token)}` : 'form';
  let restored: Promise<unknown> = Promise.resolve();
  /** Saved with the draft, so that sending the report again after a restart creates no duplicate. */
  let requestKey = '';

  async function save(): Promise<void> {
    await restored;
    requestKey ||= `brk-${Date.now()}`;
    await stored.save({ ...getState().draft, requestKey });
  }

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    requestKey ||= fieldText(kept?.requestKey);
    // Doesn't overwrite what the driver has typed meanwhile.
    if (kept && getState().draft === EMPTY_BREAKDOWN_DRAFT) setState({ draft: readBreakdownDraft(kept) });
    await loadBreakdownPhotos();
    await moveBreakdownPhotos(findPhotosByTarget('form'), photoPlace);
  }

  return {
    /** Where the report's photos are saved. */
    photoPlace,
    requestKey: () => requestKey,
    save,
    async restore(): Promise<void> {
      restored = bringBack();
      await restored;
      const left = await loadInterruptedPhoto('breakdown');
      if (left) await addBreakdownPhoto(photoPlace, left);
    },
    /**
     * Call this when the office has received the report. Its photos are sent next, and the next draft is a new report.
     */
    async finish(reportId: string, sent: BreakdownDraft, photos: readonly BreakdownPhoto[]): Promise<void> {
      if (reportId) await attachPhotosToReport(photos, reportId);
      await stored.remove();
      requestKey = '';
      if (getState().draft !== sent) {
        await save();
        return;
      }
      setState({ draft: EMPTY_BREAKDOWN_DRAFT, place: EMPTY_BREAKDOWN_LOCATION, voiceNote: '', isFormOpen: false });
    },
  };
}
