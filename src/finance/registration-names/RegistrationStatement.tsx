import { startTransition, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { buildRegistrationInvoiceUiCards } from '@/records/invoices/payments/invoiceCards';
import { QUICK_DATE_RANGES } from '@/reports/exportRanges';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { readInvoiceId } from '../invoices/list/invoiceId';
import { RegistrationInvoiceCard } from './RegistrationInvoiceCard';
import {
  ALL_DATES,
  changeRegistrationInvoiceRange,
  dateRangeErrorMessage,
  getLoadedRegistrationSales,
  getRegistrationInvoiceRanges,
  loadRegistrationInvoices,
  type RegistrationName,
  reloadRegistrationSales,
} from './registrationInvoices';
import { lazyStatementFiles } from './registrationNameExports';
import { readRegistrationName } from './salesZip';
import { VatChoice } from './VatChoice';

const NAME = fieldList('name', 'company');
/** Number of invoices shown on screen. Exported files contain all of them. */
const SHOWN = 80;
const CARDS_AT_ONCE = 6;
const BOX_HEIGHT = 520;

const cardsOf = memoizeByObject((invoices: readonly Row[]) => {
  const shown = invoices.slice(0, SHOWN);
  return buildRegistrationInvoiceUiCards(shown).map((card, place) => {
    const invoice = shown[place] ?? {};
    return { key: `${readInvoiceId(invoice) || card.titleLine} ${place}`, card, invoice };
  });
});

export function RegistrationStatement({ row }: RowViewProps) {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const registration = readRegistrationName(row);
  const { id } = registration;
  const { typed } = useListState((open) => getRegistrationInvoiceRanges(open, id));
  const load = (range: typeof typed) => {
    const problem = dateRangeErrorMessage(range);
    if (problem) void showAlert('Invoices', problem);
    else void loadRegistrationInvoices(list, id, range);
  };
  const lastYear = QUICK_DATE_RANGES.find((range) => range.id === 'last_cal_year');
  return (
    <View role="group" aria-label="Invoice range (sales statement)" style={layout.section}>
      <Text role="heading" style={styles.strong}>
        Invoice range (sales statement)
      </Text>
      <Text style={styles.hint}>
        Selected registration: <Text style={styles.strong}>{firstFilledText(row, NAME) || '—'}</Text>. Choose optional
        dates, tap Load invoices, then export this registration only.
      </Text>
      <View style={[styles.row, layout.range]}>
        <View style={layout.day}>
          <DatePickField
            label="From (optional)"
            emptyLabel="All dates"
            allowEmpty
            value={typed.from}
            onChange={(from) => changeRegistrationInvoiceRange(list, id, { from })}
          />
        </View>
        <View style={layout.day}>
          <DatePickField
            label="To (optional)"
            emptyLabel="All dates"
            allowEmpty
            value={typed.to}
            onChange={(to) => changeRegistrationInvoiceRange(list, id, { to })}
          />
        </View>
        <ActionButton label="Load invoices" disabled={!id} style={layout.slim} onPress={() => load(typed)} />
        <ActionButton
          label="Clear range"
          tone="plain"
          disabled={!id}
          style={layout.slim}
          onPress={() => load(ALL_DATES)}
        />
        {lastYear && (
          <ActionButton
            label={lastYear.label}
            tone="plain"
            disabled={!id}
            style={layout.slim}
            onPress={() => load(lastYear.rangeAt(new Date()))}
          />
        )}
      </View>
      <Text style={styles.hint}>
        Quick range — fills From/To and loads invoices (same as choosing dates manually + Load invoices).
      </Text>
      <Invoices registration={registration} />
    </View>
  );
}

interface InvoiceCardsProps {
  readonly invoices: readonly Row[];
  reload(): Promise<void>;
}

/** Draws a few cards at first and more on scrolling, because drawing all at once would take too long. */
function InvoiceCards({ invoices, reload }: InvoiceCardsProps) {
  const [drawn, setDrawn] = useState(CARDS_AT_ONCE);
  const cards = cardsOf(invoices);
  const drawMore = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    const left = contentSize.height - contentOffset.y - layoutMeasurement.height;
    if (left < BOX_HEIGHT && drawn < cards.length) startTransition(() => setDrawn(drawn + CARDS_AT_ONCE));
  };
  return (
    <ScrollView
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={50}
      onScroll={drawMore}
      style={layout.box}
    >
      <View style={layout.cards}>
        {cards.slice(0, drawn).map(({ key, card, invoice }) => (
          <RegistrationInvoiceCard key={key} card={card} invoice={invoice} reload={reload} />
        ))}
      </View>
    </ScrollView>
  );
}

function Invoices({ registration }: { readonly registration: RegistrationName }) {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const { id } = registration;
  const sales = useListState((open) => getLoadedRegistrationSales(open, id));
  const [guard, isExporting] = useActionGuard();
  const { isReading = false, invoices } = sales ?? {};
  const rows = invoices?.value;
  const reload = () => reloadRegistrationSales(list, id);
  const share = (as: 'exportRegistrationInvoicesExcel' | 'exportRegistrationInvoicesPdf') =>
    guard(async () => {
      try {
        const files = await lazyStatementFiles.load();
        await files[as](list, registration);
      } catch (error) {
        void showAlert('Export failed', parseApiError(error));
      }
    });
  return (
    <>
      {isReading && <Spinner aria-label="Loading invoices" />}
      {invoices?.status === 'failed' && !isReading && <FieldError message={invoices.message} />}
      {!sales && <Text style={styles.hint}>Tap Load invoices to preview sales (invoices) for this registration.</Text>}
      {invoices?.status === 'ready' && rows?.length === 0 && !isReading && (
        <Text style={styles.hint}>No invoices in this range.</Text>
      )}
      {rows && rows.length > 0 && (
        <>
          <VatChoice prefix={`${rows.length} invoice(s) loaded · Excel VAT: `} without="Export without VAT" />
          <View style={styles.row}>
            <ActionButton
              label="Export selected Excel"
              disabled={isReading || isExporting}
              style={layout.slim}
              onPress={() => void share('exportRegistrationInvoicesExcel')}
            />
            <ActionButton
              label="Export selected PDF"
              tone="plain"
              disabled={isReading || isExporting}
              style={layout.slim}
              onPress={() => void share('exportRegistrationInvoicesPdf')}
            />
          </View>
          <InvoiceCards invoices={rows} reload={reload} />
          {rows.length > SHOWN && (
            <Text style={styles.hint}>{`… and ${rows.length - SHOWN} more (export includes all loaded rows).`}</Text>
          )}
        </>
      )}
    </>
  );
}

const layout = StyleSheet.create({
  section: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
  range: { alignItems: 'flex-end' },
  day: { flexGrow: 1, flexBasis: 150, maxWidth: 220 },
  slim: { minHeight: 44 },
  box: { maxHeight: BOX_HEIGHT },
  cards: { gap: PREMIUM_SPACE.sm },
});
