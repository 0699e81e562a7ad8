import { createStore } from 'zustand/vanilla';

import { createStoredEntries } from '@/core/caches/storedEntries';
import { shrinkPhoto, type TakenPhoto } from '@/core/camera/takePhotoFor';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, readRecords } from '@/core/json/jsonRecord';
import { fileStore } from '@/platform/fileStore';
import { pictureStore } from '@/platform/pictureStore';

/**
 * What an unsent photo belongs to: a driver's form for a new report, an unsent message, or a report that the office
 * has. An earlier version had one `form` for all drivers.
 */
export type PhotoTarget = 'form' | `form ${string}` | `message ${string}` | `report ${string}`;

export interface BreakdownPhoto {
  /** Where the phone stores the picture. */
  readonly picture: string;
  readonly name: string;
  readonly place: PhotoTarget;
}

interface BreakdownPhotos {
  readonly photos: readonly BreakdownPhoto[];
  readonly sending: ReadonlySet<string>;
}

const UPLOAD_TIMEOUT_MS = 90_000;
const entries = createStoredEntries('harbo.breakdownPhotos.v1', readPhotos);

/** Photos of breakdowns that the office hasn't confirmed yet. */
export const breakdownPhotos = createStore<BreakdownPhotos>(() => ({ photos: [], sending: new Set() }));

function readPhotos(stored: unknown): readonly BreakdownPhoto[] | null {
  const photos = readRecords(stored).flatMap((photo) => {
    const place = fieldText(photo.place);
    const picture = fieldText(photo.picture);
    return picture && isPlace(place) ? [{ picture, place, name: fieldText(photo.name) }] : [];
  });
  return photos.length > 0 ? photos : null;
}

function isPlace(text: string): text is PhotoTarget {
  return text === 'form' || /^(form|message|report) ./.test(text);
}

const drawer = () => scopedStorageKey('photos');

async function change(next: (photos: readonly BreakdownPhoto[]) => readonly BreakdownPhoto[]): Promise<void> {
  const photos = await entries.change(drawer(), (kept) => {
    const left = next(kept ?? []);
    return left.length > 0 ? left : null;
  });
  breakdownPhotos.setState({ photos: photos ?? [] });
}

export async function loadBreakdownPhotos(): Promise<void> {
  breakdownPhotos.setState({ photos: (await entries.get(drawer())) ?? [] });
}

export function findPhotosByTarget(target: PhotoTarget): readonly BreakdownPhoto[] {
  return breakdownPhotos.getState().photos.filter((photo) => photo.place === target);
}

/**
 * Saves the photo on the phone first, so that no failure can lose it. The office gets this saved picture, so the
 * camera's own file is deleted.
 */
export async function addBreakdownPhoto(target: PhotoTarget, { name, location }: TakenPhoto): Promise<void> {
  const light = await shrinkPhoto(location);
  const picture = await pictureStore.keep(light);
  await change((photos) => [
    ...photos,
    { picture, place: target, name: name || `photo-${findPhotosByTarget(target).length + 1}.jpg` },
  ]);
  for (const file of [light, location]) await fileStore.removeCopy(file);
}

export async function deleteBreakdownPhoto({ picture }: BreakdownPhoto): Promise<void> {
  await change((photos) => photos.filter((photo) => photo.picture !== picture));
  await pictureStore.remove(picture).catch(() => {});
}

/** Call this once the office has the report. `sendWaitingPhotos` then sends its photos. */
export function attachPhotosToReport(photos: readonly BreakdownPhoto[], reportId: string): Promise<void> {
  return moveBreakdownPhotos(photos, `report ${reportId}`);
}

export async function moveBreakdownPhotos(photos: readonly BreakdownPhoto[], place: PhotoTarget): Promise<void> {
  if (photos.length === 0) return;
  const moved = photos.map(({ picture }) => picture);
  await change((kept) => kept.map((photo) => (moved.includes(photo.picture) ? { ...photo, place } : photo)));
}

/** Sends the waiting photos of a report one by one. If one fails, the others are still sent before this throws. */
export async function sendWaitingPhotos(token: string, reportId: string): Promise<void> {
  const failures: unknown[] = [];
  for (const photo of findPhotosByTarget(`report ${reportId}`)) {
    if (breakdownPhotos.getState().sending.has(photo.picture)) continue;
    setSending((sending) => sending.add(photo.picture));
    try {
      await sendPhoto(token, reportId, photo);
      await deleteBreakdownPhoto(photo);
    } catch (error) {
      failures.push(error);
    } finally {
      setSending((sending) => sending.delete(photo.picture));
    }
  }
  if (failures.length > 0) throw failures[0];
}

function setSending(next: (sending: Set<string>) => unknown): void {
  const sending = new Set(breakdownPhotos.getState().sending);
  next(sending);
  breakdownPhotos.setState({ sending });
}

async function sendPhoto(token: string, reportId: string, { picture, name }: BreakdownPhoto): Promise<void> {
  const content = await pictureStore.read(picture);
  if (!content) throw new Error("Hatukuweza kufungua picha. Ipige tena. / Couldn't open the photo. Take it again.");
  const body = { filename: name, mime: 'image/jpeg', file_base64: content };
  await mutateAuthedResource('POST', apiPath`/fleet/faults/${reportId}/photos`, token, body, {
    idempotencyKey: `fault-photo-${picture.slice(-40)}`,
    timeoutMs: UPLOAD_TIMEOUT_MS,
  });
}
