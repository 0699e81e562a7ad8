import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ownerTitle, readOwnerPhoneForExport } from '@/records/owners/ownerIdentity';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Icon } from '@/ui/icons/Icon';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

import type { ExcludedOwners } from './excludedOwners';
import { OwnerBalanceFigures } from './OwnerBalanceFigures';
import { getBalancesStartDate, getOwnerBalance, type OwnerBalanceLoader } from './ownerBalanceLoader';
import { buildOwnerRowStyles } from './ownerRowStyles';

interface OwnerCardProps {
  readonly owner: JsonRecord;
  readonly balances: OwnerBalanceLoader;
  readonly isIncluded: boolean;
  readonly onToggle: ExcludedOwners['setIncluded'];
  onOpen(): void;
  /** True after the user has closed this owner's report. The card then scrolls back into view. */
  readonly isReturnedTo: boolean;
  onReturned(): void;
}

export function OwnerCard(props: OwnerCardProps) {
  const { owner, balances, isIncluded, onToggle, onOpen } = props;
  const card = useScrollIntoView(props.isReturnedTo, props.onReturned);
  const styles = useStyles(buildOwnerRowStyles);
  const { isWide } = useLayoutBreakpoint();
  const id = fieldText(owner.id);
  const balance = useStore(balances.store, (state) => getOwnerBalance(state, owner));
  const from = useStore(balances.store, getBalancesStartDate);
  const [title, phone] = [ownerTitle(owner), readOwnerPhoneForExport(owner)];
  const choice = isIncluded ? 'In export' : 'Excluded';
  return (
    <View ref={card} style={[styles.row, styles.card, isWide && styles.wide, !isIncluded && styles.excluded]}>
      <View style={[styles.head, isWide && styles.column]}>
        <View style={styles.person}>
          <Pressable
            role="button"
            aria-label={`Load owner report: ${title}`}
            onPress={onOpen}
            style={({ pressed }) => [styles.opener, pressed && styles.pressed]}
          >
            <Text style={[styles.name, styles.link]}>{title}</Text>
          </Pressable>
          {phone !== '' && <Text selectable style={styles.text}>{`Phone: ${phone}`}</Text>}
        </View>
        <CheckPressable
          checked={isIncluded}
          aria-label={`${choice}: ${title}`}
          onPress={() => void onToggle([id], !isIncluded)}
          style={({ pressed }) => [styles.choice, pressed && styles.pressed]}
        >
          <Icon name={isIncluded ? 'checkbox' : 'square-outline'} size={20} color={styles.text.color} />
          <Text style={styles.text}>{choice}</Text>
        </CheckPressable>
      </View>
      {balance ? (
        <OwnerBalanceFigures balance={balance} from={from} />
      ) : (
        <Text style={[styles.text, isWide ? styles.waitingWide : styles.waiting]}>Loading balances…</Text>
      )}
    </View>
  );
}
