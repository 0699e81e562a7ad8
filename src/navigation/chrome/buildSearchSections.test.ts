import { ALL_MODULES } from '@/navigation/modules/registry';

import { buildSearchSections } from './buildSearchSections';

it.each([
  ['invoices', 'invoices'],
  ['Trips', 'trips'],
  ['invoice', 'reports-invoices'],
])('offers for "%s" the module %s first', (text, moduleId) => {
  const allowed = { modules: ALL_MODULES, ids: new Set(ALL_MODULES.map(({ id }) => id)) };
  const [modules] = buildSearchSections(text, 'CEO', allowed, { status: 'ready', hits: [] });
  expect(modules?.rows[0]?.target).toEqual({ type: 'module', moduleId });
});
