/*
 * Draws one card per employee, with the name, pay, installments, status and actions from top to
 * bottom. The list part pairs each row with its pay fact, and the card derives its texts from the
 * two. The "···" link in `RowActions` and the menu in `RowMenu` meet only through the `view`
 * store, so both must get the same one.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { nameColumnFields, payrollCardInstallments } from '@/records/payroll/installmentCells';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { InstallmentPart } from './InstallmentPart';
import { ReturnedRow } from './ReturnedRow';
import { RowActions, RowMenu } from './RowActions';
import { IdentityLink } from './RowDetails';
import { RowLink } from './RowLink';
import { StatusBadge } from './StatusBadge';
import { useProgressiveRows } from './useProgressiveRows';
import { isEmployeeArchived, personalLinesFor } from './workforceFilter';
import type { WorkforceRowProps, WorkforceRowsProps } from './workforceRowProps';
import { allocationText, formatPayMethod, formatTakeHomePay, personalText, statusOf } from './workforceRules';

/** The employee list on phones. */
export function WorkforceCards({ rows, payById, ...shared }: WorkforceRowsProps) {
  // The pay fact is looked up by employee id, not by position, so sorting and paging can't mix up
  // two people's pay.
  return useProgressiveRows(rows).map((row) => (
    <EmployeeCard key={row.id} row={row} fact={payById.get(row.id)} {...shared} />
  ));
}

/**
 * `isPayRead` is passed along with the fact, because a missing fact alone doesn't tell whether the
 * payroll is still unread or just has nothing for this employee.
 */
function EmployeeCard({ row, fact, isPayRead, dueDates, filters, view }: WorkforceRowProps) {
  const styles = useStyles(buildCardPageStyles);
  const { profile } = useEmployeePanel();
  // The title is used for the card's spoken name as well as for the link, so both stay the same.
  const { title, subtitle } = nameColumnFields(row.fullName, row.employeeCode, row.jobTitle, isEmployeeArchived(row));
  // Worked out once and shared by the badge, the detail text and the identity link, so the three
  // can't disagree.
  const status = statusOf(row, fact, isPayRead);
  return (
    <ReturnedRow employeeId={row.id} role="group" aria-label={title} style={styles.card}>
      <View style={own.head}>
        <View style={own.name}>
          <RowLink isStrong label={title} spoken={`View ${title}`} onPress={() => profile.open({ id: row.id })} />
          <Text style={styles.hint}>{`${subtitle} · ${allocationText(row)}`}</Text>
        </View>
        <View style={own.pay}>
          <Text style={styles.hint}>Take-home</Text>
          <Text style={styles.strong}>{formatTakeHomePay(row, fact, isPayRead)}</Text>
        </View>
      </View>
      {personalLinesFor(row, filters.owner).map((line) => (
        <Text key={personalText(line)} style={styles.hint}>
          {personalText(line)}
        </Text>
      ))}
      {payrollCardInstallments(fact, dueDates).map((cell) => (
        <InstallmentPart key={cell.kind} isNamed row={row} fact={fact} cell={cell} isPayRead={isPayRead} />
      ))}
      <View style={styles.row}>
        <StatusBadge status={status} />
        <Text style={styles.hint}>{`Method ${formatPayMethod(fact, isPayRead)}`}</Text>
      </View>
      {status.detail !== '' && <Text style={styles.hint}>{status.detail}</Text>}
      <IdentityLink row={row} status={status} />
      <RowActions row={row} view={view} />
      <RowMenu row={row} view={view} />
    </ReturnedRow>
  );
}

/**
 * Only the name may shrink. A long name wraps or is cut within its own space instead of pushing
 * the take-home pay off a narrow screen.
 */
const own = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
  name: { flexShrink: 1 },
  pay: { alignItems: 'flex-end' },
});
