import { RoleFinder } from './RoleFinder';
import { type RoleOption, unusedSearch } from './roleAssignment';

interface RoleSearchProps {
  readonly roles: readonly RoleOption[];
  readonly query: string;
  onQuery(text: string): void;
  readonly primaryId: string;
  readonly additionalIds: readonly string[];
  onAdd(roleId: string): void;
  readonly placeholder?: string;
}

/** Finds roles that a user doesn't have yet. */
export function RoleSearch({
  roles,
  query,
  onQuery,
  primaryId,
  additionalIds,
  onAdd,
  placeholder = 'Search roles',
}: RoleSearchProps) {
  return (
    <RoleFinder
      placeholder={placeholder}
      query={query}
      onQuery={onQuery}
      found={unusedSearch(roles, query, primaryId, additionalIds)}
      verb="Add"
      onPick={onAdd}
    />
  );
}
