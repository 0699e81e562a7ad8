/*
 * Puts questions about records to the assistant under different roles and checks the wording of
 * what each user is told. A row of the table gives the role, the topic, the words of the question,
 * further details such as a plate or a name, and a pattern for the message. The body builds a
 * side, takes an account with that role from its records, and runs the action with a token for the
 * same account. Many patterns contain names, counts and amounts, so a row can fail because the
 * records changed while the answer code did not.
 */
import type { NamedEntity } from '@/records/matching/mentions';
import { accountWithRole } from '../../../../review-service/records/accounts';
import { issueToken } from '../../../../review-service/sessionTokens';
import { createSide } from '../../../../review-service/side';
import { fastForward } from '../../../../test/fastForward';
import { answerFromReview } from '../../../../test/reviewAnswers';
import type { RecordQuestion } from '../../requests/assistantAction';
import { buildAssistantUserContext } from '../../turn/userContext';
import { runRecordsAction } from '../answerActions';

// With fake timers, nothing that waits on a timer finishes until the clock is moved, which is why
// the reply goes through fastForward below.
beforeAll(() => {
  jest.useFakeTimers();
});

/**
 * Used with two roles that get opposite results: an Admin is told her tasks, while Tracking is
 * told that it can only hear about its own salary. Without "as const", the kind would widen to
 * string and no longer fit RecordQuestion.
 */
const HALIMA = { names: [{ kind: 'employee', name: 'Halima Omari', id: '' }] } as const;

/**
 * Returns the whole names property, not just the entity, so that a row can spread it beside other
 * details: { plate: 'T 315 DXS', ...named('place', 'Rusumo') } has a plate and one name.
 */
const named = (kind: NamedEntity['kind'], name: string) => ({ names: [{ kind, name, id: '' }] });

/** What each role is told about a topic. */
test.each<[role: string, about: RecordQuestion['about'], says: string, more: Partial<RecordQuestion>, told: RegExp]>([
  // A fact that was asked about a single record comes first.
  ['CEO', 'trucks', 'drivers contact', { plate: 'T 816 DQV' }, /^Lori — T 816 DQV: dereva Hamisi Minja · simu 07\d+\n/],
  ['CEO', 'trucks', 'trailers trucks', { plate: 'T 364 EQF' }, /^Lori — T 364 EQF: lori T 379 DMG\n/],
  ['Accountant', 'orders', 'details paid', { number: 'SO-0119' }, /^Order — SO-0119: 11 × Tyre 12.00 R20 · bado TZS /],
  ['Accountant', 'orders', 'balance amount', { number: 'SO-0118' }, /^Order — SO-0118: bado TZS 1,750,000 kati ya /],
  ['CEO', 'customers', 'isOpen', named('customer', 'Mshumaa Household Goods'), /^Wateja — Mshumaa .*: inactive\n/],
  // The date on which the truck reached the place, not the start of its trip.
  [
    'CEO',
    'trips',
    'arrived when',
    { plate: 'T 315 DXS', ...named('place', 'Rusumo') },
    /T 315 DXS: (\S+)\n.*Rusumo \(Border, tangu \1\)/,
  ],
  ['CEO', 'trips', 'arrived', { plate: 'T 103 DQC', ...named('place', 'Tunduma') }, /: Tunduma \(Border, tangu /],
  // Users who ask for tasks mean their own, unless they name somebody.
  ['Clerk', 'tasks', 'late', {}, /^Kazi za kufanya zilizopitwa na muda: 1\n.* Ask for the overdue invoice /],
  ['Admin', 'tasks', '', HALIMA, /^Kazi za kufanya ambazo hazijafanyika — Halima Omari: 2\n/],
  ['CEO', 'activity', 'deleted', {}, /^Shughuli kwenye mfumo ya kufuta — .*\n(?:.*Deleted .*\n?)+$/],
  ['Clerk', 'activity', 'deleted', {}, /^Huna ruhusa/],
  ['Admin', 'board', 'waiting', {}, /^Allocation board zinazosubiri kupakia: 8\n/],
  ['Management', 'cargoJobs', 'amount perUnit', {}, /^Cargo jobs: bei TZS 90,000,000 · TZS 300,000 kwa t\n/],
  ['CEO', 'borderStays', 'longest', {}, /^Siku za kusubiri mpakani:\n• Kasumbalesa: wastani siku /],
  // Drivers without a truck count, too, and the costs of a truck include its monthly expenses.
  ['Clerk', 'drivers', 'contact', {}, /^Madereva: 64 /],
  [
    'Accountant',
    'expenses',
    '',
    { plate: 'T 636 DEX' },
    /\n\nMonthly expenses — T 636 DEX: .*\n\nJumla yote: TZS [\d,]+$/s,
  ],
  [
    'Tracking',
    'trips',
    'notPosted',
    {},
    /^Safari zilizo wazi, ambazo position haijasasishwa: .*\n• .* · position ya 20/,
  ],
  ['Finance', 'moves', 'unapproved', {}, /^Miamala ambayo haijathibitishwa — .*: 1 · TZS 18,000,000\n/],
  // For another currency, the answer uses the account of the same company.
  [
    'CEO',
    'banks',
    'balance',
    { currency: 'USD', ...named('bank', 'QIM TRANSPORT collections') },
    /— QIM TRANSPORT dollars · USD: USD \d/,
  ],
  // Users without access to the company's records still get answers about their own.
  ['Driver', 'loans', 'balance', {}, /^Mkopo wako: bado TZS /],
  ['Tracking', 'salaries', '', {}, /^Mshahara wako — /],
  ['Tracking', 'salaries', '', HALIMA, /^Naweza kukuambia mshahara wako tu\.$/],
  ['Payment Approval', 'payRequests', 'approved unpaid', {}, /^Maombi ya malipo yaliyoidhinishwa, .*: 3 · TZS /],
  ['Tracking', 'payRequests', 'advance', {}, /^Maombi yako ya advance: hakuna/],
  ['Employee', 'payRequests', '', {}, /^Maombi yako: 1 .*\n• .* Peter Chacha /],
  ['Truck Owner', 'trips', 'where', {}, /^Magari yako: 13 /],
  ['Truck Owner', 'expenses', '', { plate: 'T 381 DZB' }, /^Gharama za magari yako — T 381 DZB: 1 · TZS /],
  ['Truck Owner', 'trucks', 'where', named('place', 'Ndola'), /^Magari yako — Ndola: 2 /],
  ['Driver', 'trucks', 'trailers owners', {}, /^Lori lako: trailer T 411 ERZ · mmiliki Mariam Shayo\n/],
  ['Driver', 'expenses', 'allowance atBorder', {}, /^Posho yako ya safari ya mpakani: .*\n• Border mileage /],
  ['Supplier', 'supplierFunds', 'balance', {}, /^Salio la Mkuki Energies Chalinze: TZS /],
  [
    'Supplier',
    'supplierFunds',
    'balance',
    named('supplier', 'Gurudumu Tyres'),
    /^Naweza kukupa taarifa za Mkuki .* tu\.$/,
  ],
  ['Supplier', 'moves', 'last banks when', {}, /^Pesa mliyowekewa kutoka benki — Mkuki .*: 20[\d-]+\n/],
  ['Truck Owner', 'payRequests', 'approved', { search: ['shule'] }, /: waiting approval\n• School fees, /],
  ['Truck Owner', 'contacts', 'contact', named('driver', 'Thomas Kapinga'), /^Hapa naona jina la dereva tu\./],
  ['Customer', 'trips', 'where', {}, /^Safari zenu: 3 .*\n(?:.* Kopa Ridge Mining .*\n?)+$/],
  ['Customer', 'invoices', 'unpaid', {}, /^Kwa invoice na malipo yenu, uliza ofisi/],
])('%s asks for %s: %s', async (role, about, says, more, told) => {
  const live = createSide('live');
  // Has to come before the action runs, because the action is given only a token and user details,
  // not the side.
  answerFromReview(live);
  // Rows about a user's own records depend on which account is picked here: the Employee row
  // expects Peter Chacha, and the Driver row trailer T 411 ERZ.
  const account = accountWithRole(live.records.accounts, role);
  // The order matters: names from a row replace the empty list. "drivers contact" becomes
  // ['drivers', 'contact'], and the filter drops empty pieces, so a row without words asks with an
  // empty list.
  const asked = { kind: 'tell_records', about, names: [], ...more, says: says.split(' ').filter(Boolean) } as const;
  // Not awaited here, since the pending reply itself is what fastForward takes.
  const reply = runRecordsAction(asked, {
    token: issueToken(account, 'live', role),
    role: account.role_names,
    showAllModules: false,
    userId: account.id,
    userContext: buildAssistantUserContext({ ...account, role: account.role_name }, account.role_name),
  });
  // No pattern has the m flag, so ^ and $ mean the start and end of the whole message, not of a
  // line. The activity row for the CEO therefore fails if even one line after the heading lacks
  // "Deleted".
  expect((await fastForward(reply)).message).toMatch(told);
});
