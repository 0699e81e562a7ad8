import { launchImageLibraryAsync } from 'expo-image-picker';

import { documentCamera } from './documentCamera';

jest.mock('expo-image-picker', () => ({ launchImageLibraryAsync: jest.fn() }));

it.each([
  ['IMG 1 (2).jpg', 'image/jpeg', 'file:///cache/a.jpeg', 'IMG_1_(2).jpg', 'image/jpeg'],
  ['IMG_2.heic', 'image/heic', 'file:///cache/a.jpeg', 'IMG_2.jpg', 'image/jpeg'],
  ['Screenshot.png', 'image/png', 'file:///cache/a.png', 'Screenshot.png', 'image/png'],
])('sends %s with a readable name and the type of its content', async (fileName, mimeType, uri, name, type) => {
  const assets = [{ uri, fileName, mimeType, width: 1, height: 1 }];
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets });
  const picture = await documentCamera.takePicture('gallery');
  const form = new FormData();
  const append = jest.spyOn(form, 'append').mockReturnValue();
  picture?.addTo(form, 'file');
  expect(append).toHaveBeenCalledWith('file', { uri, name, type });
});
