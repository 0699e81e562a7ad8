import { setBuildConfig } from '../../../test/platform/buildConfig';
import {
  canExportTruckOwnerFullReportZip,
  getAppBuildVariant,
  getChildBuildProfile,
  isChildSchoolApp,
  isManagementApp,
  isOwnerHarboApp,
  isQimOperationsApp,
} from './buildVariant';

const edition = () => ({
  owner: isOwnerHarboApp(),
  child: isChildSchoolApp(),
  operations: isQimOperationsApp(),
  management: isManagementApp(),
  ownerZip: canExportTruckOwnerFullReportZip(),
});
const company = { owner: false, child: false, operations: false, management: false, ownerZip: true };

it.each([
  ['no settings', {}, company],
  ['a management build with blanks', { appBuildVariant: ' management ' }, { ...company, management: true }],
  ['a management build in capitals', { appBuildVariant: 'Management' }, company],
  [
    'an operations build',
    { appBuildVariant: 'harbo-qim-operations' },
    { ...company, operations: true, ownerZip: false },
  ],
  ['an owner build', { appVariant: 'owner' }, { ...company, owner: true }],
  ['an owner build in capitals', { appVariant: 'Owner' }, company],
  ['a child build', { appVariant: 'child' }, { ...company, child: true }],
])('reads %s', (_case, settings, expected) => {
  setBuildConfig({ settings });
  expect(edition()).toEqual(expected);
});

it('falls back where a setting is of no use', () => {
  setBuildConfig({ settings: { appBuildVariant: 5, childProfile: { id: 7, name: 'Neema' } } });
  expect([getAppBuildVariant(), getChildBuildProfile()]).toEqual(['ceo', null]);
});
