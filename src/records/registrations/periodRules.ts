import { registrationKey } from '../expenses/registrationExport';
import { findClosedRegistrationPeriods, type TruckRegistrationAssignment } from './registrationHistory';

/** A user's rule for a truck that changed its registration name: it had this name up to and including `untilDate`. */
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

/** Returns the same list if none of the rules is new. */
export function addPeriodRules(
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

/** Suggests a rule for each truck that has left the registration name. */
export function assignmentsToSuggestedRules(
  assignments: readonly TruckRegistrationAssignment[],
  registrationName: string,
  registrationNameId = '',
): readonly RegistrationPeriodRule[] {
  return findClosedRegistrationPeriods(assignments, registrationName, registrationNameId).map(
    ({ truckId, plate, to }) => ({
      id: `${truckId}-${to}`,
      registrationName,
      truckId,
      truckPlate: plate || truckId.slice(0, 8),
      untilDate: to,
    }),
  );
}
