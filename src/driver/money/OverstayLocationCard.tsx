import { Text, View } from 'react-native';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { DriverText } from '@/core/language/driverTexts';
import { useStyles } from '@/core/theme/useStyles';
import type { ShownMessage } from '@/core/view-models/shownMessage';
import { allowanceReasonLabel, moneyTzs, requestStatusLabel } from '@/records/requests/requestLabels';
import { Notice } from '@/ui/pages/Notice';

import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import type { OverstayLocation } from './mileageSnapshot';

interface OverstayLocationCardProps {
  readonly location: OverstayLocation;
  readonly busy: boolean;
  readonly disabled: boolean;
  readonly message: ShownMessage;
  onRequest(): void;
}

/** The days that the driver has waited at a place, beyond the free waiting days. */
export function OverstayLocationCard({ location, busy, disabled, message, onRequest }: OverstayLocationCardProps) {
  const { t, lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { name, arrival, freeDays, isByFullDays, startsOn, explanation, status, action } = location;
  const reason = allowanceReasonLabel(
    action,
    action.canRequest ? '' : t('Safari hii haina overstay.', 'Overstay is not available on this trip.'),
  );
  return (
    <View role="group" aria-label={name} style={styles.card}>
      <View>
        <Text style={styles.heading}>{name}</Text>
        <Text style={styles.text}>{`${t('Ulifika', 'Arrival')}: ${arrival || noArrivalWords(t)}`}</Text>
        <Text style={styles.text}>
          {`${t('Siku za kusubiri bila malipo', 'Free waiting')}: ${freeDays ? t(freeDays, `${freeDays} days`) : '—'} (${isByFullDays ? t('saa 24 kamili', 'completed 24-hour periods') : t('siku za kalenda', 'calendar days')})`}
        </Text>
        <Text style={styles.text}>{`${t('Overstay inaanza', 'Overstay starts')}: ${startsOn || '—'}`}</Text>
        <Text style={styles.text}>{unclaimedLine(location, t)}</Text>
        {explanation !== '' && <Text style={styles.text}>{explanation}</Text>}
        <Text style={styles.text}>{requestStatusLabel(status, lang)}</Text>
      </View>
      <RequestButton label="Omba overstay" busy={busy} disabled={disabled || !action.canRequest} onPress={onRequest} />
      <Notice message={message} />
      {reason !== '' && <Text style={styles.muted}>{reason}</Text>}
    </View>
  );
}

function noArrivalWords(t: DriverText): string {
  return t(
    'Haijaandikwa. Mwambie msimamizi wa kupakia au kushusha athibitishe kuwa umefika.',
    'Not recorded — confirm arrival at loading/offloading. Trip creation is not arrival.',
  );
}

function unclaimedLine({ days, rate, amount }: OverstayLocation, t: DriverText): string {
  const money = (label: string, value: unknown) => (value ?? null) !== null && ` · ${label} ${moneyTzs(value)}`;
  return [
    `${t('Siku unazoweza kuomba', 'Eligible unclaimed')}: ${days || '—'}`,
    money(t('kwa siku', 'rate'), rate),
    money(t('ombi', 'request'), amount),
  ]
    .filter(Boolean)
    .join('');
}
