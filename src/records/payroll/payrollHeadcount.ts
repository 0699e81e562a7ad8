import { moneyInt } from './payrollAmounts';

interface HeadcountRow {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly employeeCode?: string;
  readonly remaining?: number | null;
}

export interface PayrollHeadcount {
  readonly employees: number;
  readonly payableAmount: number;
  readonly uniqueNames: number;
  /** Names that several employees have, with each employee's code. */
  readonly sharedNames: readonly { readonly name: string; readonly codes: readonly string[] }[];
  /** The headcount as text for users. */
  readonly copy: string;
}

/** Counts employees, not names: two with the same name count as two. */
export function payrollHeadcount(rows: readonly HeadcountRow[]): PayrollHeadcount {
  const seen = new Set<string>();
  const people = rows.filter(({ employeeId }) => !seen.has(employeeId) && seen.add(employeeId));
  const names = new Map<string, { readonly name: string; readonly codes: string[] }>();
  for (const { employeeId, employeeName, employeeCode } of people) {
    const name = employeeName.trim() || employeeId;
    const group = names.get(name.toUpperCase()) ?? { name, codes: [] };
    group.codes.push(employeeCode || employeeId);
    names.set(name.toUpperCase(), group);
  }
  const sharedNames = [...names.values()].filter(({ codes }) => codes.length > 1);
  const stay = `${people.length} employees stay in this payment.`;
  const shared = sharedNames.map(({ name, codes }) => `${name} (${codes.join(', ')})`).join('; ');
  return {
    employees: people.length,
    payableAmount: people.reduce((sum, { remaining }) => sum + Math.max(0, moneyInt(remaining)), 0),
    uniqueNames: names.size,
    sharedNames,
    copy: shared
      ? `${stay} ${names.size} different names appear. ${people.length - names.size} extra employees share a name and are not removed: ${shared}.`
      : stay,
  };
}
