import { createStore } from 'zustand/vanilla';

import { createKeptEntries } from '@/core/caches/keptEntries';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { keptPictures } from '@/platform/keptPictures';

export const DOCUMENT_KINDS = ['delivery_note_pod', 'fuel', 'toll', 'parking', 'repairs', 'other_receipt'] as const;

export type DocumentKind = (typeof DOCUMENT_KINDS)[number];

export interface TripDocumentPage {
  /** As the phone remembers it. */
  readonly picture: string;
  /** Turns what is shown; the picture itself stays as it is. */
  readonly rotate: number;
  /** The record that has the page already; empty for none. */
  readonly sentTo: string;
}

/** What was photographed on a route and isn't at the office yet. */
interface TripDocumentsDraft {
  readonly pages: readonly TripDocumentPage[];
  readonly kind: DocumentKind;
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
}

const EMPTY: TripDocumentsDraft = { pages: [], kind: 'delivery_note_pod', evidenceIds: {} };
const CLOSED: RouteDocuments = {
  draft: EMPTY,
  isUploading: false,
  progress: '',
  told: { ...NOTHING_TOLD, text: 'Uploading a receipt does not create an expense or a payment.' },
  confirmed: 0,
};

const entries = createKeptEntries('harbo.tripDocuments.v1', readDraft);

/** By the route. Home, trip and menu show the same: a copy in each would overwrite the pages of the others. */
export const tripDocuments = createStore<Readonly<Record<string, RouteDocuments>>>(() => ({}));

export function documentsOf(
  routeId: string,
  all: Readonly<Record<string, RouteDocuments>> = tripDocuments.getState(),
): RouteDocuments {
  return all[routeId] ?? CLOSED;
}

export function setDocuments(routeId: string, part: Partial<RouteDocuments>): void {
  tripDocuments.setState((all) => ({ [routeId]: { ...documentsOf(routeId, all), ...part } }));
}

const drawer = (routeId: string) => scopedStorageKey(`trip-docs:${routeId}`);

export async function readTripPages(routeId: string): Promise<void> {
  setDocuments(routeId, { draft: (await entries.get(drawer(routeId))) ?? EMPTY });
}

/** Works on what lies on the phone now, whoever has changed it. */
export async function changeTripPages(
  routeId: string,
  next: (draft: TripDocumentsDraft) => TripDocumentsDraft,
): Promise<TripDocumentsDraft> {
  // Without pages, only the chosen kind is left, and that not for long.
  const { kind } = documentsOf(routeId).draft;
  let draft = EMPTY;
  await entries.change(drawer(routeId), (kept) => {
    draft = next(kept ?? { ...EMPTY, kind });
    return draft.pages.length > 0 ? draft : null;
  });
  setDocuments(routeId, { draft });
  return draft;
}

/** Kept before anything else happens to it. */
export async function addTripPage(routeId: string, location: string): Promise<void> {
  const picture = await keptPictures.keep(location);
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    pages: [...draft.pages, { picture, rotate: 0, sentTo: '' }],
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

function readDraft(stored: unknown): TripDocumentsDraft | null {
  if (!isJsonRecord(stored)) return null;
  const ids = isJsonRecord(stored.evidenceIds) ? stored.evidenceIds : {};
  return {
    pages: recordsIn(stored.pages).flatMap((page) => {
      const picture = fieldText(page.picture);
      return picture ? [{ picture, rotate: Number(page.rotate) || 0, sentTo: fieldText(page.sentTo) }] : [];
    }),
    kind: DOCUMENT_KINDS.find((kind) => kind === stored.kind) ?? EMPTY.kind,
    evidenceIds: Object.fromEntries(
      DOCUMENT_KINDS.flatMap((kind) => (fieldText(ids[kind]) ? [[kind, fieldText(ids[kind])]] : [])),
    ),
  };
}
