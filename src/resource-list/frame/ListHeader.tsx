import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useListState } from '@/resource-list/engine/useOpenList';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { DateFilterBar } from './DateFilterBar';
import { ExportRow } from './ExportRow';
import { KindParts } from './KindParts';
import { ListSearch } from './ListSearch';
import { ListSummary } from './ListSummary';
import { OpenedRecord } from './OpenedRecord';
import { wholeScreenForm } from './wholeScreenForm';

/** Everything above the rows. A form that takes the whole screen leaves out what belongs to the list. */
export function ListHeader() {
  const preface = useListState((list) => list.opening().props.listPreface);
  const isPosting = useListState((list) => wholeScreenForm(list) !== undefined);
  const { isWide } = useLayoutBreakpoint();
  const folds = useListState((list) => list.opening().props.foldsTools === true);
  const Tools = isWide ? ToolsOnADesk : folds ? FoldedTools : ToolsOnAPhone;
  return (
    <>
      {preface}
      {!isPosting && <KindParts place="quickActions" />}
      <KindParts place="savedNotice" />
      <KindParts place="posting" />
      {!isPosting && (
        <>
          <KindParts place="heading" />
          <Tools />
          <OpenedRecord />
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
      <KindParts place="belowSearch" />
      <KindParts place="createForm" />
      <DateFilterBar />
      <KindParts place="filters" />
      <KindParts place="pickers" />
      <KindParts place="panels" />
      <ExportRow />
    </>
  );
}

function FoldedTools() {
  return (
    <>
      <ListSearch />
      <KindParts place="createForm" />
      <View style={styles.fold}>
        <ExpandableDetails label="Filters and files">
          <KindParts place="belowSearch" />
          <DateFilterBar />
          <KindParts place="filters" />
          <KindParts place="pickers" />
          <KindParts place="panels" />
          <ExportRow />
        </ExpandableDetails>
      </View>
    </>
  );
}

/** The same in three lines: the rows need the height. What has no room beside the others takes a line of its own. */
function ToolsOnADesk() {
  return (
    <>
      <View style={styles.line}>
        <ListSearch />
        <KindParts place="belowSearch" />
        <KindParts place="pickers" />
        <DateFilterBar />
      </View>
      <View style={styles.line}>
        <KindParts place="filters" />
        <KindParts place="panels" />
      </View>
      <View style={styles.line}>
        <View style={styles.tools}>
          <ExportRow />
        </View>
        <KindParts place="createForm" />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  fold: { paddingHorizontal: PREMIUM_SPACE.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // They scroll sideways rather than push the button beside them into another line.
  tools: { flexGrow: 1, flexShrink: 1, flexBasis: 300 },
});
