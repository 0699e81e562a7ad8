/*
 * Shows the premium, levy and total of an insurance card for correction, and keeps a printed total
 * apart from a calculated one. The total in the field is the one that counts. The printed and
 * calculated totals appear below it when they differ, and the calculated one replaces it when the
 * user presses the button. The totalCalculated flag records that choice, and typing a total clears
 * it.
 */
import { Text, View } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type SharedFileDocumentProps, SharedFileField } from './SharedFileField';

/** Users can see whether an insurance card's total was printed on it or only calculated. */
export function CoverAmounts({ viewModel, paper }: SharedFileDocumentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { category, premium, levy, totalAmount, ocrTotal, calculatedTotal, totalCalculated, currency } = paper.intake;
  // Tests for undefined, not for empty text. A field that the user has cleared holds '' and so
  // doesn't make the section disappear.
  if (!category && [premium, levy, totalAmount, calculatedTotal].every((amount) => amount === undefined)) return null;
  const named = (label: string) => (currency ? `${label} (${currency})` : label);
  const written = formatDecimalAmountTyping;
  // Both totals go through the same formatter, so a mere difference in writing doesn't count. With
  // 120000 in the field and 118000 calculated, the button is offered. Once pressed, both are
  // 118000 and it goes away.
  const isOther = (total: string | undefined) => total && written(total) !== written(totalAmount);
  // Without "as const", holds would widen to string and no longer fit the field's prop.
  const at = { viewModel, paper, holds: 'amount' } as const;
  return (
    <>
      <View style={styles.fields}>
        <SharedFileField {...at} field="premium" label={named('Premium')} />
        <SharedFileField {...at} field="levy" label={named('Tax & Levy')} />
        <SharedFileField
          {...at}
          field="totalAmount"
          label={named('Total amount')}
          change={(intake, text) => ({ ...intake, totalAmount: text, totalCalculated: false })}
        />
      </View>
      {isOther(ocrTotal) && (
        <Text style={styles.message}>{`Printed total from OCR (unverified): ${written(ocrTotal)}`}</Text>
      )}
      {isOther(calculatedTotal) && (
        <View style={{ alignItems: 'flex-start', gap: PREMIUM_SPACE.xs }}>
          <Text style={styles.message}>
            {`Calculated total (premium + tax & levy): ${written(calculatedTotal)}. This was not read from the card.`}
          </Text>
          <ActionButton
            label={`Use calculated total ${written(calculatedTotal)}`}
            tone="plain"
            onPress={() =>
              viewModel.change(paper.key, (intake) => ({
                ...intake,
                totalAmount: calculatedTotal,
                totalCalculated: true,
              }))
            }
          />
        </View>
      )}
      {totalCalculated && totalAmount && (
        <Text style={styles.hint}>
          This total is the calculated premium + tax & levy you confirmed. It was not read from the card.
        </Text>
      )}
      <Text style={styles.hint}>
        These amounts stay on this document. They are not posted as an expense or a transfer.
      </Text>
    </>
  );
}
