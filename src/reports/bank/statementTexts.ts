/** Such as "Truck: T 123 ABC"; nothing without a value. */
export function labelled(label: string, value: string): string {
  return value && `${label}: ${value}`;
}
