import { Pressable, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { Spinner } from '@/ui/icons/Spinner';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import {
  buildPlansOverview,
  buildSupplierPlanSummaries,
  filterPlansByStatus,
  type PlanStatusFilter,
  type SupplierPlanSummary,
} from './orderPlan';
import { PlansError } from './PlansError';

interface PlansSummaryProps {
  readonly status: PlanStatusFilter;
  onChoose?(supplier: { readonly id: string; readonly query: string }): void;
}

/** Shown until the user chooses a supplier. */
export function PlansSummary({ status, onChoose }: PlansSummaryProps) {
  const styles = useStyles(buildPlanStyles);
  const { state, today } = useOrderPlansContext();
  const { plans, isLoadingPlans, arePlansLoaded } = state;
  const suppliers = buildSupplierPlanSummaries(plans, status, today);
  const sums = buildPlansOverview(filterPlansByStatus(plans, status), today);
  return (
    <View style={styles.step}>
      <View style={styles.card}>
        <Text role="heading" style={styles.strong}>
          Summary · Muhtasari wa payment plans
        </Text>
        {isLoadingPlans && <Spinner />}
        {isLoadingPlans && !arePlansLoaded && <Text style={styles.text}>Loading payment plans…</Text>}
        <PlansError />
        {sums.planCount > 0 && (
          <>
            <Text style={styles.text}>{`Suppliers with plans: ${suppliers.length}`}</Text>
            <Text style={styles.text}>
              {`Plans: ${sums.planCount} · Active: ${sums.activeCount} · Due: ${sums.dueCount}`}
            </Text>
            <Text style={styles.strong}>
              {keepFactsTogether(`Plan total (all): ${formatMoneyWhole(sums.totalCommitment)}`)}
            </Text>
            <Text style={styles.text}>
              {keepFactsTogether(
                `Paid on plans: ${formatMoneyWhole(sums.paidOnPlan)} · Plan remaining: ${formatMoneyWhole(sums.planRemaining)}`,
              )}
            </Text>
            <Text style={styles.text}>
              {keepFactsTogether(`Order unpaid (active plans): ${formatMoneyWhole(sums.orderUnpaid)}`)}
            </Text>
          </>
        )}
        {arePlansLoaded && sums.planCount === 0 && (
          <Text style={styles.text}>No payment plans yet. Choose a supplier below to create one.</Text>
        )}
      </View>
      {suppliers.length > 0 && onChoose && (
        <>
          <Text role="heading" style={styles.strong}>
            {`By supplier (${suppliers.length})${isLoadingPlans ? ' …' : ''}`}
          </Text>
          <Text style={styles.hint}>Tap a supplier to open their orders and plans.</Text>
          {suppliers.map((supplier) => (
            <SupplierLine
              key={supplier.supplierId}
              supplier={supplier}
              onPress={() => onChoose({ id: supplier.supplierId, query: supplier.supplierName })}
            />
          ))}
        </>
      )}
      <Text style={styles.hint}>Or type a supplier name above to manage one supplier.</Text>
    </View>
  );
}

function SupplierLine({ supplier, onPress }: { readonly supplier: SupplierPlanSummary; onPress(): void }) {
  const styles = useStyles(buildPlanStyles);
  const { supplierName, planCount, activeCount, dueCount } = supplier;
  const due = dueCount > 0 ? ` · Due: ${dueCount}` : '';
  return (
    <Pressable
      role="button"
      aria-label={`${supplierName}. Plans: ${planCount}${due}`}
      onPress={onPress}
      style={[styles.card, styles.split, dueCount > 0 && styles.waits]}
    >
      <View style={styles.facts}>
        <Text style={styles.strong}>{supplierName}</Text>
        <Text style={[styles.hint, dueCount > 0 && styles.warningText]}>
          {`Plans: ${planCount} · Active: ${activeCount}${due}`}
        </Text>
      </View>
      <View style={styles.figures}>
        <Text style={styles.text}>
          {keepFactsTogether(
            `Plan total: ${formatMoneyWhole(supplier.totalCommitment)} · Remaining: ${formatMoneyWhole(supplier.planRemaining)}`,
          )}
        </Text>
        <Text style={styles.hint}>
          {keepFactsTogether(
            `Paid: ${formatMoneyWhole(supplier.paidOnPlan)} · Order unpaid: ${formatMoneyWhole(supplier.orderUnpaid)}`,
          )}
        </Text>
      </View>
    </Pressable>
  );
}
