import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { dismissKeyboard } from '@/platform/keyboard';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { FORM_SUGGESTION_RESERVE } from '@/ui/keyboard/geometry';
import { HiddenMatches } from '@/ui/lists/HiddenMatches';

import { ChoiceList } from './ChoiceList';
import type { PlannerAssignee } from './plannerTask';
import type { PlannerTaskDraft } from './taskDraft';
import { assigneeLabel, filterAssignableUsers } from './taskViews';

interface AssigneeFieldProps {
  readonly draft: PlannerTaskDraft;
  readonly assignees: readonly PlannerAssignee[];
  readonly canAssignOthers: boolean;
  onChange(draft: PlannerTaskDraft): void;
}

const MOST_RESULTS = 8;

/** Only users who may assign tasks to colleagues can change the assignee. */
export function AssigneeField({ draft, assignees, canAssignOthers, onChange }: AssigneeFieldProps) {
  const field = useStyles(buildFieldStyles);
  const [search, setSearch] = useState('');
  const [open, setOpen] = useState(false);
  const assignee = assignees.find(({ id }) => id === draft.assignedToId);
  const found = filterAssignableUsers(assignees, search);
  return (
    <View style={field.field}>
      <Text style={field.caption}>ASSIGN TO</Text>
      <Text style={field.hint}>{assignee ? `Selected: ${assigneeLabel(assignee)}` : 'Select an active user'}</Text>
      {canAssignOthers && (
        <>
          <SearchTextField
            placeholder="Search by name"
            revealReserve={FORM_SUGGESTION_RESERVE}
            value={search}
            onFocus={() => setOpen(true)}
            onChangeText={(text) => {
              setSearch(text);
              setOpen(true);
            }}
          />
          {found.length > 0 ? (
            <ChoiceList
              open={open}
              options={found.slice(0, MOST_RESULTS).map((user) => ({ id: user.id, label: assigneeLabel(user) }))}
              selected={draft.assignedToId}
              onSelect={(assignedToId) => {
                onChange({ ...draft, assignedToId });
                setSearch('');
                setOpen(false);
                dismissKeyboard();
              }}
            />
          ) : (
            open && search.trim() !== '' && <Text style={field.hint}>No active user matches that name.</Text>
          )}
          {open && <HiddenMatches shown={MOST_RESULTS} total={found.length} search={search} />}
        </>
      )}
    </View>
  );
}
