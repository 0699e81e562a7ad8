/*
 * Asks the chat, as each of three roles, to open modules hidden from that role, and expects the
 * refusal sentence each time and no opened module at the end.
 */
import { ALL_MODULES } from '@/navigation/modules/registry';
import { isModuleHiddenForRole } from '@/navigation/roles/moduleVisibility';

import { startTalk } from '../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test.each(['Clerk', 'Supplier Expense Entry', 'Truck Owner'])(
  'the chat opens no module that is hidden from the role %s',
  async (role) => {
    const talk = startTalk(role);
    const hidden = ALL_MODULES.filter(({ id }) => isModuleHiddenForRole(id, role, false));
    // Without this, a role with nothing hidden would pass on an empty loop.
    expect(hidden).not.toEqual([]);
    for (const { title } of hidden.slice(0, 12)) {
      expect((await talk.says(`fungua ${title}`)).message).toBe(
        `You do not have access to ${title} with your current role.`,
      );
    }
    expect(talk.opened).toEqual([]);
  },
);
