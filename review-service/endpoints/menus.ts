/*
 * Keeps one entry of pinned and recent modules per account id; reading before the first save gives
 * two empty lists, and saving replaces the whole entry.
 */
import { endpoints, reply } from '../call';
import { listOf, orElse, readFields, text } from '../fields';

export const menuEndpoints = endpoints()
  .get('/me/preferences', (call) => {
    const { menus } = call.var.side.records;
    return reply(call, menus.get(call.var.account.id) ?? { pinnedModuleIds: [], recentModuleIds: [] });
  })
  .put('/me/preferences', async (call) => {
    const modules = orElse(listOf(text), []);
    const menu = await readFields(call, { pinnedModuleIds: modules, recentModuleIds: modules });
    call.var.side.records.menus.set(call.var.account.id, menu);
    return reply(call, menu, 'Saved.');
  });
