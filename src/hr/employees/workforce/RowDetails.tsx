/*
 * Collects the texts about an employee that need more room than a column, and offers a link to
 * review an uncertain identity. `hasWorkforceRowDetails` checks the same sources that `RowDetails`
 * prints, so a new kind of line must be added to both.
 */
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { RowLink } from './RowLink';
import type { WorkforceRowProps } from './workforceRowProps';
import { personalText, type WorkforceStatus } from './workforceRules';

export function hasWorkforceRowDetails(
  { directs, groups, ownerPersonal }: WorkforceRowProps['row'],
  { detail }: WorkforceStatus,
) {
  // A single place doesn't count as a detail. One direct and no group gives 1, which isn't enough;
  // one direct and one group give 2.
  return detail !== '' || directs.length + groups.length > 1 || ownerPersonal.length > 0;
}

/** Details that don't fit into the columns. */
export function RowDetails({ row, status }: Pick<WorkforceRowProps, 'row'> & { readonly status: WorkforceStatus }) {
  const styles = useStyles(buildCardPageStyles);
  const places = [...row.directs, ...row.groups.map(({ name }) => name)];
  // An empty status detail is filtered out, or the text would begin with a blank line.
  const lines = [
    status.detail,
    ...(places.length > 1 ? places : []),
    ...row.ownerPersonal.map((line) => `Personal · ${personalText(line)}`),
  ].filter(Boolean);
  return (
    <View>
      <Text style={styles.hint}>{lines.join('\n')}</Text>
      <IdentityLink row={row} status={status} />
    </View>
  );
}

export function IdentityLink({ row, status }: Pick<WorkforceRowProps, 'row'> & { readonly status: WorkforceStatus }) {
  const { workforce } = useEmployeePanel();
  // Depends on the exact label text, so renaming that status also requires a change here.
  if (status.label !== 'Identity review') return null;
  return (
    <RowLink
      label="Review identity"
      spoken={`Review identity, ${row.fullName}`}
      onPress={() => workforce.store.setState({ heldId: row.id })}
    />
  );
}
