/** Such as "Truck: T 123 ABC". Empty if there is no value. */
export function formatLabelledValue(label: string, value: string): string {
  return value && `${label}: ${value}`;
}
