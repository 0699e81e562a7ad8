import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildMissingDocumentForm } from './documentFields';
import type { ComplianceTruck, MissingDocumentsRow } from './documentRules';
import { buildDocumentStyles } from './documentStyles';
import { CHANGING_DOCUMENTS } from './documentsState';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';

const NO_TRAILER = { id: '', label: '' };

/** The documents that a truck lacks, according to the server. */
export function ComplianceTruckCard({ truck }: { readonly truck: ComplianceTruck }) {
  const styles = useStyles(buildDocumentStyles);
  const { isWide } = useLayoutBreakpoint();
  const { form } = useDocumentViewModels();
  return (
    <View style={[styles.card, isWide && styles.line]}>
      <View style={isWide && { width: 220 }}>
        <Text style={styles.title}>{truck.plate}</Text>
        {truck.trailerPlate === null && <Text style={styles.muted}>No current trailer assigned</Text>}
      </View>
      <View style={[styles.actions, { flexShrink: 1 }]}>
        {truck.missing.map((line) => {
          const label =
            line.ofTrailer && line.trailerLabel ? `Trailer ${line.trailerLabel} — ${line.label}` : line.label;
          const trailer = line.ofTrailer ? { id: line.trailerId, label: line.trailerLabel } : NO_TRAILER;
          const type = { id: line.typeId, label: line.label };
          return (
            <View key={line.key} style={[styles.row, { flexWrap: 'nowrap', maxWidth: '100%' }]}>
              <Text style={[styles.text, { flexShrink: 1 }]}>{`${label} — Not recorded`}</Text>
              <ActionButton
                label="Add"
                accessibilityLabel={`Add ${label}`}
                tone="quiet"
                onPress={() =>
                  form.open(buildMissingDocumentForm({ id: truck.truckId, label: truck.plate }, type, trailer))
                }
              />
            </View>
          );
        })}
      </View>
    </View>
  );
}

interface MissingDocumentsCardProps {
  readonly row: MissingDocumentsRow;
  readonly canIgnore: boolean;
}

/** The documents that a truck lacks, worked out on the device because the server has no summary. */
export function MissingDocumentsCard({ row, canIgnore }: MissingDocumentsCardProps) {
  const styles = useStyles(buildDocumentStyles);
  const { isWide } = useLayoutBreakpoint();
  const { list, form } = useDocumentViewModels();
  const isChanging = useDocumentsState(({ busy }) => busy.has(CHANGING_DOCUMENTS));
  const { truck, label, missing } = row;
  return (
    <View style={[styles.card, isWide && styles.line]}>
      <View style={styles.column}>
        <Text style={styles.title}>{`Truck: ${truck.plate || label}`}</Text>
        {truck.registrationName !== '' && <Text style={styles.muted}>{`Registration: ${truck.registrationName}`}</Text>}
        {truck.ownerName !== '' && <Text style={styles.muted}>{`Owner: ${truck.ownerName}`}</Text>}
        <Text style={styles.muted}>{`Trailer: ${truck.trailerLabel || 'Not assigned'}`}</Text>
        <Text style={styles.text}>{`Missing: ${missing.map((type) => type.label).join(', ')}`}</Text>
        {canIgnore && (
          <ActionButton
            label="Ignore all"
            tone="plain"
            disabled={isChanging}
            onPress={() => void list.ignoreAllMissing(row)}
            style={{ alignSelf: 'flex-start' }}
          />
        )}
      </View>
      <View style={styles.column}>
        {missing.map((type) => (
          <View key={type.id} style={styles.links}>
            <ActionButton
              label={`+ Add ${type.label}`}
              tone="quiet"
              onPress={() => form.open(buildMissingDocumentForm({ id: truck.id, label }, type, NO_TRAILER))}
            />
            {canIgnore && (
              <ActionButton
                label="Ignore"
                accessibilityLabel={`Ignore ${type.label}`}
                tone="quiet"
                disabled={isChanging}
                onPress={() => void list.ignoreMissing(row, type)}
              />
            )}
          </View>
        ))}
      </View>
    </View>
  );
}
