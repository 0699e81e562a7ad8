import { useListState } from '@/resource-list/engine/useOpenList';

import { DateFilterBar } from './DateFilterBar';
import { ExportRow } from './ExportRow';
import { FirstLoadBanner } from './FirstLoadBanner';
import { KindParts } from './KindParts';
import { ListSearch } from './ListSearch';
import { ListSummary } from './ListSummary';
import { LoadNotice } from './LoadNotice';
import { wholeScreenForm } from './wholeScreenForm';

/** Everything above the rows. A form that takes the whole screen leaves out what belongs to the list. */
export function ListHeader() {
  const preface = useListState((list) => list.opening().props.listPreface);
  const isPosting = useListState((list) => wholeScreenForm(list) !== undefined);
  return (
    <>
      {preface}
      {!isPosting && <KindParts place="quickActions" />}
      <KindParts place="savedNotice" />
      <KindParts place="posting" />
      {!isPosting && (
        <>
          <FirstLoadBanner />
          <KindParts place="notice" />
          <LoadNotice />
          <KindParts place="heading" />
          <ListSearch />
          <KindParts place="belowSearch" />
          <KindParts place="aboveToolbar" />
          <ExportRow />
          <KindParts place="panels" />
          <DateFilterBar />
          <KindParts place="filters" />
          <KindParts place="flowForm" />
          <ListSummary />
          <KindParts place="createForm" />
        </>
      )}
    </>
  );
}
