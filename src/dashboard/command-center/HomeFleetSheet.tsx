import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

import { joinWithDots } from './cardTexts';
import { createPremiumStyles } from './commandCenterStyles';
import { HOME_FLEET_TITLES, type HomeFleetKind, type HomeFleetRow, paginateRows } from './homeFleetRows';
import { LinkButton } from './LinkButton';

interface HomeFleetSheetProps {
  /** Null if the window is closed. */
  readonly kind: HomeFleetKind | null;
  /** Null if the trucks couldn't be loaded, or not yet. */
  readonly rows: readonly HomeFleetRow[] | null;
  /** Hides the window while the user looks at one of its trucks. */
  readonly parked: boolean;
  onClose(): void;
  onOpenDetails(row: HomeFleetRow): void;
}

/** All trucks of one kind, such as "Offline". Search and page stay while the user looks at one of them. */
export function HomeFleetSheet({ kind, rows, parked, onClose, onOpenDetails }: HomeFleetSheetProps) {
  const styles = useStyles(createPremiumStyles);
  const [search, setSearch] = useState('');
  const [place, setPlace] = useState({ kind, page: 0 });
  if (!kind || parked) return null;

  const wanted = search.trim().toLowerCase();
  const found = (rows ?? []).filter(({ plate, driver, location, status }) =>
    [plate, driver, location, status].join(' ').toLowerCase().includes(wanted),
  );
  const { rows: shown, page, pageCount } = paginateRows(found, place.kind === kind ? place.page : 0);
  const title = HOME_FLEET_TITLES[kind];
  return (
    <SheetWindow
      title={`${title} · ${rows ? found.length : '—'}`}
      spoken={{ title: `${title} trucks`, close: 'Close fleet list' }}
      onClose={onClose}
    >
      <Text style={styles.hint}>Search this list. Details keeps the filter.</Text>
      <SearchTextField
        value={search}
        onChangeText={(text) => {
          setSearch(text);
          setPlace({ kind, page: 0 });
        }}
        placeholder="Search plate, driver, or location"
        autoCapitalize="characters"
        autoCorrect={false}
      />
      {shown.map((row) => (
        <View key={row.plate} style={[styles.row, { flexWrap: 'nowrap' }]}>
          <View style={{ flex: 1 }}>
            <Text style={styles.strong}>{row.plate}</Text>
            <Text style={styles.text}>{joinWithDots([row.driver, row.location, row.status])}</Text>
          </View>
          <LinkButton label="Details" accessibilityLabel={`Details ${row.plate}`} onPress={() => onOpenDetails(row)} />
        </View>
      ))}
      {rows && found.length === 0 && <Text style={styles.hint}>No truck in this filter.</Text>}
      <View style={[styles.row, { justifyContent: 'center' }]}>
        <LinkButton label="Previous" disabled={page === 0} onPress={() => setPlace({ kind, page: page - 1 })} />
        <Text style={styles.text}>{`Page ${page + 1} of ${pageCount}`}</Text>
        <LinkButton label="Next" disabled={page === pageCount - 1} onPress={() => setPlace({ kind, page: page + 1 })} />
      </View>
    </SheetWindow>
  );
}
