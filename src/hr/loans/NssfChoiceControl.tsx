/*
 * Shows an employee's NSSF setting and lets permitted users replace it from a chosen day. Pressing
 * a choice posts it with the day, then the resulting sentence goes both to the caller and to the
 * notice in this card. A small view model with an empty state supplies the busy tracking and the
 * error handling.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { createViewModel } from '@/core/view-models/viewModel';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NOTHING_TOLD, Notice } from '@/ui/pages/Notice';

interface NssfChoiceControlProps {
  readonly token: string;
  readonly employeeId: string;
  readonly employeeName: string;
  /** The current setting. */
  readonly label?: string;
  readonly note?: string;
  readonly advanceNote?: string;
  /**
   * Only decides what is displayed: the date and buttons, or a sentence saying who can change the
   * setting.
   */
  readonly canChoose: boolean;
  readonly onSaved?: (message: string) => void;
}

const CHOICES = [
  { deduct: true, label: 'Deduct NSSF' },
  { deduct: false, label: 'Do not deduct NSSF' },
] as const;

/** Sets whether NSSF is deducted from an employee's pay, starting on a chosen day. */
export function NssfChoiceControl({
  token,
  employeeId,
  employeeName,
  label,
  note,
  advanceNote,
  canChoose,
  onSaved,
}: NssfChoiceControlProps) {
  const styles = useStyles(buildCardPageStyles);
  // The function itself is passed, so React calls it once, on mount, and later renders keep the
  // day the user picked.
  const [day, setDay] = useState(businessDay);
  const [told, setTold] = useState(NOTHING_TOLD);
  // Created once per mount, so a running save keeps its busy state across renders. React keeps
  // setTold stable, which lets this first closure go on reporting.
  const [viewModel] = useState(() => createViewModel({}, (text, isError) => setTold({ text, isError })));
  // Holds the label of the choice being saved, given as the last argument of runAction, so just
  // the pressed button shows as busy.
  const working = useStore(viewModel.store, ({ busy }) => busy.get('nssf'));

  const save = ({ deduct, label: choice }: (typeof CHOICES)[number]) =>
    viewModel.runAction(
      'nssf',
      async () => {
        // The day is the one on screen when the button was pressed; changing the date during the
        // request doesn't alter what is sent or reported.
        const body = { deduct, effective_on: day };
        await mutateAuthedResource('POST', apiPath`/hr/employees/${employeeId}/nssf-setting`, token, body);
        const sentence = `${employeeName}: ${choice} from ${day}. Saved payroll was not changed.`;
        // Reached only after the request has succeeded. On a failure the caller hears nothing and
        // the notice shows the error.
        onSaved?.(sentence);
        return sentence;
      },
      'Could not save the NSSF choice. The previous setting is unchanged.',
      choice,
    );

  return (
    <View role="group" aria-label="NSSF" style={styles.card}>
      <Text role="heading" style={styles.strong}>
        {label || 'NSSF not chosen'}
      </Text>
      {[note, advanceNote].filter(Boolean).map((text) => (
        <Text key={text} style={styles.hint}>
          {text}
        </Text>
      ))}
      {canChoose ? (
        <>
          <View style={styles.fields}>
            <View style={styles.small}>
              <DatePickField label="NSSF effective date" value={day} onChange={setDay} proposesToday />
            </View>
          </View>
          <View style={styles.row}>
            {CHOICES.map((choice) => (
              <ActionButton
                key={choice.label}
                tone="plain"
                label={choice.label}
                accessibilityLabel={`${choice.label} for ${employeeName}`}
                busy={working === choice.label}
                onPress={() => void save(choice)}
              />
            ))}
          </View>
        </>
      ) : (
        <Text style={styles.hint}>Only an administrator or HR Manager can change this NSSF choice.</Text>
      )}
      <Notice message={told} />
    </View>
  );
}
