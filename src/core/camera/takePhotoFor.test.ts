import { documentCamera } from '@/platform/documentCamera';
import { keyValueStore } from '@/platform/keyValueStore';
import { takePhotoFor } from './takePhotoFor';

it('opens the camera without waiting for the storage', async () => {
  jest.spyOn(keyValueStore, 'set').mockReturnValue(new Promise(() => {}));
  const open = jest.spyOn(documentCamera, 'takePicture');
  void takePhotoFor('breakdown');
  await new Promise(setImmediate);
  expect(open).toHaveBeenCalled();
});
