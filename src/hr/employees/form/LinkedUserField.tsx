import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { useEmployeePanel } from '../EmployeePanelContext';
import { type EmployeeDraft, linkedUserSearchLine, roleNames } from '../record/employeeRecord';

interface LinkedUserOption extends TypeaheadOption {
  readonly roles: readonly string[];
}

/** Fewest letters that the server accepts for a search. */
const SHORTEST = 2;

function accountOption(row: JsonRecord): LinkedUserOption {
  const label = fieldText(row.label);
  const roles = roleNames(row.roles);
  const subtitle = fieldText(row.subtitle);
  return { id: fieldText(row.id), label, subtitle, roles, detail: linkedUserSearchLine(label, roles) };
}

interface LinkedUserFieldProps {
  readonly draft: EmployeeDraft;
  onChange(fields: Partial<EmployeeDraft>): void;
}

/** Links the employee to the user account they sign in with. */
export function LinkedUserField({ draft, onChange }: LinkedUserFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  const { user_id: id, user_label: label, user_roles: roles } = draft;
  const { options, isAnswered } = useAccounts(id ? '' : label);
  return (
    <View style={styles.section}>
      <TypeaheadSelect
        {...choicePickerProps({ id, label }, (account) =>
          onChange({
            user_id: account.id,
            user_label: account.label,
            user_roles: options.find((option) => option.id === account.id)?.roles ?? [],
          }),
        )}
        label={null}
        placeholder="Name, email, or phone"
        options={options}
        filtered
        takesNamed={isAnswered}
        minQueryLength={SHORTEST}
        nativePresentation="inline"
        webPresentation="inline"
      />
      <View>
        <Text style={styles.strong}>Linked account roles</Text>
        <Text style={styles.text}>{id ? linkedUserSearchLine(label, roles) : 'No Linked User'}</Text>
        <Text style={styles.hint}>
          Account roles are shown here. Changing them stays in the existing role-management screen.
        </Text>
      </View>
    </View>
  );
}

interface Accounts {
  /** The text that was searched for. */
  readonly query: string;
  readonly options: readonly LinkedUserOption[];
}

function useAccounts(text: string) {
  const { token } = useEmployeePanel();
  const [found, setFound] = useState<Accounts>({ query: '', options: [] });
  const [gate] = useState(createLatestRequestGuard);
  const query = text.trim();
  useEffect(() => {
    if (query.length < SHORTEST) return;
    const pass = gate.enter();
    void fetchAuthedArrayQuiet(`/hr/user-accounts?${new URLSearchParams({ q: query })}`, token).then((rows) => {
      if (pass.current) setFound({ query, options: rows.map(accountOption) });
    });
    return gate.close;
  }, [gate, token, query]);
  return { options: found.options, isAnswered: found.query === query };
}
