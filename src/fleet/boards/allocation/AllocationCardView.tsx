import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { documentPicker } from '@/platform/documentPicker';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { AllocationDesk } from './allocationDesk';
import { type AllocationCard, IN_SERVICE, WAITING_ALLOCATION, WAITING_LOADING } from './allocationLanes';

interface AllocationCardViewProps {
  readonly card: AllocationCard;
  readonly desk: AllocationDesk;
  readonly onOpenModule: OpenModule;
}

const OPEN_FAILURE = 'The stored PDF bytes could not be opened.';

export const AllocationCardView = memo(function AllocationCardView({
  card,
  desk,
  onOpenModule,
}: AllocationCardViewProps) {
  const styles = useStyles(buildCardPageStyles);
  const isBusy = useStore(desk.store, ({ busy }) => busy.has(card.truckId));
  const { plate, lane, tripId, routeId, tripNumber, routeNumber, pickup, destination } = card;
  return (
    <View
      role="group"
      aria-label={plate}
      style={[
        styles.card,
        { gap: 4 },
        lane === WAITING_ALLOCATION && styles.waiting,
        lane === IN_SERVICE && styles.taken,
      ]}
    >
      <Text style={styles.strong}>{plate}</Text>
      <Text style={styles.text}>{card.statusLabel}</Text>
      {card.existingTripNote !== '' && <Text style={styles.message}>{card.existingTripNote}</Text>}
      {card.customerName !== '' && <Text style={styles.text}>{`Customer: ${card.customerName}`}</Text>}
      {(pickup || destination) !== '' && <Text style={styles.text}>{`${pickup || '—'} → ${destination || '—'}`}</Text>}
      <View style={styles.links}>
        {tripId !== '' && (
          <ActionButton
            label={`Open trip ${tripNumber || tripId.slice(0, 8)}`}
            tone="quiet"
            onPress={() => onOpenModule('trips', { focusId: tripId, query: tripNumber })}
          />
        )}
        {routeId !== '' && (
          <ActionButton
            label={`Open route ${routeNumber || routeId.slice(0, 8)}`}
            tone="quiet"
            onPress={() => onOpenModule('routes', { focusId: routeId })}
          />
        )}
      </View>
      <StoredPdf card={card} desk={desk} />
      {lane === IN_SERVICE && <Text style={styles.message}>In service — not ready for allocation</Text>}
      <View style={styles.row}>
        {card.allocatable && (
          <ActionButton
            label="Allocate to customer"
            accessibilityLabel={`Allocate ${plate} to customer`}
            tone="plain"
            onPress={() => desk.openForm(card, 'allocate')}
          />
        )}
        {card.loadingDoneAllowed && (
          <ActionButton
            label={isBusy ? 'Saving…' : 'Done'}
            accessibilityLabel={`Done loading ${plate}`}
            tone="plain"
            disabled={isBusy}
            onPress={() => desk.openForm(card, 'loading_done')}
          />
        )}
        {lane === WAITING_LOADING && (
          <>
            <ActionButton
              label="Change allocation"
              accessibilityLabel={`Change allocation ${plate}`}
              tone="plain"
              onPress={() => desk.openForm(card, 'allocate')}
            />
            <ActionButton
              label="Cancel allocation"
              accessibilityLabel={`Cancel allocation ${plate}`}
              tone="danger"
              disabled={isBusy}
              onPress={() => void desk.cancelAllocation(card)}
            />
          </>
        )}
      </View>
      {card.incompleteStep !== '' && (
        <Text style={styles.message}>
          {`Incomplete: ${card.incompleteStep}. Retry Done after the trip and route are linked.`}
        </Text>
      )}
      {card.history.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same may have happened twice
        <Text key={index} style={styles.hint}>
          {line}
        </Text>
      ))}
    </View>
  );
});

function StoredPdf({ card, desk }: Omit<AllocationCardViewProps, 'onOpenModule'>) {
  const styles = useStyles(buildCardPageStyles);
  const { pdf, plate } = card;
  const button = (label: string, onPress: () => void, spoken = `${label} ${plate}`) => (
    <ActionButton label={label} accessibilityLabel={spoken} tone="quiet" onPress={onPress} />
  );
  const upload = async () => {
    const file = await documentPicker.choose(['application/pdf'], { name: 'truck.pdf', mime: 'application/pdf' });
    if (file) await desk.uploadPdf(card, file);
  };
  if (!pdf) {
    return (
      <>
        <Text style={styles.hint}>No stored truck PDF yet.</Text>
        <View style={styles.links}>{button('Upload PDF', () => void upload())}</View>
      </>
    );
  }
  return (
    <>
      <Text style={styles.text}>{`PDF: ${pdf.name}${pdf.version && ` · v${pdf.version}`}`}</Text>
      {pdf.missingNote ? (
        <>
          <Text style={styles.hint}>{pdf.missingNote}</Text>
          <View style={styles.links}>{button('Re-upload original PDF', () => void upload())}</View>
        </>
      ) : (
        <View style={styles.links}>
          {button('View PDF', () => void desk.shareStoredPdf(card, OPEN_FAILURE))}
          {button('Download PDF', () => void desk.shareStoredPdf(card, OPEN_FAILURE))}
          {button('Share PDF', () => void desk.shareStoredPdf(card, 'The stored PDF bytes could not be shared.'))}
          {button('Replace / version PDF', () => void upload())}
        </View>
      )}
    </>
  );
}
