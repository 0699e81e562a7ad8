import { Text, View } from 'react-native';

import type { Told } from '@/core/desks/told';
import { useStyles } from '@/core/theme/useStyles';
import { allowanceReasonLabel, moneyTzs, requestStatusLabel } from '@/records/requests/requestLabels';

import { DriverNotice } from '../DriverNotice';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import type { OverstayLocation } from './mileageSnapshot';

interface OverstayLocationCardProps {
  readonly location: OverstayLocation;
  readonly busy: boolean;
  readonly disabled: boolean;
  /** What became of the last press here. */
  readonly told: Told;
  onRequest(): void;
}

const NO_ARRIVAL = 'Not recorded — confirm arrival at loading/offloading. Trip creation is not arrival.';

/** The days that the driver has waited at a place beyond the free ones. */
export function OverstayLocationCard({ location, busy, disabled, told, onRequest }: OverstayLocationCardProps) {
  const styles = useStyles(buildDriverStyles);
  const { name, arrival, freeDays, isByFullDays, startsOn, explanation, status, action } = location;
  const reason = allowanceReasonLabel(action, action.canRequest ? '' : 'Overstay is not available on this trip.');
  return (
    <View role="group" aria-label={name} style={styles.card}>
      <View>
        <Text style={styles.heading}>{name}</Text>
        <Text style={styles.text}>{`Arrival: ${arrival || NO_ARRIVAL}`}</Text>
        <Text style={styles.text}>
          {`Free waiting: ${freeDays ? `${freeDays} days` : '—'} (${isByFullDays ? 'completed 24-hour periods' : 'calendar days'})`}
        </Text>
        <Text style={styles.text}>{`Overstay starts: ${startsOn || '—'}`}</Text>
        <Text style={styles.text}>{unclaimedLine(location)}</Text>
        {explanation !== '' && <Text style={styles.text}>{explanation}</Text>}
        <Text style={styles.text}>{requestStatusLabel(status)}</Text>
      </View>
      <RequestButton label="Omba overstay" busy={busy} disabled={disabled || !action.canRequest} onPress={onRequest} />
      <DriverNotice told={told} />
      {reason !== '' && <Text style={styles.muted}>{reason}</Text>}
    </View>
  );
}

function unclaimedLine({ days, rate, amount }: OverstayLocation): string {
  const money = (label: string, value: unknown) => (value ?? null) !== null && ` · ${label} ${moneyTzs(value)}`;
  return [`Eligible unclaimed: ${days || '—'}`, money('rate', rate), money('request', amount)].filter(Boolean).join('');
}
