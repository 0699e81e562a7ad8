import { CameraAccessDenied, takePhotoFor } from '@/core/camera/takePhotoFor';
import type { DriverText } from '@/core/language/driverTexts';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import type { ViewModel } from '@/core/view-models/viewModel';
import { documentPicker } from '@/platform/documentPicker';
import { addBreakdownPhoto, findPhotosByTarget, type PhotoTarget } from '@/records/breakdowns/breakdownPhotos';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import { captureDeviceLocation } from '../device-location/captureDeviceLocation';
import { locationFailureCopy } from '../device-location/capturedLocation';
import { createBreakdownDraftStorage } from './breakdownDraftStorage';
import type { BreakdownDraft } from './breakdownReport';
import { createBreakdownReportActions } from './breakdownReportActions';
import { type BreakdownTrip, createBreakdownReportSender } from './breakdownReportSender';
import { type BreakdownsState, createBreakdownsInternals } from './breakdownsInternals';

export interface BreakdownsViewModel extends ViewModel<BreakdownsState> {
  /** Where the photos of the unsent report are saved. */
  readonly photoPlace: PhotoTarget;
  /** Restores the unsent report and its photos. */
  restore(t: DriverText): Promise<void>;
  type(part: Partial<BreakdownDraft>): void;
  takePhoto(t: DriverText): Promise<void>;
  chooseVoiceNote(t: DriverText): Promise<void>;
  findPlace(): Promise<void>;
  send(t: DriverText, trip: BreakdownTrip): Promise<void>;
  sendPhotos(reportId: string, t: DriverText): Promise<void>;
  /** Changes the driver's reason why the problem remains. */
  typeReason(reportId: string, text: string): void;
  decide(reportId: string, isResolved: boolean, t: DriverText): Promise<void>;
  sharePdf(reportId: string, t: DriverText): Promise<void>;
}

export function createBreakdownsViewModel(token: string): BreakdownsViewModel {
  const internals = createBreakdownsInternals(token);
  const { viewModel, pressAnew } = internals;
  const { getState, setState } = viewModel.store;
  const unsent = createBreakdownDraftStorage(internals);
  const { photoPlace } = unsent;
  const sending = createBreakdownReportSender(internals, unsent);
  const steps = createBreakdownReportActions(internals);

  return {
    ...viewModel,
    ...steps,
    photoPlace,
    async restore(t) {
      await unsent.restore();
      const arrived = await sending.noticeArrived();
      if (arrived) await steps.sendPhotos(arrived, t);
    },
    type(part) {
      setState(({ draft }) => ({ draft: { ...draft, ...part }, isDescribed: true }));
      void unsent.save();
    },
    async takePhoto(t) {
      await pressAnew(
        'camera',
        async () => {
          const photo = await takePhotoFor('breakdown');
          if (photo) await addBreakdownPhoto(photoPlace, photo);
          return undefined;
        },
        (error) =>
          error instanceof CameraAccessDenied
            ? t(
                'App hii haijaruhusiwa kutumia kamera. Iruhusu kwenye Settings.',
                "This app isn't allowed to use the camera. Allow it in Settings.",
              )
            : t('Hatukuweza kufungua kamera. Jaribu tena.', "Couldn't open the camera. Try again."),
      );
    },
    async chooseVoiceNote(t) {
      await pressAnew(
        'voice note',
        async () => {
          const file = await documentPicker.choose(['audio/*'], { name: 'voice-note', mime: 'audio/*' });
          if (file) setState({ voiceNote: file.name });
          return undefined;
        },
        () => t('Hatukuweza kufungua faili la sauti. Jaribu tena.', "Couldn't open the audio file. Try again."),
      );
    },
    async findPlace() {
      await pressAnew(
        'place',
        async () => {
          const found = await captureDeviceLocation();
          if (!found.ok) throw new Error(locationFailureCopy(found.reason).message);
          setState(({ place }) => ({ place: { ...place, location: found.location } }));
          return undefined;
        },
        locationFailureCopy('unavailable').message,
      );
    },
    async send(t, trip) {
      const refusal = trip.isTripUnread
        ? t(
            'Ripoti haijatumwa, kwa sababu safari yako bado haijafunguka. Ripoti imehifadhiwa kwenye simu hii. Ukipata mtandao, bonyeza Jaribu tena hapo juu, kisha tuma ripoti.',
            "The report wasn't sent, because your trip hasn't loaded yet. The report is saved on this phone. When you have a connection, press Retry above, then send the report.",
          )
        : !trip.truckId && t('Hujapangiwa lori. Piga simu ofisini.', 'No assigned truck.');
      if (refusal) return setState({ message: { text: refusal, isError: true } });
      if (!getState().draft.description.trim()) {
        setState({ isDescribed: false, message: NO_MESSAGE });
        focusFirstInvalidField();
        return;
      }
      const reportId = await sending.send(t, trip);
      if (reportId && findPhotosByTarget(`report ${reportId}`).length > 0) await steps.sendPhotos(reportId, t);
    },
  };
}
