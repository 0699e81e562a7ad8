import type { ModuleId } from '@/core/navigation/moduleIds';
import { applyMenuEdit, type MenuEdit } from './applyMenuEdit';
import { buildSavedMenuEdits, resolveVisiblePins } from './menuDefaults';

const DEFAULTS: readonly ModuleId[] = ['trips', 'expenses', 'hr'];
const VISIBLE = new Set<ModuleId>([...DEFAULTS, 'invoices', 'banks']);

const unpin = (moduleId: ModuleId): MenuEdit => ({ type: 'unpin', moduleId });
const move = (moduleId: ModuleId, step: -1 | 1): MenuEdit => ({ type: 'move', moduleId, step });

it.each<[string, ModuleId[], MenuEdit, string[]]>([
  ['a default pin goes, the others stay', [], unpin('expenses'), ['trips', 'hr']],
  ['default pins move', [], move('hr', -1), ['trips', 'hr', 'expenses']],
  ['defaults beside hidden pins go too', ['stats'], unpin('trips'), ['expenses', 'hr']],
  ['a move passes hidden pins', ['banks', 'stats', 'roles', 'invoices'], move('invoices', -1), ['invoices', 'banks']],
  ['the first one stays first', ['stats', 'banks', 'invoices'], move('banks', -1), ['banks', 'invoices']],
])('%s', (_, pinned, edit, shown) => {
  const before = resolveVisiblePins(pinned, DEFAULTS, VISIBLE);
  const after = buildSavedMenuEdits(pinned, before, edit).reduce(
    (lists, each) => applyMenuEdit(lists, each, DEFAULTS),
    {
      pinnedModuleIds: pinned as readonly string[],
      recentModuleIds: [] as readonly string[],
    },
  );
  expect(resolveVisiblePins(after.pinnedModuleIds, DEFAULTS, VISIBLE)).toEqual(shown);
  expect(after.pinnedModuleIds).toEqual(expect.arrayContaining(pinned.filter((id) => !VISIBLE.has(id))));
});
