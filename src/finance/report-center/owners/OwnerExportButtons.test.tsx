import { render } from '@testing-library/react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { defaultTruckOwnerPeriod } from '@/records/owners/truckOwnerPeriod';

import { press } from '../../../../test/openScreen';
import { storedFiles } from '../../../../test/platform/fileStore';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { setShareSheet } from '../../../../test/platform/shareSheet';
import { OwnerExportButtons } from './OwnerExportButtons';

it('exports in the second file only whom the first has left over', async () => {
  jest.useFakeTimers();
  setShareSheet();
  answerRequests(() => ({ data: { data: [] } }));
  const active = Array.from({ length: 807 }, (_, index) => ({
    id: `owner ${index + 1}`,
    full_name: `Owner ${index + 1}`,
  }));
  const period = defaultTruckOwnerPeriod();
  const owners = { token: 'token', period, search: '', found: 807, active, mayLackOwners: false };
  render(<OwnerExportButtons isLoading={false} owners={owners} onIncludeAll={() => {}} />);
  await press('More export files (1)');
  await press('Part 2 · rows 801–807 CSV');
  expect(fieldText([...storedFiles.values()][0]).match(/^Owner \d+/gm)).toEqual(
    active.slice(800).map(({ full_name }) => full_name),
  );
});
