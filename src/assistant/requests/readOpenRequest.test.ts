import { modulePhraseCatalog } from '../language/modulePhrases';
import { readOpenRequest } from './readOpenRequest';
import { readRequest } from './readRequest';

test('whatever a module is called, "fungua" opens one', () => {
  const names = modulePhraseCatalog().flatMap(({ phrases }) => phrases);
  expect(names.filter((name) => !readOpenRequest(readRequest(`Fungua ${name}`)))).toEqual([]);
});
