import type { AssistantAction } from '../../assistantAction';
import {
  buildBankFileAction,
  buildOwnerReportAction,
  buildSupplierReportAction,
  readFirstMentionedName,
} from '../../requestedFiles';
import {
  type AnswerFrame,
  BUSINESS_PARTNERS,
  buildListFrame,
  company,
  createAnswerOrFileBuilder,
  createRecordsActionBuilder,
  hasAnyMeaning,
  isDeliveryRequest,
  isWholeListExport,
  PARTY_NAME_KINDS,
  type RequestedAnswer,
} from '../answerFrame';
import { buildBalanceAction } from './debtFrames';

/**
 * How somebody stands with the company. For an owner this is a file, for customers and suppliers an answer in the chat.
 */
function howStands(asked: RequestedAnswer): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const isReport = hasAnyMeaning(asked, 'report', 'statement') || isDeliveryRequest(asked);
  if (kind === 'owner' && isReport)
    return asked.period && !hasAnyMeaning(asked, 'mail')
      ? createRecordsActionBuilder('result')(asked)
      : asked.period
        ? null
        : buildOwnerReportAction(asked);
  if (kind === 'supplier' && (isDeliveryRequest(asked) || hasAnyMeaning(asked, 'statement')))
    // "Supplier statement QIM" is about checking the statement that QIM has sent.
    return hasAnyMeaning(asked, 'suppliers') && !isDeliveryRequest(asked) ? null : buildSupplierReportAction(asked);
  if (isDeliveryRequest(asked) || asked.period || (kind === 'driver' && hasAnyMeaning(asked, 'owners'))) return null;
  // "Hali ya Fuel float" (how is it?) is read as a report, too, but asks only for the balance.
  const isOfBalance = hasAnyMeaning(asked, 'report') && hasAnyMeaning(asked, 'balance');
  if (kind === 'bank' && (isOfBalance || hasAnyMeaning(asked, 'statement'))) return buildBankFileAction(asked);
  // "Maelezo ya benki NMB" (bank details of NMB) asks for the file that customers get, which has no balance.
  if (kind === 'bank' && hasAnyMeaning(asked, 'banks') && hasAnyMeaning(asked, 'details')) return null;
  if (kind === 'customer') return company('customer', readFirstMentionedName(asked));
  return kind === 'driver' ? createRecordsActionBuilder('trucks')(asked) : buildBalanceAction(asked);
}

function opensList(asked: RequestedAnswer): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  const moduleId = kind === 'owner' ? 'truck-owners' : kind === 'supplier' ? 'suppliers' : 'customers';
  return { kind: 'navigate_module', moduleId, searchQuery: readFirstMentionedName(asked), hint: 'bare_module_name' };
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
  ...BUSINESS_PARTNERS.map((whose) =>
    buildListFrame(whose, {
      nouns: ['count', 'which', 'where', 'contact', 'noPhone', 'noEmail', 'noTin']
        .map((more) => `${whose} ${more}`)
        .join(', '),
      heeds: 'records contact call where trucks',
      answer: (asked) => (isWholeListExport(whose, asked) ? null : createAnswerOrFileBuilder(whose)(asked)),
    }),
  ),
  // "Is Kopa Ridge still our customer?"
  buildListFrame('customers', {
    nouns: 'customers isOpen, inactive',
    verbs: 'isOpen',
    names: ['customer'],
    about: 'name',
  }),
  buildListFrame('suppliers', {
    nouns: 'suppliers isOpen, inactive',
    verbs: 'isOpen',
    names: ['supplier'],
    about: 'name',
  }),
  { nouns: 'drivers', heeds: 'open records', asks: ['which'], answer: createAnswerOrFileBuilder('drivers') },
  // "Customers in Nairobi"
  ...BUSINESS_PARTNERS.map((whose) =>
    buildListFrame(whose, { nouns: whose, heeds: 'where', names: ['place'], about: 'name' }),
  ),
  {
    nouns: 'contact, call',
    verbs: 'mail',
    heeds: 'call contact mail where',
    names: ['customer', 'supplier', 'owner', 'driver', 'company'],
    about: 'name',
    tellsAll: 'anybody',
    // A driver's place is that of the truck, so another answer has it.
    answer: (asked) =>
      hasAnyMeaning(asked, 'where') && asked.names.some(({ kind }) => kind === 'driver')
        ? null
        : createRecordsActionBuilder('contacts')(asked),
  },
  { nouns: 'where', names: ['customer', 'supplier'], about: 'name', answer: createRecordsActionBuilder('contacts') },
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
    calledBy: [...PARTY_NAME_KINDS, 'driver'],
    heeds: 'owners customers statement balance details mail whatsapp file',
    asks: ['which', 'who'],
    names: [...PARTY_NAME_KINDS, 'driver'],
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
