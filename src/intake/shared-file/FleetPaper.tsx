/*
 * Shows a vehicle document for correction, together with the company vehicle that its plate seems
 * to belong to. The loaded vehicles are matched against the paper while rendering, and the fields,
 * notes and buttons below work with that matched copy. Corrections go to the view model, which
 * leads to a new render and a new match. The same view serves a single document and one of several
 * cards, with different labels and plate fields.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type DocumentIntake, isTrailerPaper } from '@/records/documents/documentIntake';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { CoverAmounts } from './CoverAmounts';
import { HandOverButtons } from './HandOverButtons';
import { PaperField, type PaperProps } from './PaperField';
import { confirmVehicle, plateOf, withTypedPlate, withVehicle } from './vehicleMatch';

interface FleetPaperProps extends PaperProps {
  /** The card's number, if the file shows several cards. 0 for a single document. */
  readonly number: number;
  /**
   * Passed on to HandOverButtons, which calls it after a hand-over that reports success.
   */
  onDone(): void;
}

export function FleetPaper({ number, onDone, viewModel, paper: read }: FleetPaperProps) {
  const styles = useStyles(buildCardPageStyles);
  const vehicles = useStore(viewModel.store, (state) => state.vehicles);
  // The match is worked out for display and isn't written back here. Until the vehicles have
  // loaded, the paper is shown as it was read.
  const paper = vehicles.value ? { ...read, intake: withVehicle(read.intake, vehicles.value) } : read;
  const { intake } = paper;
  // Taken from the matched intake, so the vehicle match is in place before the kind of vehicle is
  // decided.
  const isTrailer = isTrailerPaper(intake);
  // A card shows one plate field, for the truck or for the trailer. A single document has number 0
  // and shows both, whatever isTrailer says.
  const isCard = number > 0;
  const at = { viewModel, paper };
  const saveCard = isTrailer ? 'Save Trailer Document' : 'Save Truck Document';
  // The number 0 is left out of the spoken label: 2 gives "2" and the label, while 0 gives the
  // label alone, with the space trimmed.
  return (
    <View style={styles.card} role="group" aria-label={`${number || ''} ${intake.label}`.trim()}>
      {isCard && <Text style={styles.heading}>{`${number}. ${intake.label}`}</Text>}
      {intake.category && <Text style={styles.hint}>{`Category: ${intake.category}`}</Text>}
      <View style={styles.fields}>
        {(!isCard || !isTrailer) && (
          <PaperField
            {...at}
            field="truckPlate"
            label="Truck plate"
            change={(before, plate) => withTypedPlate(before, 'truckPlate', plate)}
          />
        )}
        {(!isCard || isTrailer) && (
          <PaperField
            {...at}
            field="trailerPlate"
            label="Trailer plate"
            change={(before, plate) => withTypedPlate(before, 'trailerPlate', plate)}
          />
        )}
        <PaperField {...at} field="documentNumber" label={isCard ? 'Policy / document number' : 'Document number'} />
      </View>
      <VehicleNotes
        intake={intake}
        unread={vehicles.status === 'failed' && !vehicles.value}
        onConfirm={() => viewModel.change(paper.key, () => confirmVehicle(intake))}
      />
      <View style={styles.fields}>
        <PaperField {...at} field="issueDate" label={isCard ? 'Valid from' : 'Issue date'} holds="day" />
        <PaperField {...at} field="expiryDate" label={isCard ? 'Valid to' : 'Expiry date'} holds="day" />
        {(intake.category || intake.issuer !== undefined) && <PaperField {...at} field="issuer" label="Issuer" />}
      </View>
      <CoverAmounts {...at} />
      <HandOverButtons
        {...at}
        takers={[{ moduleId: 'truck-documents', label: isCard ? saveCard : 'Review and save to truck' }]}
        onDone={onDone}
      >
        {isCard && (
          <ActionButton label="Remove this document" tone="quiet" onPress={() => viewModel.remove(paper.key)} />
        )}
      </HandOverButtons>
    </View>
  );
}

interface VehicleNotesProps {
  readonly intake: DocumentIntake;
  /** The company's vehicles couldn't be loaded. */
  readonly unread: boolean;
  /**
   * The parent stores the intake as it is displayed, including the match, because the match is
   * otherwise only part of the rendered copy.
   */
  onConfirm(): void;
}

/**
 * The checks below run from the least to the most that is known: no plate, no vehicles to compare,
 * an exact match, no match, and last a possible match that the user has to confirm.
 */
function VehicleNotes({ intake, unread, onConfirm }: VehicleNotesProps) {
  const styles = useStyles(buildCardPageStyles);
  const { suggestedPlate, suggestionExact, suggestionConfirmed, ocrReading } = intake;
  const plate = plateOf(intake);
  if (!plate) return null;
  // Comes before the check for a missing suggestion. Otherwise a failed load would be reported as
  // a plate that matches no vehicle.
  if (unread) {
    return <Text style={styles.message}>Couldn’t load the vehicles. Choose the vehicle yourself.</Text>;
  }
  // An exact match has a suggestedPlate as well, so it must be handled before the possible match,
  // which would ask for a confirmation.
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
  // Shows the reading next to the suggestion so that the user can compare them. After
  // confirmation, a note takes the place of the button.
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
