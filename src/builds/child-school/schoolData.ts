/*
 * Defines what the diary saves and turns stored JSON of uncertain shape into complete, typed data.
 * readSchoolData replaces each unusable part with an empty or default one, so a damaged list
 * doesn't cost the child the rest. The tabs change lists through makeId, upsertEntry and
 * removeEntry, which return new arrays and leave the old ones untouched.
 */
import { getChildBuildProfile } from '@/core/edition/buildVariant';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { BLANK_DRAWING, readDrawing } from './drawing';

export interface SchoolProfile {
  readonly name: string;
  readonly age: string;
  readonly dateOfBirth: string;
  readonly schoolClass: string;
  readonly photoUri?: string;
}

export interface Lesson {
  readonly id: string;
  readonly day: string;
  readonly time: string;
  readonly subject: string;
  readonly room: string;
}

export interface Note {
  readonly id: string;
  readonly title: string;
  readonly body: string;
}

export interface DiaryEntry {
  readonly id: string;
  readonly date: string;
  readonly body: string;
}

/** Everything that the app saves. Its lists begin with the newest entry. */
export interface ChildSchoolData {
  readonly profile: SchoolProfile;
  readonly timetable: readonly Lesson[];
  readonly notes: readonly Note[];
  readonly diary: readonly DiaryEntry[];
  readonly drawingCells: readonly string[];
}

const child = getChildBuildProfile();
/** Shown until the child has typed a name. */
export const DEFAULT_DISPLAY_NAME = child?.name ?? 'MY SCHOOL APP';
/**
 * The diary is found again under this key, so changing it would make saved data seem to be gone.
 * Each child id has its own key.
 */
export const SCHOOL_STORAGE_KEY = `child-school-app:${child?.id ?? 'default'}`;

export function createDefaultData(): ChildSchoolData {
  return {
    profile: { name: DEFAULT_DISPLAY_NAME, age: '', dateOfBirth: '', schoolClass: '' },
    timetable: [],
    notes: [],
    diary: [],
    drawingCells: BLANK_DRAWING,
  };
}

/**
 * Undamaged data must come out with the same keys in the same order as it was saved.
 * loadSchoolData writes the result as JSON again and takes any difference from the stored text as
 * a sign of loss.
 */
export function readSchoolData(stored: JsonRecord): ChildSchoolData {
  return {
    profile: readProfile(stored.profile),
    timetable: readEntries(stored.timetable, ({ id, day, time, subject, room }) => ({
      id: text(id),
      day: text(day),
      time: text(time),
      subject: text(subject),
      room: text(room),
    })),
    notes: readEntries(stored.notes, ({ id, title, body }) => ({ id: text(id), title: text(title), body: text(body) })),
    diary: readEntries(stored.diary, ({ id, date, body }) => ({ id: text(id), date: text(date), body: text(body) })),
    drawingCells: readDrawing(stored.drawingCells),
  };
}

/** Profile fields from other versions of the app are kept. */
function readProfile(stored: unknown): SchoolProfile {
  const { profile } = createDefaultData();
  if (!isJsonRecord(stored)) return profile;
  // The order matters: defaults first, then all that was stored, then the checked fields, so a
  // stored age of 8 as a number becomes ''. A missing photo becomes undefined, which
  // JSON.stringify leaves out, so the text stays the same as before.
  return {
    ...profile,
    ...stored,
    name: text(stored.name, profile.name),
    age: text(stored.age),
    dateOfBirth: text(stored.dateOfBirth),
    schoolClass: text(stored.schoolClass),
    photoUri: text(stored.photoUri) || undefined,
  };
}

/**
 * Anything but an array gives an empty list, and items that aren't records are dropped: [7, {
 * title: 'Art' }] keeps one note. An entry without an id gets a new one, because editing, deleting
 * and the list keys depend on it.
 */
function readEntries<E extends { readonly id: string }>(stored: unknown, read: (entry: JsonRecord) => E): readonly E[] {
  if (!Array.isArray(stored)) return [];
  return stored.filter(isJsonRecord).map((record) => {
    const entry = read(record);
    return entry.id ? entry : { ...entry, id: makeId() };
  });
}

/**
 * The fallback is for values that aren't strings. An empty string is kept, so a name that the
 * child has deleted doesn't turn back into the default.
 */
function text(value: unknown, missing = ''): string {
  return typeof value === 'string' ? value : missing;
}

/**
 * Joins the time in milliseconds and random hex digits, so two entries made in the same
 * millisecond still differ. slice(2) cuts off the leading "0.".
 */
export function makeId(): string {
  return `${Date.now()}-${Math.random().toString(16).slice(2)}`;
}

/** Replaces the entry with the same id. If there is none, adds the entry at the top. */
export function upsertEntry<E extends { readonly id: string }>(entries: readonly E[], entry: E): readonly E[] {
  if (!entries.some(({ id }) => id === entry.id)) return [entry, ...entries];
  return entries.map((old) => (old.id === entry.id ? entry : old));
}

/**
 * An unknown id removes nothing, but the result is a new array even then.
 */
export function removeEntry<E extends { readonly id: string }>(entries: readonly E[], id: string): readonly E[] {
  return entries.filter((entry) => entry.id !== id);
}
