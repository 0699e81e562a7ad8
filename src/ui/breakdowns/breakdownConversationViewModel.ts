import { LOADING, type Loaded } from '@/core/actions/loaded';
import { CameraAccessDenied, loadInterruptedPhoto, takePhotoFor } from '@/core/camera/takePhotoFor';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { sendOnce } from '@/core/view-models/postOnce';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { documentCamera } from '@/platform/documentCamera';
import {
  addBreakdownPhoto,
  attachPhotosToReport,
  deleteBreakdownPhoto,
  findPhotosByTarget,
  loadBreakdownPhotos,
  type PhotoTarget,
  sendWaitingPhotos,
} from '@/records/breakdowns/breakdownPhotos';
import {
  type BreakdownThread,
  clipDurationToSeconds,
  isClipTooLong,
  MAX_CLIP_SECONDS,
  readBreakdownThread,
} from '@/records/breakdowns/breakdownThread';
import { loadUnsentMessage, saveUnsentMessage } from '@/records/breakdowns/unsentMessages';

/** A video itself isn't sent, only these facts. */
interface ReadyClip {
  readonly name: string;
  readonly seconds: number;
  readonly bytes: number | null;
}

interface ConversationState {
  readonly thread: Loaded<BreakdownThread>;
  readonly text: string;
  readonly clip: ReadyClip | null;
  readonly message: ShownMessage;
}

type MessageKind = 'message' | 'do_not_drive';

export interface BreakdownConversationViewModel extends ViewModel<ConversationState> {
  /** Where the photo waits until it is sent. */
  readonly place: PhotoTarget;
  /** Restores the unsent text and photo. */
  restore(): Promise<void>;
  type(text: string): void;
  takePhoto(): Promise<void>;
  takeClip(): Promise<void>;
  dropAttachment(): Promise<void>;
  send(kind: MessageKind): Promise<void>;
  sendPhotos(): Promise<void>;
}

const NOT_SENT = 'Message was not sent. Retry uses the same draft.';
const UNANSWERED =
  "Hatuna uhakika kama ofisi imepokea ujumbe huu. Bonyeza tena: hautatumwa mara mbili. / We're not sure whether this message has arrived. Press again: it won't be sent twice.";
const PHOTO_WAITS =
  "Picha haijafika bado. Iko kwenye simu hii: itume tena. / The photo hasn't arrived yet. It's still on this phone: send it again.";
const NO_CAMERA = "Hatukuweza kufungua kamera. / Couldn't open the camera.";
const REFUSED = 'Ruhusu kamera kwenye Settings. / Allow the camera in Settings.';

export function createBreakdownConversationViewModel(token: string, reportId: string): BreakdownConversationViewModel {
  const first: ConversationState = { thread: LOADING, text: '', clip: null, message: NO_MESSAGE };
  const viewModel = createViewModel(first, (text, isError) => viewModel.store.setState({ message: { text, isError } }));
  const { getState, setState } = viewModel.store;
  const place: PhotoTarget = `message ${reportId}`;
  const path = apiPath`/fleet/faults/${reportId}/messages`;
  let restored: Promise<unknown> = Promise.resolve();

  autoLoadField(viewModel, 'thread', {
    dependsOn: ['/fleet/faults'],
    async load() {
      const report = await fetchAuthedResource(apiPath`/fleet/faults/${reportId}`, token);
      return readBreakdownThread(isJsonRecord(report) ? report : {});
    },
  });

  const typeText = (text: string) => {
    setState({ text });
    void restored.then(() => saveUnsentMessage(reportId, getState().text));
  };

  /** A message has only one photo or video. A new one replaces the old one. */
  async function dropAttachment(): Promise<void> {
    setState({ clip: null });
    for (const photo of findPhotosByTarget(place)) await deleteBreakdownPhoto(photo);
  }

  async function post(kind: MessageKind): Promise<void> {
    const { text, clip } = getState();
    const photos = findPhotosByTarget(place);
    const attached = photos.length > 0 ? 'photo' : clip ? 'video' : 'text';
    const isInstruction = kind === 'do_not_drive';
    // Only spaces count as no text.
    const words = text.trim() && text;
    const body = {
      kind: isInstruction ? kind : attached,
      body: isInstruction ? words || 'Do not drive / Wait for assistance' : words,
      media: [...photos.map(({ name, picture }) => ({ name, uri: picture })), ...(clip ? [{ name: clip.name }] : [])],
      duration_s: clip?.seconds ?? null,
      size_bytes: clip?.bytes ?? null,
    };
    // The same message keeps its idempotency key, even after a restart of the app. Any other message gets a new key.
    await sendOnce(`${path} ${JSON.stringify(body)}`, ({ idempotencyKey }) =>
      mutateAuthedResource('POST', path, token, body, { idempotencyKey }),
    );
    await attachPhotosToReport(photos, reportId);
    if (getState().text === text) typeText('');
    if (getState().clip === clip) setState({ clip: null });
  }

  const sendPhotos = async () => {
    await viewModel.runAction(
      'photos',
      async () => {
        await sendWaitingPhotos(token, reportId);
        return undefined;
      },
      (error) => (isUnconfirmedWriteError(error) ? PHOTO_WAITS : parseApiError(error, PHOTO_WAITS)),
    );
  };

  return {
    ...viewModel,
    place,
    async restore() {
      restored = (async () => {
        const kept = await loadUnsentMessage(reportId);
        // Don't replace what the user has typed meanwhile.
        if (kept && !getState().text) setState({ text: kept });
        await loadBreakdownPhotos();
      })();
      await restored;
      const left = await loadInterruptedPhoto(place);
      if (left) await addBreakdownPhoto(place, left);
    },
    type: typeText,
    dropAttachment,
    async takePhoto() {
      await viewModel.runAction(
        'camera',
        async () => {
          const photo = await takePhotoFor(place);
          if (!photo) return undefined;
          const earlier = findPhotosByTarget(place);
          await addBreakdownPhoto(place, photo);
          for (const one of earlier) await deleteBreakdownPhoto(one);
          setState({ clip: null });
          return undefined;
        },
        (error) => (error instanceof CameraAccessDenied ? REFUSED : NO_CAMERA),
      );
    },
    async takeClip() {
      await viewModel.runAction(
        'camera',
        async () => {
          if (!(await documentCamera.requestAccess('camera'))) throw new CameraAccessDenied();
          const taken = await documentCamera.takeClip(MAX_CLIP_SECONDS);
          if (!taken) return undefined;
          const clip = { name: taken.name, seconds: clipDurationToSeconds(taken.duration), bytes: taken.size };
          if (isClipTooLong(clip.seconds, clip.bytes)) {
            return 'Video limit: 30 seconds and 12 MB. Compress or record a shorter clip.';
          }
          await dropAttachment();
          setState({ clip });
          return undefined;
        },
        (error) => (error instanceof CameraAccessDenied ? REFUSED : NO_CAMERA),
      );
    },
    async send(kind) {
      const isSent = await viewModel.runAction(
        'send',
        async () => {
          await restored;
          await post(kind);
          return undefined;
        },
        (error) => (isUnconfirmedWriteError(error) ? UNANSWERED : parseApiError(error, NOT_SENT)),
        kind,
      );
      if (isSent && findPhotosByTarget(`report ${reportId}`).length > 0) await sendPhotos();
    },
    sendPhotos,
  };
}
