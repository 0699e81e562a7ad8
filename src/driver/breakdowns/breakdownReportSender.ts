import { mutateAuthedResource } from '@/core/http/authedCalls';
import { closeSubmission, loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { findOrSendRequest, UnansweredRequestError } from '@/core/requests/sendRequestOnce';
import { type BreakdownPhoto, findPhotosByTarget } from '@/records/breakdowns/breakdownPhotos';
import { saveUnsentMessage } from '@/records/breakdowns/unsentMessages';

import type { BreakdownProps } from '../driverPanels';
import type { BreakdownDraftStorage } from './breakdownDraftStorage';
import { findReportsByDescription, readBreakdownLocation } from './breakdownReport';
import { type BreakdownsInternals, type BreakdownsState, FLEET_FAULTS_PATH } from './breakdownsInternals';

export type BreakdownTrip = Pick<BreakdownProps, 'truckId' | 'tripId' | 'isTripUnread'>;

/** Sends the report to the office exactly once, even if an answer is lost. */
export function createBreakdownReportSender(
  { token, viewModel, pressAnew, reload }: BreakdownsInternals,
  unsent: BreakdownDraftStorage,
) {
  const { getState } = viewModel.store;
  const alike = (content: JsonRecord) => findReportsByDescription(getState().reports.value ?? [], content);

  /** Returns the report's id, and whether the office has received the current text. */
  async function post(trip: BreakdownTrip, photos: readonly BreakdownPhoto[]) {
    const facts = reportFacts(getState(), trip);
    const extras = reportExtras(getState(), photos);
    const known = alike(facts).map(({ id }) => id);
    let answer: unknown;
    const end = await findOrSendRequest(
      token,
      {
        path: FLEET_FAULTS_PATH,
        form: unsent.requestKey(),
        newKey: unsent.requestKey(),
        content: facts,
        async send({ idempotencyKey }) {
          const body = { ...facts, ...extras, client_request_key: idempotencyKey };
          answer = await mutateAuthedResource('POST', FLEET_FAULTS_PATH, token, body);
          return answer;
        },
      },
      { findSimilar: alike, readId: ({ id }) => id, reload },
    );
    const isAsTyped = end.status === 'stored' || end.isAsSent;
    const found = end.status === 'found' ? end.row?.id : undefined;
    const id = found ?? (isJsonRecord(answer) ? fieldText(answer.id) : '');
    if (id) return { id, isAsTyped };
    // Some answers don't contain the new report's id. The reloaded list shows it.
    await reload().catch(() => Promise.reject(new UnansweredRequestError()));
    return { id: alike(facts).find((report) => !known.includes(report.id))?.id ?? '', isAsTyped };
  }

  return {
    /**
     * Finds a report that has arrived although its answer was lost, even after a restart. Returns its id, or an empty
     * text.
     */
    async noticeArrived(): Promise<string> {
      const open = (await loadUnconfirmedSubmissions()).find(
        ({ path, form }) => path === FLEET_FAULTS_PATH && form === unsent.requestKey(),
      );
      if (!open) return '';
      await reload().catch(() => {});
      const { draft, busy } = getState();
      if (busy.has('send')) return '';
      const arrived = alike({ description: draft.description }).find(({ id }) => !open.known.includes(id));
      if (!arrived || open.contents.length > 1) return '';
      await closeSubmission(open.key);
      await unsent.finish(arrived.id, draft, findPhotosByTarget(unsent.photoPlace));
      return arrived.id;
    },

    /** Returns the new report's id, or an empty text if it is unknown. */
    async send(t: DriverText, trip: BreakdownTrip): Promise<string> {
      let reportId = '';
      await pressAnew(
        'send',
        async () => {
          await unsent.save();
          const { draft } = getState();
          const photos = findPhotosByTarget(unsent.photoPlace);
          const { id, isAsTyped } = await post(trip, photos);
          // The office has the earlier text. The changes are saved as an unsent message in the report's conversation.
          if (id && !isAsTyped) {
            await saveUnsentMessage(id, [draft.description, draft.landmark].filter(Boolean).join('\n'));
          }
          await unsent.finish(id, draft, photos);
          reportId = id;
          return isAsTyped
            ? t('Ofisi imepokea ripoti yako.', 'The office has received your report.')
            : t(
                'Ofisi imepokea ripoti yako ya kwanza. Mabadiliko ya baadaye yapo kwenye ripoti hiyo kama ujumbe ambao hujautuma. Fungua ripoti, kisha bonyeza Tuma.',
                'The office has received your first report. Your later changes are in that report as a message you have not sent yet. Open the report, then press Send.',
              );
        },
        (error) =>
          error instanceof UnansweredRequestError
            ? t(
                'Hatuna uhakika kama ofisi imepokea ripoti yako. Ukipata mtandao, bonyeza tena. Haitatumwa mara mbili.',
                "We're not sure the office received your report. Press again when you have a connection. It won't be sent twice.",
              )
            : formatRequestFailure(error, t, [
                'Ripoti yako haikutumwa. Imehifadhiwa kwenye simu hii.',
                'Breakdown was not saved.',
              ]),
      );
      return reportId;
    },
  };
}

/** The fields by which a retry is recognised as the same report. */
function reportFacts({ draft }: BreakdownsState, { truckId, tripId }: BreakdownTrip) {
  return {
    truck_id: truckId,
    trip_id: tripId,
    description: draft.description,
    category: draft.category,
    safety_condition: draft.safety,
    landmark: draft.landmark,
  };
}

function reportExtras({ place, voiceNote }: BreakdownsState, photos: readonly BreakdownPhoto[]) {
  const location = readBreakdownLocation(place);
  return {
    photos: photos.map(({ name }) => ({ name })),
    voice_note_name: voiceNote.trim() || null,
    latitude: location?.latitude ?? null,
    longitude: location?.longitude ?? null,
    accuracy_m: location?.accuracyM ?? null,
    location_captured_at: location?.capturedAt,
    location_manual: location?.manual ?? false,
  };
}
