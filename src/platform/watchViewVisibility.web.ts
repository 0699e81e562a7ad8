import type { ViewInstance } from 'react-native';

export function watchViewVisibility(view: ViewInstance, onChange: (isInSight: boolean) => void): () => void {
  const element: unknown = view;
  if (!(element instanceof Element)) return () => {};
  const observer = new IntersectionObserver((entries) => onChange(entries.at(-1)?.isIntersecting === true));
  observer.observe(element);
  return () => observer.disconnect();
}
