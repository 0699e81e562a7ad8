/*
 * Draws a two-sided picker: a searchable, paged list to tick on one side and the selected records
 * on the other. Only the search text and the wanted page are kept here; the selection belongs to
 * the caller and changes through callbacks. On each render the rows are filtered, cut to one page
 * and compared by id with the selection. Because the selection is never derived from the visible
 * rows, searching or paging can't lose a ticked record.
 */
import { type ReactNode, useDeferredValue, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { pageOf } from './truckSelection';

/**
 * The id is what links a row to its selected record, so both types must use the same ids.
 */
interface Named {
  readonly id: string;
}

/**
 * `Row` and `Chosen` are separate because a selected record carries more than a row, such as its
 * share, and may have to be shown when the search hides its row.
 */
interface SharePickerProps<Row extends Named, Chosen extends Named> {
  readonly title: string;
  readonly help: string;
  /** "employee" or "truck", for the buttons' names in screen readers. */
  readonly what: string;
  readonly placeholder: string;
  /**
   * The unfiltered list. Ids must be unique, as they are also the React keys.
   */
  readonly rows: readonly Row[];
  matching(rows: readonly Row[], search: string): readonly Row[];
  /** All selected records, whatever the search shows. */
  readonly chosen: readonly Chosen[];
  /**
   * Called for ticking and unticking alike. The caller decides which it is by looking at its own
   * selection.
   */
  onToggle(row: Row): void;
  /**
   * Gets the matches on all pages, from the same array that the "matching" count is taken from.
   * With 45 matches the caller receives 45 rows, whatever page is open.
   */
  onAddAll(matching: readonly Row[]): void;
  onClear(): void;
  textOf(row: Row): string;
  /**
   * Optional second text of a row. It runs just for the rows of the current page, so a long list
   * doesn't pay for it.
   */
  hintOf?(row: Row): string;
  /**
   * Supplies the contents of one selected line, including any share field and remove button. The
   * surrounding line and its key are added here.
   */
  renderChosen(one: Chosen): ReactNode;
  /**
   * Placed below the selected records, and shown even when nothing is selected.
   */
  readonly children?: ReactNode;
}

/** Selects records from a long list and gives each a share. */
export function SharePicker<Row extends Named, Chosen extends Named>(props: SharePickerProps<Row, Chosen>) {
  const { title, what, rows, chosen, textOf, hintOf } = props;
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const [search, setSearch] = useState('');
  // A request, not necessarily the page shown. The buttons step from the `page` that `pageOf`
  // returns, so they continue from what the user sees.
  const [wanted, setWanted] = useState(1);
  // Keeps typing fluent while a long list is filtered.
  const matching = props.matching(rows, useDeferredValue(search));
  const { rows: shown, page, pageCount } = pageOf(matching, wanted);
  // Built once per render, so each visible row is checked without walking through the whole
  // selection.
  const ticked = new Set(chosen.map(({ id }) => id));
  return (
    <View role="group" aria-label={title} style={styles.section}>
      <PageHead title={title} help={props.help} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <SearchTextField
            placeholder={props.placeholder}
            accessibilityLabel={`Search ${what}s`}
            autoCapitalize="none"
            autoCorrect={false}
            value={search}
            onChangeText={(text) => {
              setSearch(text);
              // Another search gives another list, so a page number from the old one would have no
              // meaning. Both updates are batched into one render.
              setWanted(1);
            }}
          />
          <View style={styles.row}>
            <Text style={styles.strong}>{`${chosen.length} selected · ${matching.length} matching`}</Text>
            <ActionButton
              tone="quiet"
              label="Select all matching"
              accessibilityLabel={`Select all matching ${what}s`}
              onPress={() => props.onAddAll(matching)}
            />
          </View>
          <View>
            {shown.map((row) => {
              const isTicked = ticked.has(row.id);
              // Shared by the visible line and the accessible name, which leaves out the tick
              // symbol because `checked` already conveys the state.
              const text = textOf(row);
              return (
                <CheckPressable
                  key={row.id}
                  checked={isTicked}
                  aria-label={text}
                  onPress={() => props.onToggle(row)}
                  style={[own.option, isTicked && styles.chosen]}
                >
                  <Text style={styles.text}>{`${isTicked ? '☑' : '☐'} ${text}`}</Text>
                  {hintOf && <Text style={own.hint}>{hintOf(row)}</Text>}
                </CheckPressable>
              );
            })}
          </View>
          {pageCount > 1 && (
            <View style={styles.row}>
              <ActionButton
                tone="plain"
                label="Previous page"
                accessibilityLabel={`Previous ${what} page`}
                disabled={page === 1}
                onPress={() => setWanted(page - 1)}
              />
              <Text style={styles.text}>{`Page ${page} of ${pageCount}`}</Text>
              <ActionButton
                tone="plain"
                label="Next page"
                accessibilityLabel={`Next ${what} page`}
                disabled={page === pageCount}
                onPress={() => setWanted(page + 1)}
              />
            </View>
          )}
        </View>
        <View role="group" aria-label={`Selected ${what}s`} style={styles.half}>
          <View style={styles.row}>
            <Text style={styles.strong}>{`Selected ${what}s`}</Text>
            {chosen.length > 0 && (
              <ActionButton
                tone="quiet"
                label="Clear selection"
                accessibilityLabel={`Clear ${what} selection`}
                onPress={props.onClear}
              />
            )}
          </View>
          {chosen.length === 0 && <Text style={styles.hint}>{`No ${what}s selected yet.`}</Text>}
          {chosen.length > 0 && (
            <ScrollView style={own.chosen} nestedScrollEnabled keyboardShouldPersistTaps="handled">
              <ShownInParts
                items={chosen}
                renderItem={(one) => (
                  <View key={one.id} style={own.line}>
                    {props.renderChosen(one)}
                  </View>
                )}
              />
            </ScrollView>
          )}
          {props.children}
        </View>
      </View>
    </View>
  );
}

/**
 * The transparent border of `option` takes up its space in advance, so colouring it for a ticked
 * row doesn't move the text. `chosen` limits the height to 420, beyond which the selected records
 * scroll within their own box and don't lengthen the page.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    option: {
      minHeight: 44,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: PREMIUM_RADIUS.control,
    },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    chosen: {
      maxHeight: 420,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    line: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.xs,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
  });
