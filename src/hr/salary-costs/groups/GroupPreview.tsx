import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { equalSplitSummary } from '../selection/truckShares';
import type { CostGroupDraft } from './costGroupDraft';
import type { SalaryCostGroupPreview } from './groupAllocation';

interface GroupPreviewProps {
  readonly preview: SalaryCostGroupPreview;
  readonly entries: CostGroupDraft;
}

/** The amount for each truck, before the group is saved. */
export function GroupPreview({ preview, entries }: GroupPreviewProps) {
  const styles = useStyles(buildCardPageStyles);
  const { month, trucks, employees, employerCostTotal, groupAllocatedTotal, companyShareTotal } = preview;
  const money = formatMoneyWhole;
  const title = `Before saving · ${preview.groupName || entries.name.trim() || 'Draft group'} · ${month}`;
  const shares = new Map(entries.employees.map(({ id, sharePercent }) => [id, sharePercent.trim()]));
  return (
    <View role="group" aria-label={title} style={[styles.card, styles.waiting]}>
      <Text role="heading" style={styles.strong}>
        {title}
      </Text>
      {entries.method === 'equal' && (
        <Text style={styles.text}>{equalSplitSummary(trucks.map(({ amount }) => amount))}</Text>
      )}
      <Text style={styles.hint}>
        {`Only the ${trucks.length} selected trucks receive this group. Employer cost is not net pay.`}
      </Text>
      <View style={styles.halves}>
        <View style={styles.half}>
          <ShownInParts
            items={trucks}
            renderItem={({ truckId, plate, amount }) => (
              <Text key={truckId} style={styles.text}>{`${plate} combined ${money(amount)}`}</Text>
            )}
          />
        </View>
        <View style={styles.half}>
          <ShownInParts
            items={employees}
            renderItem={({ id, name, employerCost, lines, allocatedTotal, companyShare }) => (
              <View key={id}>
                <Text style={styles.text}>
                  {`${name} · employer cost ${money(employerCost)} · this group’s share ${shares.get(id) || 100}%`}
                </Text>
                <Text style={styles.hint}>
                  {lines.map(({ plate, amount }) => `${plate}: ${money(amount)}`).join(' · ')}
                </Text>
                <Text style={styles.hint}>
                  {`Employee total ${money(allocatedTotal)}. Company / office share ${money(companyShare)}.`}
                </Text>
              </View>
            )}
          />
        </View>
      </View>
      <Text style={styles.strong}>
        {`Group total ${money(groupAllocatedTotal)}. Company / office share ${money(companyShareTotal)}. Employer cost ${money(employerCostTotal)}.`}
      </Text>
    </View>
  );
}
