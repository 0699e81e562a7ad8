import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FieldError } from '@/ui/inputs/FieldError';

import { AdditionalRole } from './AdditionalRole';
import { PrimaryRoleReplacement } from './PrimaryRoleReplacement';
import { RoleFinder } from './RoleFinder';
import { RoleSearch } from './RoleSearch';
import {
  assignedRolePreview,
  filterRolesByName,
  type RoleAssignment,
  type RoleOption,
  replacePrimaryAssignment,
  roleCombinationError,
  roleLabel,
} from './roleAssignment';

interface RoleAssignmentEditorProps extends RoleAssignment {
  readonly roles: readonly RoleOption[];
  onChange(assignment: RoleAssignment): void;
}

/** Edits a user's roles. The form around it saves them. */
export function RoleAssignmentEditor({ roles, primaryId, additionalIds, onChange }: RoleAssignmentEditorProps) {
  const styles = useStyles(buildStyles);
  const [primaryQuery, setPrimaryQuery] = useState('');
  const [additionalQuery, setAdditionalQuery] = useState('');
  /** The role chosen as the new primary one, while we ask whether the user keeps the old one. */
  const [nextId, setNextId] = useState('');
  const preview = assignedRolePreview(roles, primaryId, additionalIds);

  const replacePrimary = (nextPrimaryId: string, retainPreviousPrimary: boolean) => {
    setNextId('');
    setPrimaryQuery('');
    setAdditionalQuery('');
    onChange(
      replacePrimaryAssignment({ previousPrimaryId: primaryId, nextPrimaryId, additionalIds, retainPreviousPrimary }),
    );
  };

  const choosePrimary = (id: string) => (primaryId ? setNextId(id) : replacePrimary(id, false));

  const add = (id: string) => {
    if (!id || id === primaryId || additionalIds.includes(id)) return;
    setAdditionalQuery('');
    onChange(primaryId ? { primaryId, additionalIds: [...additionalIds, id] } : { primaryId: id, additionalIds });
  };

  return (
    <View style={styles.editor}>
      <View style={styles.block}>
        <Text style={styles.heading}>Primary role</Text>
        <Text style={styles.text}>{roleLabel(roles, primaryId) || 'Select a primary role'}</Text>
        <Text style={styles.muted}>Change primary role</Text>
        <RoleFinder
          placeholder="Search a replacement primary role"
          query={primaryQuery}
          onQuery={setPrimaryQuery}
          found={filterRolesByName(roles, primaryQuery).filter(({ id }) => id !== primaryId)}
          onPick={choosePrimary}
        />
      </View>
      {nextId !== '' && primaryId !== '' && nextId !== primaryId && (
        <PrimaryRoleReplacement
          key={nextId}
          previous={roleLabel(roles, primaryId)}
          next={roleLabel(roles, nextId)}
          onReplace={(retainPrevious) => replacePrimary(nextId, retainPrevious)}
          onCancel={() => setNextId('')}
        />
      )}
      <View style={styles.block}>
        <Text style={styles.heading}>Additional roles</Text>
        {additionalIds.length === 0 && <Text style={styles.muted}>None</Text>}
        {additionalIds.map((id) => (
          <AdditionalRole
            key={id}
            name={roleLabel(roles, id)}
            onMakePrimary={() => choosePrimary(id)}
            onRemove={() => onChange({ primaryId, additionalIds: additionalIds.filter((other) => other !== id) })}
          />
        ))}
        <Text style={styles.muted}>Add additional role</Text>
        <RoleSearch
          roles={roles}
          query={additionalQuery}
          onQuery={setAdditionalQuery}
          primaryId={primaryId}
          additionalIds={additionalIds}
          onAdd={add}
          placeholder="Search roles to add"
        />
      </View>
      <View style={styles.preview}>
        <Text style={styles.heading}>This user will have</Text>
        <Text style={styles.text}>{`Primary: ${preview.primary}`}</Text>
        <Text style={styles.text}>{`Additional: ${preview.additional.join(', ') || 'none'}`}</Text>
      </View>
      <FieldError message={roleCombinationError([primaryId, ...additionalIds].map((id) => roleLabel(roles, id)))} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    editor: { gap: PREMIUM_SPACE.lg },
    block: { gap: PREMIUM_SPACE.sm },
    heading: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    muted: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    preview: {
      padding: PREMIUM_SPACE.md,
      gap: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
  });
