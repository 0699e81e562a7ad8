/*
 * Shows where a truck is according to its GPS tracker, or says why no position can be shown. The
 * card combines two loads that run independently: the position itself, held in local state by a
 * hook, and the supplier profiles, held in the shared references. The supplier's name is judged
 * first, so an unavailable supplier hides even a position that has already loaded. After that come
 * the spinner, the fix, and finally a message. A finished refresh of the truck's data starts a new
 * position load.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { Fact } from '@/fleet/trips/cards/Fact';
import { waitUntilIdle } from '@/platform/appState';
import { getBuildSetting } from '@/platform/buildConfig';
import { openWebPage } from '@/platform/links';
import { genericRecordId } from '@/records/genericRecordId';
import { formatGpsFixEatAge } from '@/records/tracking/gpsFixAge';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';

import { isUnavailableGpsSupplier } from '../forms/vehicleOptions';
import { readGpsAssignment } from './truckFacts';
import { loadTruckGpsPosition, type TruckGpsFix } from './truckPosition';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckPermissions, useTruckReference, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

/**
 * Shown when the load succeeded but gave no fix, since the state then has no message of its own.
 */
const UNKNOWN = 'No GPS position reported yet. Open Tracking if a last-known fix exists for this plate.';
const FAILED = 'Could not load GPS. Retry, or open Tracking for last-known GPS.';
const UNAVAILABLE =
  'Tracking unavailable until this truck is assigned to Navirec or another provider. Older GPS records are kept.';

/** Pass the truck's id as `key`, or the card first shows the position of the previous truck. */
export function PositionCard() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, references } = useTruckWorkspace();
  const { mayChange } = useTruckPermissions();
  const position = useTruckPosition();
  const chosen = useTruckWorkspaceState(({ gpsForms }) => gpsForms.get(view.truckId)?.supplier?.id);
  // A supplier picked in an open GPS form takes precedence over the saved assignment, so the card
  // follows the form before it is saved. Because of `??`, an empty id in the form also wins and
  // doesn't fall back to the saved one.
  const supplierId = chosen ?? readGpsAssignment(view.truck).supplierId;
  const supplier = useTruckReference(({ trackingProfiles }) =>
    fieldText(trackingProfiles.value?.find((profile) => genericRecordId(profile) === supplierId)?.name),
  );
  // Whether the supplier's positions can be used depends on its name.
  useEffect(() => {
    if (mayChange && supplierId) void references.load(['trackingProfiles']);
  }, [references, mayChange, supplierId]);
  // The spinner waits for the profiles only if this user may change the truck and a supplier is
  // set, the same conditions under which the effect above requests them.
  const isSupplierLoading = useTruckReference(({ trackingProfiles }) => trackingProfiles.status === 'loading');
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Current location (GPS)
      </Text>
      {isUnavailableGpsSupplier(supplier) ? (
        <Text style={styles.muted}>{UNAVAILABLE}</Text>
      ) : position.status === 'loading' || (mayChange && supplierId !== '' && isSupplierLoading) ? (
        <Spinner />
      ) : position.value ? (
        <Fix fix={position.value} />
      ) : (
        <Text style={styles.muted}>{position.message ?? UNKNOWN}</Text>
      )}
    </View>
  );
}

/**
 * Loads the position for the truck in the context. The state isn't reset to loading when a refresh
 * starts, so the old fix stays visible until the new result arrives.
 */
function useTruckPosition(): Loaded<TruckGpsFix | null> {
  const { view, viewModel } = useTruckWorkspace();
  const { token } = viewModel.trucks;
  const { truckId, plate, file } = view;
  const [position, setPosition] = useState<Loaded<TruckGpsFix | null>>(LOADING);
  // The position is loaded again after each refresh by the user.
  const { refreshing } = file;
  useEffect(() => {
    if (refreshing) return;
    // Cleared by the cleanup when the truck, plate, token or refresh state changes. A late answer
    // is then dropped and can't overwrite a newer one, and a load still waiting for idle time
    // isn't started.
    let isWanted = true;
    waitUntilIdle()
      .then(() => (isWanted ? loadTruckGpsPosition(token, truckId, plate) : null))
      .then(
        (fix) => isWanted && setPosition(ready(fix)),
        () => isWanted && setPosition((before) => failed(before, FAILED)),
      );
    return () => {
      isWanted = false;
    };
  }, [token, truckId, plate, refreshing]);
  return position;
}

function Fix({ fix }: { readonly fix: TruckGpsFix }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { lat, lng, gpsTime, speedKmh, place, freshness } = fix;
  // Any freshness other than 'fresh' is labelled as last-known, so an unexpected value never
  // passes for a current position.
  const label = freshness === 'fresh' ? 'Fresh tracker GPS: ' : 'Last-known GPS: ';
  // Speed is compared with null, so a standing truck shows "0 km/h". Coordinates are rounded for
  // display, for example -6.7923546 to -6.79235, while the map link gets the unrounded numbers.
  return (
    <>
      <Text style={[styles.text, styles.strong]}>{label + (place || 'coordinates below')}</Text>
      <View style={styles.facts}>
        <Fact label="Last GPS time: " value={formatGpsFixEatAge(gpsTime) || gpsTime || '—'} />
        {speedKmh !== null && <Fact label="Speed: " value={`${Math.round(speedKmh)} km/h`} />}
        <Fact label="Coordinates: " value={`${lat.toFixed(5)}, ${lng.toFixed(5)}`} />
      </View>
      <View style={styles.line}>
        <ActionButton
          label="Open in Maps"
          accessibilityLabel="Open location in maps"
          icon="map-outline"
          tone="plain"
          onPress={() => void openWebPage(`${getBuildSetting('mapsUrl')}?q=${lat},${lng}`).catch(() => {})}
        />
      </View>
    </>
  );
}
