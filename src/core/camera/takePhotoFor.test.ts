import { documentCamera } from '@/platform/documentCamera';
import { keyValueStore } from '@/platform/keyValueStore';

import { storedTexts } from '../../../test/platform/keyValueStore';
import { keptLocations } from '../../../test/platform/pictureStore';
import { loadInterruptedPhoto, rememberOpenPhoto, takePhotoFor } from './takePhotoFor';

it('finds the photo that the user was working on when the phone closed the app, but only once', async () => {
  const location = 'file:///cache/note.jpg';
  keptLocations.add(location);
  const forget = rememberOpenPhoto('route 7', location);
  const stored = new Map(storedTexts);
  // It is still open on another screen.
  expect(await loadInterruptedPhoto('route 7')).toBeNull();
  forget();
  expect(await loadInterruptedPhoto('route 7')).toBeNull();
  // After a restart, the device's storage is as it was.
  for (const [key, text] of stored) storedTexts.set(key, text);
  expect(await loadInterruptedPhoto('route 8')).toBeNull();
  expect(await loadInterruptedPhoto('route 7')).toMatchObject({ location });
  rememberOpenPhoto('route 7', location);
  expect(storedTexts.size).toBe(0);
});

it('still finds the photo after a restart if its form was loaded while the camera was open', async () => {
  let close = (_: null) => {};
  jest.spyOn(documentCamera, 'takePicture').mockReturnValueOnce(new Promise((resolve) => (close = resolve)));
  const isOver = takePhotoFor('breakdown');
  await new Promise(setImmediate);
  expect(await loadInterruptedPhoto('breakdown')).toBeNull();
  expect([...storedTexts.values()]).toEqual(['breakdown']);
  close(null);
  await isOver;
  expect(storedTexts.size).toBe(0);
});

it('opens the camera without waiting for the storage', async () => {
  jest.spyOn(keyValueStore, 'set').mockReturnValue(new Promise(() => {}));
  const open = jest.spyOn(documentCamera, 'takePicture');
  void takePhotoFor('breakdown');
  await new Promise(setImmediate);
  expect(open).toHaveBeenCalled();
});
