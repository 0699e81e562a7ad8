import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useListState } from '@/resource-list/engine/useOpenList';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { DateFilterBar } from './DateFilterBar';
import { ExportRow } from './ExportRow';
import { fullScreenForm } from './fullScreenForm';
import { HeaderParts } from './HeaderParts';
import { ListSearch } from './ListSearch';
import { ListSummary } from './ListSummary';
import { OpenedRecordNotice } from './OpenedRecordNotice';

/** Everything above the rows. While a form takes the whole screen, the list's own tools are hidden. */
export function ListHeader() {
  const preface = useListState((list) => list.opening().props.listPreface);
  const isPosting = useListState((list) => fullScreenForm(list) !== undefined);
  const { isWide } = useLayoutBreakpoint();
  const folds = useListState((list) => list.opening().props.foldsTools === true);
  const Tools = isWide ? ToolsOnADesk : folds ? FoldedTools : ToolsOnAPhone;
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

function ToolsOnAPhone() {
  return (
    <>
      <ListSearch />
      <HeaderParts place="belowSearch" />
      <HeaderParts place="createForm" />
      <DateFilterBar />
      <HeaderParts place="filters" />
      <HeaderParts place="pickers" />
      <HeaderParts place="panels" />
      <ExportRow />
    </>
  );
}

function FoldedTools() {
  return (
    <>
      <ListSearch />
      <HeaderParts place="createForm" />
      <View style={styles.fold}>
        <ExpandableDetails label="Filters and exports">
          <HeaderParts place="belowSearch" />
          <DateFilterBar />
          <HeaderParts place="filters" />
          <HeaderParts place="pickers" />
          <HeaderParts place="panels" />
          <ExportRow />
        </ExpandableDetails>
      </View>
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
  fold: { paddingHorizontal: PREMIUM_SPACE.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // They scroll sideways instead of pushing the button next to them to another line.
  tools: { flexGrow: 1, flexShrink: 1, flexBasis: 300 },
});
