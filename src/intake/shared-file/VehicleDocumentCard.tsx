/*
 * Shows a licence, insurance or other vehicle document with its plates, dates and cover amounts,
 * and the button that opens its form. The vehicle that fits the plate is worked out anew for each
 * render and laid over the stored intake. Edits go to the view model and come back through the
 * props, where they are matched again. A suggestion that isn't exact enters the stored intake only
 * when the user confirms it.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type DocumentIntake, isTrailerDocument } from '@/records/documents/documentIntake';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { CoverAmounts } from './CoverAmounts';
import { RecordDocumentButtons } from './RecordDocumentButtons';
import { type SharedFileDocumentProps, SharedFileField } from './SharedFileField';
import { confirmVehicle, readDocumentPlate, withSuggestedVehicle, withTypedPlate } from './vehicleMatch';

interface VehicleDocumentCardProps extends SharedFileDocumentProps {
  /** The card's number, if the file shows several cards. 0 for a single document. */
  readonly number: number;
  onDone(): void;
}

/**
 * `read` is the paper as the store has it, and `paper` the same one with the suggested vehicle.
 * Everything below shows `paper`.
 */
export function VehicleDocumentCard({ number, onDone, viewModel, paper: read }: VehicleDocumentCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const vehicles = useStore(viewModel.store, (state) => state.vehicles);
  // The suggestion isn't written to the store, so a corrected plate or a newly loaded list of
  // vehicles can't leave an old one behind. Until there are vehicles, the paper is shown as it was
  // read.
  const paper = vehicles.value ? { ...read, intake: withSuggestedVehicle(read.intake, vehicles.value) } : read;
  const { intake } = paper;
  const isTrailer = isTrailerDocument(intake);
  // One of several cards shows only the plate of its own kind of vehicle, while a single document
  // shows both. So card 2 for a trailer has no field for a truck plate, and its button says "Save
  // Trailer Document".
  const isCard = number > 0;
  const at = { viewModel, paper };
  // Only the label differs. Trailer documents go to the same module as those of trucks.
  const saveCard = isTrailer ? 'Save Trailer Document' : 'Save Truck Document';
  // The number 0 is left out of the spoken label, and `trim` removes the space that it leaves: 0
  // with "Road licence" gives "Road licence", and 2 gives "2 Road licence".
  return (
    <View style={styles.card} role="group" aria-label={`${number || ''} ${intake.label}`.trim()}>
      {isCard && <Text style={styles.heading}>{`${number}. ${intake.label}`}</Text>}
      {intake.category && <Text style={styles.hint}>{`Category: ${intake.category}`}</Text>}
      <View style={styles.fields}>
        {(!isCard || !isTrailer) && (
          <SharedFileField
            {...at}
            field="truckPlate"
            label="Truck plate"
            change={(before, plate) => withTypedPlate(before, 'truckPlate', plate)}
          />
        )}
        {(!isCard || isTrailer) && (
          <SharedFileField
            {...at}
            field="trailerPlate"
            label="Trailer plate"
            change={(before, plate) => withTypedPlate(before, 'trailerPlate', plate)}
          />
        )}
        <SharedFileField
          {...at}
          field="documentNumber"
          label={isCard ? 'Policy / document number' : 'Document number'}
        />
      </View>
      <VehicleNotes
        intake={intake}
        unread={vehicles.status === 'failed' && !vehicles.value}
        onConfirm={() => viewModel.change(paper.key, () => confirmVehicle(intake))}
      />
      <View style={styles.fields}>
        <SharedFileField {...at} field="issueDate" label={isCard ? 'Valid from' : 'Issue date'} holds="day" />
        <SharedFileField {...at} field="expiryDate" label={isCard ? 'Valid to' : 'Expiry date'} holds="day" />
        {(intake.category || intake.issuer !== undefined) && <SharedFileField {...at} field="issuer" label="Issuer" />}
      </View>
      <CoverAmounts {...at} />
      <RecordDocumentButtons
        {...at}
        takers={[{ moduleId: 'truck-documents', label: isCard ? saveCard : 'Review and save to truck' }]}
        onDone={onDone}
      >
        {isCard && (
          <ActionButton label="Remove this document" tone="quiet" onPress={() => viewModel.remove(paper.key)} />
        )}
      </RecordDocumentButtons>
    </View>
  );
}

interface VehicleNotesProps {
  readonly intake: DocumentIntake;
  /** The company's vehicles couldn't be loaded. */
  readonly unread: boolean;
  /**
   * The card answers this by storing the intake that it shows, and not by changing the stored one,
   * because only the shown one has the suggestion that is being confirmed.
   */
  onConfirm(): void;
}

/**
 * Shows the first case that applies, so the order counts: no plate, vehicles not loaded, exact
 * match, no match, possible match.
 */
function VehicleNotes({ intake, unread, onConfirm }: VehicleNotesProps) {
  const styles = useStyles(buildCardPageStyles);
  const { suggestedPlate, suggestionExact, suggestionConfirmed, ocrReading } = intake;
  // Without a plate there is nothing to match, so not even a failed load of the vehicles is
  // mentioned.
  const plate = readDocumentPlate(intake);
  if (!plate) return null;
  // A failed load must be told before the missing match. Otherwise the user would read that no
  // vehicle fits, although none was compared.
  if (unread) {
    return <Text style={styles.message}>Couldn’t load the vehicles. Choose the vehicle yourself.</Text>;
  }
  if (suggestionExact) {
    return (
      <Text style={styles.hint}>
        {`Matched vehicle: ${suggestedPlate}. It is not saved until you confirm the existing form.`}
      </Text>
    );
  }
  if (!suggestedPlate) {
    return <Text style={styles.message}>No single vehicle match. Choose the vehicle yourself.</Text>;
  }
  // What was read stands above the suggestion, so that the user can compare them. If T100AAA was
  // read and T200BBB typed over it, this shows T100AAA and offers T 200 BBB. An empty reading
  // falls back to the plate.
  return (
    <View style={{ alignItems: 'flex-start', gap: PREMIUM_SPACE.xs }}>
      <Text style={styles.hint}>{`OCR read: ${ocrReading || plate}`}</Text>
      <Text style={styles.message}>{`Possible HARBO match: ${suggestedPlate}`}</Text>
      {suggestionConfirmed ? (
        <Text style={styles.hint}>
          You confirmed this vehicle. Nothing is saved until the existing form is confirmed.
        </Text>
      ) : (
        <ActionButton label={`Use ${suggestedPlate}`} tone="plain" onPress={onConfirm} />
      )}
    </View>
  );
}
