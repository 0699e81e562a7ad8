import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { useTruckWorkspace } from './useTruckWorkspace';
import { buildWorkspaceStyles } from './workspaceStyles';

const TITLE = 'Compliance documents';

/** The truck's papers. In the overview they are read when somebody unfolds them. */
export function WorkspaceFooter({ tab }: { readonly tab: string }) {
  const styles = useStyles(buildWorkspaceStyles);
  const { truckId } = useTruckWorkspace().view;
  if (tab === 'Documents') {
    return (
      <View style={styles.row}>
        <Text role="heading" style={styles.heading}>
          {TITLE}
        </Text>
        <Papers key={truckId} />
      </View>
    );
  }
  if (tab !== 'Overview') return null;
  return (
    <View style={styles.row}>
      <ExpandableDetails key={truckId} label={TITLE}>
        <Papers />
      </ExpandableDetails>
    </View>
  );
}

function Papers() {
  const { truckId, plate } = useTruckWorkspace().view;
  return (
    <AppScreen
      name="TruckDocumentsModule"
      props={{ initialTruckId: truckId, initialTruckLabel: plate || truckId, embedInModuleChrome: true }}
    />
  );
}
