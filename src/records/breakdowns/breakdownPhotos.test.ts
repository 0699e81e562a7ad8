import { pictureStore } from '@/platform/pictureStore';

import { storedFiles } from '../../../test/platform/fileStore';
import { addBreakdownPhoto, findPhotosByTarget } from './breakdownPhotos';

const PHOTO = { name: 'tyre.jpg', location: 'file:///cache/tyre.jpg' };

it("deletes the camera's photo and its smaller copy only when the photo is saved", async () => {
  for (const location of [PHOTO.location, `${PHOTO.location}.cut`]) storedFiles.set(location, 'a photo');

  const keep = jest.spyOn(pictureStore, 'keep').mockRejectedValueOnce(new Error('No space left'));
  await expect(addBreakdownPhoto('form 7', PHOTO)).rejects.toThrow('No space left');
  expect(storedFiles.size).toBe(2);

  keep.mockRestore();
  await addBreakdownPhoto('form 7', PHOTO);
  expect(storedFiles.size).toBe(0);
  expect(findPhotosByTarget('form 7')).toHaveLength(1);
});
