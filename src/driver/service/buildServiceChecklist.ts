import type { ReportSection } from '@/reports/writers/reportModel';

import type { FleetServiceRequest, FleetServiceRequestItem } from './serviceRequest';

export const SERVICE_CHECKLIST_EXPORT_NOTE =
  'Service checklist — not an expense, stock issue or payment. Export does not submit another request or change status.';

const JOBS_ON_A_PAGE = 6;

const REQUESTED = { en: 'Requested', sw: 'Imeombwa', tick: '☐' } as const;

/** The printed list has its own status texts, which may differ from the server's. */
const STEPS: ReadonlyMap<string, { readonly en: string; readonly sw: string; readonly tick: string }> = new Map([
  ['driver_confirmed', { en: 'Driver confirmed', sw: 'Dereva amethibitisha', tick: '☑' }],
  [
    'work_completed',
    { en: 'Work completed — awaiting Driver', sw: 'Kazi imefanyika — subiri Dereva', tick: '☐ mechanic' },
  ],
  ['assigned_in_progress', { en: 'Assigned / In progress', sw: 'Imekabidhiwa / Inafanyika', tick: '☐' }],
]);

interface ServiceChecklist {
  readonly title: string;
  readonly fileBase: string;
  /** One section for each page. */
  readonly sections: readonly ReportSection[];
}

/** Prints the jobs as a list: before the service for the workshop, afterwards to show what the driver has ticked. */
export function buildServiceChecklist(request: FleetServiceRequest): ServiceChecklist {
  const { items, reference } = request;
  const pages = Array.from({ length: Math.max(1, Math.ceil(items.length / JOBS_ON_A_PAGE)) }, (_, page) =>
    items.slice(page * JOBS_ON_A_PAGE, (page + 1) * JOBS_ON_A_PAGE),
  );
  const sections = pages.map((jobs, page) => pageSection(request, jobs, page + 1, pages.length));
  return {
    title: sections[0]?.heading ?? '',
    fileBase: `service-checklist-${reference || 'draft'}`,
    sections,
  };
}

function pageSection(
  { truckPlate, driverName, reference, submittedAt, createdAt, items }: FleetServiceRequest,
  jobs: readonly FleetServiceRequestItem[],
  page: number,
  pages: number,
): ReportSection {
  const completed = items.filter(({ step }) => step === 'driver_confirmed').length;
  return {
    heading: `Service request / Ombi la service · ${truckPlate || reference} · ${page}/${pages}`,
    rows: [
      ['Field', 'Value'],
      ['Document type', SERVICE_CHECKLIST_EXPORT_NOTE],
      ['Truck', truckPlate || '—'],
      ['Driver', driverName || '—'],
      ['Request reference', reference],
      ['Date', (submittedAt || createdAt).slice(0, 10) || '—'],
      ['Completed', `${completed} of ${items.length} completed`],
      ['Remaining', String(items.length - completed)],
      ['Page', `${page} of ${pages}`],
      ...(jobs.length > 0 ? jobs.map(jobRow) : [['Items', 'None yet']]),
    ],
  };
}

function jobRow(job: FleetServiceRequestItem): readonly string[] {
  const { en, sw, tick } = STEPS.get(job.step) ?? REQUESTED;
  const facts = [
    `${tick} ${job.description}`,
    job.urgency,
    `${en} / ${sw}`,
    job.mechanicCompleted && 'mechanic completed',
    job.driverConfirmed && 'Driver ticked',
  ];
  return [`Item ${job.sequence}${job.addedAfterSubmit ? ' (added later)' : ''}`, facts.filter(Boolean).join(' · ')];
}
