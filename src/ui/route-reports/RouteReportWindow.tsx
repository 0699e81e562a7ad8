import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import {
  brandingIssueBlocked,
  buildRouteReportQuery,
  CORRECTABLE_FIELDS,
  type DeliveryNoteCorrections,
  hasInvalidReportAmount,
  mergedReport,
  previewFrom,
  ROUTE_REPORT_TITLES,
  type RouteReport,
  type RouteReportDocumentKind,
  type RouteReportOptions,
  readRouteReport,
  routeReportFileBase,
} from '@/reports/routes/routeReport';
import { buildRouteReportHtml, ROUTE_REPORT_LAYOUT } from '@/reports/routes/routeReportHtml';
import { A4_SIZE } from '@/reports/writers/pageLayout';
import { openPrintDialog, sharePrintableHtml } from '@/reports/writers/printableHtml';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface RouteReportWindowProps {
  readonly kind: RouteReportDocumentKind;
  readonly token: string;
  readonly routeId: string;
  readonly invoiceId: string;
  /** The options that the user has already chosen for this route, in any of its documents. */
  readonly chosen: Partial<RouteReportOptions>;
  onChoose(change: Partial<RouteReportOptions>): void;
  onClose(): void;
}

interface HeldReport {
  readonly report: RouteReport;
  /** The query that loaded this report. Other options need another report. */
  readonly query: string;
}

const READ_TIMEOUT_MS = 20_000;
const FIRST_OPTIONS: Omit<RouteReportOptions, 'documentKind'> = {
  audience: 'customer',
  unit: 'both',
  rounding: 'decimal',
  fromDate: '',
  toDate: '',
  freeHours: '',
  ratePerDay: '',
  currency: '',
  approvedAmount: '',
};
const words = <Id extends string>(...ids: readonly Id[]) => ids.map((id) => ({ id, label: id }));
const UNITS = words('hours', 'days', 'both');
const AUDIENCES = words('customer', 'internal');
const ROUNDINGS = [
  { id: 'decimal', label: 'Exact' },
  { id: 'ceil_day', label: 'Round up to full days' },
  { id: 'floor_day', label: 'Round down to full days' },
] as const;

/** Prints a document or shares it as a file. Corrections only change this copy. */
export function RouteReportWindow(props: RouteReportWindowProps) {
  const { kind, token, routeId, invoiceId, chosen, onChoose: change, onClose } = props;
  const styles = useStyles(buildCardPageStyles);
  const title = ROUTE_REPORT_TITLES[kind];
  const isNote = kind === 'delivery_note';
  const options: RouteReportOptions = { ...FIRST_OPTIONS, ...chosen, documentKind: kind };
  const [corrections, setCorrections] = useState<DeliveryNoteCorrections>({});
  const [held, setHeld] = useState<HeldReport | null>(null);
  const [error, setError] = useState('');
  const [busy, setBusy] = useState(false);
  const [gate] = useState(createLatestRequestGuard);
  const query = buildRouteReportQuery(routeId, invoiceId, options);

  async function loadReport(): Promise<RouteReport> {
    if (hasInvalidReportAmount(options)) throw new Error(UNREADABLE_AMOUNT);
    const pass = gate.enter();
    const reply = await fetchAuthedResource(`/route-reports?${query}`, token, { timeoutMs: READ_TIMEOUT_MS });
    if (!isJsonRecord(reply)) throw new Error('The report was not returned.');
    const report = readRouteReport(reply);
    if (pass.current) setHeld({ report, query });
    return report;
  }

  async function act(work: () => Promise<void>, fallback: string): Promise<void> {
    if (busy) return;
    setBusy(true);
    setError('');
    try {
      await work();
    } catch (failure) {
      setError(parseApiError(failure, fallback));
    } finally {
      setBusy(false);
    }
  }

  const preview = () =>
    act(async () => {
      setHeld(null);
      await loadReport();
    }, 'The report could not be read.');

  const print = (way: 'print' | 'pdf') =>
    act(async () => {
      // If the options have changed since, load the report again, so that the document matches the form.
      const report = mergedReport(held?.query === query ? held.report : await loadReport(), corrections);
      const blocked = isNote ? brandingIssueBlocked(report) : null;
      if (blocked) return setError(blocked);
      const document = { html: buildRouteReportHtml(report, title), size: A4_SIZE, layout: ROUTE_REPORT_LAYOUT };
      const name = routeReportFileBase(report, kind, routeId || invoiceId);
      if (way === 'print') return openPrintDialog(document, name);
      await sharePrintableHtml(document, name, { reportTitle: title });
    }, 'The document could not be prepared.');

  // biome-ignore lint/correctness/useExhaustiveDependencies: a delivery note loads once, when the window opens
  useEffect(() => {
    if (isNote) void preview();
  }, []);

  const text = (label: string, field: 'freeHours' | 'ratePerDay' | 'currency' | 'approvedAmount') => (
    <FormTextField
      label={label}
      number={field === 'currency' ? undefined : 'amount'}
      autoCapitalize="characters"
      value={options[field]}
      onChangeText={(value) => change({ [field]: field === 'currency' ? value : formatDecimalAmountTyping(value) })}
      containerStyle={styles.small}
    />
  );
  return (
    <SheetWindow title={title} onClose={onClose}>
      <Text style={styles.hint}>Times stay in Tanzania. Switching hours and days does not change the stored trip.</Text>
      <View style={styles.fields}>
        <CompactChoiceRow label="Unit" value={options.unit} options={UNITS} onChange={(unit) => change({ unit })} />
        <CompactChoiceRow
          label="Audience"
          value={options.audience}
          options={AUDIENCES}
          onChange={(audience) => change({ audience })}
        />
        <CompactChoiceRow
          label="Rounding"
          value={options.rounding}
          options={ROUNDINGS}
          onChange={(rounding) => change({ rounding })}
        />
      </View>
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="From"
            allowEmpty
            value={options.fromDate}
            onChange={(fromDate) => change({ fromDate })}
          />
        </View>
        <View style={styles.field}>
          <DatePickField label="To" allowEmpty value={options.toDate} onChange={(toDate) => change({ toDate })} />
        </View>
        {text('Free hours', 'freeHours')}
        {text('Rate per day', 'ratePerDay')}
        {text('Currency', 'currency')}
        {text('Approved amount, only if already agreed', 'approvedAmount')}
      </View>
      {isNote && (
        <>
          <Text style={styles.hint}>
            Stored invoice, trip, route and customer details load automatically. Empty lines were not stored.
            Corrections stay on this document only.
          </Text>
          <View style={styles.fields}>
            {CORRECTABLE_FIELDS.map(([field, label]) => (
              <FormTextField
                key={field}
                label={label}
                value={corrections[field] ?? held?.report.facts[field] ?? ''}
                onChangeText={(value) => setCorrections({ ...corrections, [field]: value })}
                containerStyle={styles.field}
              />
            ))}
          </View>
        </>
      )}
      {busy && <Spinner />}
      {error !== '' && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {held && (
        <View style={styles.card}>
          {previewFrom(mergedReport(held.report, corrections)).map((line) => (
            <Text key={line} style={styles.text}>
              {line}
            </Text>
          ))}
        </View>
      )}
      <SheetFooter>
        <ActionButton label="Preview" tone="plain" disabled={busy} onPress={() => void preview()} />
        <ActionButton label="Print" disabled={busy} onPress={() => void print('print')} />
        <ActionButton label="PDF" disabled={busy} onPress={() => void print('pdf')} />
      </SheetFooter>
    </SheetWindow>
  );
}
