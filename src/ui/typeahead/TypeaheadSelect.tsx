import { useId, useRef } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { FieldError, invalidFieldProps } from '@/ui/inputs/FieldError';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { DropDown } from '@/ui/keyboard/FormLayer';
import { ensureFieldVisible } from '@/ui/keyboard/reveal';

import { resolveFieldLabel, resolveInputPlaceholder } from './fieldLabels';
import { InlineList } from './InlineList';
import { TypeaheadInput } from './TypeaheadInput';
import { TypeaheadModal } from './TypeaheadModal';
import type { LoadedOptions, TypeaheadProps } from './types';
import { useDelayedFalse } from './useDelayedFalse';
import { useKeepAboveKeyboard } from './useKeepAboveKeyboard';
import { useTypeahead } from './useTypeahead';

const PLACEHOLDER = 'Type to search…';
/** Free space to keep below the field while its list is closed, in points. */
const PICKER_RESERVE = 88;

interface TypeaheadSelectProps extends Omit<TypeaheadProps, 'options'> {
  readonly options: TypeaheadProps['options'] | LoadedOptions;
}

/** The picker of all forms and filters: a text field with a list of matching options. */
export function TypeaheadSelect({ options: offered, ...field }: TypeaheadSelectProps) {
  if (!('status' in offered)) return <Picker {...field} options={offered} />;
  const { status, value = NONE, message } = offered;
  const isLoading = status === 'loading';
  const unread = message && `Couldn't load the list. ${message}`;
  return (
    <Picker
      {...field}
      options={value}
      unread={unread}
      showLoadingWhenEmpty={isLoading}
      emptyOptionsHint={isLoading ? undefined : (unread ?? '')}
    />
  );
}

const NONE: TypeaheadProps['options'] = [];

interface PickerProps extends TypeaheadProps {
  /** Why the options couldn't be loaded. */
  readonly unread?: string;
}

function Picker({ unread, ...props }: PickerProps) {
  const { placeholder = PLACEHOLDER, hint, options, showLoadingWhenEmpty = true } = props;
  const field = useStyles(buildFieldStyles);
  const block = useRef<ViewInstance>(null);
  /** The input and its error message, which the list must not cover. */
  const head = useRef<ViewInstance>(null);
  const row = useRef<ViewInstance>(null);
  const errorId = useId();
  const picker = useTypeahead(props);
  const { open, listOpen, modal, hasQuery } = picker;
  const isAwaited = showLoadingWhenEmpty || unread !== undefined;
  const isLackTold = useDelayedFalse(open && isAwaited && options.length === 0 && !hasQuery);
  const hidesFooter = useDelayedFalse(listOpen);
  useKeepAboveKeyboard(block, open && !listOpen ? PICKER_RESERVE : null);

  const caption = resolveFieldLabel(props.label, placeholder);
  const shownPlaceholder = resolveInputPlaceholder(props.label, placeholder, PLACEHOLDER);
  const spoken = caption ? `${caption}. ${shownPlaceholder}` : shownPlaceholder;
  const error = [picker.droppedText, props.error].filter(Boolean).join('\n');
  const input = {
    ...invalidFieldProps(errorId, error),
    picker,
    value: props.value,
    placeholder: shownPlaceholder,
    'aria-label': spoken,
    clearable: (props.allowClear ?? true) && hasQuery,
    rowStyle: [error !== '' && field.refused, props.inputStyle],
  };
  const list = { picker, field: props, spoken };

  return (
    <View ref={block} collapsable={false} style={[field.field, listOpen && styles.raised, props.containerStyle]}>
      {caption ? <Text style={[field.caption, props.labelStyle]}>{caption}</Text> : null}
      <View ref={head} collapsable={false} style={[field.field, listOpen && styles.raised]}>
        <View ref={row} collapsable={false} style={modal && styles.hidden}>
          <TypeaheadInput
            {...input}
            inputRef={picker.inputRef}
            editable={!modal}
            onFocus={() => {
              // While the modal is open, the phone may give the focus back to the field behind it. Ignore that.
              if (modal) return;
              picker.openField();
              props.onFocus?.();
              ensureFieldVisible(block.current, PICKER_RESERVE, 'focus');
            }}
            onPressIn={picker.pressField}
            onBlur={modal ? undefined : picker.leave}
          />
        </View>
        <FieldError id={errorId} message={error} />
        {listOpen && !modal && (
          <DropDown anchor={head}>
            <InlineList {...list} block={block} head={head} />
          </DropDown>
        )}
      </View>
      {modal && <TypeaheadModal anchor={row} input={input} list={list} preferBelow={props.preferBelow ?? false} />}
      {isLackTold && <FieldError message={unread} />}
      {isLackTold && !unread && (
        <Text style={[field.hint, styles.loading]}>Loading list… — type to search while it loads.</Text>
      )}
      {hint ? <Text style={field.hint}>{hint}</Text> : null}
      {!hidesFooter && props.footer}
    </View>
  );
}

const styles = StyleSheet.create({
  raised: { zIndex: 20 },
  hidden: { opacity: 0, pointerEvents: 'none' },
  loading: { fontStyle: 'italic' },
});
