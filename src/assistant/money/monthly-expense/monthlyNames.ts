import { chosenNearPlate, typedTruck } from '@/assistant/money/names/trucks';
import { withoutMonth } from '@/assistant/reading/amounts-days/months';
import { withFundsAsSupplier } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { partsReader } from '@/assistant/reading/names/replyParts';
import { literally, tidy } from '../../language/phrases';
import { sharedBy } from './costShares';
import { draftMissingField, isShared, type MonthlyExpenseDraft } from './monthlyDraft';
import { MONTHLY_OPENINGS } from './monthlyStart';
import { withoutSharing } from './sharing';

const partsOf = partsReader(
  MONTHLY_OPENINGS,
  ['bank', 'kutoka benk, kutoka akaunti, from bank, benk, bank, akaunti, account'],
  ['supplier', 'kutoka supplier, from supplier, supplier, wasambazaji, kutoka, from'],
  ['name', 'expense name, jina la gharama, jina la expense, name it, call it, iitwe, name, jina'],
  [
    'registration',
    'kwa registration, registration name, registration, reg name, reg, jina la usajili, usajili, magari yote ya, magari ya, malori yote ya, malori ya, trucks of, magari yote, malori yote, all trucks',
  ],
  ['truck', 'kwa truck, kwa lori, truck, lori, gari, plate, namba'],
);
export const MONTHLY_PHRASES = partsOf.vocabulary;

type Parts = ReturnType<typeof partsOf>;

/** "— gawa kwa magari" says how, and names nobody. */
const JOINS_PLATE = String.raw`(?:(?:\s*,|\s+(?:kwa|na|and|between|kati ya))+\s+)?`;
const SHARES =
  /[–—-]?\s*\b(?:gawa|igawanywe|mgawanyo|split|shared|equally|kila|each|every|per)\b(?:\s+(?:kwa|kwenye|magari|malori|lori|gari|truck|trucks|yote|zote|hizi|moja))*/gi;

const ONE_TRUCK = 'gharama ni ya lori moja, au ya magari yote ya registration name';

/** "Jina liwe GPS tracking October": the month is a part of it. */
const ONLY_NAMES =
  /^(?:expense name|jina(?: la (?:gharama|expense))?|name it|call it|iitwe|name)\s(?!.*\b(?:mwezi|month|supplier|tarehe|date)\b)[^\d,;]+$/i;

/** Else a plate beside a shared cost may as well be one to leave out. */
const NAMES_TRUCK = /^(?:sasa\s+)?(?:iwe\s+|ni\s+|kwa\s+)*(?:truck|lori|gari)\b/i;

/** Whom a reply names as carrying the cost. */
interface Carriers {
  readonly plates: readonly string[];
  /** All trucks of a company name do. */
  readonly isOfCompany: boolean;
  /** Several trucks of a new cost do. */
  readonly areSeveral: boolean;
  readonly company: string;
}

/** Who carries the cost, what it is called, and who is paid or pays. */
export function namesIn(draft: MonthlyExpenseDraft, typed: string): Partial<MonthlyExpenseDraft> {
  const words = draft.mode === 'create' ? withFundsAsSupplier(typed) : typed;
  const chosen = chosenNearPlate(draft, words);
  if (chosen) return chosen;
  const plates = platesIn(words);
  const parts = partsOf(withoutTrucks(words, plates));
  const carriers = carriersIn(draft, words, plates, parts);
  const name = costNameIn(draft, words, parts, carriers);
  const { supplier, bank } = parts.named;
  return {
    ...carriedByThese(draft, carriers, parts),
    ...(name && {
      expenseName: tidy(name.replace(/^should be\s+|(?:\s+(?:of|for|ya|za|kwa|tzs|tsh|shilingi))+$/gi, '')),
    }),
    ...(supplier && { supplierLabel: supplier, supplierId: undefined }),
    ...(bank && { accountLabel: bank, accountId: undefined }),
  };
}

function withoutTrucks(words: string, plates: readonly string[]): string {
  return plates.reduce(
    (left, plate) => left.replace(new RegExp(`${JOINS_PLATE}${literally(plate)}`), ' '),
    withoutSharing(withoutMonth(words).replace(SHARES, ' ')),
  );
}

function carriersIn(
  draft: MonthlyExpenseDraft,
  words: string,
  plates: readonly string[],
  { opening, bare, named }: Parts,
): Carriers {
  const { mode, registrationNameId, sharedPlates } = draft;
  const areSeveral = mode === 'create' && plates.length > 1 && named.registration === undefined;
  const wasOfCompany = isShared(draft);
  // Only a new cost can go from a truck to a company name, and back.
  const isOfCompany =
    mode === 'create'
      ? named.registration !== undefined || (wasOfCompany && !opening && !(plates[0] && NAMES_TRUCK.test(words)))
      : wasOfCompany;
  const lacksCompany = isOfCompany && !areSeveral && !registrationNameId && !sharedPlates;
  // "QIM" answers which company it is for.
  const isCompany = lacksCompany && !named.registration && !opening;
  return { plates, isOfCompany, areSeveral, company: named.registration || (isCompany ? bare : '') };
}

function carriedByThese(
  { mode }: MonthlyExpenseDraft,
  { plates, isOfCompany, areSeveral, company }: Carriers,
  { named }: Parts,
): Partial<MonthlyExpenseDraft> {
  const [first, ...others] = plates;
  const isOfTrucks = !isOfCompany && !areSeveral;
  const target =
    isOfCompany || areSeveral ? 'registration_name' : first !== undefined || named.truck !== undefined ? 'truck' : null;
  return {
    ...(mode === 'create' && target && { target }),
    ...(areSeveral && sharedBy(plates)),
    ...(first && isOfTrucks && typedTruck(first)),
    ...(others.length > 0 && isOfTrucks && { untaken: `${others.join(', ')}: ${ONE_TRUCK}` }),
    ...(company && { registrationNameLabel: company, registrationNameId: undefined, splitTruckIds: undefined }),
  };
}

/** What a reply calls the cost: nothing where it only names who carries it. */
function costNameIn(
  draft: MonthlyExpenseDraft,
  words: string,
  { opening, bare, tail, named }: Parts,
  { plates, company }: Carriers,
): string {
  const dictated = ONLY_NAMES.test(words) ? partsOf(words).named.name : '';
  if (dictated || named.name) return dictated || named.name || '';
  // Once it has a name, only "expense name …" gives another one.
  if (draft.mode === 'edit' || (draft.expenseName && !opening)) return '';
  // "Bima ya gari" is a name as a whole.
  const isName = draftMissingField(draft) === 'expense_name' && plates.length === 0 && named.truck === '';
  return (isName ? tidy(words) : [bare, named.truck, tail].find((part) => part && part !== company)) ?? '';
}
