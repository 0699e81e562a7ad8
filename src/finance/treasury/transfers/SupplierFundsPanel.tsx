import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readAmount } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { fetchSupplierFunds, type SupplierFunds } from '@/records/suppliers/supplierFunds';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import { firstAuthorisedSupplierLabel } from '@/records/suppliers/supplierNames';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { ShownInParts } from '@/ui/lists/ShownInParts';

const DATE = fieldList('date', 'created_at');

/** A supplier's available funds and their history. They reload together with the list. */
export function SupplierFundsPanel({ supplier }: { readonly supplier: ListChoice }) {
  const styles = useStyles(buildStyles);
  const { id, label } = supplier;
  const funds = useSupplierFunds(id);
  const available = funds.value?.available_amount ?? null;
  const name = firstAuthorisedSupplierLabel(label, rememberedAuthorisedSupplierName(id)) || '…';
  return (
    <View style={styles.panel}>
      <Text style={styles.name}>{name}</Text>
      {funds.status === 'loading' ? (
        <Spinner aria-label={`Loading the funds of ${name}`} />
      ) : (
        <Text style={styles.line}>{available === null ? '—' : `Available ${formatMoney(available)}`}</Text>
      )}
      <FieldError message={funds.message} />
      {funds.value && (
        <ExpandableDetails label="View balance history">
          {funds.value.balance_history.length === 0 && <Text style={styles.line}>No balance additions.</Text>}
          <ShownInParts
            items={funds.value.balance_history}
            renderItem={(entry, index) => (
              <Text key={index} style={styles.line}>
                {entryText(entry)}
              </Text>
            )}
          />
        </ExpandableDetails>
      )}
    </View>
  );
}

function useSupplierFunds(id: string): Loaded<SupplierFunds> {
  const token = useListState((list) => list.getSetup().session.token);
  const answers = useListState((list) => list.read(loadStateSlice).answerCount);
  const [held, setHeld] = useState<{ readonly id: string; readonly funds: Loaded<SupplierFunds> } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a transfer, which reloads the list, has changed the funds.
  useEffect(() => {
    if (!token) return undefined;
    let isWanted = true;
    const put = (change: (before: Loaded<SupplierFunds>) => Loaded<SupplierFunds>) => {
      if (isWanted) setHeld((before) => ({ id, funds: change(before?.id === id ? before.funds : LOADING) }));
    };
    fetchSupplierFunds(token, id).then(
      (funds) => put(() => ready(funds)),
      (error: unknown) => put((before) => failed(before, parseApiError(error, 'Could not load supplier balance.'))),
    );
    return () => {
      isWanted = false;
    };
  }, [token, id, answers]);
  return held?.id === id ? held.funds : LOADING;
}

function entryText(entry: JsonRecord): string {
  const amount = readAmount(entry);
  const money = amount === null ? '—' : formatMoney(amount);
  return joinFilled([formatDisplayDateOnly(firstFilledText(entry, DATE)), money, fieldText(entry.description)], ' · ');
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { flexGrow: 1, flexBasis: 200 },
    name: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.ink },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
  });
