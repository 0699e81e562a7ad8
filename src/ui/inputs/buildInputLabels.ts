import { resolveFieldLabel, resolveInputPlaceholder } from '@/ui/typeahead/fieldLabels';

export interface InputLabels {
  readonly caption?: string;
  readonly placeholder?: string;
  /** For screen readers. */
  readonly spoken?: string;
}

export function buildInputLabels(label: string | undefined, placeholder: string | undefined): InputLabels {
  const caption = resolveFieldLabel(label, placeholder) || undefined;
  const shown = resolveInputPlaceholder(label, placeholder);
  return { caption, placeholder: shown, spoken: caption ? `${caption}. ${shown ?? ''}`.trim() : shown };
}
