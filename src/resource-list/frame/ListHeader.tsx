import { StyleSheet, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useListState } from '@/resource-list/engine/useOpenList';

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
  const Filters = isWide ? FiltersOnADesk : FiltersOnAPhone;
  return (
    <>
      {preface}
      {!isPosting && <KindParts place="quickActions" />}
      <KindParts place="savedNotice" />
      <KindParts place="posting" />
      {!isPosting && (
        <>
          <KindParts place="notice" />
          <KindParts place="heading" />
          <Filters />
          <OpenedRecord />
        </>
      )}
    </>
  );
}

function FiltersOnAPhone() {
  return (
    <>
      <ListSearch />
      <KindParts place="belowSearch" />
      <KindParts place="aboveToolbar" />
      <ExportRow />
      <KindParts place="panels" />
      <DateFilterBar />
      <KindParts place="filters" />
      <KindParts place="pickers" />
      <KindParts place="flowForm" />
      <ListSummary />
      <KindParts place="createForm" />
    </>
  );
}

/** The same in three lines: the rows need the height. What has no room beside the others takes a line of its own. */
function FiltersOnADesk() {
  return (
    <>
      <View style={styles.line}>
        <View style={styles.search}>
          <ListSearch />
        </View>
        <KindParts place="belowSearch" />
        <KindParts place="pickers" />
      </View>
      <KindParts place="aboveToolbar" />
      <KindParts place="panels" />
      <View style={styles.line}>
        <DateFilterBar />
        <KindParts place="filters" />
      </View>
      <KindParts place="flowForm" />
      <View style={styles.line}>
        <ExportRow />
        <ListSummary />
        <KindParts place="createForm" />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  search: { flexGrow: 1, flexBasis: 320 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
});
