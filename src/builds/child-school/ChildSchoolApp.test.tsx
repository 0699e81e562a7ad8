/*
 * Renders the whole app and works it by the labels and texts on the screen, then compares what is
 * shown with the JSON that reached the test store. Stored texts are cleared before each test, and
 * each test opens the diary anew. Saving and copying pictures take effect later, so most of those
 * checks wait.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { setPhotoChoice } from '../../../test/platform/photoLibrary';
import { keptLocations } from '../../../test/platform/pictureStore';
import { currentDialog } from '../../platform/dialogs';
import { ChildSchoolApp } from './ChildSchoolApp';

/**
 * Until something is saved there is no text, so an empty object is parsed instead. A check on its
 * fields then fails as a plain mismatch, not inside JSON.parse.
 */
const stored = () => JSON.parse(storedTexts.get('child-school-app:default') ?? '{}');
const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
const write = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

/**
 * Answers the open dialog with its last choice and returns its title, or undefined if none is
 * open. The dialog is read once at the start, so the title is still at hand after the answer.
 */
function closeDialog(): string | undefined {
  const dialog = currentDialog();
  const choice = dialog?.choices.at(-1);
  if (choice) act(() => dialog?.answer(choice));
  return dialog?.title;
}

/**
 * The app shows an empty view until its data has loaded, so the tests must wait for a text of the
 * first tab before they press anything.
 */
async function openDiary() {
  render(<ChildSchoolApp />);
  await screen.findByText('About me');
}

beforeEach(() => storedTexts.clear());

it('refuses entries that say nothing and keeps what was typed', async () => {
  await openDiary();
  press('Timetable');
  write('Day', 'Monday');
  // Spaces alone must count as no time.
  write('Time', '  ');
  write('Subject', 'Math');
  press('Add class');
  expect(closeDialog()).toBe('Missing timetable');
  press('Notes');
  press('Add note');
  expect(closeDialog()).toBe('Empty note');
  press('Diary');
  press('Add diary');
  expect(closeDialog()).toBe('Empty diary');
  // The timetable was unmounted by the visits to the other tabs, so the typed subject can only
  // still be here if it is kept above them.
  press('Timetable');
  expect(screen.getByLabelText('Subject').props.value).toBe('Math');
  expect(stored()).toMatchObject({ timetable: [], notes: [], diary: [] });
});

it('saves the text of an entry that was deleted while it was edited', async () => {
  await openDiary();
  press('Notes');
  write('Note', 'Read page 12');
  press('Add note');
  press('Edit My note');
  // The form still holds the id of the deleted entry. Saving must put the text back into the list,
  // not look for an entry to replace and lose the text.
  press('Delete My note');
  write('Note', 'Read page 13');
  press('Save note');
  await waitFor(() => expect(stored().notes).toMatchObject([{ title: 'My note', body: 'Read page 13' }]));
  expect(screen.getByLabelText('Note').props.value).toBe('');
});

it('dates the diary with today, also when the app was left open overnight', async () => {
  // Starts 30 seconds before midnight on 11 May (months count from 0), so the 60 seconds added
  // below lead to 00:00:30 on 12 May.
  jest.useFakeTimers({ now: new Date(2026, 4, 11, 23, 59, 30), doNotFake: ['setImmediate'] });
  await openDiary();
  press('Diary');
  expect(screen.getByLabelText('Date').props.placeholder).toBe(new Date(2026, 4, 11).toLocaleDateString());
  act(() => jest.advanceTimersByTime(60_000));
  const tomorrow = new Date(2026, 4, 12).toLocaleDateString();
  expect(screen.getByLabelText('Date').props.placeholder).toBe(tomorrow);
  fireEvent.changeText(screen.getByPlaceholderText('Today I learned...'), 'We planted beans.');
  press('Add diary');
  await waitFor(() => expect(stored().diary).toMatchObject([{ date: tomorrow }]));
  jest.useRealTimers();
});

it('keeps a copy of the chosen picture in place of the earlier one', async () => {
  await openDiary();
  setPhotoChoice({ allowed: false });
  press('Upload profile picture');
  await waitFor(() => expect(closeDialog()).toBe('Photo permission needed'));
  for (const name of ['first.jpg', 'second.jpg']) {
    setPhotoChoice({ chosen: `file:///cache/${name}` });
    press('Upload profile picture');
    // The list must be exactly one long in both rounds, so the second copy has to push out the
    // first.
    await waitFor(() => expect([...keptLocations]).toEqual([`file:///documents/${name}`]));
  }
  await waitFor(() => expect(stored().profile.photoUri).toBe('file:///documents/second.jpg'));
});

it('draws under a finger while the page stands still', async () => {
  await openDiary();
  press('Draw');
  const scrolls = () => screen.UNSAFE_getByType(ScrollView).props.scrollEnabled;
  const touch = (event: string) =>
    fireEvent(screen.getByLabelText('Colouring page'), event, { nativeEvent: { locationX: 1, locationY: 1 } });
  touch('responderGrant');
  expect(scrolls()).toBe(false);
  touch('responderRelease');
  expect(scrolls()).toBe(true);
  // The first brush has size 2, so a touch in the corner colours the first two cells of the row
  // and leaves the third white.
  await waitFor(() => expect(stored().drawingCells.slice(0, 3)).toEqual(['#ec4899', '#ec4899', '#ffffff']));
});

it('writes nothing while the store cannot be read', async () => {
  // Only the first read fails. The app still opens, but what it shows is not what is stored, so
  // even a typed name must not be written over it.
  jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('Locked'));
  await openDiary();
  expect(closeDialog()).toBe('Could not load');
  write('Name', 'Amina');
  expect(storedTexts.size).toBe(0);
});
