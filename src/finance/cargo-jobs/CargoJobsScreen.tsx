/*
 * Lists cargo jobs below a form for a new one and shows the chosen job in detail. `Jobs` creates
 * one `CargoViewModel` and hands it to both the form and the detail card, so they share a store
 * with its lists, typed values and `busy` set. A press on a job calls `refreshJob`, and the detail
 * is drawn from `selected` in that store. The screen width only decides where the detail goes:
 * under its job on compact layouts, otherwise in a second column.
 */
import { Fragment, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';
import { CargoJobDetail } from './CargoJobDetail';
import type { CargoJobForm } from './cargoJobs';
import { type CargoViewModel, createCargoViewModel } from './cargoViewModel';

type JobsProps = AppScreenProps['CargoJobsScreen'];

const HELP =
  'The contracting Registration Name invoices the customer. Subcontract rates stay separate. Allocation does not pay anyone. Posted invoices and expenses are created in their own modules and linked here so a cost is not posted twice.';

/** Cargo of customers, with its charges and subcontracts. */
export function CargoJobsScreen(props: JobsProps) {
  const { token } = useAuth();
  // The key ties `Jobs` to the token. A different token mounts it anew with a new view model, so
  // jobs and typed values of the earlier session aren't carried over. Without a token nothing is
  // shown.
  return token ? <Jobs key={token} token={token} {...props} /> : null;
}

function Jobs({ token, onOpenModule, onEmbeddedModuleActions }: JobsProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  // The initialiser runs once per mount, so renders don't replace the view model and lose its
  // state. It keeps the token it was created with, which is why the key above is needed.
  const [viewModel] = useState(() => createCargoViewModel(token));
  const { jobs, selected } = useStore(viewModel.store);
  useAutoReload(viewModel);
  useToolbarReload(onEmbeddedModuleActions, viewModel.load);
  const { isCompact } = useLayoutBreakpoint();
  // Falsy while no job is selected, which leaves out the detail in both places below. The two
  // places depend on opposite values of `isCompact`, so the card is never drawn twice.
  const detail = selected && (
    <CargoJobDetail job={selected} viewModel={viewModel} token={token} onOpenModule={onOpenModule} />
  );
  // Jobs already in `jobs.value` stay listed whatever the status is, even beside a failure
  // message. The selected job is recognised by its id, not by object identity, so the highlight
  // survives when a reload replaces the objects. On compact layouts the detail needs its job in
  // the list, while the second column shows it regardless. The lines of a job are keyed by their
  // text, so they have to differ within one job.
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <PageHead title="Cargo jobs · Kazi za mzigo" help={HELP} />
      <ReadFailure message={jobs.message} onRetry={viewModel.load} />
      {jobs.status === 'loading' && <Spinner />}
      <View style={styles.halves}>
        <View style={styles.half}>
          <NewJobForm viewModel={viewModel} />
          {jobs.value?.map((job) => (
            <Fragment key={job.id}>
              <Pressable
                role="button"
                aria-label={job.lines[0]}
                onPress={() => void viewModel.refreshJob(job)}
                style={[styles.card, { gap: 2 }, job.id === selected?.id && styles.chosen]}
              >
                {job.lines.map((line, index) => (
                  <Text key={line} style={index === 0 ? styles.strong : styles.text}>
                    {line}
                  </Text>
                ))}
              </Pressable>
              {isCompact && job.id === selected?.id && detail}
            </Fragment>
          ))}
        </View>
        {!isCompact && detail && <View style={styles.half}>{detail}</View>}
      </View>
    </FormScrollView>
  );
}

function NewJobForm({ viewModel }: { readonly viewModel: CargoViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  // `busy` covers the whole view model, so an action started in the detail card can also mark the
  // save button as busy.
  const { job, jobErrors: errors, customers, registrations, busy } = useStore(viewModel.store);
  // Any edit clears all errors, not just that of the edited field: with errors on cargo and
  // pickup, typing a cargo removes both until the next save reports them again. `job` is spread
  // because the store merges only its top level.
  const change = (changes: Partial<CargoJobForm>) =>
    viewModel.store.setState({ job: { ...job, ...changes }, jobErrors: {} });
  return (
    <View style={[styles.card, styles.form]}>
      <Text role="heading" style={styles.heading}>
        New main job
      </Text>
      <View style={styles.fields}>
        <View style={styles.field}>
          <ChoicePick
            label="Customer"
            value={job.customer}
            error={errors.customer_id}
            options={customers}
            onChange={(customer) => change({ customer })}
          />
        </View>
        <View style={styles.field}>
          <ChoicePick
            label="Contracting Registration Name"
            value={job.registration}
            error={errors.contracting_registration_id}
            options={registrations}
            onChange={(registration) => change({ registration })}
          />
        </View>
      </View>
      <View style={styles.fields}>
        <FormTextField
          label="Cargo"
          value={job.cargo}
          error={errors.cargo}
          onChangeText={(cargo) => change({ cargo })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Quantity"
          number="quantity"
          value={job.quantity}
          error={errors.quantity}
          onChangeText={(text) => change({ quantity: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Pickup"
          value={job.pickup}
          error={errors.pickup}
          onChangeText={(pickup) => change({ pickup })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Destination"
          value={job.destination}
          error={errors.destination}
          onChangeText={(destination) => change({ destination })}
          containerStyle={styles.field}
        />
      </View>
      <ActionButton
        label="Save job"
        busy={busy.size > 0}
        onPress={() => void viewModel.createJob()}
        style={styles.send}
      />
    </View>
  );
}
