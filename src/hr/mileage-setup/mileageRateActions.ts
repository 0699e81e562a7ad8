import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText } from '@/core/json/jsonRecord';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import {
  buildDriverRateBody,
  buildOverstayBody,
  type MileageDriverRate,
  type OverstayLocation,
} from './driverPayRates';
import { normalizeLocationName } from './locationSearch';
import { DRIVER_RATES_PATH, type MileageSetupInternals } from './mileageSetupInternals';
import { isMileageSetupSaving, SAVE_IN_PROGRESS } from './mileageSetupState';
import { requireSavedValuesMatch, saveNewRecordOnce } from './saveNewRecordOnce';

/** Saves the rates of single drivers, and what all drivers get for waiting. */
export function createMileageRateActions({ token, viewModel, reads }: MileageSetupInternals) {
  const { getState, setState } = viewModel.store;
  return {
    async saveRate(): Promise<void> {
      const { draft, rate } = getState();
      if (isMileageSetupSaving(getState())) return;
      const body = buildDriverRateBody(draft.id, rate);
      await viewModel.runAction(
        'rate',
        async () => {
          const title = `The rate of ${rate.driver.label}`;
          const stored = await saveNewRecordOnce<MileageDriverRate>(token, {
            path: DRIVER_RATES_PATH,
            body,
            form: `driver rate ${draft.id} ${rate.driver.id} ${body.stage_sequence_no} ${rate.from}`,
            title,
            rows: () => getState().rates.value ?? [],
            read: reads.rates,
            isAlike: ({ driverId, stage, amount, from }, sent) =>
              driverId === sent.driver_employee_id &&
              stage === sent.stage_sequence_no &&
              amount === sent.amount &&
              from === sent.effective_from,
          });
          requireSavedValuesMatch(stored, title);
          return 'Driver-specific rate stored. Existing trip snapshots were not changed.';
        },
        'Driver rate was not saved.',
        SAVE_IN_PROGRESS,
      );
    },
    async saveOverstay(): Promise<void> {
      const { overstay } = getState();
      if (isMileageSetupSaving(getState())) return;
      await viewModel.runAction(
        'overstay',
        async () => {
          const stored = await saveNewRecordOnce<OverstayLocation>(token, {
            path: '/mileage/overstay/locations',
            body: buildOverstayBody(overstay),
            form: `overstay ${normalizeLocationName(overstay.name)}`,
            title: overstay.name,
            rows: () => getState().places.value ?? [],
            read: reads.places,
            isAlike: ({ name, rate, basis }, sent) =>
              normalizeLocationName(name) === normalizeLocationName(fieldText(sent.location_name)) &&
              rate === sent.rate_amount &&
              basis === sent.rate_basis,
          });
          requireSavedValuesMatch(stored, overstay.name);
          if (getState().overstay === overstay) {
            setState({ overstay: { ...overstay, name: '', rate: '', freeDays: '7' } });
          }
          return 'Overstay location stored. Mileage templates were not changed. Existing requests keep their stored rules.';
        },
        'Overstay location was not saved. Typed values were kept.',
        SAVE_IN_PROGRESS,
      );
    },
    async deactivate({ id }: OverstayLocation): Promise<void> {
      const isSure = await confirmAction(
        'Deactivate overstay location',
        'Deactivate this overstay location? Mileage templates stay.',
        { confirmText: 'Continue' },
      );
      if (!isSure) return;
      await viewModel.runAction(
        `deactivate ${id}`,
        async () => {
          await mutateAuthedResource('POST', apiPath`/mileage/overstay/locations/${id}/deactivate`, token, {});
          return 'Overstay location deactivated.';
        },
        'Overstay location was not changed.',
      );
    },
  };
}
