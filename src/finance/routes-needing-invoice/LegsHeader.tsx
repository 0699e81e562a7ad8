import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { legCustomerOptions, type UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';
import { exportUnbilledLegs, type LegExportFormat } from './exportUnbilledLegs';
import { useInvoicingViewModel } from './invoicingViewModel';
import type { SaveNotice } from './legInvoiceDraft';

export interface LegFilters {
  readonly customer: string;
  readonly truck: string;
}

interface LegsHeaderProps {
  readonly filters: LegFilters;
  onFilter(changes: Partial<LegFilters>): void;
  /** The routes that match the filters. */
  readonly shown: readonly UnbilledLeg[];
}

const MOST_CUSTOMERS = 120;
const FORMATS: readonly LegExportFormat[] = ['CSV', 'PDF', 'Excel'];

export function LegsHeader({ filters, onFilter, shown }: LegsHeaderProps) {
  const styles = useStyles(buildStyles);
  const { legs, single } = useInvoicingViewModel();
  const { legs: all, error } = useStore(legs.store);
  // An open invoice form shows its messages itself.
  const notice = useStore(single.store, (state) => (state.leg ? null : state.notice));
  const customers = legCustomerOptions(all);
  const isFiltered = filters.customer.trim() !== '' || filters.truck.trim() !== '';
  return (
    <View style={styles.header}>
      {error !== '' && <Notice kind="error" message={error} />}
      {notice && <Notice {...notice} />}
      <View style={styles.filters}>
        <TypeaheadSelect
          {...FORM_TYPEAHEAD_PROPS}
          label="Chuja kwa mteja / Filter by customer"
          placeholder="Andika au gusa chini kuona wateja…"
          showInitialOnFocus
          maxVisible={MOST_CUSTOMERS}
          value={filters.customer}
          options={customers}
          onChangeText={(customer) => onFilter({ customer })}
          onSelect={({ label }) => onFilter({ customer: label })}
          containerStyle={styles.filter}
        />
        <FormTextField
          label="Chuja kwa namba ya lori / Filter by truck number"
          accessibilityLabel="Filter routes by truck registration"
          placeholder="Mfano: T 123, DAB, registration…"
          value={filters.truck}
          autoCapitalize="none"
          autoCorrect={false}
          clearButtonMode="while-editing"
          onChangeText={(truck) => onFilter({ truck })}
          containerStyle={styles.filter}
        />
        {isFiltered && (
          <ActionButton
            label="Futa vichujio / Clear filters"
            tone="plain"
            onPress={() => onFilter({ customer: '', truck: '' })}
          />
        )}
      </View>
      <View style={styles.actions}>
        <BatchOffer filters={filters} shown={shown} />
        <Exports filters={filters} shown={shown} loaded={all.length} />
      </View>
      {isFiltered && <Text style={styles.text}>{`Inaonyesha ${shown.length} kati ya ${all.length}`}</Text>}
      <Help customers={customers.length} />
    </View>
  );
}

function Notice({ kind, message }: SaveNotice) {
  const styles = useStyles(buildStyles);
  return (
    <Text role="alert" style={[styles.notice, kind === 'error' && styles.failure]}>
      {message}
    </Text>
  );
}

/** If the filters don't allow a batch yet, explains what to do. */
function BatchOffer({ filters, shown }: Pick<LegsHeaderProps, 'filters' | 'shown'>) {
  const styles = useStyles(buildStyles);
  const { token } = useAuth();
  const { batch } = useInvoicingViewModel();
  const { customer } = filters;
  const candidates = customer.trim() ? shown.filter(({ canBeBilled }) => canBeBilled) : [];
  if (candidates.length >= 2) {
    return (
      <ActionButton
        label={`Batch invoice — ${candidates.length} routes (mteja mmoja)`}
        onPress={() => token && void batch.open(token, customer, candidates)}
      />
    );
  }
  const tooFew =
    candidates.length === 1
      ? 'Route moja tu bila invoice kwa mteja huyu — tumia Add invoice kwenye route.'
      : 'Hakuna route ya kuwekewa invoice kwa mteja huyu.';
  return (
    <Text style={[styles.text, styles.offer]}>
      {customer.trim() ? (
        tooFew
      ) : (
        <>
          <Text style={styles.strong}>{'Post multiple invoices (same customer): '}</Text>
          {'Chuja mteja → route 2 au zaidi zinaonekana → gusa '}
          <Text style={styles.strong}>Batch invoice</Text>
          {' (kila route ina namba na kiasi chake).'}
        </>
      )}
    </Text>
  );
}

function Exports({ filters, shown, loaded }: Pick<LegsHeaderProps, 'filters' | 'shown'> & { readonly loaded: number }) {
  const styles = useStyles(buildStyles);
  const [isExporting, setExporting] = useState(false);
  const start = async (format: LegExportFormat) => {
    setExporting(true);
    await exportUnbilledLegs(format, { shown, loaded, ...filters });
    setExporting(false);
  };
  return (
    <View style={styles.exports}>
      {FORMATS.map((format) => (
        <ExportButton key={format} label={format} busy={isExporting} onPress={() => void start(format)} />
      ))}
    </View>
  );
}

function Help({ customers }: { readonly customers: number }) {
  const styles = useStyles(buildStyles);
  return (
    <ExpandableDetails label="Maelezo / Help">
      <Text style={styles.text}>
        Route za aina <Text style={styles.strong}>going</Text> na <Text style={styles.strong}>return</Text> ambazo bado
        hazina invoice.
      </Text>
      <Text style={styles.text}>{`Wateja kwenye route bila invoice (${customers})`}</Text>
      <Text style={styles.text}>
        Orodha ya wateja inatokana na route zilizopakiwa (bila invoice). Andika sehemu ya jina (mfano{' '}
        <Text style={styles.strong}>zu</Text>) kupata <Text style={styles.strong}>ZUTA</Text>.
      </Text>
      <Text style={styles.text}>
        Inalingana na namba ya usajili wa lori (inaonyeshwa kama <Text style={styles.strong}>Lori:</Text> kwenye kila
        route). Unaweza kutumia mteja na lori pamoja — zinachuja kwa pamoja (AND). CSV / PDF / Excel zinatumia vichujio
        vyote vilivyowekwa.
      </Text>
      <Text style={styles.text}>Kufungua au kufunga maelezo haya, bonyeza "Maelezo / Help".</Text>
    </ExpandableDetails>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    filters: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.md },
    filter: { flexGrow: 1, flexShrink: 1, flexBasis: 280 },
    actions: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
    },
    exports: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    offer: { flexGrow: 1, flexBasis: 280, maxWidth: '100%' },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    strong: { fontWeight: '700', color: palette.ink },
    notice: {
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 19,
      fontWeight: '600',
      color: palette.success,
      backgroundColor: palette.successSoft,
    },
    failure: { color: palette.danger, backgroundColor: palette.dangerSoft },
  });
