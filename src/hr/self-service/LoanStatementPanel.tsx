import { useState } from 'react';
import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDelayedTrue } from '@/core/actions/useDelayedTrue';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { workflowUnavailableMessage } from '@/core/http/errorSentences';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { getBrowserPage } from '@/platform/browserPage';
import { getBuildSetting } from '@/platform/buildConfig';
import { BROWSER_DOWNLOAD_MESSAGE, readServerFile } from '@/reports/sharing/serverFile';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { loanStatementLines } from './loanStatement';

interface LoanStatementPanelProps {
  readonly token: string;
  readonly loanId: string;
}

const LONG_MS = 10_000;

export function LoanStatementPanel(props: LoanStatementPanelProps) {
  return <LoanStatement key={`${props.token} ${props.loanId}`} {...props} />;
}

function LoanStatement({ token, loanId }: LoanStatementPanelProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const [from, setFrom] = useState(
    () => getBuildSetting('loanStatementDefaultFrom') || `${businessDay().slice(0, 8)}01`,
  );
  const [to, setTo] = useState(() => businessDay());
  const [lines, setLines] = useState<readonly string[]>([]);
  const [error, setError] = useState('');
  // One request at a time, so that an older answer can't replace a newer one.
  const [guard, isReading] = useActionGuard();
  const isSlow = useDelayedTrue(isReading, LONG_MS);
  const title = t('Taarifa ya mkopo', 'Loan Statement');

  const read = (format?: 'pdf' | 'xlsx') =>
    guard(async () => {
      setError('');
      try {
        const days = new URLSearchParams({ from, to, ...(format && { format }) });
        const reply = await fetchAuthedResource(`${apiPath`/hr/loans/${loanId}/statement`}?${days}`, token);
        const file = format && readServerFile(reply, `loan-statement.${format}`);
        if (!file) setLines(loanStatementLines(reply, loanId, t));
        else if (getBrowserPage()) await shareAttachmentFromBase64(file.content, file.name, file.mime);
        else setError(t('Fungua app kwenye browser ili kupakua faili hili.', BROWSER_DOWNLOAD_MESSAGE));
      } catch (failure) {
        setError(
          t(
            'Hatukuweza kufungua taarifa ya mkopo. Jaribu tena.',
            workflowUnavailableMessage(failure, 'The loan statement could not be loaded.'),
          ),
        );
      }
    });

  return (
    <View role="group" aria-label={title} style={styles.section}>
      <Text style={styles.strong}>{title}</Text>
      <Text style={styles.hint}>
        {t(
          'Mkopo ukiidhinishwa, haimaanishi kwamba pesa imeshatolewa. Makato yaliyopangwa bado hayajakatwa.',
          'Approved amount is not a disbursement. Planned deductions are not posted recoveries. Saving a plan or preparing payroll does not record money here.',
        )}
      </Text>
      <View style={styles.fields}>
        <View style={styles.small}>
          <DatePickField label={t('Kuanzia', 'From')} value={from} onChange={setFrom} />
        </View>
        <View style={styles.small}>
          <DatePickField label={t('Hadi', 'To')} value={to} onChange={setTo} proposesToday />
        </View>
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label={isReading ? t('Inafungua', 'Loading') : t('Fungua taarifa', 'Open statement')}
          busy={isReading}
          onPress={() => void read()}
        />
        <ExportButton label="PDF" busy={isReading} onPress={() => void read('pdf')} />
        <ExportButton label="Excel" busy={isReading} onPress={() => void read('xlsx')} />
      </View>
      {isSlow && (
        <Text role="status" style={styles.message}>
          {t(
            'Mtandao ni wa polepole. Bado tunafungua taarifa. Ikishindikana, jaribu tena.',
            'The connection is slow. The statement is still loading. If it fails, try again.',
          )}
        </Text>
      )}
      <FieldError message={error} />
      {lines.length > 0 && (
        <View>
          {lines.map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two movements may read the same
            <Text key={index} selectable style={styles.text}>
              {line}
            </Text>
          ))}
        </View>
      )}
    </View>
  );
}
