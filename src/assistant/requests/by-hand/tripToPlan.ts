import { hasQuestionWord } from '@/assistant/language/questionTests';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { confirmOrRun } from '@/assistant/requests/answerRequest';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { businessDay } from '@/core/time/businessTime';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** "Ipange iende Lusaka", "weka kwenye mpango", "schedule …", but not "imepangwa", which tells or asks it */
const PLANS =
  /(?<!\p{L})(?:(?:ku|tu|wa|zi|li|[uiam])*pang(?:a|e|ie|we|iwe)|mpango|plan|schedule|(?:(?:ku)?(?:fungu|anzish|tengenez)[ae]|open|create|start)\s+(?:an?\s+)?(?:safari mpya|new trip))(?!\p{L})/iu;
const NOT_PLANNED = 'Sijapanga safari: safari mpya unaiweka mwenyewe kwenye Trips.';

/** The truck, town, customer and day of a trip that shall be planned; none where something else is asked for. */
function tripToPlan({ says, names, plates, periods }: ReadRequest): readonly string[] {
  const places = names.filter(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  const customers = names.filter(({ meant }) => meant.some(({ kind }) => kind === 'customer'));
  const days = periods.flatMap(({ from }) => (from >= businessDay() ? from : []));
  // "Safari za Lusaka, panga kwa tarehe" sorts them.
  const isOfTrip = plates.length > 0 ? places.length > 0 || says.has('trips') : places.length > 0 && days.length > 0;
  if (!isOfTrip) return [];
  const towns = places.flatMap(({ meant }) => meant.find(({ kind }) => isPlace(kind))?.name ?? []);
  const named = [...towns, ...customers.flatMap(({ meant: [first] }) => first?.name ?? [])];
  return [...plates.map(formatSystemTruckPlate), ...named, ...days];
}

/** "Kesho T 504 DWS iende Lusaka, panga": trips are planned in their module, which is opened for it. */
export async function openToPlanTrip(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isOrder = PLANS.test(words) && !hasQuestionWord(words) && !hasMoney(words);
  if (!options.token || !isOrder || isAnythingOpen(session)) return null;
  const trip = tripToPlan(await readMessage(turn));
  if (trip.length === 0) return null;
  const opened = await confirmOrRun({ kind: 'navigate_module', moduleId: 'trips', hint: 'create_row' }, turn);
  return { ...opened, message: `${NOT_PLANNED} ${opened.message}\n• ${trip.join(' · ')}` };
}
