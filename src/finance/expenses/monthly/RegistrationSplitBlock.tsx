import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import {
  isNonChargeableTruck,
  type RegistrationSplitLine,
  registrationSplitPreview,
} from '@/records/expenses/monthly/registrationTrucks';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { monthlyExpenseForms } from './monthlyExpenseForm';
import {
  buildRegistrationSplitQuery,
  changeSplitTruckReason,
  getRegistrationSplit,
  loadRegistrationSplitTrucks,
  toggleSplitTruck,
} from './registrationSplit';

/** Lists the trucks with the chosen registration name. The user can leave out single ones. */
export function RegistrationSplitBlock() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  const { draft } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const split = useListState((open) => getRegistrationSplit(open, draft));
  const question = buildRegistrationSplitQuery(draft);
  const load = () => void loadRegistrationSplitTrucks(list, question);
  useEffect(() => void loadRegistrationSplitTrucks(list, question), [list, question]);

  if (split.status === 'idle') return null;
  if (split.status === 'loading') return <Text style={styles.hint}>Loading trucks for this registration…</Text>;
  if (split.error) {
    return (
      <View style={styles.row}>
        <Text role="alert" style={[styles.warning, styles.shrinks]}>
          {split.error}
        </Text>
        <ActionButton label="Retry" tone="quiet" onPress={load} />
      </View>
    );
  }
  if (split.trucks.length === 0) {
    return <Text style={styles.warning}>No active trucks found for this registration name.</Text>;
  }
  const { lines, includedCount, total } = registrationSplitPreview(split, draft.amount);
  const title = `Selected ${includedCount} ${includedCount === 1 ? 'truck' : 'trucks'}`;
  return (
    <View role="group" aria-label="Trucks with this registration name" style={styles.innerBox}>
      <Text style={styles.strong}>{title}</Text>
      <Text style={styles.hint}>
        Default: active, non-QA trucks for this registration. Inactive are not added automatically.
      </Text>
      <Text style={styles.hint}>{split.note}</Text>
      <View style={own.lines}>
        {lines.map((line) => (
          <TruckLine key={line.key} line={line} reason={split.reasons[line.key] ?? ''} />
        ))}
      </View>
      {includedCount === 0 && <Text style={styles.warning}>Keep at least one eligible truck in the split.</Text>}
      {total === null ? (
        <Text style={styles.hint}>Enter the total amount above to see each truck's share.</Text>
      ) : (
        <Text style={styles.strong}>{`Total posted: ${formatMoney(total)}`}</Text>
      )}
    </View>
  );
}

function TruckLine({ line, reason }: { readonly line: RegistrationSplitLine; readonly reason: string }) {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  const { plate, isActive, isIncluded, isFixture, isSelectedByDefault, share, statusNote } = line;
  const add = isActive ? '+ Add back' : '+ Include w/ reason';
  const action = isIncluded ? '× Remove' : add;
  return (
    <View style={own.line}>
      <View style={own.facts}>
        <Text style={[styles.text, styles.shrinks, !isIncluded && own.left]}>
          {`${plate} · ${isActive ? 'active' : 'inactive'}${share === null ? '' : ` · ${formatMoney(share)}`}`}
        </Text>
        {isNonChargeableTruck(line) ? (
          isFixture && <Text style={styles.hint}>Test truck: not charged</Text>
        ) : (
          <SmallButton label={action} aria-label={`${action} ${plate}`} onPress={() => toggleSplitTruck(list, line)} />
        )}
      </View>
      {!isIncluded && !isSelectedByDefault && <Text style={styles.hint}>{statusNote}</Text>}
      {isIncluded && !isActive && (
        <FormTextField
          label="Reason to include inactive truck *"
          value={reason}
          onChangeText={(text) => changeSplitTruckReason(list, line, text)}
        />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl },
    line: {
      flexGrow: 1,
      flexBasis: 290,
      maxWidth: 360,
      paddingBottom: 2,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    facts: {
      minHeight: 34,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
    },
    left: { textDecorationLine: 'line-through', color: palette.muted },
  });
