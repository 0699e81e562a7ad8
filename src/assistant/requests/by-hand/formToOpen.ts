import { hasQuestionWord } from '@/assistant/language/questionTests';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { confirmOrRun } from '@/assistant/requests/answerRequest';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** What is ordered here, and done in a module. */
interface DoneThere {
  readonly ordered: RegExp;
  readonly moduleId: string;
  readonly message: string;
  /** What was said of it; null where something else is ordered. */
  readonly told: (read: ReadRequest) => readonly string[] | null;
}

/** The truck, town, customer and day of a trip that shall be planned. */
function tripTold({ says, names, plates, periods }: ReadRequest): readonly string[] | null {
  const places = names.filter(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  const customers = names.filter(({ meant }) => meant.some(({ kind }) => kind === 'customer'));
  const days = periods.flatMap(({ from }) => (from >= businessDay() ? from : []));
  // "Safari za Lusaka, panga kwa tarehe" sorts them.
  const isOfTrip = plates.length > 0 ? places.length > 0 || says.has('trips') : places.length > 0 && days.length > 0;
  if (!isOfTrip) return null;
  const towns = places.flatMap(({ meant }) => meant.find(({ kind }) => isPlace(kind))?.name ?? []);
  const named = [...towns, ...customers.flatMap(({ meant: [first] }) => first?.name ?? [])];
  return [...plates.map(formatSystemTruckPlate), ...named, ...days];
}

/** What is kept in the store, or somebody who sells it. */
const isOfStore = ({ says, names }: ReadRequest) =>
  says.has('tyres') ||
  says.has('spares') ||
  names.some(({ meant }) => meant.some(({ kind }) => kind === 'item' || kind === 'supplier'));

const DONE_THERE: readonly DoneThere[] = [
  {
    // "Ipange iende Lusaka", "weka kwenye mpango", "schedule …", but not "imepangwa", which tells or asks it
    ordered:
      /(?<!\p{L})(?:(?:ku|tu|wa|zi|li|[uiam])*pang(?:a|e|ie|we|iwe)|mpango|plan|schedule|(?:(?:ku)?(?:fungu|anzish|tengenez)[ae]|open|create|start)\s+(?:an?\s+)?(?:safari mpya|new trip))(?!\p{L})/iu,
    moduleId: 'trips',
    message: 'Sijapanga safari: safari mpya unaiweka mwenyewe kwenye Trips.',
    told: tripTold,
  },
  {
    // "Agiza matairi 6", "nataka kuagiza …", "order 6 tyres", but not "order 5 za mwisho" or "tumeagiza", which asks or tells it
    ordered: new RegExp(
      wrapped`
        ^\W*(?:(?:naomba|nataka|tunataka|nahitaji|hebu|tafadhali|please|sasa|i want to|we need to)\s+)*(?:
          (?:ku|tu|u|ni|uni)?agiz(?:a|e|ie)|
          (?:place|make) an order|
          order(?=\s+(?:\d+|some|more|new)\s+(?!(?:z|amba|hazi|that|which|were|are|from|of)))
        )(?!\p{L})
      `,
      'iu',
    ),
    moduleId: 'stock-orders',
    message: 'Sijaagiza kitu: order mpya unaiweka mwenyewe kwenye Stock orders.',
    told: (read) => (isOfStore(read) ? [] : null),
  },
];

/** "Kesho T 504 DWS iende Lusaka, panga", "agiza matairi 6": trips and orders are placed in their modules, which are opened for it. */
export async function openFormFor(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || isAnythingOpen(session) || hasQuestionWord(words) || hasMoney(words)) return null;
  for (const { ordered, moduleId, message, told } of DONE_THERE) {
    const said = ordered.test(words) ? told(await readMessage(turn)) : null;
    if (!said) continue;
    const opened = await confirmOrRun({ kind: 'navigate_module', moduleId, hint: 'create_row' }, turn);
    const line = said.length > 0 ? `\n• ${said.join(' · ')}` : '';
    return { ...opened, message: `${message} ${opened.message}${line}` };
  }
  return null;
}
