import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useListState } from '@/resource-list/engine/useOpenList';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { DateFilterBar } from './DateFilterBar';
import { ExportRow } from './ExportRow';
import { findFullScreenForm } from './findFullScreenForm';
import { formatActiveFilters } from './formatActiveFilters';
import { HeaderParts } from './HeaderParts';
import { ListSearch } from './ListSearch';
import { ListSummary } from './ListSummary';
import { OpenedRecordNotice } from './OpenedRecordNotice';

/** Everything above the rows. While a form takes the whole screen, the list's own tools are hidden. */
export function ListHeader() {
  const preface = useListState((list) => list.getSetup().props.listPreface);
  const isPosting = useListState((list) => findFullScreenForm(list) !== undefined);
  const { isWide } = useLayoutBreakpoint();
  const Tools = isWide ? ToolsOnADesk : ToolsOnAPhone;
  return (
    <>
      {preface}
      {!isPosting && <HeaderParts place="quickActions" />}
      <HeaderParts place="savedNotice" />
      <HeaderParts place="posting" />
      {!isPosting && (
        <>
          <HeaderParts place="heading" />
          <Tools />
          <OpenedRecordNotice />
          <ListSummary />
        </>
      )}
    </>
  );
}

/** Folds away what isn't always needed, to leave the height to the rows. */
function ToolsOnAPhone() {
  const filters = useListState(formatActiveFilters);
  const [isOpen, setOpen] = useState(false);
  const [wasOpened, setWasOpened] = useState(false);
  const toggle = () => {
    setOpen(!isOpen);
    setWasOpened(true);
  };
  return (
    <>
      <ListSearch />
      <HeaderParts place="belowSearch" />
      <View style={[styles.line, styles.fromTheRight]}>
        <HeaderParts place="createForm" />
        <View style={styles.fold}>
          <ExpandableDetails
            label={joinFilled(['Filters and exports', filters], ': ')}
            openLabel="Filters and exports"
            isOpen={isOpen}
            onToggle={toggle}
          />
        </View>
        <View style={[styles.line, styles.filters]}>
          <HeaderParts place="filters" />
        </View>
      </View>
      {/* Closing only hides the fields, so that nothing typed in them is lost. */}
      {wasOpened && (
        <View style={isOpen ? styles.unfolded : styles.hidden}>
          <DateFilterBar />
          <HeaderParts place="pickers" />
          <HeaderParts place="panels" />
          <ExportRow />
        </View>
      )}
    </>
  );
}

/** The same tools in three lines, to leave more height for the rows. Tools that don't fit wrap to the next line. */
function ToolsOnADesk() {
  return (
    <>
      <View style={styles.line}>
        <ListSearch />
        <HeaderParts place="belowSearch" />
        <HeaderParts place="pickers" />
        <DateFilterBar />
      </View>
      <View style={styles.line}>
        <HeaderParts place="filters" />
        <HeaderParts place="panels" />
      </View>
      <View style={styles.line}>
        <View style={styles.tools}>
          <ExportRow />
        </View>
        <HeaderParts place="createForm" />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  fold: { maxWidth: '100%', paddingLeft: PREMIUM_SPACE.md },
  filters: { maxWidth: '100%' },
  unfolded: { width: '100%', gap: PREMIUM_SPACE.xs },
  hidden: { display: 'none' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // The main action is on the right of the first line, or fills it. Everything else begins on the left.
  fromTheRight: { flexDirection: 'row-reverse', justifyContent: 'flex-end' },
  // They scroll sideways instead of pushing the button next to them to another line.
  tools: { flexGrow: 1, flexBasis: 300, maxWidth: '100%' },
});
