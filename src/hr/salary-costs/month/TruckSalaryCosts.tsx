import { View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';

import { PostedSalaryTruckCostPanel } from './PostedSalaryTruckCostPanel';
import { TruckSalaryCostPanel } from './TruckSalaryCostPanel';

interface TruckSalaryCostsProps {
  readonly token: string;
  readonly truckId: string;
}

/** Salary and monthly costs, for the page of one truck. */
export function TruckSalaryCosts({ token, truckId }: TruckSalaryCostsProps) {
  return (
    <View style={GAP}>
      <TruckSalaryCostPanel token={token} truckId={truckId} />
      <PostedSalaryTruckCostPanel key={truckId} token={token} truckId={truckId} />
    </View>
  );
}

const GAP = { gap: PREMIUM_SPACE.md };
