import { registrationKey } from '../expenses/registrationExport';
import { closedPeriodsOfRegistration, type TruckRegistrationAssignment } from './registrationHistory';

/** What somebody says of a truck that moved: up to and including this day it ran under this name. */
export interface RegistrationPeriodRule {
  readonly id: string;
  readonly registrationName: string;
  readonly truckId: string;
  readonly truckPlate: string;
  readonly untilDate: string;
}

export function newPeriodRuleId(): string {
  return `trp-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
}

export function rulesForRegistration(
  rules: readonly RegistrationPeriodRule[],
  name: string,
): readonly RegistrationPeriodRule[] {
  const wanted = registrationKey(name);
  return rules.filter(({ registrationName }) => registrationKey(registrationName) === wanted);
}

export function truckIdsForRegistrationPeriodFetch(
  rules: readonly RegistrationPeriodRule[],
  name: string,
): readonly string[] {
  const ids = rulesForRegistration(rules, name).map(({ truckId }) => truckId.trim());
  return [...new Set(ids.filter(Boolean))];
}

/** The rules with those added that say something new; the same list when none does. */
export function withPeriodRules(
  rules: readonly RegistrationPeriodRule[],
  added: readonly RegistrationPeriodRule[],
): readonly RegistrationPeriodRule[] {
  const saying = ({ truckId, registrationName, untilDate }: RegistrationPeriodRule) =>
    JSON.stringify([truckId, registrationKey(registrationName), untilDate]);
  const said = new Set(rules.map(saying));
  const fresh = added.filter((rule) => {
    const isNew = !said.has(saying(rule));
    said.add(saying(rule));
    return isNew;
  });
  return fresh.length > 0 ? [...rules, ...fresh] : rules;
}

/** What the history knows of the trucks that left a name, as rules. */
export function assignmentsToSuggestedRules(
  assignments: readonly TruckRegistrationAssignment[],
  registrationName: string,
  registrationNameId = '',
): readonly RegistrationPeriodRule[] {
  return closedPeriodsOfRegistration(assignments, registrationName, registrationNameId).map(
    ({ truckId, plate, to }) => ({
      id: `${truckId}-${to}`,
      registrationName,
      truckId,
      truckPlate: plate || truckId.slice(0, 8),
      untilDate: to,
    }),
  );
}
