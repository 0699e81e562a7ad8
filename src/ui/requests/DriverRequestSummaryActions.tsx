import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import {
  providerConfirmedPayment,
  REQUEST_SUMMARY_DOCUMENT_TYPE,
  type RequestSummaryKind,
  type RequestSummarySource,
} from '@/records/requests/requestSummary';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { reportWriters } from '@/ui/lazy/reportWriters';

interface DriverRequestSummaryActionsProps {
  readonly row: RequestSummarySource;
  readonly category: RequestSummaryKind;
}

const SHARE = { sw: 'Shiriki', label: 'Share', working: 'Sharing…', run: 'shareRequestSummaryPdf' } as const;
const ACTIONS = [
  { sw: 'Hifadhi picha', label: 'Save image', working: 'Saving…', run: 'saveRequestSummaryImage' },
  { sw: 'Pakua PDF', label: 'Download PDF', working: 'Preparing…', run: 'downloadRequestSummaryPdf' },
  SHARE,
] as const;

type SummaryAction = (typeof ACTIONS)[number];

/**
 * Buttons that save or share one of the user's own requests as a picture or PDF. They never pay, and never send the
 * request again.
 */
export function DriverRequestSummaryActions({ row, category }: DriverRequestSummaryActionsProps) {
  const { t } = useDriverLanguage();
  const { user } = useAuth();
  const styles = useStyles(buildStyles);
  const [guard, isBusy] = useActionGuard();
  const [running, setRunning] = useState<SummaryAction | null>(null);
  const [failure, setFailure] = useState('');
  const isPaid = providerConfirmedPayment(row);

  const start = (action: SummaryAction) =>
    guard(async () => {
      setRunning(action);
      setFailure('');
      try {
        const writers = await reportWriters.load();
        await writers[action.run]({ ...row, requester_name: user?.name || row.requester_name }, category);
      } catch (error) {
        setFailure(
          requestSummaryExportError(
            error,
            t(
              'Hatukuweza kutengeneza faili. Ombi lako halijapotea, na hakuna kilicholipwa.',
              'Export failed. The request was kept. Nothing was paid.',
            ),
          ),
        );
      }
    });

  return (
    <View style={styles.block}>
      <Text style={[styles.kind, isPaid ? styles.paid : styles.unpaid]}>
        {isPaid
          ? t('Malipo yamethibitishwa', 'Provider-confirmed payment / receipt')
          : t('Hili ni ombi tu, si uthibitisho wa malipo.', REQUEST_SUMMARY_DOCUMENT_TYPE)}
      </Text>
      <View style={styles.buttons}>
        {ACTIONS.map((action) => (
          <ExportButton
            key={action.label}
            aria-label={t(action.sw, action.label)}
            label={isBusy && running === action ? t('Subiri…', action.working) : t(action.sw, action.label)}
            busy={isBusy}
            onPress={() => void start(action)}
          />
        ))}
      </View>
      <Text style={styles.hint}>
        {t('Ukishiriki faili hii, hulipwi wala hutumi ombi tena.', 'Share does not pay or send again.')}
      </Text>
      {failure !== '' && (
        <Pressable role="button" disabled={isBusy} onPress={() => void start(SHARE)} style={styles.retry}>
          <Text style={styles.failure}>{`${t('Jaribu tena', 'Retry')} · ${failure}`}</Text>
        </Pressable>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: PREMIUM_SPACE.xs },
    kind: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600' },
    paid: { color: palette.success },
    unpaid: { color: palette.warning },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    hint: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    retry: { minHeight: 44, justifyContent: 'center' },
    failure: { fontSize: PREMIUM_TYPE.meta, color: palette.danger },
  });
