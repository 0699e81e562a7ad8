import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { type ActiveStaff, formatEventCount, personLine } from './staffActivity';
import type { StaffActivityViewModel } from './staffActivityViewModel';

interface PersonHeadProps {
  readonly viewModel: StaffActivityViewModel;
  readonly person: ActiveStaff;
}

export function PersonHead({ viewModel, person }: PersonHeadProps) {
  const styles = useStyles(buildCardPageStyles);
  const { day, activity, busy } = useStore(viewModel.store);
  const { id, name, isActive, eventCount } = person;
  const isBusy = busy.has('status');

  const changeStatus = async () => {
    const isSure = isActive
      ? confirmAction('Deactivate user', `Deactivate ${name}? They will not be able to sign in.`, {
          confirmText: 'Deactivate',
          destructive: true,
        })
      : confirmAction('Activate user', `Activate ${name}?`, { confirmText: 'Activate' });
    if (await isSure) await viewModel.setStatus(person);
  };

  return (
    <View style={layout.head}>
      <View style={styles.links}>
        <ActionButton tone="quiet" icon="arrow-back" label="All staff" onPress={() => viewModel.select('')} />
      </View>
      <View>
        <Text role="heading" style={styles.heading}>
          {name}
        </Text>
        <Text style={styles.hint}>{joinFilled([personLine(person), isActive ? 'Active' : 'Inactive'], ' · ')}</Text>
        {activity.value && <Text style={styles.text}>{`${formatEventCount(eventCount)} on ${day}`}</Text>}
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Edit user"
          disabled={isBusy}
          onPress={() => navigateCeoModuleOpen('users', { itemId: id })}
        />
        <ActionButton
          tone={isActive ? 'danger' : 'plain'}
          label={isActive ? 'Deactivate' : 'Activate'}
          busy={isBusy}
          onPress={() => void changeStatus()}
        />
      </View>
    </View>
  );
}

const layout = StyleSheet.create({ head: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md } });
