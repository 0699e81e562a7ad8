/*
 * Opens the review on a photo of two yellow cards, discards it and checks whether the stored copy
 * is gone. The copy must stay as soon as one card was handed to a form, even if the other was not.
 */
import { createSide } from '../../../review-service/side';
import { answerDialog, openScreen, press } from '../../../test/openScreen';
import { storedFiles } from '../../../test/platform/fileStore';
import { pictures } from '../../../test/platform/textRecognition';
import { SharedFileReview } from './SharedFileReview';

const CARDS = ['T 100 AAA', 'T 200 BBB'].map((plate) => `COMESA YELLOW CARD\nRegistration No: ${plate}`).join('\n');

beforeAll(() => jest.useFakeTimers());

it.each([
  ['is deleted', false],
  ['stays if a form already holds it for one of its documents', true],
])('a discarded file %s', async (_result, isHeld) => {
  // Each case gets its own path, false.jpg or true.jpg, so neither finds the file of the other.
  const uri = `file:///cache/${isHeld}.jpg`;
  storedFiles.set(uri, 'a photo');
  pictures.set(uri, CARDS);
  const review = <SharedFileReview token="token" file={{ name: 'cards.jpg', uri }} onDone={() => {}} />;
  await openScreen(review, 'CEO', createSide('live'));
  if (isHeld) await press('Save Truck Document');
  await press('Discard document');
  await answerDialog('Discard this document?', 'Discard');
  expect(storedFiles.has(uri)).toBe(isHeld);
});
