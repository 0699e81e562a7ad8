import { View } from 'react-native';

import { FundingDashboardCard } from '@/finance/payments/selcom-balance/FundingDashboardCard';

import { ReviewRows } from '../kit/ReviewRows';

const nothing = () => {};

/** The balance of the company's Selcom account, as shown on the home page, in a payment and on its own screen. */
export default function Selcom() {
  return (
    <ReviewRows paths={['/roles']}>
      {(token) => (
        <View style={{ gap: 16 }}>
          <FundingDashboardCard token={token} view="home" onViewStatement={nothing} onFundAccount={nothing} />
          <FundingDashboardCard token={token} view="compact" selectedPrincipal={50_000_000} />
          <FundingDashboardCard token={token} selectedPrincipal={1_000_000} selectedFeesKnown selectedFees={1500} />
          <FundingDashboardCard token="" view="compact" />
        </View>
      )}
    </ReviewRows>
  );
}
