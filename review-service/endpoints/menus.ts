import { endpoints, readBody, refuseFields, reply } from '../call';

/** The menu that each user has put together. */
export const menuEndpoints = endpoints()
  .get('/me/preferences', (call) => {
    const { menus } = call.var.side.records;
    return reply(call, menus.get(call.var.account.id) ?? { pinnedModuleIds: [], recentModuleIds: [] });
  })
  .put('/me/preferences', async (call) => {
    const { pinnedModuleIds, recentModuleIds } = await readBody(call);
    if (!Array.isArray(pinnedModuleIds) || !Array.isArray(recentModuleIds)) {
      return refuseFields(call, { pinnedModuleIds: 'Both lists are required.' });
    }
    const menu = { pinnedModuleIds: pinnedModuleIds.map(String), recentModuleIds: recentModuleIds.map(String) };
    call.var.side.records.menus.set(call.var.account.id, menu);
    return reply(call, menu, 'Saved.');
  });
