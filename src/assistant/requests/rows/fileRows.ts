/*
 * Sorts out questions about a numbered paper, a statement, a report or a file to send. Rows list
 * the meanings they need and the kinds of name they take, and an answer function turns the
 * question into an action, or into null when it is not the row's to answer. Builders from
 * askedFiles handle files and mails, while the local functions first weigh whether something is to
 * be sent or only told. The number, the first name's kind and the meanings in `says` decide
 * between them; none of these functions changes the question it is given.
 */
import { bankDetails, bankFile, invoiceFile, invoiceMail, ownerFile, supplierFile } from '../askedFiles';
import type { AssistantAction } from '../assistantAction';
import { type AskedFor, eachWay, type Row, SENDS, SENT, tell, tellOrSend } from '../requestRow';
import { BUSINESS, howStands } from './rowAnswers';

/** An invoice's number begins with letters, which people leave out before a 0; a trip's has only digits. */
const LETTERED = /^[a-z0]/i;
const reply = (message: string): AssistantAction => ({ kind: 'reply', message });

/** Files and mails. */
export const FILE_ROWS: readonly Row[] = [
  // "HC-0356 imelipwa na account gani?"
  ...eachWay('received', ['banks'], 'banks paid received payments invoices', { about: 'number' }),
  {
    needs: '',
    heeds: `invoices customers paid unpaid report when received owed suppliers trucks balance half isOpen debt details orders expired made wentOut last ${SENDS}`,
    names: ['customer'],
    about: 'number',
    answer: aboutNumber,
  },
  // "HC-0335 na QT-0378 zina salio?"
  ...eachWay('invoices', [''], 'invoices received money when trucks trips', {
    about: 'number',
    // "0356" and "HC-0335" pass LETTERED and are taken for invoices, but "356" could be a trip, so
    // it gets null unless invoices were mentioned. A missing number becomes an empty string, which
    // fails the test as well.
    answer: (asked) =>
      LETTERED.test(asked.number ?? '') || asked.says.includes('invoices') ? tellOrSend('invoices')(asked) : null,
  }),
  ...['invoices mail whatsapp', 'invoices file'].map(
    (needs): Row => ({
      needs,
      heeds: `unpaid paid owed statement ${SENDS}`,
      names: BUSINESS,
      ofDays: true,
      answer: invoiceFile,
    }),
  ),
  ...['statement whatsapp', 'statement file'].map(
    (needs): Row => ({
      needs,
      heeds: `unpaid paid ${SENDS}`,
      names: BUSINESS,
      about: 'name',
      ofDays: true,
      answer: invoiceFile,
    }),
  ),
  { needs: 'invoices mail', heeds: 'unpaid paid owed', names: BUSINESS, ofDays: true, answer: invoiceMail },
  {
    needs: 'statement mail',
    heeds: 'unpaid paid invoices',
    names: BUSINESS,
    about: 'name',
    ofDays: true,
    answer: invoiceMail,
  },
  {
    needs: 'report',
    heeds: `owners trucks statement balance ${SENDS}`,
    names: ['owner', 'customer', 'supplier'],
    about: 'name',
    answer: reportOf,
  },
  // Their report is of all days.
  {
    needs: 'report',
    heeds: 'owners mail',
    names: ['owner'],
    about: 'name',
    ofDays: true,
    // Only days without a mail are answered here, with the result for those days; the other report
    // row for owners gives the file through reportOf.
    answer: (asked) => (asked.period && !asked.says.includes('mail') ? tell('result')(asked) : null),
  },
  { needs: 'statement', heeds: `owners ${SENDS}`, names: ['owner'], about: 'name', answer: ownerFile },
  {
    needs: 'file',
    heeds: `report statement balance ${SENDS}`,
    names: ['supplier'],
    about: 'name',
    answer: supplierFile,
  },
  // "Supplier statement QIM" wants to check theirs.
  { needs: 'statement', heeds: 'report balance', names: ['supplier'], about: 'name', answer: ownStatement },
  { needs: 'details', heeds: `banks ${SENDS}`, names: ['bank'], about: 'name', inDollars: true, answer: bankDetails },
  {
    needs: 'file',
    heeds: `report statement balance ${SENDS}`,
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: bankFile,
  },
  {
    needs: 'owners report mail',
    heeds: SENDS,
    // No name is looked for in this row, so there is no owner to make a report of, and the answer
    // asks for one.
    answer: () =>
      reply('Ripoti ya mmiliki yupi? Andika jina lake, mfano "Nitumie ripoti ya truck owner Mariam Shayo".'),
  },
  ...['owed', 'debt', 'unpaid'].flatMap((state): readonly Row[] => [
    { needs: `${state} mail`, heeds: 'customers debt file', names: ['customer'], about: 'name', answer: invoiceMail },
    {
      needs: `${state} file`,
      heeds: 'customers debt whatsapp',
      names: ['customer'],
      about: 'name',
      answer: invoiceFile,
    },
  ]),
];

/** The owner's report is a file; how a customer or a supplier stands is told. */
function reportOf(asked: AskedFor): AssistantAction | null {
  // A named format counts as asking for a file even when no sending word was said.
  const isFile = asked.format !== undefined || asked.says.some((meaning) => SENT.includes(meaning));
  // Only the first name decides; a second one of another kind has no say.
  switch (asked.names[0]?.kind) {
    case 'owner':
      return ownerFile(asked);
    case 'supplier':
      return isFile ? supplierFile(asked) : howStands(asked);
    default:
      // Customers land here, as does a question without a name. A customer's report with a format
      // such as pdf gives null, while without one it is told how the customer stands.
      return isFile ? null : howStands(asked);
  }
}

/**
 * Picks the record by how its number begins. The three prefixes must be tried before LETTERED,
 * because "SO-12" also starts with a letter and would otherwise be told as an invoice. The word
 * boundary keeps a longer run of letters, such as "SOX-12", from passing for an order.
 */
function aboutNumber(asked: AskedFor): AssistantAction | null {
  if (/^so\b/i.test(asked.number ?? '')) return tell('orders')(asked);
  if (/^pr\b/i.test(asked.number ?? '')) return tell('payRequests')(asked);
  if (/^brk\b/i.test(asked.number ?? '')) return tell('breakdowns')(asked);
  // "Invoice yake?" of a trip is that for the trip.
  if (!LETTERED.test(asked.number ?? '')) return asked.says.includes('invoices') ? tellOrSend('invoices')(asked) : null;
  // From here on the number begins with a letter or a 0. It is told unless a sending word was
  // said, and then the invoices are opened with the number as the search.
  if (!asked.says.some((meaning) => SENT.includes(meaning))) return tell('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: asked.number, hint: 'bare_module_name' };
}

/**
 * With the word for suppliers beside the name, null is given in place of our own file; "statement"
 * and the name alone get the supplier's file.
 */
function ownStatement(asked: AskedFor): AssistantAction | null {
  return asked.says.includes('suppliers') ? null : supplierFile(asked);
}
