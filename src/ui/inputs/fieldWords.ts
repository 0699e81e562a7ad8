import { resolveFieldLabel, resolveInputPlaceholder } from '@/ui/typeahead/fieldLabels';

export interface FieldWords {
  readonly caption?: string;
  readonly placeholder?: string;
  /** For screen readers. */
  readonly spoken?: string;
}

export function fieldWords(label: string | undefined, placeholder: string | undefined): FieldWords {
  const caption = resolveFieldLabel(label, placeholder) || undefined;
  const shown = resolveInputPlaceholder(label, placeholder);
  return { caption, placeholder: shown, spoken: caption ? `${caption}. ${shown ?? ''}`.trim() : shown };
}
