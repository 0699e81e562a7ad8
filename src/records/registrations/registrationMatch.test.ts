/*
 * Runs the registration rules on one small history, in which truck t moves from Alpha to Beta and
 * truck u leaves Beta. The table asks which of three names claim a cost, and so covers the order
 * in which history, rules and the row's own name decide. The other tests cover the search by
 * dates, the truck form and the suggested rules.
 */
import { addPeriodRules, assignmentsToSuggestedRules, type RegistrationPeriodRule } from './periodRules';
import {
  readRegistrationAssignments,
  readTruckBackfillFormFields,
  truckIdsForRegistrationHistoryFetch,
} from './registrationHistory';
import { rowBelongsToRegistrationExport } from './registrationMatch';

const HISTORY = readRegistrationAssignments([
  {
    truck_id: 't',
    registration_number: 'T000AAA',
    registration_name: 'Alpha',
    effective_from: '2026-01-01',
    effective_to: '2026-03-31',
  },
  { truck_id: 't', registration_number: 'T000AAA', registration_name: 'Beta', effective_from: '2026-04-01T00:00:00Z' },
  { truck_id: 'u', registration_name: 'Beta', effective_from: '2025-01-01', effective_to: '2025-12-31' },
]);

function rule(registrationName: string, untilDate: string): RegistrationPeriodRule {
  return { id: untilDate, registrationName, truckId: 't', truckPlate: 'T', untilDate };
}

/** The registration names that a cost of the truck counts for. The cost itself says "Beta". */
function owners(day: string, { rules = [], history = [], row = {} }: Partial<Case>): readonly string[] {
  // `row` comes last so that a case can replace these fields, as the one with only a plate does
  // with the truck id.
  const cost = { truck_id: 't', expense_date: day, registration_name: 'Beta', ...row };
  return ['alpha', ' BETA ', 'Gamma'].filter((name) =>
    rowBelongsToRegistrationExport(cost, name, rules, 'expense', history),
  );
}

interface Case {
  readonly rules: readonly RegistrationPeriodRule[];
  readonly history: typeof HISTORY;
  readonly row: Readonly<Record<string, unknown>>;
}

/**
 * The later end comes first, so the case for 2026-03-31 passes only if the earliest end is chosen,
 * not the first rule in the list.
 */
const MOVED_TWICE = [rule('Gamma', '2026-05-31'), rule('Alpha', '2026-03-31')];

it.each<readonly [string, string, Partial<Case>, readonly string[]]>([
  ['the last day under a name', '2026-03-31', { history: HISTORY }, ['alpha']],
  ['the first day under the next', '2026-04-01', { history: HISTORY }, [' BETA ']],
  [
    'a row with a plate only',
    '2026-02-01',
    { history: HISTORY, row: { truck_id: null, registration_number: 't 000 aaa' } },
    ['alpha'],
  ],
  ['a day before the history, which the row decides', '2025-06-01', { history: HISTORY }, [' BETA ']],
  ['the first of two rules that still hold', '2026-03-31', { rules: MOVED_TWICE }, ['alpha']],
  ['the second one after it', '2026-04-01', { rules: MOVED_TWICE }, ['Gamma']],
  ['a day after all rules', '2026-06-01', { rules: MOVED_TWICE }, [' BETA ']],
  ['a rule that has ended, whatever the row says', '2026-06-01', { rules: [rule('Beta', '2026-05-31')] }, []],
  ['no day at all', '', { rules: MOVED_TWICE, history: HISTORY }, [' BETA ']],
])('gives a cost to one name: %s', (_case, day, known, expected) => {
  expect(owners(day, known)).toEqual(expected);
});

it('finds the trucks that had a name on any day of a range', () => {
  const trucksOf = (name: string, from: string, to: string) =>
    truckIdsForRegistrationHistoryFetch(HISTORY, name, from, to);
  expect(trucksOf('beta', '', '')).toEqual(['t', 'u']);
  // Beta misses this range by a day on both sides: u left on 2025-12-31 and t joined on
  // 2026-04-01.
  expect(trucksOf('Beta', '2026-01-01', '2026-03-31')).toEqual([]);
  // Both ends of a period count, so Alpha is still found on its last day.
  expect(trucksOf('Alpha', '2026-03-31', '')).toEqual(['t']);
});

it('fills the truck form with the last move, once both its sides are known', () => {
  const period = {
    truck_id: 't',
    registration_name: 'Alpha',
    effective_from: '2025-01-01',
    effective_to: '2025-12-31',
  };
  const fieldsOf = (id: string) =>
    readTruckBackfillFormFields(readRegistrationAssignments([{ ...period, registration_name_id: id }]), 't');
  // An empty name id counts as unknown, even though the name itself is there.
  expect(fieldsOf('')).toBeNull();
  expect(fieldsOf('n1')).toEqual({
    backfill_previous_registration_name: 'n1',
    backfill_previous_registration_name_query: 'Alpha',
    backfill_transfer_date: '2025-12-31',
  });
});

it('suggests a rule for each truck that has left, and none twice', () => {
  const suggested = assignmentsToSuggestedRules(HISTORY, 'ALPHA');
  expect(suggested).toMatchObject([{ truckId: 't', truckPlate: 'T000AAA', untilDate: '2026-03-31' }]);
  const rules = [rule('alpha', '2026-03-31')];
  // `toBe` asks for the same list, not an equal one. Rules are compared by truck, name and end
  // date, so the suggestion's different id doesn't make it new.
  expect(addPeriodRules(rules, suggested)).toBe(rules);
  expect(assignmentsToSuggestedRules(HISTORY, 'Beta').map(({ truckId }) => truckId)).toEqual(['u']);
});
