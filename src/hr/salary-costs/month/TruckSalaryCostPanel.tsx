import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { readTruckSalaryCost, type TruckSalaryCost } from './truckSalaryCost';

interface TruckSalaryCostPanelProps {
  readonly token: string;
  readonly truckId: string;
}

const HELP =
  'Allocated cost is total employer cost. Salary payment recorded and outstanding are net pay. A cost line does not mean the salary has been paid.';

/** The employees whose salary cost a truck bears this month. */
export function TruckSalaryCostPanel({ token, truckId }: TruckSalaryCostPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { fifteenth = '', monthEnd = '' } = payrollMonthPeriod(useCurrentDay(businessDay)) ?? {};
  const [isFifteenth, setFifteenth] = useState(false);
  // Opens all rows together, and stays open for another day or truck.
  const [isOpen, setOpen] = useState(false);
  const on = isFifteenth ? fifteenth : monthEnd;
  return (
    <View role="group" aria-label="Employee salary and split monthly cost" style={styles.card}>
      <PageHead title="Employee salary and split monthly cost" help={HELP} />
      <View style={styles.row}>
        <ChoiceChip
          label={`${INSTALLMENT_NAMES['15th'].name} ${fifteenth}`}
          selected={isFifteenth}
          onPress={() => setFifteenth(true)}
        />
        <ChoiceChip
          label={`${INSTALLMENT_NAMES['Month end'].name} ${monthEnd}`}
          selected={!isFifteenth}
          onPress={() => setFifteenth(false)}
        />
      </View>
      <CostOfDay
        key={`${truckId} ${on}`}
        token={token}
        truckId={truckId}
        on={on}
        isOpen={isOpen}
        onToggle={() => setOpen(!isOpen)}
      />
    </View>
  );
}

interface CostOfDayProps extends TruckSalaryCostPanelProps {
  readonly on: string;
  readonly isOpen: boolean;
  onToggle(): void;
}

interface CostState {
  readonly cost: Loaded<TruckSalaryCost>;
}

function CostOfDay({ token, truckId, on, isOpen, onToggle }: CostOfDayProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => {
    const first: CostState = { cost: LOADING };
    const created = createViewModel(first);
    autoLoadField<CostState, 'cost'>(created, 'cost', {
      dependsOn: ['/hr/trucks'],
      load: async () => {
        const path = `${apiPath`/hr/trucks/${truckId}/salary-costs`}?${new URLSearchParams({ on })}`;
        const failure = 'Salary cost for this truck is not available.';
        return readTruckSalaryCost(await withReadableError(fetchAuthedResource(path, token), failure));
      },
    });
    return created;
  });
  useAutoReload(viewModel);
  const { value: cost, message } = useStore(viewModel.store).cost;
  return (
    <>
      <ReadFailure message={message} onRetry={viewModel.load} />
      {!cost && !message && <Text style={styles.hint}>Loading…</Text>}
      {cost && (
        <>
          {cost.note !== '' && <Text style={styles.hint}>{cost.note}</Text>}
          <Text style={styles.strong}>{`Counted in this truck’s month ${formatShillingsOrDash(cost.counted)}`}</Text>
          <Text style={styles.text}>
            {`Shown on ${cost.paymentDate || on}: allocated cost ${formatShillingsOrDash(cost.allocated)}. Opening the lines below does not add that amount again.`}
          </Text>
          {cost.rows.length === 0 && <Text style={styles.text}>No salary allocation for this truck on this date.</Text>}
          {cost.rows.map(({ heading, employees }, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two costs may have the same name and amount
            <View key={row}>
              <Pressable role="button" aria-expanded={isOpen} onPress={onToggle} style={HEADING}>
                <Text style={styles.strong}>{`${isOpen ? '▾' : '▸'} ${heading}`}</Text>
              </Pressable>
              {isOpen &&
                employees.map(({ name, facts }) => (
                  <View key={name} style={LINES}>
                    <Text style={styles.strong}>{name}</Text>
                    <Text selectable style={styles.text}>
                      {facts.join('\n')}
                    </Text>
                  </View>
                ))}
            </View>
          ))}
        </>
      )}
    </>
  );
}

const HEADING = { minHeight: 44, justifyContent: 'center' } as const;
const LINES = { paddingBottom: 12, paddingLeft: 16 };
