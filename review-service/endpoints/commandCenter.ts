import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { commandCenter } from '../reports/commandCenter';

const MANAGERS = ['CEO', 'Super Admin', 'Admin', 'Management'];
const CLOCK = /^([01]\d|2[0-3]):[0-5]\d$/;

/** The fleet as the home screen shows it. */
export const commandCenterEndpoints = endpoints()
  .get('/command-center', (call) => reply(call, commandCenter(call.var.side.records, mayManage(call))))
  .put('/command-center/speed-monitor-settings', async (call) => {
    if (!mayManage(call)) return refuse(call, 403, 'Only managers change the speed monitor.');
    const body = await readBody(call);
    const [limit, start, end] = [body.speed_limit_kmh, textField(body, 'night_start'), textField(body, 'night_end')];
    if (typeof limit !== 'number' || limit < 20 || limit > 120) {
      return refuseFields(call, { speed_limit_kmh: 'The speed limit lies between 20 and 120 km/h.' });
    }
    if (!CLOCK.test(start)) return refuseFields(call, { night_start: 'The night starts at a time such as 22:00.' });
    if (!CLOCK.test(end)) return refuseFields(call, { night_end: 'The night ends at a time such as 05:00.' });
    Object.assign(call.var.side.records.speedMonitor, { speedLimitKmh: limit, nightStart: start, nightEnd: end });
    return reply(call, null);
  })
  .get('/command-center/business-upgrades', (call) =>
    reply(call, {
      items: [
        {
          number: 1,
          title: 'Alerts for long stops',
          state: 'already_available',
          detail: 'They stand on the home screen.',
        },
        { number: 2, title: 'Review of fuel per kilometre', state: 'review_added', detail: 'Under the fuel review.' },
        { number: 3, title: 'Messages to customers at borders', state: 'needs_approval', detail: 'Waits for the CEO.' },
      ],
    }),
  );

function mayManage(call: Call): boolean {
  return MANAGERS.includes(call.var.account.role_name);
}
