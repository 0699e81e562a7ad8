import { LOADING, type Loaded } from '@/core/actions/loaded';
import { CameraRefused, photoLeftFor, takePhotoFor } from '@/core/camera/photoFor';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { closeSubmission, readSubmissions } from '@/core/http/submissionMemory';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { documentPicker } from '@/platform/documentPicker';
import {
  addBreakdownPhoto,
  type BreakdownPhoto,
  movePhotos,
  owePhotos,
  type PhotoPlace,
  photosAt,
  readBreakdownPhotos,
  sendOwedPhotos,
} from '@/records/breakdowns/breakdownPhotos';
import { keepUnsentMessage } from '@/records/breakdowns/unsentMessages';
import { refusedFields } from '@/ui/keyboard/refusedFields';
import type { BreakdownProps } from '../driverPanels';
import { failureWords } from '../failureWords';
import { captureDeviceLocation } from '../location/captureDeviceLocation';
import { locationFailureCopy } from '../location/capturedLocation';
import { findOrStore, UnansweredRequest } from '../requestOnce';
import { createStoredDraft, ownerOf } from '../storedDraft';
import type { DriverText } from '../trips/tripWords';
import {
  type BreakdownDraft,
  type BreakdownPlace,
  type DriverBreakdown,
  EMPTY_BREAKDOWN,
  placeOf,
  readBreakdownDraft,
  readDriverBreakdown,
} from './breakdownReport';

const FAULTS = '/fleet/faults';
const NOWHERE: BreakdownPlace = { location: null, latitude: '', longitude: '' };

interface BreakdownsState {
  readonly reports: Loaded<readonly DriverBreakdown[]>;
  readonly isFormOpen: boolean;
  readonly draft: BreakdownDraft;
  readonly place: BreakdownPlace;
  /** False once a report without a description was to be sent. */
  readonly isDescribed: boolean;
  /** Only its name is sent. */
  readonly voiceNote: string;
  readonly told: Told;
  /** What became of the last press on a report, by its id. */
  readonly toldOn: Readonly<Record<string, Told>>;
  /** Why a problem remains, by the report's id. */
  readonly reasons: Readonly<Record<string, string>>;
}

export interface BreakdownsDesk extends Desk<BreakdownsState> {
  /** Where the photos of the new report wait. */
  readonly photoPlace: PhotoPlace;
  /** Brings back what was typed and photographed before. */
  restore(t: DriverText): Promise<void>;
  type(part: Partial<BreakdownDraft>): void;
  takePhoto(t: DriverText): Promise<void>;
  chooseVoiceNote(t: DriverText): Promise<void>;
  findPlace(): Promise<void>;
  send(t: DriverText): Promise<void>;
  sendPhotos(reportId: string, t: DriverText): Promise<void>;
  decide(reportId: string, isResolved: boolean, t: DriverText): Promise<void>;
  sharePdf(reportId: string, t: DriverText): Promise<void>;
}

/** The breakdowns that a driver reports, and what becomes of them. */
export function createBreakdownsDesk({
  token,
  truckId,
  tripId,
  isTripUnread,
}: Pick<BreakdownProps, 'token' | 'truckId' | 'tripId' | 'isTripUnread'>): BreakdownsDesk {
  const first: BreakdownsState = {
    reports: LOADING,
    isFormOpen: true,
    draft: EMPTY_BREAKDOWN,
    place: NOWHERE,
    isDescribed: true,
    voiceNote: '',
    told: NOTHING_TOLD,
    toldOn: {},
    reasons: {},
  };
  // What was said of the report stays while its photos follow.
  const desk = createDesk(first, (text, isError) => text && desk.store.setState({ told: { text, isError } }));
  const { getState, setState } = desk.store;
  const stored = createStoredDraft('harbo.driverBreakdownDraft', token);
  const photoPlace: PhotoPlace = ownerOf(token) ? `form ${ownerOf(token)}` : 'form';
  let restored: Promise<unknown> = Promise.resolve();
  /** Lies with the draft: sent again after the phone has died, the report is still the same one. */
  let requestKey = '';

  const read = readInto(desk, 'reports', {
    of: [FAULTS],
    ask: patiently(
      async (options) => recordsIn(await fetchAuthedResource(FAULTS, token, options)).map(readDriverBreakdown),
      () => {
        void read();
      },
    ),
  });

  async function readAgain(): Promise<void> {
    const reports = await read();
    if (reports.status !== 'ready') throw new Error(reports.message);
  }

  const alike = (content: JsonRecord) =>
    (getState().reports.value ?? []).filter(({ description }) => description === fieldText(content.description));

  async function save(): Promise<void> {
    await restored;
    requestKey ||= `brk-${Date.now()}`;
    await stored.save({ ...getState().draft, requestKey });
  }

  /** Gives the report's id, and whether the office has what is typed now. */
  async function post(photos: readonly BreakdownPhoto[]) {
    const { draft, place, voiceNote } = getState();
    const location = placeOf(place);
    const facts = {
      truck_id: truckId,
      trip_id: tripId,
      description: draft.description,
      category: draft.category,
      safety_condition: draft.safety,
      landmark: draft.landmark,
    };
    const known = alike(facts).map(({ id }) => id);
    let answer: unknown;
    const end = await findOrStore(
      token,
      {
        path: FAULTS,
        form: requestKey,
        newKey: requestKey,
        content: facts,
        async send({ idempotencyKey }) {
          answer = await mutateAuthedResource('POST', FAULTS, token, {
            ...facts,
            photos: photos.map(({ name }) => ({ name })),
            voice_note_name: voiceNote.trim() || null,
            latitude: location?.latitude ?? null,
            longitude: location?.longitude ?? null,
            accuracy_m: location?.accuracyM ?? null,
            location_captured_at: location?.capturedAt,
            location_manual: location?.manual ?? false,
            client_request_key: idempotencyKey,
          });
          return answer;
        },
      },
      { alike, idOf: ({ id }) => id, readAgain },
    );
    const isAsTyped = end.status === 'stored' || end.isAsSent;
    const found = end.status === 'found' ? end.row?.id : undefined;
    const id = found ?? (isJsonRecord(answer) ? fieldText(answer.id) : '');
    if (id) return { id, isAsTyped };
    // Some answers don't say which report it became.
    await readAgain();
    return { id: alike(facts).find((report) => !known.includes(report.id))?.id ?? '', isAsTyped };
  }

  /** The office has the report: its photos are owed to it, and the next one is another. */
  async function finish(reportId: string, sent: BreakdownDraft, photos: readonly BreakdownPhoto[]): Promise<void> {
    if (reportId) await owePhotos(photos, reportId);
    await stored.remove();
    requestKey = '';
    if (getState().draft !== sent) {
      await save();
      return;
    }
    setState({ draft: EMPTY_BREAKDOWN, place: NOWHERE, voiceNote: '', isFormOpen: false });
  }

  /** A report whose answer was lost may be there, though the phone has died since. */
  async function noticeArrived(): Promise<string> {
    const open = (await readSubmissions()).find(({ path, form }) => path === FAULTS && form === requestKey);
    if (!open) return '';
    await read();
    const { draft, busy } = getState();
    if (busy.has('send')) return '';
    const arrived = alike({ description: draft.description }).find(({ id }) => !open.known.includes(id));
    if (!arrived || open.contents.length > 1) return '';
    await closeSubmission(open.key);
    await finish(arrived.id, draft, photosAt(photoPlace));
    return arrived.id;
  }

  /** For the form's own buttons: what fails once more is told once more. */
  const pressAnew: typeof desk.press = (...press) => {
    setState({ told: NOTHING_TOLD });
    return desk.press(...press);
  };

  /** What fails on a report is said there. */
  async function onReport(
    id: string,
    subject: string,
    work: () => Promise<unknown>,
    failure: (error: unknown) => string,
  ): Promise<void> {
    const tell = (text: string) => setState(({ toldOn }) => ({ toldOn: { ...toldOn, [id]: { text, isError: true } } }));
    await desk.press(
      `${subject} ${id}`,
      async () => {
        tell('');
        await work().catch((error) => tell(failure(error)));
        return undefined;
      },
      failure,
    );
  }

  const sendPhotos = (id: string, t: DriverText) =>
    onReport(
      id,
      'photos',
      () => sendOwedPhotos(token, id),
      (error) =>
        failureWords(error, t, [
          'Picha hazijafika bado. Ziko kwenye simu hii: zitume tena.',
          'The photos have not arrived yet. They are kept on this phone: send them again.',
        ]),
    );

  return {
    ...desk,
    photoPlace,
    async restore(t) {
      restored = (async () => {
        const kept = await stored.read();
        requestKey ||= fieldText(kept?.requestKey);
        // What was typed meanwhile stays.
        if (kept && getState().draft === EMPTY_BREAKDOWN) setState({ draft: readBreakdownDraft(kept) });
        await readBreakdownPhotos();
        await movePhotos(photosAt('form'), photoPlace);
      })();
      await restored;
      const left = await photoLeftFor('breakdown');
      if (left) await addBreakdownPhoto(photoPlace, left);
      const arrived = await noticeArrived();
      if (arrived) await sendPhotos(arrived, t);
    },
    type(part) {
      setState(({ draft }) => ({ draft: { ...draft, ...part }, isDescribed: true }));
      void save();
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
          error instanceof CameraRefused
            ? t('Ruhusu kamera kwenye Settings.', 'Allow the camera in Settings.')
            : t('Kamera haikufunguka.', 'The camera could not be opened.'),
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
        () => t('Faili la sauti halikufunguka.', 'The audio file could not be opened.'),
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
    async send(t) {
      const refuse = (text: string) => setState({ told: { text, isError: true } });
      if (isTripUnread) {
        return refuse(
          t(
            'Safari yako bado haijasomwa. Ripoti iko kwenye simu hii. Ukipata mtandao bonyeza Jaribu tena hapo juu.',
            'Your trip has not been read yet. The report is kept on this phone. Press Retry above when you have a connection.',
          ),
        );
      }
      if (!truckId) return refuse(t('Hujapangiwa lori. Piga ofisi.', 'No assigned truck.'));
      if (!getState().draft.description.trim()) {
        setState({ isDescribed: false, told: NOTHING_TOLD });
        refusedFields.tell();
        return;
      }
      let reportId = '';
      await pressAnew(
        'send',
        async () => {
          await save();
          const { draft } = getState();
          const photos = photosAt(photoPlace);
          const { id, isAsTyped } = await post(photos);
          // What was changed after a lost answer goes to the office as a message of that report.
          if (id && !isAsTyped) {
            await keepUnsentMessage(id, [draft.description, draft.landmark].filter(Boolean).join('\n'));
          }
          await finish(id, draft, photos);
          reportId = id;
          return isAsTyped
            ? t('Ripoti imefika ofisini.', 'The office has your report.')
            : t(
                'Ripoti ya kwanza ilikuwa imefika. Ulichobadilisha kipo kwenye mazungumzo yake: tuma hapo.',
                'Your first report had arrived. What you changed since is in its conversation: send it there.',
              );
        },
        (error) =>
          error instanceof UnansweredRequest
            ? t(
                'Haijulikani kama ripoti imefika. Ukipata mtandao bonyeza tena: haitumwi mara mbili.',
                'It is not known whether the report has arrived. Press again when you have a connection: it is not made twice.',
              )
            : failureWords(error, t, ['Ripoti haikutumwa. Ipo kwenye simu hii.', 'Breakdown was not saved.']),
      );
      if (reportId && photosAt(`report ${reportId}`).length > 0) await sendPhotos(reportId, t);
    },
    sendPhotos,
    decide: (id, isResolved, t) =>
      onReport(
        id,
        'decision',
        async () => {
          const typed = getState().reasons[id] ?? '';
          const reason = isResolved ? '' : typed.trim() || 'Problem remains';
          try {
            await mutateAuthedResource('POST', apiPath`/fleet/faults/${id}/driver-confirm`, token, {
              resolved: isResolved,
              reason,
            });
          } catch (error) {
            if (!isUnclearWriteError(error)) throw error;
            // The report itself tells whether the decision has arrived.
            await readAgain();
            if (getState().reports.value?.some((report) => report.id === id && report.awaitsDriver)) throw error;
          }
        },
        (error) =>
          failureWords(error, t, ['Jibu lako halikufika ofisini. Bonyeza tena.', 'Confirmation was not saved.']),
      ),
    sharePdf: (id, t) =>
      onReport(
        id,
        'pdf',
        async () => {
          const [{ bytes }, { bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
            fetchAuthedBinary(apiPath`/fleet/faults/${id}/export.pdf`, token),
            import('@/reports/writers/base64'),
            import('@/reports/writers/fileHandoff'),
          ]);
          await shareAttachmentFromBase64(bytesToBase64(bytes), `breakdown-${id}.pdf`, 'application/pdf', {
            reportTitle: 'Share breakdown report',
            shareTarget: 'default',
          });
        },
        (error) =>
          failureWords(error, t, [
            'PDF haikufunguka. Jaribu tena.',
            'The report PDF could not be opened. Nothing else was submitted.',
          ]),
      ),
  };
}
