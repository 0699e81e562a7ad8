import { mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { joinFilled } from '@/core/json/recordFields';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import {
  FLEET_SERVICE_TYPES,
  removeEmptyServiceLines,
  SERVICE_LINE_SOURCES,
  type ServiceLineDraft,
} from './serviceLines';
import {
  buildServiceChargeFields,
  buildServiceLineBody,
  type OpenRouteRow,
  type ServiceFormValues,
} from './serviceRecord';

type NumberField = 'odometer' | 'intervalKm' | 'intervalDays' | 'labour' | 'other';

const PARTS: readonly FormPart<ServiceFormValues>[] = [
  {
    label: 'Service type',
    fields: ['serviceType', 'otherName'],
    formatText: ({ serviceType, otherName }) =>
      serviceType === 'other' ? otherName.trim() || 'Other' : serviceTypeLabel(serviceType),
  },
  textPart('Service date', 'serviceOn'),
  numberPart('Odometer km', 'odometer'),
  numberPart('Next service after km', 'intervalKm'),
  numberPart('Next service after days', 'intervalDays'),
  {
    label: 'Items',
    fields: ['lines'],
    formatText: ({ lines }) => removeEmptyServiceLines(lines).map(formatServiceLine).join('; '),
    value: ({ lines }) => removeEmptyServiceLines(lines).map(buildComparedLine),
    mergeEntries({ opened, typed, latest }) {
      const linesOf = (form: ServiceFormValues) => removeEmptyServiceLines(form.lines);
      const { list: lines, hasClash } = mergeListWithLatest(linesOf(opened), linesOf(typed), linesOf(latest), {
        key: ({ item }) => item.trim().toLowerCase(),
        value: buildComparedLine,
      });
      return { fields: { lines }, hasClash };
    },
  },
  numberPart('Labour charge', 'labour'),
  numberPart('Other charges', 'other'),
  {
    label: 'Labour supplier',
    fields: ['labourSupplier'],
    formatText: ({ labourSupplier }) => choiceText(labourSupplier, 'another supplier'),
    value: ({ labourSupplier }) => labourSupplier.id,
  },
  textPart('Workshop', 'workshop'),
  textPart('Technician', 'technician'),
  textPart('Notes', 'notes'),
];

function formatServiceLine(line: ServiceLineDraft): string {
  const { item, serviceType, specification, quantity, unit, unitPrice, source, sourceRef, supplier } = line;
  const facts = [
    serviceTypeLabel(serviceType),
    specification.trim(),
    joinFilled([numberText(quantity), unit.trim(), '×', numberText(unitPrice) || '0'], ' '),
    SERVICE_LINE_SOURCES.find(({ id }) => id === source)?.label ?? '',
    choiceText(sourceRef, 'another source'),
    choiceText(supplier, 'another supplier'),
  ];
  return `${item.trim()}: ${joinFilled(facts, ', ')}`;
}

function serviceTypeLabel(serviceType: string): string {
  return FLEET_SERVICE_TYPES.find(({ id }) => id === serviceType)?.label ?? serviceType;
}

/** The available quantity isn't part of the draft, so a change of it is no conflict. */
function buildComparedLine(line: ServiceLineDraft) {
  return { ...buildServiceLineBody(line), available_quantity: null };
}

/** Two users can change different parts of the same draft without losing anything. */
export function buildServiceFormParts(routes: readonly OpenRouteRow[]): readonly FormPart<ServiceFormValues>[] {
  const place: FormPart<ServiceFormValues> = {
    label: 'Charge to',
    fields: ['chargesRoute', 'routeId'],
    formatText: ({ chargesRoute, routeId }) =>
      chargesRoute ? (routes.find(({ id }) => id === routeId)?.label ?? 'another route') : 'truck maintenance',
    value: buildServiceChargeFields,
  };
  return [...PARTS, place];
}

function numberPart(label: string, field: NumberField): FormPart<ServiceFormValues> {
  return { label, fields: [field], formatText: (form) => numberText(form[field]) };
}

/** While the choices are loading, the label is only an id. */
function choiceText({ id, label }: ListChoice, unnamed: string): string {
  return id !== '' && label === id ? unnamed : label;
}

/** The server saves an empty field as 0, so both give the same text. */
function numberText(typed: string): string {
  return formatDecimalAmountTyping(String(parseAmountInput(typed) || ''), -1);
}
