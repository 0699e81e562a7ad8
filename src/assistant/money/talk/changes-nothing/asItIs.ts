import type { Open } from '@/assistant/money/talk/heldDrafts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { explainsAmount } from './otherSum';

const alone = (words: string) => new RegExp(`^(?:${words})$`, 'iu');

/** Words that only say again what a draft of slips is for */
interface SameAgain {
  readonly isOf: (draft: JsonRecord) => boolean;
  /** One of them has to be there. */
  readonly says: RegExp;
  readonly besides: RegExp;
}

const SMALL = wrapped`
  ni|nd[iy]+o|yes|sawa|ok(?:ay)?|hiyo|hii|hizo|hizi|ile|zile|tu|just|only|what(?:ever)?|that|the|it|has|have|was|is|in|to|
  our|their|its|them|with|at|a|ya|za|la|kwa|kwao|kwake|[ylz]etu|[ylz]ao|[ylz]ake|kweli|kabisa|really|pesa|hela|money
`;

/** "Imeingia leo", "just what came in, the bank took the rest": what its bank or the tax office has kept never arrived. */
const ARRIVED: SameAgain = {
  isOf: ({ paymentDate }) => paymentDate !== undefined,
  says: alone(wrapped`
    (?:i|ya|zi|li)(?:me|li|mesha|lisha)(?:sha)?(?:yo|zo)?(?:ingia|fika|pokelewa|katwa|onekana)|(?:i|ya|zi)li[yz]o(?:ingia|fika)|
    malipo|payments?|came|arrived|received|credited|landed|seen|reflected|cleared|(?:wa|i|ya)(?:me|li)(?:kata|chukua)|took|kept|deducted|
    withheld|withholding
  `),
  besides: alone(wrapped`
    ${SMALL}|rest|difference|remaining|i?ingiz[ae]|i?wek[ae]|i?andik[ae]|i?rekodi|put|book|record|enter|post|benki?|bank|
    account|akaunti|charges?|fees?|makato|ada|tax|kodi|wht|iliyobaki|zilizobaki|baki
  `),
};

/** "Ni ya kuongeza salio letu kwao", "it tops up our account with them" */
const STAYS_WITH_SUPPLIER: SameAgain = {
  isOf: ({ fromAccountId, supplierLabel }) => Boolean(fromAccountId && supplierLabel),
  says: alone('balance|salio|float|deposit|amana|advance|prepaid|akiba|top-?up|tops'),
  besides: alone(
    `${SMALL}|top|up|account|akaunti|(?:\\p{L}{0,6}|ku)(?:ongez|jaz|wek)\\p{L}+|add(?:s|ed|ing)?|put|goes|stays?|for|on|us`,
  ),
};

/** "Sio ya gari yoyote, ni ya ofisi", of cash that was taken out: no truck is charged with it. */
const OF_NO_TRUCK: SameAgain = {
  isOf: ({ method, accountLabel }) => Boolean(method && accountLabel),
  says: alone('gari|lori|magari|malori|trucks?|ofisi|ofisini|office|kampuni|company'),
  besides: alone(
    `${SMALL}|si|sio|siyo|not|no|any|yo ?yote|haina|hakuna|haihusu|matumizi|gharama|expenses?|costs?|for|of|yetu`,
  ),
};

/** It was paid ahead, and no truck is charged with it: "sio deni", "sio ya gari", "not for any truck" */
const DENIES_OTHER = new RegExp(
  wrapped`
    ^\W*(?:(?:ni|it['’]?s|it is|this is|hii|hiyo)\s+)?(?:si|sio|siyo|not|wala)\s+
    (?:(?:a|an|any|the|one|some|of|for|[ywzl]a|kwa|gharama|matumizi|mafuta|diesel|dizeli|fuel|costs?|expenses?|on)\s+)*
    (?:deni|mkopo|debt|loan|bill|bili|(?:ma)?(?:gari|lori)|trucks?|safari|trips?|gharama|costs?|expenses?)
    (?:\s+(?:[yl]o\s?[yl]ote|lolote|fulani|moja|[yl]etu|costs?|expenses?))*\W*$
  `,
  'iu',
);

/** "Ni moja tu hiyo, nakala mbili", of a payment that its picture shows with its copy */
const ONE_PAYMENT = new RegExp(
  wrapped`
    ^\W*(?:(?:ndiy?o|yes|sawa|ok)\W+)?(?:(?:hii|hiyo|hizo|hizi|ni|it['’]?s|it|is|just|only|that['’]?s|the|same|one|they are|these are|na|and|
    walitupa|walileta|tulipewa|tuna|zipo|kuna|there are|with|yenye)\s+)*
    (?:
      (?:malipo|payment|slip|risiti|receipt|karatasi|paper|muamala)?\s*(?:moja|mmoja|one|ile ?ile|same)(?:\s+(?:tu|only|hiyo|payment|slip|paper))*|
      (?:nakala|cop(?:y|ies)|(?:two|mbili) cop(?:y|ies))(?:\s+(?:mbili|two|zake|yake|tu|of it))*
    )\W*$
  `,
  'iu',
);
const saysOnePayment = (clause: string, papers: Pick<Open<JsonRecord>, 'papers'>['papers']) =>
  papers?.items.length === 1 && ONE_PAYMENT.test(clause);

function saysSameAgain(clause: string, draft: JsonRecord, { says, besides }: SameAgain): boolean {
  const days = dayPlacesIn(clause);
  const rest = days.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), clause);
  const words = rest.toLowerCase().match(/[\p{L}\d-]+/gu) ?? [];
  const own = fieldText(draft.supplierLabel).toLowerCase().split(' ');
  return (
    words.some((word) => says.test(word)) &&
    words.every((word) => says.test(word) || besides.test(word) || own.includes(word)) &&
    days.every(({ day }) => [draft.paymentDate, draft.date].includes(day)) &&
    !clause.includes('?')
  );
}

/** A reply to the draft of a slip without what only says again how it is. */
export function withoutSameAgain(words: string, { draft, papers }: Pick<Open<JsonRecord>, 'draft' | 'papers'>): string {
  // Several invoices that one deposit has paid are one draft, without the paper.
  if (!papers && !draft.payments) return words;
  const same = [ARRIVED, STAYS_WITH_SUPPLIER, OF_NO_TRUCK].find(({ isOf }) => isOf(draft));
  const isSame = (clause: string) =>
    saysOnePayment(clause, papers) ||
    (same && saysSameAgain(clause, draft, same)) ||
    (same === STAYS_WITH_SUPPLIER && DENIES_OTHER.test(clause)) ||
    (same === ARRIVED && explainsAmount(clause, draft));
  const clauses = words.split(/[,;.]\s+/);
  const others = clauses.filter((clause) => !isSame(clause));
  // "Ndio, ni ya ofisi" agrees to it.
  if (others.length === 0 && readOpening(words).says === 'yes') return 'ndio';
  return others.length < clauses.length ? others.join(', ') : words;
}
