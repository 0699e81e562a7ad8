import { fileStore } from './fileStore';

it('encodes brackets in file names, which Android would refuse', async () => {
  const location = await fileStore.write('statement-ABC_[TZ] 1.csv', 'a;b');
  expect(location).toMatch(/\/statement-ABC_%5BTZ%5D%201\.csv$/);
  expect(new TextDecoder().decode(await fileStore.read(location))).toBe('a;b');
});
