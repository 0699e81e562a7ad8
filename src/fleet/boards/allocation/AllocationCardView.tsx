import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { documentPicker } from '@/platform/documentPicker';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { AllocationBoardViewModel } from './allocationBoardViewModel';
import { type AllocationCard, IN_SERVICE, WAITING_ALLOCATION, WAITING_LOADING } from './allocationLanes';

interface AllocationCardViewProps {
  readonly card: AllocationCard;
  readonly viewModel: AllocationBoardViewModel;
  readonly onOpenModule: OpenModule;
}

const OPEN_FAILURE = 'The stored PDF bytes could not be opened.';

export const AllocationCardView = memo(function AllocationCardView({
  card,
  viewModel,
  onOpenModule,
}: AllocationCardViewProps) {
  const styles = useStyles(buildCardPageStyles);
  const isBusy = useStore(viewModel.store, ({ busy }) => busy.has(card.truckId));
  const { plate, lane, tripId, routeId, pickup, destination, pdf } = card;
  const tripNumber = card.tripNumber || tripId.slice(0, 8);
  const routeNumber = card.routeNumber || routeId.slice(0, 8);
  return (
    <View
      role="group"
      aria-label={plate}
      style={[
        styles.card,
        // The lanes are narrow at 1280 points. With these gaps, the links fit on one line.
        { gap: 4, paddingHorizontal: 8 },
        lane === WAITING_ALLOCATION && styles.waiting,
        lane === IN_SERVICE && styles.taken,
      ]}
    >
      <Text style={styles.strong}>{plate}</Text>
      <Text style={styles.text}>{card.statusLabel}</Text>
      {card.existingTripNote !== '' && <Text style={styles.message}>{card.existingTripNote}</Text>}
      {card.customerName !== '' && <Text style={styles.text}>{`Customer: ${card.customerName}`}</Text>}
      {(pickup || destination) !== '' && <Text style={styles.text}>{`${pickup || '—'} → ${destination || '—'}`}</Text>}
      {pdf && <Text style={styles.text}>{`PDF: ${pdf.name}${pdf.version && ` · v${pdf.version}`}`}</Text>}
      {pdf?.missingNote !== '' && <Text style={styles.hint}>{pdf?.missingNote ?? 'No stored truck PDF yet.'}</Text>}
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', marginRight: -8 }}>
        {tripId !== '' && (
          <SmallButton
            label={`Trip ${tripNumber}`}
            aria-label={`Open trip ${tripNumber}`}
            onPress={() => onOpenModule('trips', { focusId: tripId, query: card.tripNumber })}
          />
        )}
        {routeId !== '' && (
          <SmallButton
            label={`Route ${routeNumber}`}
            aria-label={`Open route ${routeNumber}`}
            onPress={() => onOpenModule('routes', { focusId: routeId })}
          />
        )}
        <PdfButtons card={card} viewModel={viewModel} />
      </View>
      {lane === IN_SERVICE && <Text style={styles.message}>In service — not ready for allocation</Text>}
      <View style={styles.row}>
        {card.allocatable && (
          <ActionButton
            label="Allocate to customer"
            accessibilityLabel={`Allocate ${plate} to customer`}
            tone="plain"
            onPress={() => viewModel.openForm(card, 'allocate')}
          />
        )}
        {card.loadingDoneAllowed && (
          <ActionButton
            label={isBusy ? 'Saving…' : 'Done'}
            accessibilityLabel={`Done loading ${plate}`}
            tone="plain"
            disabled={isBusy}
            onPress={() => viewModel.openForm(card, 'loading_done')}
          />
        )}
        {lane === WAITING_LOADING && (
          <>
            <ActionButton
              label="Change allocation"
              accessibilityLabel={`Change allocation ${plate}`}
              tone="plain"
              onPress={() => viewModel.openForm(card, 'allocate')}
            />
            <ActionButton
              label="Cancel allocation"
              accessibilityLabel={`Cancel allocation ${plate}`}
              tone="danger"
              disabled={isBusy}
              onPress={() => void viewModel.cancelAllocation(card)}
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
        // biome-ignore lint/suspicious/noArrayIndexKey: two entries of the history may have the same text
        <Text key={index} style={styles.hint}>
          {line}
        </Text>
      ))}
    </View>
  );
});

function PdfButtons({ card, viewModel }: Omit<AllocationCardViewProps, 'onOpenModule'>) {
  const { pdf, plate } = card;
  const button = (label: string, onPress: () => void) => (
    <SmallButton label={label} aria-label={`${label} ${plate}`} onPress={onPress} />
  );
  const upload = async () => {
    const file = await documentPicker.choose(['application/pdf'], { name: 'truck.pdf', mime: 'application/pdf' });
    if (file) await viewModel.uploadPdf(card, file);
  };
  if (!pdf) return button('Upload PDF', () => void upload());
  if (pdf.missingNote) return button('Re-upload original PDF', () => void upload());
  return (
    <>
      {button('View PDF', () => void viewModel.shareStoredPdf(card, OPEN_FAILURE))}
      {button('Download PDF', () => void viewModel.shareStoredPdf(card, OPEN_FAILURE))}
      {button('Share PDF', () => void viewModel.shareStoredPdf(card, 'The stored PDF bytes could not be shared.'))}
      {button('Replace / version PDF', () => void upload())}
    </>
  );
}
