import { File, Paths } from 'expo-file-system';

import { removeOldFiles } from './oldFiles';

const DAY_MS = 86_400_000;

function createFile(...place: ConstructorParameters<typeof File>): File {
  const file = new File(...place);
  file.create({ intermediates: true });
  return file;
}

test('photos and exported files of earlier days are deleted, everything else stays', async () => {
  const old = ['ImagePicker/photo.jpg', 'ImageManipulator/page.jpg', 'trips.pdf'].map((name) =>
    createFile(Paths.cache, name),
  );
  const kept = [
    createFile(Paths.cache, 'texts/invoices'),
    createFile(Paths.cache, 'ExponentAsset-logo.png'),
    createFile(Paths.document, 'picture-1.jpg'),
  ];
  const recent = createFile(Paths.cache, 'ImagePicker/just-taken.jpg');

  const now = jest.spyOn(Date, 'now').mockReturnValue((recent.lastModified ?? 0) + DAY_MS);
  await removeOldFiles();
  now.mockRestore();

  expect(old.filter((file) => file.exists)).toEqual([]);
  expect([...kept, recent].filter((file) => !file.exists)).toEqual([]);
});
