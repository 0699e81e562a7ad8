import { MyExpensesCard } from './MyExpensesCard';
import type { PostingHistoryProps } from './postingHistoryState';
import { TransfersCard } from './TransfersCard';
import { WhoPostedCard } from './WhoPostedCard';

/** Shows who entered which money records. */
export function PostingHistory({ data, history }: PostingHistoryProps) {
  return (
    <>
      <MyExpensesCard data={data} history={history} />
      <TransfersCard data={data} history={history} />
      <WhoPostedCard data={data} history={history} />
    </>
  );
}
