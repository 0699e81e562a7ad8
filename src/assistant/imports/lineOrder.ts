import { barely, tidy } from '../language/phrases';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';
import { readSupplierCommand } from './importWords';
import { isRowEdit } from './rowEdits';

const LEAVES = barely(
  'toa, itoe, ondoa, iondoe, futa, ifute, ruka, iruke, acha, iache, usiweke, usiiweke, usipost, sitaki, remove, delete, skip, drop, leave, leave out',
);
/** "Si 150", "not 18": what it was. */
const DENIED =
  /\b(?:si|sio|siyo|not|badala ya|instead of)\s+(?:(?:tarehe|lita|date|tzs|the)\s+)*(\d[\d,./-]*)(?:th|st|nd|rd)?(?:\s*(?:l|lita|lit(?:re|er)s?))?(?![\w,.])/gi;
/** They point at a line, or join the sentence. */
const FILLERS =
  /(?<![\w,.-])(?:ile|lile|hiyo|hii|mstari|line|the|that|one|it|ya|wa|la|tu|pekee|only|sio|siyo|si|not|kwanza|kwa sasa|for now|na|and|please|tafadhali|halafu weka|kisha weka)(?![\w,.-])/gi;
const SETS =
  /^(?:(?:ni|iwe|ilikuwa|kuwa|weka|badilisha|rekebisha|bali|is|was|should|must|be|to|but|change|make|=)(?:\s+|$))+/i;
const AMOUNT = /^\d[\d,. ]*(?:\s*(?:milioni|million|m|laki))?(?=(?:\s*(?:tzs|tshs?|shilingi|\/[=-]?))?$)/i;
const LITRES = /^(\d[\d,.]*)\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?)$/i;

/** What a line holds now. */
interface Figures {
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
}

/** So few shillings buy nothing. */
const MOST_THINGS = 100;

const numberIn = (digits: string | undefined) => Number(digits?.replace(/,|[./-]+$/g, ''));

/** "Tubes ni 3 sio 2" is about their count: which figure changes, the old one tells, else how large the new one is. */
function fieldOf(amount: string, denied: number, { qty, unitPrice, total }: Figures): string {
  if (denied !== total && denied === qty) return 'idadi';
  if (denied !== total && denied === unitPrice) return 'bei';
  return numberIn(amount) < MOST_THINGS && total >= MOST_THINGS ** 2 / 10 ? 'idadi' : 'jumla';
}

/** "Itoe, haijathibitishwa" */
const REASON = /[,;–-]\s+[^\d,;]+$/;

/**
 * What words say shall become of something that is known, in the way in which commands say it: "ni lita 160 si 150" is
 * "lita 160". Null where they say anything else, too.
 */
export function orderIn(words: string, figures?: Figures): string | null {
  const denied = numberIn([...words.matchAll(DENIED)].at(-1)?.[1]);
  const said = tidy(words.replace(DENIED, ' ').replace(FILLERS, ' ')).replace(/^[\s,.;:]+|[\s,.;:!]+$/g, '');
  if (LEAVES.test(said.replace(REASON, ''))) return 'ruka';
  const value = said.replace(SETS, '');
  const day = value !== said && withoutDays(value) === '' ? readReplyDate(value) : null;
  if (day) return `tarehe ${day}`;
  const litres = LITRES.exec(value)?.[1];
  if (litres) return `lita ${litres}`;
  const amount = value !== said && AMOUNT.exec(value)?.[0].trim();
  if (amount) return `${figures ? fieldOf(amount, denied, figures) : 'jumla'} ${amount}`;
  const supplier = readSupplierCommand(said)?.replace(/\s+(?:ni|iwe|is)$/, '');
  if (supplier) return `supplier ${supplier}`;
  return [value, said].find((each) => isRowEdit(each)) ?? null;
}
