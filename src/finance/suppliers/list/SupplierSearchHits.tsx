/*
 * Offers suppliers from a server search beside the list, and shows which supplier is chosen. The
 * list's own search text drives the server search, so there is no second field. Choosing a hit
 * sets the focus in the list's state; the box with the chosen name then appears, and its button
 * returns to all suppliers.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SupplierCatalogHitList } from '@/ui/suppliers/SupplierCatalogHitList';
import { useSupplierCatalogSearch } from '@/ui/suppliers/useSupplierCatalogSearch';

import { focusSupplierFromCatalogue } from './supplierFocus';
import { focusedSupplierName, showAllSuppliers } from './supplierSearch';
import { isSuppliersListExact, supplierSlice } from './supplierSlice';

/** Finds suppliers on the server that aren't in the list, and names the chosen supplier. */
export function SupplierSearchHits() {
  // Tested in a component of its own, so that `CatalogueSearch` and its search hook don't run at
  // all for other lists.
  const isDirectory = useListState((open) => isSuppliersListExact(open.getSetup().flags));
  return isDirectory && <CatalogueSearch />;
}

function CatalogueSearch() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const token = useListState((open) => open.getSetup().session.token);
  // The same query that the list's view state holds.
  const query = useListState((open) => open.read(viewStateSlice).query);
  const focusedId = useListState((open) => open.read(supplierSlice).focusedSupplierId);
  // Compared with the visible rows only, because a supplier that isn't on screen should still be
  // offered as a hit.
  const shown = useListState((open) => open.rows('visible'));
  const { hits, status, retry } = useSupplierCatalogSearch(token, query);
  // With ids 1 and 2 shown and hits 2 and 3, only 3 is offered. The set avoids a walk through all
  // rows for each hit.
  const ids = new Set(shown.map(readSupplierId));
  const others = hits.filter(({ id }) => !ids.has(id));
  // The hit list is also drawn without hits if no rows are shown or the search failed, since it
  // carries the status and the retry. When rows are shown and the search adds nothing new, it
  // stays away. An empty `focusedId` means that no supplier is chosen.
  return (
    <View style={styles.box}>
      {(others.length > 0 || shown.length === 0 || status === 'error') && (
        <SupplierCatalogHitList
          hits={others}
          status={status}
          selectedId={focusedId}
          onSelect={(hit) => focusSupplierFromCatalogue(list, hit)}
          onRetry={retry}
        />
      )}
      {focusedId !== '' && <FocusedSupplier />}
    </View>
  );
}

/**
 * Mounted only while a supplier is chosen, so there is always an id to fall back on.
 */
function FocusedSupplier() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  // The id stands in for the name as long as no name is found.
  const name = useListState((open) => focusedSupplierName(open) || open.read(supplierSlice).focusedSupplierId);
  return (
    <View style={styles.focused}>
      <Text style={styles.name}>{`Working on: ${name}`}</Text>
      <Text style={styles.note}>
        Selection stays when you open Payment plans, change tabs, Back, or relaunch. Choose another supplier from search
        to switch. Clear / empty search returns to all suppliers.
      </Text>
      <ActionButton
        label="Clear selected supplier"
        tone="quiet"
        onPress={() => showAllSuppliers(list)}
        style={styles.clear}
      />
    </View>
  );
}

/**
 * `clear` drops the side padding to line up with the text above, and keeps a height of 44 so that
 * the button stays easy to tap.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md },
    focused: {
      gap: PREMIUM_SPACE.xs,
      marginBottom: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingTop: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    name: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    clear: { alignSelf: 'flex-start', minHeight: 44, paddingHorizontal: 0 },
  });
