import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import type { TruckDocumentCompliance } from './documentRules';
import { buildDocumentStyles } from './documentStyles';
import { useDocumentViewModels } from './documentViewModels';

const REQUIREMENTS = [
  ['truck_insurance', 'Truck Insurance', 'missingTruckInsurance', 'expiredTruckInsurance'],
  ['trailer_insurance', 'Trailer Insurance', 'missingTrailerInsurance', 'expiredTrailerInsurance'],
  ['latra_truck', 'LATRA Truck', 'missingLatraTruck', 'expiredLatraTruck'],
  ['latra_trailer', 'LATRA Trailer', 'missingLatraTrailer', 'expiredLatraTrailer'],
  ['comesa_truck', 'COMESA Truck', 'missingComesaTruck', 'expiredComesaTruck'],
  ['comesa_trailer', 'COMESA Trailer', 'missingComesaTrailer', 'expiredComesaTrailer'],
] as const;

/** The server's count of missing and expired documents in the fleet. Pressing a line lists the trucks concerned. */
export function FleetSummary({ compliance }: { readonly compliance: TruckDocumentCompliance }) {
  const styles = useStyles(buildDocumentStyles);
  const { list } = useDocumentViewModels();
  const { isWide } = useLayoutBreakpoint();
  // Closed at first on phones, so that the documents are visible without scrolling.
  const [isUnfolded, setUnfolded] = useState(false);
  const isOpen = isWide || isUnfolded;
  const line = (label: string, key: string) => (
    <Pressable
      key={key}
      role="button"
      aria-label={label}
      onPress={() => list.setFilter('missing', key)}
      style={({ pressed }) => [
        styles.box,
        { maxWidth: '100%', minHeight: 44, justifyContent: 'center' },
        pressed && { opacity: 0.7 },
      ]}
    >
      <Text style={styles.text}>{label}</Text>
    </Pressable>
  );
  const expired = REQUIREMENTS.map(([, label, , counter]) => `${label} ${compliance.count(counter)}`).join(', ');
  return (
    <View style={[styles.card, { gap: 8 }]}>
      <View style={[styles.line, { justifyContent: 'space-between' }]}>
        <View>
          <Text role="heading" style={styles.title}>
            Active trucks
          </Text>
          <Text style={styles.text}>{`Active Trucks: ${compliance.count('activeTrucks')}`}</Text>
        </View>
        {!isWide && (
          <ActionButton
            label={isUnfolded ? 'Hide' : 'Details'}
            accessibilityLabel={isUnfolded ? 'Hide the summary' : 'Show the summary'}
            tone="quiet"
            onPress={() => setUnfolded(!isUnfolded)}
          />
        )}
      </View>
      <View style={styles.row}>
        {isOpen &&
          REQUIREMENTS.map(([key, label, counter]) => line(`${label} not recorded: ${compliance.count(counter)}`, key))}
        {line(`Trucks With Missing Required Documents: ${compliance.count('trucksWithMissingRequiredDocuments')}`, '')}
      </View>
      {isOpen && <Text style={styles.muted}>{`Expired — ${expired}`}</Text>}
    </View>
  );
}
