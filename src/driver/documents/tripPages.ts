import { createStore } from 'zustand/vanilla';

import { createKeptEntries } from '@/core/caches/keptEntries';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { scopedStorageKey, storageKeyBelongsToCurrentEnvironment } from '@/core/environment/apiEnvironment';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { keptPictures } from '@/platform/keptPictures';

import { DOCUMENT_KINDS, type DocumentKind } from './documentKinds';

export interface TripDocumentPage {
  /** As the phone remembers it. */
  readonly picture: string;
  /** Turns what is shown; the picture itself stays as it is. */
  readonly rotate: number;
  readonly kind: DocumentKind;
  /** The record that has the page already; empty for none. */
  readonly sentTo: string;
  /** It went out, and nobody knows whether it has arrived: under another kind, the office might have it twice. */
  readonly isUnclear: boolean;
}

/** What was photographed on a route and isn't at the office yet. */
interface TripDocumentsDraft {
  /** Such as "31 · Dar es Salaam → Tunduma": the papers are named when the office has closed the trip, too. */
  readonly trip: string;
  readonly pages: readonly TripDocumentPage[];
  /** The record that the pages of a kind go to. Fuel receipts don't belong to a delivery note. */
  readonly evidenceIds: Readonly<Partial<Record<DocumentKind, string>>>;
}

interface RouteDocuments {
  readonly draft: TripDocumentsDraft;
  readonly isUploading: boolean;
  /** Such as the page under way. */
  readonly progress: string;
  readonly told: Told;
  /** How many pages of the last upload the office has. */
  readonly confirmed: number;
  /** Why the office takes nothing more of this route, in its own words where it has any; null while it does. */
  readonly refusal: string | null;
}

type Documents = Readonly<Record<string, RouteDocuments>>;

const EMPTY: TripDocumentsDraft = { trip: '', pages: [], evidenceIds: {} };
const CLOSED: RouteDocuments = {
  draft: EMPTY,
  isUploading: false,
  progress: '',
  told: NOTHING_TOLD,
  confirmed: 0,
  refusal: null,
};

const entries = createKeptEntries('harbo.tripDocuments.v1', readDraft);

/** By the route. Home, trip and menu show the same: a copy in each would overwrite the pages of the others. */
export const tripDocuments = createStore<Documents>(() => ({}));

export function documentsOf(routeId: string, all: Documents = tripDocuments.getState()): RouteDocuments {
  return all[routeId] ?? CLOSED;
}

export function setDocuments(routeId: string, part: Partial<RouteDocuments>): void {
  tripDocuments.setState((all) => ({ [routeId]: { ...documentsOf(routeId, all), ...part } }));
}

const DRAWER = 'trip-docs:';
const drawer = (routeId: string) => scopedStorageKey(DRAWER + routeId);

/** All that lie on the phone, whoever has photographed them: they are the company's papers. */
export async function readTripPages(): Promise<void> {
  const kept = new Map([...(await entries.all())].filter(([id]) => storageKeyBelongsToCurrentEnvironment(id)));
  const drafts = new Map([...kept].map(([id, draft]) => [id.slice(DRAWER.length).replace(/\.review$/, ''), draft]));
  for (const routeId of new Set([...Object.keys(tripDocuments.getState()), ...drafts.keys()])) {
    const { trip } = documentsOf(routeId).draft;
    setDocuments(routeId, { draft: drafts.get(routeId) ?? { ...EMPTY, trip } });
  }
}

/** The routes with pages that haven't arrived. */
export function routesWithPages(all: Documents): readonly string[] {
  return Object.keys(all).filter((routeId) => documentsOf(routeId, all).draft.pages.length > 0);
}

/** Once the driver has read what became of an upload. */
export function forgetEnds(): void {
  for (const [routeId, { isUploading }] of Object.entries(tripDocuments.getState())) {
    if (!isUploading) setDocuments(routeId, { confirmed: 0, progress: '', told: NOTHING_TOLD });
  }
}

/** Works on what lies on the phone now, whoever has changed it. */
async function changeTripPages(
  routeId: string,
  next: (draft: TripDocumentsDraft) => TripDocumentsDraft,
): Promise<TripDocumentsDraft> {
  let draft = EMPTY;
  await entries.change(drawer(routeId), (kept) => {
    draft = next(kept ?? EMPTY);
    return draft.pages.length > 0 ? draft : null;
  });
  setDocuments(routeId, { draft });
  return draft;
}

/** Kept before anything else happens to it. Most often, it is one more of the same paper. */
export async function addTripPage(routeId: string, trip: string, location: string): Promise<string> {
  const picture = await keptPictures.keep(location);
  await changeTripPages(routeId, (draft) => {
    const kind = draft.pages.at(-1)?.kind ?? DOCUMENT_KINDS[0];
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

/** Its pages go to this record until all of them have arrived. */
export async function noteEvidence(routeId: string, kind: DocumentKind, evidenceId: string): Promise<void> {
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    evidenceIds: { ...draft.evidenceIds, [kind]: evidenceId },
  }));
}

/** `done`: the kind whose record has all of them; the next pages get another one. */
export async function removeTripPages(
  routeId: string,
  gone: readonly TripDocumentPage[],
  done?: DocumentKind,
): Promise<void> {
  const pictures = gone.map(({ picture }) => picture);
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    pages: draft.pages.filter(({ picture }) => !pictures.includes(picture)),
    evidenceIds: done ? { ...draft.evidenceIds, [done]: undefined } : draft.evidenceIds,
  }));
  for (const picture of pictures) await keptPictures.remove(picture).catch(() => {});
}

/** For pages that an earlier version has left without the name of their trip. */
export async function nameTripPages(nameOf: (routeId: string) => string | undefined): Promise<void> {
  await readTripPages();
  for (const routeId of routesWithPages(tripDocuments.getState())) {
    const trip = nameOf(routeId);
    if (trip && !documentsOf(routeId).draft.trip) await changeTripPages(routeId, (draft) => ({ ...draft, trip }));
  }
}

function readDraft(stored: unknown): TripDocumentsDraft | null {
  if (!isJsonRecord(stored)) return null;
  const ids = isJsonRecord(stored.evidenceIds) ? stored.evidenceIds : {};
  // An earlier version had one kind for all pages.
  const kindOf = (value: unknown) => DOCUMENT_KINDS.find((kind) => kind === value);
  return {
    trip: fieldText(stored.trip),
    pages: recordsIn(stored.pages).flatMap((page) => {
      const picture = fieldText(page.picture);
      const kind = kindOf(page.kind) ?? kindOf(stored.kind) ?? DOCUMENT_KINDS[0];
      const [rotate, sentTo, isUnclear] = [Number(page.rotate) || 0, fieldText(page.sentTo), page.isUnclear === true];
      return picture ? [{ picture, rotate, kind, sentTo, isUnclear }] : [];
    }),
    evidenceIds: Object.fromEntries(
      DOCUMENT_KINDS.flatMap((kind) => (fieldText(ids[kind]) ? [[kind, fieldText(ids[kind])]] : [])),
    ),
  };
}
