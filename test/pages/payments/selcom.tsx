import { View } from 'react-native';

import { FundingDashboardCard } from '@/finance/payments/selcom/FundingDashboardCard';

import { ReviewRows } from '../kit/ReviewRows';

const nothing = () => {};

/** The company's account at Selcom, as the home page, a payment and its own screen show it. */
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
