import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { openWebPage } from '@/platform/links';
import { expenseLooksPaidOrLinked, presentRouteExpenseFields } from '@/records/expenses/lists/expensePresentation';
import { ActionButton, type ButtonTone } from '@/ui/buttons/ActionButton';
import { ExpenseMoveButton } from '@/ui/expenses/ExpenseMoveButton';

import { Fact } from '../cards/Fact';
import { createPremiumStyles } from '../screen/tripsStyles';
import { buildRouteExpenseFacts } from './buildRouteExpenseFacts';

interface RouteExpenseReviewCardProps {
  readonly expense: JsonRecord;
  /** The position of the expense in its list, counted from 0. */
  readonly index?: number;
  /** Whether the route or the trip of the expense is closed. */
  readonly closedRecord?: boolean;
  readonly closedReason?: string;
  readonly allowView?: boolean;
  readonly allowEdit?: boolean;
  readonly allowDelete?: boolean;
  readonly allowAdminVoid?: boolean;
  /** Whether this expense is being saved or deleted right now. */
  readonly mutating?: boolean;
  /** Disables all buttons while any change is being saved. */
  readonly locked?: boolean;
  readonly onView?: () => void;
  readonly onEdit?: () => void;
  readonly onReopen?: () => void;
  readonly onDelete?: () => void;
  readonly onAdminVoid?: () => void;
  /** If given, administrators can move the expense to another route. */
  readonly onMoved?: () => void;
  readonly footer?: ReactNode;
}

const PAID_NOTICE =
  'This expense is paid or linked. It is not hard-deleted. Use an authorised reversal if you have permission.';
const CLOSED_NOTICE =
  'This route is closed. Expense create/edit/delete still follow your normal permissions — reopen is not required.';

/** One expense of a route. The parent component decides what the user may do. */
export function RouteExpenseReviewCard({ expense, index, footer, ...props }: RouteExpenseReviewCardProps) {
  const styles = useStyles(createPremiumStyles);
  const shown = presentRouteExpenseFields(expense);
  const isPaidOrLinked = expenseLooksPaidOrLinked(expense);
  const { attachmentUrl, attachmentLabel } = shown;
  const notice = noticeOf(props, isPaidOrLinked);
  return (
    <View role="group" aria-label={`Expense ${shown.title}`} style={styles.innerCard}>
      <Text style={styles.title}>{index === undefined ? shown.title : `${index + 1}. ${shown.title}`}</Text>
      <View style={styles.facts}>
        {buildRouteExpenseFacts(shown).map(({ label, value }) => (
          <Fact key={label} label={label} value={value} />
        ))}
      </View>
      {attachmentUrl ? (
        <Pressable role="link" onPress={() => void openWebPage(attachmentUrl).catch(() => {})}>
          <Text style={[styles.link, layout.receipt]}>{`Receipt / attachment: ${attachmentLabel}`}</Text>
        </Pressable>
      ) : (
        attachmentLabel && <Fact label="Receipt / attachment: " value={attachmentLabel} />
      )}
      {notice && <Text style={[styles.text, styles.warning]}>{notice}</Text>}
      <ExpenseButtons {...props} expense={expense} isPaidOrLinked={isPaidOrLinked} />
      {footer}
    </View>
  );
}

type Rights = Omit<RouteExpenseReviewCardProps, 'expense' | 'index' | 'footer'>;

interface ExpenseButtonsProps extends Rights {
  readonly expense: JsonRecord;
  readonly isPaidOrLinked: boolean;
}

function noticeOf({ allowDelete, closedRecord, closedReason }: Rights, isPaidOrLinked: boolean): string | null {
  if (isPaidOrLinked && allowDelete) return PAID_NOTICE;
  return closedRecord ? (closedReason ?? CLOSED_NOTICE) : null;
}

function ExpenseButtons({ expense, isPaidOrLinked, ...props }: ExpenseButtonsProps) {
  const styles = useStyles(createPremiumStyles);
  const { allowView = true, mutating = false, locked = mutating } = props;
  const canRemove = !isPaidOrLinked;
  const buttons: readonly (readonly [label: string, tone: ButtonTone, press: false | undefined | (() => void)])[] = [
    ['View expense', 'plain', allowView && props.onView],
    [mutating ? 'Saving…' : 'Edit', 'plain', props.allowEdit && props.onEdit],
    ['Reopen route (optional)', 'quiet', props.closedRecord && props.onReopen],
    ['Void (admin)', 'danger', canRemove && props.allowAdminVoid && props.onAdminVoid],
    ['Delete', 'danger', canRemove && props.allowDelete && props.onDelete],
  ];
  const offered = buttons.filter(([, , press]) => press);
  if (offered.length === 0 && !props.onMoved) return null;
  return (
    <View style={styles.buttons}>
      {props.onMoved && <ExpenseMoveButton expense={expense} onMoved={props.onMoved} />}
      {offered.map(
        ([label, tone, press]) =>
          press && (
            <ActionButton
              key={label}
              label={label}
              tone={tone}
              disabled={locked}
              onPress={press}
              style={layout.button}
            />
          ),
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  receipt: { lineHeight: 44 },
  button: { minHeight: 44 },
});
