import { ALL_MODULES } from '@/navigation/modules/registry';

import { buildSearchSections } from './buildSearchSections';
import { readRecordHits } from './recordHits';

const allowed = { modules: ALL_MODULES, ids: new Set(ALL_MODULES.map(({ id }) => id)) };

it.each([
  ['invoices', 'invoices'],
  ['Trips', 'trips'],
  ['invoice', 'reports-invoices'],
])('offers for "%s" the module %s first', (text, moduleId) => {
  const [modules] = buildSearchSections(text, 'CEO', allowed, { status: 'ready', hits: [] });
  expect(modules?.rows[0]?.target).toEqual({ type: 'module', moduleId });
});

it('says how many matches it leaves out', () => {
  const hits = readRecordHits(Array.from({ length: 9 }, (_, id) => ({ id, title: 'Trip', openModuleId: 'trips' })));
  const [, actions, records] = buildSearchSections('open', 'Admin', allowed, { status: 'ready', hits });
  expect(actions).toMatchObject({ rows: { length: 10 }, note: expect.stringMatching(/^\d+ more — keep typing/) });
  expect(records).toMatchObject({ rows: { length: 8 }, note: '1 more — keep typing to narrow.' });
});
