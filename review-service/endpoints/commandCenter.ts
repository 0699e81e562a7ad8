/*
 * Serves the command center report, changes its speed monitor settings and gives a fixed list of
 * business upgrades. The report is built from the records on request, together with whether the
 * account's role may manage. New settings are written into the same records that the report is
 * given.
 */
import { type Call, endpoints, reply } from '../call';
import { clock, type Field, InvalidValue, quantity, readFields } from '../fields';
import { commandCenter } from '../reports/commandCenter';

const MANAGERS = ['CEO', 'Super Admin', 'Admin', 'Management'];

export const commandCenterEndpoints = endpoints()
  .get('/command-center', (call) => reply(call, commandCenter(call.var.side.records, mayManage(call))))
  .put('/command-center/speed-monitor-settings', async (call) => {
    // All three fields are read before the settings are touched, so a refused value leaves the old
    // settings complete.
    const sent = await readFields(call, { speed_limit_kmh: speedLimit, night_start: clock, night_end: clock });
    // Changes the existing settings object instead of replacing it, so other references to it see
    // the new values.
    Object.assign(call.var.side.records.speedMonitor, {
      speedLimitKmh: sent.speed_limit_kmh,
      nightStart: sent.night_start,
      nightEnd: sent.night_end,
    });
    return reply(call, null);
  })
  .get('/command-center/business-upgrades', (call) =>
    reply(call, {
      items: [
        {
          number: 1,
          title: 'Alerts for long stops',
          state: 'already_available',
          detail: 'These alerts are on the home screen.',
        },
        {
          number: 2,
          title: 'Review of fuel per kilometre',
          state: 'review_added',
          detail: 'You can find it in the fuel review.',
        },
        {
          number: 3,
          title: 'Messages to customers at borders',
          state: 'needs_approval',
          detail: 'The CEO has to approve this.',
        },
      ],
    }),
  );

/**
 * Looks at the account's single role_name, which must match an entry exactly, including capitals.
 */
function mayManage(call: Call): boolean {
  return MANAGERS.includes(call.var.account.role_name);
}

/**
 * Both limits are included: 20 and 120 are accepted, 19 and 121 are refused. The value goes
 * through quantity first, so the range is tested on a number.
 */
const speedLimit: Field<number> = (sent, label) => {
  const value = quantity(sent, label);
  if (value < 20 || value > 120) throw new InvalidValue('Enter a speed limit from 20 to 120 km/h.');
  return value;
};
