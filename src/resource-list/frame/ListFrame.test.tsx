import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { clearModuleListMemory } from '@/core/caches/listCaches';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { OpenListContext } from '@/resource-list/engine/useOpenList';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests } from '../../../test/platform/httpTransport';
import { longTexts } from '../../../test/platform/longTextStore';
import { CardButton } from './CardButton';
import { ListFrame } from './ListFrame';

beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

function show(kind: Partial<RecordKind> = {}) {
  const list = openTestList({
    endpoint: '/cash-transfer',
    title: 'Cash Transfers',
    embedInModuleChrome: true,
    kinds: [{ ...kind }],
  });
  render(
    <OpenListContext value={list}>
      <ListFrame viewport={list.show} />
    </OpenListContext>,
  );
  return list;
}

it('asks for the next page, and says beside the button when it does not come', async () => {
  const source: RecordKind['source'] = () => ({
    async fetch({ offset }) {
      if (offset > 0) throw new Error('No');
      return { rows: [{ id: 1, amount: 5 }], extent: 'page' };
    },
  });
  show({ source });
  fireEvent.press(await screen.findByRole('button', { name: 'Load more cash transfers' }));
  await screen.findByRole('alert');
  screen.getByText('Records: 1');
});

it('says that nothing was found, but not while the list could not be loaded', async () => {
  answerRequests(() => ({ status: 500, data: {} }));
  const list = show();
  await screen.findByText('Retry');
  expect(screen.queryByText(/^No cash transfers|^Records/)).toBeNull();
  answerRequests(() => ({ data: { data: [] } }));
  await act(() => list.reload());
  await screen.findByText('No cash transfers yet.');
});

it('gives the screen to an open form until it is left', async () => {
  answerRequests(() => ({ data: { data: [{ id: 1, name: 'First' }] } }));
  const leave = jest.fn();
  show({
    posting: { isOpen: () => true, hasUnsavedChanges: () => false, shell: { title: () => 'New expense', leave } },
  });
  fireEvent.press(await screen.findByRole('button', { name: 'Back' }));
  expect(leave).toHaveBeenCalledTimes(1);
  expect(screen.queryByText(/^Records/)).toBeNull();
});

const reload = jest.fn(async () => {});

const editExpense: RowAction = (list, expense, again) => {
  const save = () => {
    list.closeDialog();
    void again();
  };
  list.openDialog(<Text onPress={save}>{`Editing ${expense.name}`}</Text>);
};

/** Like a supplier's details, which show expenses in the list of suppliers. */
function Expenses() {
  const action = { name: 'edit', run: editExpense, label: 'Edit expense' };
  return <CardButton row={{ id: 7, name: 'Diesel' }} action={action} reload={reload} />;
}

it('draws the dialog of an action, whichever kinds the list shows, and reads again what the caller named', async () => {
  answerRequests(() => ({ data: { data: [{ id: 1, name: 'First' }] } }));
  show({ header: { filters: Expenses } });
  fireEvent.press(await screen.findByText('Edit expense'));
  fireEvent.press(screen.getByText('Editing Diesel'));
  expect(screen.queryByText('Editing Diesel')).toBeNull();
  expect(reload).toHaveBeenCalledTimes(1);
});
