import { SUPPLIER_TYPES } from '@/assistant/answers/records/accounts-debts/balances';
import type { AssistantAction } from '../../assistantAction';
import {
  ANYBODY,
  type AnswerFrame,
  type AskedFor,
  company,
  isOnlyNamed,
  isSent,
  ofList,
  PARTNERS,
  SENDS,
  saysAny,
  tell,
  tellOrSend,
} from '../answerFrame';
import { nameOf, ownerFile, supplierFile } from './askedFiles';
import { balanceOf } from './debtFrames';

/** The owner's report is a file; how a customer or a supplier stands is told. */
function howStands(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const isReport = saysAny(asked, 'report', 'statement') || isSent(asked);
  // "Ripoti ya Mariam ya Oktoba" is told, and a file is their whole account.
  if (kind === 'owner' && isReport) return asked.period && !isSent(asked) ? tell('result')(asked) : ownerFile(asked);
  if (kind === 'supplier' && (isSent(asked) || saysAny(asked, 'statement')))
    // "Supplier statement QIM" wants to check theirs.
    return saysAny(asked, 'suppliers') && !isSent(asked) ? null : supplierFile(asked);
  // "Esther Swai ana hesabu gani mwezi huu?"
  if (kind === 'owner' && asked.period) return tell('result')(asked);
  // "Hali ya magari ya Mlima Steel": how the trucks stand that carry for them.
  if (kind === 'customer' && saysAny(asked, 'trucks')) return tellOrSend('trips')({ ...asked, says: ['trips'] });
  if (isSent(asked) || asked.period || (kind === 'driver' && saysAny(asked, 'owners', 'balance'))) return null;
  // "Kopa Ridge dola tu": only what they owe is told by its currency.
  if (kind === 'customer' && asked.currency) return tell('invoices')({ ...asked, says: ['unpaid'] });
  if (kind === 'customer') return company('customer', nameOf(asked));
  // "Which ones belong to Abdallah Athumani?": of an owner, trucks are chosen.
  if (kind === 'owner' && asked.says.length === 1 && saysAny(asked, 'which')) return tell('trucks')(asked);
  return kind === 'driver' ? tell('trucks')(asked) : balanceOf(asked);
}

function opensList(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const moduleId = kind === 'owner' ? 'truck-owners' : `${kind}s`;
  return { kind: 'navigate_module', moduleId, searchQuery: nameOf(asked), hint: 'bare_module_name' };
}

const ASKS_FOR_OWNER = 'Ripoti ya mmiliki yupi? Andika jina lake, mfano "Nitumie ripoti ya truck owner Mariam Shayo".';

/** "Esther Swai ni mmiliki wa gari zipi?" asks for her trucks. */
const asksForTrucksOf = (asked: AskedFor) =>
  saysAny(asked, 'trucks') &&
  !saysAny(asked, 'count', 'contact', 'call') &&
  asked.names.some(({ kind }) => kind === 'owner');

/** A subject and nothing else, and whoever is only named. */
export const PARTY_FRAMES: readonly AnswerFrame[] = [
  ...(['trucks', 'customers', 'suppliers', 'banks'] as const).map(
    (moduleId): AnswerFrame => ({
      nouns: moduleId,
      asks: [],
      answer: ({ says }) =>
        says.length === 1 ? { kind: 'navigate_module', moduleId, hint: 'bare_module_name' } : null,
    }),
  ),
  ...PARTNERS.map((whose) =>
    ofList(whose, {
      nouns: ['count', 'which', 'where', 'contact', 'noPhone', 'noEmail', 'noTin', 'noAddress']
        .map((more) => `${whose} ${more}`)
        .join(', '),
      heeds: 'records contact call where trucks',
      answer: (asked) =>
        // How many trucks each has, the trucks tell.
        (isOnlyNamed(whose, asked) && !asked.leftOut?.length) || asksForTrucksOf(asked) || asked.limit?.isCount
          ? null
          : tellOrSend(whose)(asked),
    }),
  ),
  // "Namba ya watu wa spea", "phone number of the fuel people in Isaka"
  ofList('suppliers', {
    nouns: Object.keys(SUPPLIER_TYPES)
      .flatMap((sells) => [`contact ${sells}`, `call ${sells}`])
      .join(', '),
    heeds: 'contact call where',
    names: ['place'],
  }),
  ofList('owners', {
    nouns: 'owners noTruck, owners file',
    heeds: 'records contact',
    // A report is that of one owner.
    answer: (asked) => (saysAny(asked, 'report') ? null : tellOrSend('owners')(asked)),
  }),
  // "Mteja gani hana deni?", "Kopa Ridge hana deni?"
  ofList('customers', {
    nouns: 'noDebt',
    heeds: 'customers',
    answer: (asked) =>
      asked.names.length > 0 ? tell('invoices')({ ...asked, says: ['unpaid'] }) : tellOrSend('customers')(asked),
  }),
  // "Wateja ambao hawajatupa kazi mwezi huu"
  ofList('customers', { nouns: 'customers noTrip', heeds: 'customers', ofDays: true }),
  // "Mshumaa bado ni mteja wetu?", "is Kopa Ridge active?"
  ofList('customers', { nouns: 'customers isOpen, inactive', verbs: 'isOpen', names: ['customer'], about: 'name' }),
  ofList('suppliers', { nouns: 'suppliers isOpen, inactive', verbs: 'isOpen', names: ['supplier'], about: 'name' }),
  { nouns: 'drivers', heeds: `open records ${SENDS}`, asks: ['which'], answer: tellOrSend('drivers') },
  // "Customers in Nairobi"
  ...PARTNERS.map((whose) => ofList(whose, { nouns: whose, heeds: 'where', names: ['place'], about: 'name' })),
  {
    nouns: 'contact, call',
    verbs: 'mail',
    heeds: 'call contact mail where open',
    names: ['customer', 'supplier', 'owner', 'driver', 'company'],
    about: 'name',
    tellsAll: 'anybody',
    // Where a driver is, his truck tells.
    answer: (asked) =>
      saysAny(asked, 'where') && asked.names.some(({ kind }) => kind === 'driver') ? null : tell('contacts')(asked),
  },
  { nouns: 'where', names: ['customer', 'supplier'], about: 'name', answer: tell('contacts') },
  // "Tafuta Jengo"
  {
    nouns: 'open',
    asks: [],
    names: ['customer', 'supplier', 'owner'],
    about: 'name',
    answer: opensList,
  },
  {
    nouns: 'report, details, statement, file',
    calledBy: [...ANYBODY, 'driver'],
    heeds: 'owners customers trucks statement balance details mail whatsapp file',
    asks: ['which', 'who'],
    names: [...ANYBODY, 'driver'],
    about: 'name',
    inDollars: true,
    ofDays: true,
    answer: howStands,
  },
  {
    nouns: 'owners report mail',
    heeds: 'mail whatsapp file',
    answer: () => ({ kind: 'reply', message: ASKS_FOR_OWNER }),
  },
];
