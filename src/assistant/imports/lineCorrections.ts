import { readCostKind } from '@/records/expenses/costKind';

import { collapseWhitespace, createPoliteExactPhraseRegex } from '../language/phrases';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readReplyDate, removeDates } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { readSupplierCommand } from './importCommands';
import { isRowEdit, isSeparateCostReply } from './rowEdits';

const LEAVES = createPoliteExactPhraseRegex(
  'toa, itoe, ondoa, iondoe, futa, ifute, ruka, iruke, acha, iache, usiweke, usiiweke, usipost, sitaki, remove, delete, skip, drop, leave, leave out',
);
/** "Hiyo 350,000 sijaijua, acha" (I don't know that 350,000, leave it): the reason doesn't matter. */
const LEAVES_BEHIND =
  /(?:^|\s)(?:(?:[iz]i?)?ach(?:a|e)|achana na(?:yo|zo)|usi(?:zi|i)?(?:weke|post|ingize|rekodi)|[iz]i(?:toe|ondoe|ruke)|leave (?:it|them|ours?|that)(?: out| as (?:it|they) (?:is|are))?|skip (?:it|them))$/i;
/** "Makato usiweke" (don't book the charges) is about bank charges, and not about the line. */
const OF_FEE = /\b(?:makato|tozo|ada ya (?:kutuma|muamala)|(?:bank |transaction )?(?:fees?|charges?))\b/i;
const RESTORES = createPoliteExactPhraseRegex(
  'rudisha, irudishe, iweke tena, weka tena, ongeza, iongeze, iweke pia, weka pia, ongeza pia, restore, put back, take back, ' +
    'bring back, include, add, add back',
);
/** The old value in "si 150" (not 150). */
const DENIED =
  /\b(?:si|sio|siyo|not|badala ya|instead of)\s+(?:(?:tarehe|lita|date|tzs|the)\s+)*(\d[\d,./-]*)(?:th|st|nd|rd)?(?:\s*(?:l|lita|lit(?:re|er)s?))?(?![\w,.])/gi;
/** The old name in "sio posho ni matengenezo" (not an allowance but a repair). */
const DENIED_WORDS = /\b(?:si|sio|siyo|not)\s+(?!ni\b)[a-z][^,;]*?(?=[,\s]+(?:ni|bali|but|it'?s)\s)/gi;
/** The old name in "ni parking siyo toll" (it's parking, not a toll). */
const DENIED_BEHIND =
  /(\b(?:ni|iwe|ilikuwa|is|was|be|it'?s)\s+[^,;]*?\w)[\s,]+(?:si|sio|siyo|not|badala ya|instead of)\s+[a-z][a-z ]*$/i;
/** Words that only point at a line or join the sentence. */
const FILLERS =
  /(?<![\w,.-])(?:ile|lile|zile|yale|hiyo|hizo|hii|hizi|mstari|line|the|that|these|those|ones?|it|ya|wa|la|za|of|for|on|tu|pekee|only|sio|siyo|si|not|kwanza|bado|yet|kwa sasa|for now|na|and|please|tafadhali|halafu weka|kisha weka)(?![\w,.-])/gi;
const SETS =
  /^(?:(?:ni|(?:i|zi|ya|u|a|wa)we|ilikuwa|zilikuwa|kuwa|weka|[iz]i?weke|badilisha|rekebisha|bali|(?:tu|ni|i|wa|a)?li(?:lipa|lipwa|lipia|gharimu|pewa|pokea|chukua|jaza|jazwa|tumia|nunua)|took|got|given|is|was|should|must|be|to|but|change|make|we|i|paid|cost|=)(?:\s+|$))+/i;
const AMOUNT = /^\d[\d,. ]*(?:\s*(?:milioni|million|m|laki))?(?=(?:\s*(?:tzs|tshs?|shilingi|\/[=-]?))?$)/i;
const LITRES = /^(\d[\d,.]*)\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?)$/i;

interface Figures {
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
}

/** Smaller figures are quantities, because nothing costs so little. */
const MOST_THINGS = 100;

/** Converts an amount to digits: "laki tatu na nusu" becomes "350000". */
function amountIn(value: string): string | undefined {
  const [figure] = AMOUNT.exec(value) ?? [];
  const [named] = figure ? [] : readMentionedAmounts(value);
  const isWhole = named?.from === 0 && named.to === value.length && (named.currency ?? 'TZS') === 'TZS';
  return figure?.trim() ?? (isWhole && named.value ? String(named.value) : undefined);
}

const numberIn = (digits: string | undefined) => Number(digits?.replace(/,|[./-]+$/g, ''));

/** "Tubes ni 3 sio 2" (3 tubes, not 2) changes the quantity, because the quantity was 2. */
function fieldOf(amount: string, denied: number, { qty, unitPrice, total }: Figures): string {
  if (denied !== total && denied === qty) return 'idadi';
  if (denied !== total && denied === unitPrice) return 'bei';
  return numberIn(amount) < MOST_THINGS && total >= MOST_THINGS ** 2 / 10 ? 'idadi' : 'jumla';
}

/** If a message has other words beside its figures, it says more than a correction. */
const OF_FIGURES =
  /\b(?:idadi|qty|quantity|lita|lit(?:re|er)s?|lts?|ltrs?|bei|price|unit|jumla|total|amount|kiasi|tarehe|date|kwa|per|kila|ni|iwe|ilikuwa|was|mpya|to|is|gharama|cost|expense|rudisha|lori|gari|truck|weka|badilisha|rekebisha|change|edit|laki|milioni|million|tzs|tshs?|shilingi)\b|[^\p{L}]+/giu;

function isOnlyEdit(words: string): boolean {
  const [plate = ''] = platesIn(words);
  return isRowEdit(words) && removeDates(words.replace(plate, ' ')).replace(OF_FIGURES, '') === '';
}

const COUNTS = ['moja', 'mbili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'];
/** The quantity in "ilipata tairi moja tu" (it got only one tyre). */
const GOT =
  /^(?:i|li|wa|a|zi)?(?:li|me)?(?:pata|pewa|chukua|nunua|kuwa na)\s+(?:\p{L}+\s+)?(\p{L}+|\d{1,2})$|^(?:got|took|had)\s+(\d{1,2})\b(?:\s+\p{L}+)?$/iu;

/** The quantity in "ilikuwa moja sio mbili" (it was one, not two). */
const COUNTED = new RegExp(
  String.raw`\b(ni|iwe|ilikuwa|zilikuwa|sio|siyo|si|is|was|were|not)\s+(${COUNTS.join('|')})\b(?!\s+(?:tu|ya|za)\s)`,
  'gi',
);
/** "Bei ilikuwa 3,090" (the price was 3,090) is the command "bei 3,090". */
const WAS = /\b(bei|lita|idadi|jumla|price|total|qty)\s+(?:ilikuwa|zilikuwa|iwe|ni|was|is|were)\s+(?=\d)/gi;

const NOT_BOOKED = /\b(?:do not|don'?t)\s+(?:book|post|enter|add|include|put(?: in)?)\b/gi;

/** "Uache", "yaache" and "liache" all mean "leave it", for different nouns. They become "iache". */
const OBJECT = /\b(usi)?(?:[uy]a?|li|zi)(?=(?:ache|toe|ondoe|ruke|fute|rudishe|weke|post|rekodi|ingize)\b)/gi;

/** "Hiyo ya kwanza sio yetu" (the first one isn't ours) leaves out the line. */
const NOT_OURS =
  /\b(?:(?:si|sio|siyo)\s+(?:[ylwz]a\s+)?(?:[ylwz]etu|kwetu)|ha[iyz]i?tuhusu|(?:is |are )?(?:not|isn'?t|aren'?t) ours)\b/gi;

function inDigits(words: string): string {
  return words
    .replace(NOT_OURS, 'ruka')
    .replace(OBJECT, '$1i')
    .replace(NOT_BOOKED, 'skip')
    .replace(COUNTED, (_, verb: string, count: string) => `${verb} ${COUNTS.indexOf(count.toLowerCase()) + 1}`);
}

function countIn(said: string): number {
  const [, inSwahili, inEnglish] = GOT.exec(said) ?? [];
  const count = inSwahili ?? inEnglish ?? '';
  return Number(count) || COUNTS.indexOf(count.toLowerCase()) + 1;
}

const plainOrder = (words: string) =>
  collapseWhitespace(words.replace(FILLERS, ' ')).replace(/^[\s,.;:]+|[\s,.;:!]+$/g, '');

/** The account in "zimelipwa na petty cash Tunduma" (paid from petty cash Tunduma). */
const PAID_BY =
  /^(?:(?:(?:i|zi|ya|u|tu)(?:me|li)(?:sha)?(?:zi|i)?(?:lipwa|lipa|toka)|(?:was|were|are|is) paid|paid|malipo)\s+)(?:(?:na|kwa|kutoka|kwenye|by|from|with)\s+)?(?=\D*\b(?:cash|petty|float|till|benki?|bank|account|akaunti|operations|collections)\b)(\D+)$/i;
const NAME = /^\p{L}[\p{L}&' -]+$/u;
const MOST_WORDS = 4;

/** The new place or name in "ni Morogoro" (it's Morogoro). */
export function readNewName(words: string): string | null {
  const said = plainOrder(words.replace(DENIED_WORDS, ' '));
  const value = said.replace(SETS, '');
  return value !== said && NAME.test(value) && value.split(' ').length <= MOST_WORDS ? value : null;
}

/** In "premium ni 490,000" (the premium is 490,000), "premium" is the file's word for the amount. */
const CALLED =
  /^(?!bei\b|lita\b|idadi\b|tarehe\b|litre|liter|price|qty|date)\p{L}{3,}\s+(?=(?:ni|iwe|ilikuwa|is|was)\s+\d[\d,.]{3,}$)/iu;

function wholeOrder(words: string, denied: number, figures?: Figures): string | null {
  const said = plainOrder(words).replace(CALLED, '');
  if (LEAVES.test(said) || (LEAVES_BEHIND.test(said) && !/\d/.test(said) && !OF_FEE.test(said))) return 'ruka';
  if (RESTORES.test(said)) return 'rudisha';
  const count = countIn(said);
  if (count > 0) return `idadi ${count}`;
  const value = said.replace(SETS, '');
  const [plate] = value === said ? [] : platesIn(value);
  if (plate === value) return `lori ${plate}`;
  if (value !== said && !/\d/.test(value) && readCostKind(value)) return `aina ${value}`;
  const day = value !== said && removeDates(value) === '' ? readReplyDate(value) : null;
  if (day) return `tarehe ${day}`;
  const litres = LITRES.exec(value)?.[1];
  if (litres) return `lita ${litres}`;
  // "70,000 sio 80,000" (70,000, not 80,000) is a correction without a verb.
  const amount = value === said && Number.isNaN(denied) ? undefined : amountIn(value);
  if (amount) return `${figures ? fieldOf(amount, denied, figures) : 'jumla'} ${amount}`;
  const payer = PAID_BY.exec(said)?.[1];
  if (payer) return `malipo ${payer}`;
  const supplier = readSupplierCommand(said)?.replace(/\s+(?:ni|iwe|is)$/, '');
  if (supplier) return `supplier ${supplier}`;
  return [value, said].find(isOnlyEdit) ?? null;
}

/**
 * Turns "ni lita 160 si 150" (it's 160 litres, not 150) into the command "lita 160". Null if the words aren't a
 * correction.
 */
export function readCorrectionCommand(words: string, figures?: Figures): string | null {
  if (isSeparateCostReply(words)) return 'ni gharama nyingine';
  const said = inDigits(words).replace(WAS, '$1 ');
  const denied = numberIn([...said.matchAll(DENIED)].at(-1)?.[1]);
  const asserted = said.replace(DENIED, ' ').replace(DENIED_WORDS, ' ').replace(DENIED_BEHIND, '$1');
  const whole = wholeOrder(asserted, denied, figures);
  if (whole) return whole;
  const clauses = asserted.split(/[,;–]\s+/).map((clause) => ({ clause, order: wholeOrder(clause, denied, figures) }));
  const [only, another] = clauses.filter(({ order }) => order !== null);
  const isReason = clauses.every(({ clause, order }) => order !== null || !/\d/.test(clause));
  return only && !another && isReason ? only.order : null;
}
