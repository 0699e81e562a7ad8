import { groupedNumber } from '@/core/money/groupedMoney';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { extractUnitPrice, isLitrePrice } from '@/records/documents/fuelWords';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { wholeWords } from '@/records/documents/wholeWords';
import { litresTaken, sumOfLitres } from './boughtCount';

const FUEL = wholeWords(
  'diesel, dizeli, petrol, petroli, mafuta(?! ya (?:kula|kupikia|alizeti|pamba|nazi)), fuel, petroleum, ago',
);

/** "Pump attendant: Salma", "odometer 418,206": what is printed where a truck fills its own tank */
const AT_PUMP = wholeWords(
  'pump, pampu, nozzle, odometer, mileage, (?:opening |closing )?meter, (?:opening|closing) \\d+, fuel (?:delivery|issue) (?:note|slip|voucher)',
);

/** No truck's own tank takes more. */
const LARGEST_TANK = 1500;
const LEAST_LITRES = 10;

/** "Diesel 700", also with how many below it */
const BESIDE_FUEL =
  /\b(?:diesel|dizeli|petroli?|ago)\b[^\d\n;]{0,16}\n?[^\w;]{0,3}(\d{2,4}(?:\.\d+)?)(?![\d,/-]|\.\d)/i;

/** The pump's meter, and no truck's */
const READINGS = [
  /\b(?:opening|start|before|mwanzo|kabla)\b[^\d\n]{0,16}\n?\D{0,3}(\d[\d,]{3,}(?:\.\d+)?)/i,
  /\b(?:closing|end|after|mwisho|baada)\b[^\d\n]{0,16}\n?\D{0,3}(\d[\d,]{3,}(?:\.\d+)?)/i,
] as const;
const OF_ROAD = /\b(?:odometer|mileage|km)\b/i;

/** What the pump has counted between its two readings */
function litresByMeter(text: string): number {
  const [opening = 0, closing = 0] = READINGS.map((reading) => groupedNumber(reading.exec(text)?.[1] ?? '0'));
  return OF_ROAD.test(text) || opening === 0 ? 0 : closing - opening;
}

/** The litres that a station has filled into a truck's own tank, as its delivery note has them: a load of fuel is larger. */
export function litresFilled(text: string): number | undefined {
  const plain = text.replace(TANZANIAN, ';');
  const isOfTruck = AT_PUMP.test(text) || plain !== text;
  if (!FUEL.test(text) || !isOfTruck) return undefined;
  const read = [litresTaken(plain), Number(BESIDE_FUEL.exec(plain)?.[1] ?? 0), litresByMeter(plain)];
  return read.map((litres = 0) => Math.round(litres)).find((litres) => litres > LEAST_LITRES && litres <= LARGEST_TANK);
}

/** Whether litres and a price on the paper come to a figure that is printed there, too */
export function printedSumOfLitres(text: string): number | undefined {
  const sum = FUEL.test(text) ? sumOfLitres(text) : undefined;
  return figuresIn(text).some(({ amount }) => amount === sum) ? sum : undefined;
}

/** What they have cost; undefined where the station names no price, whatever other number stands beside them. */
export function sumOfFilled(text: string, litres: number): number | undefined {
  const price = extractUnitPrice(text) ?? 0;
  if (!isLitrePrice(price)) return printedSumOfLitres(text);
  const rounded = Math.round(litres * price);
  // "412.50 L": the books have whole litres, and the seller is owed for the half one, too.
  const exact = sumOfLitres(text) ?? 0;
  return Math.abs(exact - rounded) < price ? exact : (printedSumOfLitres(text) ?? rounded);
}
