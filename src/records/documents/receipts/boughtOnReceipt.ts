import { type FigureRole, isOnlyLabel } from '@/records/documents/amounts/figureRoles';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { titleLineOf } from '@/records/documents/payment-proof/paperTitle';
import type { SlipHints } from '@/records/documents/slipHints';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { isOfBorderAgent } from './customsSeals';
import { type BoughtItem, mostlyBought } from './itemsOnPaper';
import { thingIn } from './thingOnLine';

/** Also before the edge of its table, and with the letter of its tax: "85,000.00 A" */
export const AMOUNT_AT_END = /(?:\d{1,3}(?:,\d{3})+(?:\.\d\d)?|(?<![\d,.])\d+\.\d\d)(?:\s*\/[=-]|\s?[A-E])?[\s|\]]*$/;

export const HEAD_LINES = 6;

/** "Offence: Defective tail lamp": nobody has bought one. */
const OFFENCE = /^\W*(?:offen[cs]e|violation|kosa)\b.*$/gim;

/** "Fine TZS 30,000" */
const FINE = /^\W*(?:[a-z]+\s+)?(fine|faini|penalty)\b/im;

/** What a paper about an offence calls its cost */
export const fineOn = ({ rawText = '' }: SlipHints) =>
  rawText.search(OFFENCE) < 0 ? '' : (FINE.exec(rawText)?.[1] ?? '');

/**
 * "Pump 4" is a station's and no part of a truck, as a "nozzle 135,000" is, "Visa debit" pays for no border, and "Service TZS" is the
 * head of a table.
 */
const NO_GOODS =
  /\b(?:(?:pump|pampu|nozzle)(?: island| no\.?)?\W*)+\d+(?!,?\d)|\bvisa (?:debit|credit|card|electron)\b|^\W*services?\W+(?:tzs|tshs?|usd)\W*$/gim;

/** "Service is suspended 5 days after the due date. Reconnection fee 20,000", "Pay at any bank or agent" */
const HOW_TO_PAY =
  /^.*\b(?:after (?:the )?due date|if (?:paid )?late)\b.*$|^\W*(?:pay (?:at|before|within)|lipa (?:benki|kabla))\b.*$/gim;

export const withoutNoGoods = ({ rawText = '' }: SlipHints) =>
  [OFFENCE, NO_GOODS, HOW_TO_PAY].reduce((left, other) => left.replace(other, ' '), rawText);
const linesOf = (slip: SlipHints) => withoutNoGoods(slip).split(/[\n\f]/);

/** The last line of a letterhead: "TUNDUMA BORDER STATION" above it sells diesel. */
const OF_SELLER = /\b(?:tin|vrn|uin|p\.?\s?o\.?\s?box|tel|simu|0[67]\d{8})\b|\+\d{3}\b/i;

const AS_LABELLED = /^\W*(?:aina|prod(?:uct)?|item|bidhaa)\b(?: ya \w+)?\s*:?\s*(.+?)(?:\s+\w+:.*)?$/i;

/** "LATRA ROAD LICENCE - RENEWAL RECEIPT", or "LATRA" above "RECEIPT", says it of all lines below. */
const LICENCE =
  /\b(?:latra(?: [a-z]+){0,2} licen[cs]e|latra|(?:road|vehicle)(?: service| transit)? licen[cs]e|leseni ya (?:barabara|usafirishaji|gari))\b/i;

/** "Huduma: leseni ya gari la mizigo", on a receipt of whoever collects for the state */
const LICENCE_PAID = new RegExp(String.raw`(?<=^[^:\n\d]{2,24}:\W*(?:[a-z]+ ){0,2})${LICENCE.source}`, 'im');

/** Empty for what is no receipt of a licence. */
export function licenceOn({ rawText = '' }: SlipHints): string {
  const title = titleLineOf(rawText) ?? '';
  const [licence = ''] =
    LICENCE.exec(title) ?? LICENCE.exec(rawText.slice(0, rawText.indexOf(title))) ?? LICENCE_PAID.exec(rawText) ?? [];
  return licence;
}

/** "MOTOR COVER NOTE", "PREMIUM RECEIPT", whatever it is for; a COMESA card is called by its name. */
const COVER =
  /^(?!.*\b(?:comesa|yellow card)\b).*\b(?:cover note|(?:insurance|motor) policy|policy schedule|(?:insurance|motor) premium|premium (?:receipt|invoice|notice))\b/i;

/** What a truck pays for again and again, by the title of its receipt: no "Replaces IN-15010" below is a repair. */
export function standingCostOn(slip: SlipHints): string {
  const { rawText = '' } = slip;
  return licenceOn(slip) || (COVER.test(titleLineOf(rawText) ?? '') ? 'Truck insurance' : '');
}

/** No seller is called so */
const IN_TITLE: readonly (CostKind | null)[] = ['toll', 'parking'];

/** "Péage routier" stands above a receipt that tells nothing else. */
function boughtByTitle(slip: SlipHints): string {
  const [title = ''] = linesOf(slip);
  return IN_TITLE.includes(costKindIn(title)) ? title.trim() : '';
}

/** "Ushuru TZS 10,000", below "MAEGESHO YA MALORI": the label of a sum, which any kind of fee may have */
const ANY_FEE = /^\W*(?:ushuru|tozo|ada|levy|fee)\W*$/i;

/** What was bought: no seller's name says it, and of several things the user says which. */
export function boughtOn(slip: SlipHints): string {
  const standing = standingCostOn(slip);
  if (standing) return standing;
  // However the books write them; "Tyre" in "Kibaha Tyre Centre" also stands on the line of each tyre.
  const sellers = (slip.beneficiary ?? '')
    .toLowerCase()
    .split(' ')
    .filter((word) => word.length > 3 && costKindIn(word) === null);
  const [, ...lines] = linesOf(slip).filter((line) => !sellers.some((word) => line.toLowerCase().includes(word)));
  const below = lines.slice(lines.slice(0, HEAD_LINES).findLastIndex((line) => OF_SELLER.test(line)) + 1);
  const isNamed = (line: string) => costKindIn(line) !== null;
  const labelled = lines.map((line) => AS_LABELLED.exec(line)?.[1] ?? '').find(isNamed);
  if (labelled) return thingIn(labelled);
  const told = below.some(isNamed) ? below.filter(isNamed) : lines.filter(isNamed);
  const ofFee = told.filter((line) => !ANY_FEE.test(thingIn(line)));
  const all = ofFee.length > 0 ? ofFee : told;
  // "Mileage 702,118 km" was read off the truck.
  const priced = all.filter((line) => AMOUNT_AT_END.test(line));
  // "Péage", and below it "droit de passage": what a border post takes is called for the border, too.
  const ofThing = all.filter((line) => costKindIn(line) !== 'border');
  const named = priced.length > 0 ? priced : ofThing.length > 0 ? ofThing : all;
  const kinds = new Set(named.map(costKindIn));
  const title = boughtByTitle(slip);
  // "Ulinzi saa 24", below "MAEGESHO YA MALORI": what has no price wasn't bought.
  if (priced.length === 0 && named.length > 0 && title) return title;
  // Whoever fits parts sells them with his work.
  const isWork = kinds.size === 2 && kinds.has('repair') && kinds.has('spares');
  const first = isWork ? named.find((line) => costKindIn(line) === 'repair') : named[0];
  return isWork || kinds.size === 1 ? thingIn(first ?? '') : '';
}

const LONGEST_NOTE = 100;

/** "2 x 145,000.00 290,000.00 A" says how much the thing on the line above it was. */
const HOW_MUCH_ALONE = /^[\W\dx]*[A-E]?\W*$/i;

const OF_NO_THING: readonly FigureRole[] = ['net', 'tax', 'off', 'advance'];

/** "Injector nozzle, Calibration of pump, Labour": what stands above the total, where several things were bought. */
function thingsOn(slip: SlipHints): readonly string[] {
  const text = withoutNoGoods(slip);
  const lines = linesOf(slip);
  const figures = figuresIn(text);
  const total = figures.find(({ role }) => role === 'total') ?? figures.find(({ role }) => role === 'due');
  // "Km: 418,220" costs nothing, and "this invoice" as much as all.
  const hasPrice = (line: number) => {
    const own = figures.filter((figure) => figure.line === line);
    return (
      own.some(({ role }) => role !== 'beside') &&
      own.every(({ role, amount }) => !(role && OF_NO_THING.includes(role)) && amount !== total?.amount)
    );
  };
  const things = lines.flatMap((line, at) => {
    const isPriced = at + 1 < (total?.line ?? 0) && AMOUNT_AT_END.test(line) && hasPrice(at + 1);
    return isPriced ? thingIn(HOW_MUCH_ALONE.test(line) ? (lines[at - 1] ?? '') : line) : [];
  });
  return [...new Set(things)].filter((thing) => /\p{L}{3}/u.test(thing) && !isOnlyLabel(thing));
}

export function whatWasBought(slip: SlipHints, items: readonly BoughtItem[], bought: string): string {
  const things = thingsOn(slip);
  const all = things.length > 1 ? things : items.map(({ name }) => name);
  return standingCostOn(slip) || all.join(', ').slice(0, LONGEST_NOTE) || bought || fineOn(slip);
}

/** "Road user charge, transit bond, agency fee", on the bill of a border agent, are what one clearance has cost. */
function clearedBy({ rawText = '' }: SlipHints, items: readonly BoughtItem[]): string {
  const kinds = new Set(items.map(({ name }) => costKindIn(name)));
  return kinds.size > 1 && isOfBorderAgent(rawText) ? 'Border clearance' : '';
}

/** What the type of a cost is found by. */
export function kindOnReceipt(slip: SlipHints, items: readonly BoughtItem[], bought: string): string {
  return (
    standingCostOn(slip) ||
    clearedBy(slip, items) ||
    mostlyBought(items) ||
    bought ||
    fineOn(slip) ||
    boughtByTitle(slip) ||
    'Expense'
  );
}
