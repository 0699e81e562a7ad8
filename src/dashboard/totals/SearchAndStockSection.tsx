import { Text, View } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { resolveCreditorTruckOwnerLookupModuleId } from '@/navigation/roles/moduleVisibility';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { DashboardData } from '../load/dashboardData';
import type { DashboardRequest } from '../load/mergedDashboardData';
import { useDashboardLists } from '../load/useDashboardLists';
import type { OpenModuleFromHome } from '../openModuleFromHome';
import { type DashboardLookupHit, searchParties } from './searchParties';

/** The search text and result stay when the user closes the section. */
export interface PartySearchState {
  readonly text: string;
  readonly selected: DashboardLookupHit | null;
}

interface SearchAndStockSectionProps {
  readonly data: DashboardData;
  readonly lookup: PartySearchState;
  onLookup(lookup: PartySearchState): void;
  /** True if the user has chosen to show all modules. */
  readonly showsAllModules: boolean;
  readonly onOpen: OpenModuleFromHome;
}

const READS: readonly DashboardRequest[] = ['suppliers', 'truckOwners'];
const STOCK_MODULES = [
  ['Stock orders', 'stock-orders'],
  ['Stocks', 'stocks'],
  ['Catalog', 'stock-items'],
  ['Payments', 'order-payments'],
] as const;

export function SearchAndStockSection(props: SearchAndStockSectionProps) {
  const styles = useStyles(buildCardPageStyles);
  const { stockDashMinWidthPct } = useLayoutBreakpoint();
  return (
    <View style={styles.section}>
      <PartySearch {...props} />
      <View style={styles.card}>
        <Text role="heading" style={styles.heading}>
          Stock & orders
        </Text>
        <Text style={styles.hint}>Tap a list to open it in Modules.</Text>
        <View style={styles.row}>
          {STOCK_MODULES.map(([label, openModuleId]) => (
            <ActionButton
              key={openModuleId}
              tone="plain"
              label={label}
              onPress={() => props.onOpen({ openModuleId })}
              style={{ minWidth: stockDashMinWidthPct }}
            />
          ))}
        </View>
      </View>
    </View>
  );
}

function PartySearch({ data, lookup, onLookup, showsAllModules, onOpen }: SearchAndStockSectionProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole } = useAuth();
  const { text, selected } = lookup;
  const isReading = useDashboardLists(READS);
  const hits = searchParties(text, data.suppliers ?? [], data.creditors ?? []);
  const open = (hit: DashboardLookupHit) => {
    onLookup({ text, selected: hit });
    const isSupplier = hit.kind === 'Supplier';
    onOpen({
      openModuleId: isSupplier ? 'suppliers' : resolveCreditorTruckOwnerLookupModuleId(currentRole, showsAllModules),
      openSearchQuery: hit.title,
      openItemId: hit.id,
    });
  };
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Global Search
      </Text>
      <SearchTextField
        value={text}
        onChangeText={(typed) => onLookup({ text: typed, selected })}
        placeholder="Search supplier or creditor by name"
        autoCapitalize="none"
      />
      {text.trim() !== '' && hits.length === 0 && (
        <Text role="status" style={styles.hint}>
          {noHitText(data, isReading)}
        </Text>
      )}
      <ShownInParts
        items={hits}
        frame={(shown) => <View style={[styles.row, { alignItems: 'stretch' }]}>{shown}</View>}
        renderItem={(hit) => (
          <ChromePressable
            key={`${hit.kind} ${hit.id} ${hit.title}`}
            onPress={() => open(hit)}
            style={[styles.card, styles.field]}
          >
            <Text style={styles.strong}>{`${hit.title} (${hit.kind})`}</Text>
            {hit.subtitle && <Text style={styles.hint}>{hit.subtitle}</Text>}
          </ChromePressable>
        )}
      />
      {selected && (
        <View>
          <Text style={styles.strong}>{`Selected ${selected.kind}`}</Text>
          <Text style={styles.text}>{`Name: ${selected.title}`}</Text>
        </View>
      )}
    </View>
  );
}

function noHitText({ suppliers }: DashboardData, isReading: boolean): string {
  if (suppliers) return 'No match found.';
  return isReading ? 'Loading…' : "The suppliers haven't loaded yet.";
}
