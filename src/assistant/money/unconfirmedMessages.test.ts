/*
 * Checks that a yes after a failed post can't book twice. Before the time that the chat names, it
 * books nothing, and from then on it books once. Fake timers have to be on, because the test moves
 * the clock itself.
 */
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test.each([
  ['toa benk Petty cash Tunduma 50000', '/cash-withdraw'],
  ['ongeza salio Gurudumu 50000', '/supplier-balances'],
])(
  'after "%s" without an answer, a yes sends it again only from the time that the chat has said',
  async (command, path) => {
    const talk = startTalk('Accountant');
    await talk.says(command);
    talk.faults.add({ path, method: 'POST', fault: { kind: 'status', status: 502 } });
    const { message } = await talk.says('ndio');
    talk.faults.clear();
    const [, time] = /nitaangalia tu kama kuna rekodi\. Baada ya saa (\d\d:\d\d)/.exec(message) ?? [];
    // The summary asks for a yes again.
    expect((await talk.says('ngoja')).message).toContain(`After ${time}, "yes" sends it again if it wasn't.`);
    await talk.says('ndio');
    expect(talk.side.bookings).toEqual([]);
    // The chat's time is read as UTC+3: 15:05 is 12:05 UTC.
    jest.setSystemTime(Date.parse(`${new Date().toISOString().slice(0, 10)}T${time}:00+03:00`));
    await talk.says('ndio');
    expect(talk.side.bookings).toHaveLength(1);
  },
);
