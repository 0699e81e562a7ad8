import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';

interface TruckCost {
  readonly kind: CostKind;
  readonly plate: string;
  readonly amount: number;
}

const CORRECTS = /\b(?:ni|sio|siyo|si|iwe|ilikuwa|is|was|not|badala)\b/i;

/** "Parking 15,000 T 879 DTL leo, petty cash Tunduma": what one truck has cost. What corrects something tells of none. */
export function truckCostIn(words: string): TruckCost | null {
  const kind = costKindIn(words);
  const [plate, another] = platesIn(words);
  const [amount] = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  return kind && plate && !another && amount && !CORRECTS.test(words) ? { kind, plate, amount } : null;
}
