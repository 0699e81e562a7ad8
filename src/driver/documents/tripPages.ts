import { createStore } from 'zustand/vanilla';

import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey, storageKeyBelongsToCurrentEnvironment } from '@/core/environment/apiEnvironment';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { pictureStore } from '@/platform/pictureStore';

import { TRIP_DOCUMENT_KINDS, type TripDocumentKind } from './tripDocumentKinds';

export interface TripDocumentPage {
  /** Where the picture is saved, as `pictureStore` returns it. */
  readonly picture: string;
  /** In degrees. Rotates only the display, not the saved picture. */
  readonly rotate: number;
  readonly kind: TripDocumentKind;
  /** Id of the office's record that contains this page. Empty until the page has arrived. */
  readonly sentTo: string;
  /** The page was sent, but is unconfirmed. Sent again as another kind of paper, it might become a duplicate. */
  readonly isUnclear: boolean;
}

/** Photographed pages of one route that the office hasn't received yet. */
interface TripDocumentsDraft {
  /**
   * Title such as "31 · Dar es Salaam → Tunduma", saved because the office may close the trip before the pages are
   * sent.
   */
  readonly trip: string;
  readonly pages: readonly TripDocumentPage[];
  /** Id of the office's record for each kind of paper. Fuel receipts don't belong in the record of a delivery note. */
  readonly evidenceIds: Readonly<Partial<Record<TripDocumentKind, string>>>;
}

interface RouteDocuments {
  readonly draft: TripDocumentsDraft;
  readonly isUploading: boolean;
  /** Such as "Uploading page 2 of 5". */
  readonly progress: string;
  readonly message: ShownMessage;
  /** How many pages of the last upload have arrived. */
  readonly confirmed: number;
  /** Why the office accepts no more pages for this route. Empty if it gives no reason, null while it accepts pages. */
  readonly refusal: string | null;
}

type Documents = Readonly<Record<string, RouteDocuments>>;

const EMPTY: TripDocumentsDraft = { trip: '', pages: [], evidenceIds: {} };
const CLOSED: RouteDocuments = {
  draft: EMPTY,
  isUploading: false,
  progress: '',
  message: NO_MESSAGE,
  confirmed: 0,
  refusal: null,
};

const entries = createStoredEntries('harbo.tripDocuments.v1', readDraft);

/** By route id. All screens share this store, because separate copies would overwrite each other's pages. */
export const tripDocumentsStore = createStore<Documents>(() => ({}));

export function getRouteDocuments(routeId: string, all: Documents = tripDocumentsStore.getState()): RouteDocuments {
  return all[routeId] ?? CLOSED;
}

export function updateRouteDocuments(routeId: string, part: Partial<RouteDocuments>): void {
  tripDocumentsStore.setState((all) => ({ [routeId]: { ...getRouteDocuments(routeId, all), ...part } }));
}

const DRAWER = 'trip-docs:';
const drawer = (routeId: string) => scopedStorageKey(DRAWER + routeId);

/** Loads all pages on the phone, including those of other drivers, because the papers belong to the company. */
export async function loadTripPages(): Promise<void> {
  const kept = new Map([...(await entries.all())].filter(([id]) => storageKeyBelongsToCurrentEnvironment(id)));
  const drafts = new Map([...kept].map(([id, draft]) => [id.slice(DRAWER.length).replace(/\.review$/, ''), draft]));
  for (const routeId of new Set([...Object.keys(tripDocumentsStore.getState()), ...drafts.keys()])) {
    const { trip } = getRouteDocuments(routeId).draft;
    updateRouteDocuments(routeId, { draft: drafts.get(routeId) ?? { ...EMPTY, trip } });
  }
}

export function findRoutesWithPages(all: Documents): readonly string[] {
  return Object.keys(all).filter((routeId) => getRouteDocuments(routeId, all).draft.pages.length > 0);
}

/** Clears the results of finished uploads, once the driver has seen them. */
export function clearUploadResults(): void {
  for (const [routeId, { isUploading }] of Object.entries(tripDocumentsStore.getState())) {
    if (!isUploading) updateRouteDocuments(routeId, { confirmed: 0, progress: '', message: NO_MESSAGE });
  }
}

/** Changes the saved pages, because the shown ones may be out of date. */
async function changeTripPages(
  routeId: string,
  next: (draft: TripDocumentsDraft) => TripDocumentsDraft,
): Promise<TripDocumentsDraft> {
  let draft = EMPTY;
  await entries.change(drawer(routeId), (kept) => {
    draft = next(kept ?? EMPTY);
    return draft.pages.length > 0 ? draft : null;
  });
  updateRouteDocuments(routeId, { draft });
  return draft;
}

/** Saves a new page at once. It gets the same kind as the previous page, which is usually right. */
export async function addTripPage(routeId: string, trip: string, location: string): Promise<string> {
  const picture = await pictureStore.keep(location);
  await changeTripPages(routeId, (draft) => {
    const kind = draft.pages.at(-1)?.kind ?? TRIP_DOCUMENT_KINDS[0];
    return { ...draft, trip, pages: [...draft.pages, { picture, rotate: 0, kind, sentTo: '', isUnclear: false }] };
  });
  return picture;
}

export async function changeTripPage(
  routeId: string,
  picture: string,
  part: Partial<Pick<TripDocumentPage, 'rotate' | 'kind' | 'sentTo' | 'isUnclear'>>,
): Promise<void> {
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    pages: draft.pages.map((page) => (page.picture === picture ? { ...page, ...part } : page)),
  }));
}

/** Saves the id of the office's record for this kind of paper. All pages of this kind are uploaded there. */
export async function saveEvidenceId(routeId: string, kind: TripDocumentKind, evidenceId: string): Promise<void> {
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    evidenceIds: { ...draft.evidenceIds, [kind]: evidenceId },
  }));
}

/** `done` is the kind whose pages have all arrived. Its next pages get a new record. */
export async function deleteTripPages(
  routeId: string,
  gone: readonly TripDocumentPage[],
  done?: TripDocumentKind,
): Promise<void> {
  const pictures = gone.map(({ picture }) => picture);
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    pages: draft.pages.filter(({ picture }) => !pictures.includes(picture)),
    evidenceIds: done ? { ...draft.evidenceIds, [done]: undefined } : draft.evidenceIds,
  }));
  for (const picture of pictures) await pictureStore.remove(picture).catch(() => {});
}

/** Adds the trip's title to pages that an earlier version of the app saved without one. */
export async function addMissingTripNames(nameOf: (routeId: string) => string | undefined): Promise<void> {
  await loadTripPages();
  for (const routeId of findRoutesWithPages(tripDocumentsStore.getState())) {
    const trip = nameOf(routeId);
    if (trip && !getRouteDocuments(routeId).draft.trip) await changeTripPages(routeId, (draft) => ({ ...draft, trip }));
  }
}

function readDraft(stored: unknown): TripDocumentsDraft | null {
  if (!isJsonRecord(stored)) return null;
  const ids = isJsonRecord(stored.evidenceIds) ? stored.evidenceIds : {};
  // An earlier version of the app saved one kind for all pages.
  const kindOf = (value: unknown) => TRIP_DOCUMENT_KINDS.find((kind) => kind === value);
  return {
    trip: fieldText(stored.trip),
    pages: readRecords(stored.pages).flatMap((page) => {
      const picture = fieldText(page.picture);
      const kind = kindOf(page.kind) ?? kindOf(stored.kind) ?? TRIP_DOCUMENT_KINDS[0];
      const [rotate, sentTo, isUnclear] = [Number(page.rotate) || 0, fieldText(page.sentTo), page.isUnclear === true];
      return picture ? [{ picture, rotate, kind, sentTo, isUnclear }] : [];
    }),
    evidenceIds: Object.fromEntries(
      TRIP_DOCUMENT_KINDS.flatMap((kind) => (fieldText(ids[kind]) ? [[kind, fieldText(ids[kind])]] : [])),
    ),
  };
}
