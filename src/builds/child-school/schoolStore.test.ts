/*
 * Checks loading and saving against a store that the tests can fill, inspect and make fail. The
 * main rule is that no saved text is lost: what can't be fully read is copied to another key
 * first, and saving is forbidden if that fails.
 */
import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { type ChildSchoolData, createDefaultData } from './schoolData';
import { loadSchoolData, saveSchoolData } from './schoolStore';

/**
 * Written out in full, so that a changed storage key fails here.
 */
const KEY = 'child-school-app:default';
const otherTexts = () => [...storedTexts].filter(([key]) => key !== KEY);
const named = (name: string): ChildSchoolData => {
  const data = createDefaultData();
  return { ...data, profile: { ...data.profile, name } };
};

beforeEach(() => storedTexts.clear());
afterEach(() => jest.restoreAllMocks());

it('begins with an empty diary', async () => {
  const { data, failed, maySave } = await loadSchoolData();
  expect([failed, maySave, data.profile.name, data.drawingCells.length]).toEqual([false, true, 'MY SCHOOL APP', 1024]);
});

// The profile has a field that the app doesn't know, "school". It must survive, and since the data
// gives the same text again, no copy may be set aside.
it('gives back what was saved, and keeps fields that it does not know', async () => {
  const saved = { ...named('Amina'), notes: [{ id: '1-a', title: 'Homework', body: 'Page 12' }] };
  storedTexts.set(KEY, JSON.stringify({ ...saved, profile: { ...saved.profile, school: 'Uhuru' } }));
  const { data } = await loadSchoolData();
  expect(data).toEqual({ ...saved, profile: { ...saved.profile, school: 'Uhuru' } });
  expect(otherTexts()).toHaveLength(0);
});

// The first text is cut off and gives the defaults with failed set. The second can be parsed, but
// its timetable isn't a list, so the name is kept and failed stays false. Both must leave a copy
// of the exact text.
it.each([
  ['that is no document', '{"profile":{"name":"Am', true, 'MY SCHOOL APP'],
  ['of which a part is damaged', '{"profile":{"name":"Amina"},"timetable":{"0":"Math"}}', false, 'Amina'],
])('sets a text aside %s before anything is written over it', async (_case, text, failed, name) => {
  storedTexts.set(KEY, text);
  const school = await loadSchoolData();
  expect([school.failed, school.maySave, school.data.profile.name]).toEqual([failed, true, name]);
  expect(otherTexts()).toEqual([[expect.stringContaining(KEY), text]]);
});

it('never writes over a diary that it could neither read nor set aside', async () => {
  storedTexts.set(KEY, 'damaged');
  // The first write during loading is the copy, so this failure leaves the damaged text as the
  // only one.
  jest.spyOn(keyValueStore, 'set').mockRejectedValueOnce(new Error('No space left'));
  expect(await loadSchoolData()).toMatchObject({ failed: true, maySave: false });
  jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('Locked'));
  expect(await loadSchoolData()).toMatchObject({ failed: true, maySave: false });
});

it('writes one after another, the newest last, and goes on after a failure', async () => {
  const written: string[] = [];
  let finish = () => {};
  // Each write waits until the test calls finish, which then belongs to the latest write.
  const set = jest.spyOn(keyValueStore, 'set').mockImplementation(async (_key, text) => {
    await new Promise<void>((resolve) => {
      finish = resolve;
    });
    written.push(JSON.parse(text).profile.name);
    if (written.length === 1) throw new Error('No space left');
  });
  const saving = saveSchoolData(named('A'));
  saveSchoolData(named('Am'));
  saveSchoolData(named('Ami'));
  // "Am" and "Ami" wait while "A" is being written, and "Ami" takes the place of "Am".
  expect(set).toHaveBeenCalledTimes(1);
  finish();
  // Lets the failure of "A" be handled and the write of "Ami" begin. Before that, finish would
  // still belong to the first write.
  await new Promise(setImmediate);
  finish();
  await saving;
  expect(written).toEqual(['A', 'Ami']);
});
