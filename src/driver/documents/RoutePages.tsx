import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Notice } from '@/ui/pages/Notice';

import { ChoiceRow } from '../ChoiceRow';
import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import { PageCard } from './PageCard';
import { isReceiptKind, kindLabel, TRIP_DOCUMENT_KINDS, type TripDocumentKind } from './tripDocumentKinds';
import { getRouteDocuments, tripDocumentsStore } from './tripPages';
import { checkUploadAllowed, uploadTripPages } from './uploadTripPages';

interface RoutePagesProps {
  readonly token: string;
  readonly routeId: string;
  /** The page that was photographed last. Its card asks what kind of paper it is. */
  readonly newest?: string;
}

/** The pages of a route that are still on the phone, with a button to upload them. */
export function RoutePages({ token, routeId, newest = '' }: RoutePagesProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { draft, isUploading, progress, message, confirmed, refusal } = getRouteDocuments(
    routeId,
    useStore(tripDocumentsStore),
  );
  const [expenses, setExpenses] = useState<Readonly<Partial<Record<TripDocumentKind, string>>>>({});
  useEffect(() => void checkUploadAllowed(token, routeId), [token, routeId]);
  const { pages, evidenceIds } = draft;
  const count = (number: number) => `(${number} ${number === 1 ? 'page' : 'pages'})`;
  // Once the upload of a kind has begun, its receipts can't be linked to another expense.
  const open = TRIP_DOCUMENT_KINDS.filter(
    (kind) => isReceiptKind(kind) && !evidenceIds[kind] && pages.some((page) => page.kind === kind),
  );
  return (
    <>
      {pages.length > 0 && (
        <Text role="status" style={styles.warning}>
          {t(
            `Kurasa zilizo kwenye simu hii, ambazo hazijafika ofisini: ${pages.length}`,
            `On this phone — not uploaded yet / Ipo simu hii — bado haijapakiwa ${count(pages.length)}`,
          )}
        </Text>
      )}
      {confirmed > 0 && (
        <Text role="status" style={styles.text}>
          {t(
            `Kurasa zilizofika ofisini: ${confirmed}`,
            `Uploaded to trip / Imepakiwa kwenye safari ${count(confirmed)}. This is not a local draft.`,
          )}
        </Text>
      )}
      {refusal !== null && (
        <Text role="alert" style={styles.warning}>
          {t(
            'Ofisi haipokei tena picha za safari hii. Peleka document zenyewe ofisini.',
            `Uploads are not allowed on this trip. ${refusal} Take the papers to the office instead.`,
          )}
        </Text>
      )}
      {pages.map((page, index) => (
        <PageCard
          key={page.picture}
          routeId={routeId}
          page={page}
          number={index + 1}
          isNew={page.picture === newest}
          isUploading={isUploading}
        />
      ))}
      {open.length > 0 && (
        <LinkedExpenses token={token} routeId={routeId} kinds={open} chosen={expenses} onChoose={setExpenses} />
      )}
      {progress !== '' && <Text style={styles.text}>{progress}</Text>}
      {pages.length > 0 && (
        <RequestButton
          testID="driver-documents-upload"
          label="Upload to trip / Pakia kwenye safari"
          sending={t('Inatuma…', 'Uploading')}
          busy={isUploading}
          disabled={refusal !== null}
          onPress={() => void uploadTripPages({ token, routeId, expenses, t })}
        />
      )}
      <Notice message={message} />
    </>
  );
}

interface LinkedExpensesProps {
  readonly token: string;
  readonly routeId: string;
  readonly kinds: readonly TripDocumentKind[];
  readonly chosen: Readonly<Partial<Record<TripDocumentKind, string>>>;
  onChoose(chosen: Readonly<Partial<Record<TripDocumentKind, string>>>): void;
}

/** Lets the driver link the receipts of each kind to an existing expense of the route. */
function LinkedExpenses({ token, routeId, kinds, chosen, onChoose }: LinkedExpensesProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [expenses, setExpenses] = useState<readonly JsonRecord[]>([]);
  useEffect(() => {
    let isOver = false;
    fetchAuthedResource(apiPath`/delivery-evidence/${routeId}/expenses`, token).then(
      (reply) => {
        if (!isOver) setExpenses(readRecords(isJsonRecord(reply) ? reply.items : []));
      },
      () => {},
    );
    return () => {
      isOver = true;
    };
  }, [token, routeId]);
  if (expenses.length === 0) return null;
  return kinds.map((kind) => {
    const label = t(
      `${kindLabel(kind, t)}: chagua gharama ya njia hii (si lazima)`,
      `${kindLabel(kind, t)}: Optional existing expense on this route`,
    );
    const none = chosen[kind]
      ? t('Ondoa gharama', 'Clear expense link')
      : t('Hakuna gharama iliyochaguliwa', 'No expense linked');
    return (
      <View key={kind} style={layout.part}>
        <Text style={styles.muted}>{label}</Text>
        <ChoiceRow
          label={label}
          choices={[
            { value: '', label: none },
            ...expenses.map((row) => ({ value: fieldText(row.id), label: expenseLabel(row) })),
          ]}
          chosen={chosen[kind] ?? ''}
          onChoose={(id) => onChoose({ ...chosen, [kind]: id })}
        />
      </View>
    );
  });
}

function expenseLabel({ type, date, amount }: JsonRecord): string {
  const tzs = Math.round(Number(amount) || 0).toLocaleString('en-US');
  return `${fieldText(type)} · ${fieldText(date) || '—'} · TZS ${tzs}`;
}

const layout = StyleSheet.create({ part: { gap: PREMIUM_SPACE.sm } });
