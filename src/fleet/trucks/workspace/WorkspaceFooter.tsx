import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckPermissions, useTruckWorkspace } from './useTruckWorkspace';

const OwnerFinanceLinesPanel = createLazyComponent(
  async () => (await import('@/ui/owners/OwnerFinanceLinesPanel')).OwnerFinanceLinesPanel,
);

export function WorkspaceFooter({ tab }: { readonly tab: string }) {
  const { seesOwnerLines } = useTruckPermissions();
  return (
    <>
      {seesOwnerLines && (
        <Section tab={tab} ownTab="Owner" title="Owner expenses, revenue, and indirect costs">
          <OwnerLines />
        </Section>
      )}
      <Section tab={tab} ownTab="Documents" title="Compliance documents">
        <Papers />
      </Section>
    </>
  );
}

interface SectionProps {
  readonly tab: string;
  readonly ownTab: string;
  readonly title: string;
  readonly children: ReactNode;
}

/** In the overview the section is closed at first, and its content loads when the user opens it. */
function Section({ tab, ownTab, title, children }: SectionProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { truckId } = useTruckWorkspace().view;
  if (tab === ownTab) {
    return (
      <View key={truckId} style={[styles.row, SPACED]}>
        <Text role="heading" style={styles.heading}>
          {title}
        </Text>
        {children}
      </View>
    );
  }
  if (tab !== 'Overview') return null;
  return (
    <View style={styles.row}>
      <ExpandableDetails key={truckId} label={title}>
        {children}
      </ExpandableDetails>
    </View>
  );
}

const SPACED = { gap: PREMIUM_SPACE.md };

function OwnerLines() {
  const { truckId, plate, truck } = useTruckWorkspace().view;
  return <OwnerFinanceLinesPanel ownerId={fieldText(truck.owner_id)} truckId={truckId} presetTruckLabel={plate} />;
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
