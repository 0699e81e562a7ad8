import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { Meaning } from '../meanings';
import { branchIn, placesIn, townsIn } from '../question-frame/namedInTale';
import type { ReadRequest } from '../readRequest';

const THINGS: Partial<Record<Meaning, string>> = {
  trucks: 'magari',
  customers: 'wateja',
  drivers: 'madereva',
  suppliers: 'suppliers',
  owners: 'wamiliki wa magari',
  invoices: 'invoice',
  orders: 'order',
  papers: 'hati',
};
const thingsIn = ({ says }: ReadRequest) => [...says].flatMap((said) => THINGS[said] ?? []);

const GOODS: Partial<Record<Meaning, string>> = { diesel: 'mafuta', tyres: 'matairi', spares: 'vipuri' };
/** "Wauza mafuta" sell only that. */
const withGoods = (thing: string, { says }: ReadRequest) =>
  thing === THINGS.suppliers ? [thing, ...[...says].flatMap((said) => GOODS[said] ?? [])].join(' wa ') : thing;

const THOSE =
  /(?<!\p{L})(?:(?:zile|yale|wale)(?=\s)|(?:the |those )?ones?(?!\p{L})|(?<=which )(?=(?:are|is|have|has)\s))/iu;

/** "Hela za suppliers zinaisha. Ni yupi kati yao ana salio dogo?" */
const AMONG_THEM = /(?<!\p{L})(?:kati ya(?:o|ke)|among them|of them)(?!\p{L})/iu;

/** "I have a meeting with the truck owners, how much have we paid to them?", "what did we pay them?" */
const TO_THEM = /(?<=(?<!\p{L})(?:to|from|with|by|pay|paid|owe|owed|give|gave|given|send|sent)\s)them(?!\p{L})/iu;

/** "Tumewapa wauza mafuta pesa nyingi. Bado wana pesa zetu kiasi gani?" */
const THEY_HAVE = /^(?=(?:\W*(?:bado|je|sasa|wote)\s+)*wana(?:tu)?\p{L}*\s)/iu;

/** "… kurenew documents, zipi zinaisha January": people are asked for otherwise. */
const WHICH = /^(?=(?:\W*(?:je|sasa|ni|na)\s+)*(?:zipi|yapi|which ones?)\s)/iu;
const ASKED_BY_WHICH = [THINGS.trucks, THINGS.papers, THINGS.invoices, THINGS.orders];

/** "Tulituma gari kadhaa Zambia. Nitajie zile ambazo ziko Ndola": of what the story speaks. */
function withThingTold(asked: string, read: ReadRequest, told: ReadRequest): string {
  const [first, another] = thingsIn(told);
  if (!first || another || thingsIn(read).length > 0) return asked;
  const thing = withGoods(first, told);
  return asked
    .replace(THOSE, `${thing} `)
    .replace(AMONG_THEM, `kati ya ${thing}`)
    .replace(TO_THEM, thing)
    .replace(THEY_HAVE, `${thing} `)
    .replace(WHICH, ASKED_BY_WHICH.includes(thing) ? `${thing} ` : '');
}

const THAT_DAY =
  /(?<!\p{L})(?:siku (?:hiyo|ile)|(?:on )?that (?:same )?day|mwezi (?:huo|ule)|(?:in )?that (?:same )?month)(?!\p{L})/iu;

/** "Kuna tofauti tarehe 25 Desemba, siku hiyo ilitoka kiasi gani?" */
function withDayTold(asked: string, around: string): string {
  const [day, another] = periodPlacesIn(around);
  return day && !another ? asked.replace(THAT_DAY, around.slice(day.from, day.to)) : asked;
}

/** "… ofisi ya Tunduma. Petty cash yao ina kiasi gani?" */
function withBranchTold(asked: string, { names }: ReadRequest, told: ReadRequest): string {
  const [name, another] = names;
  const [branch, other] = name && !another ? branchIn([...placesIn(told), ...townsIn(told)], name).meant : [];
  const isOfSeveral = name !== undefined && name.meant.length > 1 && branch !== undefined && !other;
  return isOfSeveral ? asked.slice(0, name.from) + branch.name + asked.slice(name.to) : asked;
}

const I_AM_THERE =
  /(?<!\p{L})(?:i['’]?m|i am|we['’]?re|we are|i['’]?ll be|ni[pk]o|tu[pk]o|nimefika|tumefika|nimekuja|nitakuwa)(?!\p{L})/iu;
const HERE = /(?<!\p{L})(?:here|huku|hapa|over here)(?!\p{L})(?!\s+(?:chini|juu|ndani|kwenye|below|above))/iu;
const COMES =
  /(?:head(?:ing|ed)|com(?:ing|es?)|go(?:ing|es)|on (?:its|their|the) way|kuja|kuelekea|nakuja|naelekea)\s+$/i;

/** "I'm in Lusaka this week. Do we have any truck heading here?" */
function withPlaceTold(asked: string, around: string, { names }: ReadRequest, told: ReadRequest): string {
  const [place, another] = new Set([...placesIn(told), ...townsIn({ ...told, words: around })]);
  const here = HERE.exec(asked);
  if (!here || !place || another || names.some(({ meant }) => meant.some(({ kind }) => isPlace(kind)))) return asked;
  if (!I_AM_THERE.test(around)) return asked;
  const before = asked.slice(0, here.index);
  return `${before}${COMES.test(before) ? 'to ' : ''}${place}${asked.slice(here.index + here[0].length)}`;
}

/** A question with the thing, the branch, the place and the day that only the story before it has, where it points at them. */
export const withPointedAt = (asked: string, read: ReadRequest, around: string, told: ReadRequest): string =>
  withPlaceTold(withDayTold(withThingTold(withBranchTold(asked, read, told), read, told), around), around, read, told);
