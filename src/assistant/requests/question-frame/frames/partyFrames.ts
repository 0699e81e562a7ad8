import { firstNameIn, ownerFile, supplierFile } from '../../askedFiles';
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
  saysAny,
  tell,
  tellOrSend,
} from '../answerFrame';
import { balanceOf } from './debtFrames';

/**
 * How somebody stands with the company. For an owner this is a file, for customers and suppliers an answer in the chat.
 */
function howStands(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const isReport = saysAny(asked, 'report', 'statement') || isSent(asked);
  if (kind === 'owner' && isReport)
    return asked.period && !saysAny(asked, 'mail') ? tell('result')(asked) : asked.period ? null : ownerFile(asked);
  if (kind === 'supplier' && (isSent(asked) || saysAny(asked, 'statement')))
    // "Supplier statement QIM" is about checking the statement that QIM has sent.
    return saysAny(asked, 'suppliers') && !isSent(asked) ? null : supplierFile(asked);
  if (isSent(asked) || asked.period || (kind === 'driver' && saysAny(asked, 'owners'))) return null;
  if (kind === 'customer') return company('customer', firstNameIn(asked));
  return kind === 'driver' ? tell('trucks')(asked) : balanceOf(asked);
}

function opensList(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const moduleId = kind === 'owner' ? 'truck-owners' : kind === 'supplier' ? 'suppliers' : 'customers';
  return { kind: 'navigate_module', moduleId, searchQuery: firstNameIn(asked), hint: 'bare_module_name' };
}

const ASKS_FOR_OWNER = 'Ripoti ya mmiliki yupi? Andika jina lake, mfano "Nitumie ripoti ya truck owner Mariam Shayo".';

/** Messages with only a subject, or only a name. */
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
      nouns: ['count', 'which', 'where', 'contact', 'noPhone', 'noEmail', 'noTin']
        .map((more) => `${whose} ${more}`)
        .join(', '),
      heeds: 'records contact call where trucks',
      answer: (asked) => (isOnlyNamed(whose, asked) ? null : tellOrSend(whose)(asked)),
    }),
  ),
  // "Is Kopa Ridge still our customer?"
  ofList('customers', { nouns: 'customers isOpen, inactive', verbs: 'isOpen', names: ['customer'], about: 'name' }),
  ofList('suppliers', { nouns: 'suppliers isOpen, inactive', verbs: 'isOpen', names: ['supplier'], about: 'name' }),
  { nouns: 'drivers', heeds: 'open records', asks: ['which'], answer: tellOrSend('drivers') },
  // "Customers in Nairobi"
  ...PARTNERS.map((whose) => ofList(whose, { nouns: whose, heeds: 'where', names: ['place'], about: 'name' })),
  {
    nouns: 'contact, call',
    verbs: 'mail',
    heeds: 'call contact mail where',
    names: ['customer', 'supplier', 'owner', 'driver', 'company'],
    about: 'name',
    tellsAll: 'anybody',
    // A driver's place is that of the truck, so another answer has it.
    answer: (asked) =>
      saysAny(asked, 'where') && asked.names.some(({ kind }) => kind === 'driver') ? null : tell('contacts')(asked),
  },
  { nouns: 'where', names: ['customer', 'supplier'], about: 'name', answer: tell('contacts') },
  // "Find Jengo"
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
    heeds: 'owners customers statement balance details mail whatsapp file',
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
