/*
 * Handles the shortest questions: a bare subject, or somebody's name with little or nothing around
 * it. A lone subject opens its module, wishes for a phone or an address go to contacts, and a bare
 * name goes to howStands, which chooses by the kind of name. Because some rows here need no
 * meaning at all, they are the loosest match for a name, and what they answer should stay general.
 */
import type { NameKind } from '@/records/matching/mentions';
import { nameOf } from '../askedFiles';
import type { AssistantAction } from '../assistantAction';
import { type AskedFor, eachWay, type Row, tell, tellOrSend } from '../requestRow';
import { ANYBODY, howStands, PARTNERS } from './rowAnswers';

/**
 * Those who can be called or written to. It differs from ANYBODY in that banks are out and drivers
 * are in.
 */
const REACHED: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver'];

/** A subject and nothing else, and whoever is only named. */
export const PARTY_ROWS: readonly Row[] = [
  // A subject and nothing else is its list.
  ...(['trucks', 'customers', 'suppliers', 'banks'] as const).map(
    (moduleId): Row => ({ needs: moduleId, answer: ({ says }) => (says.length === 1 ? opens(moduleId) : null) }),
  ),

  ...PARTNERS.flatMap((whose) =>
    eachWay(
      whose,
      ['noPhone', 'noEmail', 'noTin'].map((lack) => `${whose} ${lack}`),
      'records',
    ),
  ),

  // Somebody.
  ...PARTNERS.flatMap((whose) => eachWay(whose, [`${whose} contact`], 'call contact where', { names: ['place'] })),
  ...['contact', 'call'].map(
    (needs): Row => ({
      needs,
      heeds: 'call contact mail',
      names: REACHED,
      about: 'name',
      tellsAll: 'anybody',
      answer: tell('contacts'),
    }),
  ),
  ...eachWay('staff', ['contact', 'call'], 'contact', { names: ['employee'], about: 'name' }),
  // "Jackson Msangi anarudi lini?"
  ...eachWay('leave', ['returning when'], 'staff', { about: 'name' }),
  {
    needs: 'statement',
    heeds: 'invoices customers',
    names: ['customer'],
    about: 'name',
    ofDays: true,
    answer: statementOf,
  },
  { needs: 'report', heeds: 'details', names: ANYBODY, about: 'name', answer: howStands },
  { needs: 'details', names: ANYBODY, about: 'name', answer: howStands },
  { needs: 'where', names: ['customer', 'supplier'], about: 'name', answer: tell('contacts') },
  // "Brake pads zipo?"
  ...eachWay('stock', ['', 'balance'], 'balance isOpen', { names: ['item'], about: 'name' }),
  { needs: 'mail', names: REACHED, about: 'name', answer: tell('contacts') },
  { needs: '', names: [...ANYBODY, 'driver'], about: 'name', inDollars: true, answer: howStands },
  // "Zilizoko Morogoro"
  ...eachWay('trips', [''], 'goingTo comingFrom', { names: ['place', 'origin', 'destination'], about: 'name' }),
];

/**
 * Opens a whole list, without a search. The subject rows call it only when `says` holds a single
 * meaning, so trucks alone opens the trucks, and trucks with anything beside it gives null.
 */
function opens(moduleId: string): AssistantAction {
  return { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
}

/** "Statement ya Kopa Ridge kuanzia 1 Sept" is told; without days it is opened. */
function statementOf(asked: AskedFor): AssistantAction | null {
  // The meanings are replaced, not added to: statement is dropped and invoices stands alone, while
  // the name and the period are carried over. Without a period the customer's own statement is
  // opened by name.
  if (asked.period) return tellOrSend('invoices')({ ...asked, says: ['invoices'] });
  return {
    kind: 'navigate_module',
    moduleId: 'customers',
    searchQuery: nameOf(asked),
    hint: 'customer_statement',
  };
}
