/** A short text that stands for a long one. The same text has the same digest on every device. */
export function hashText(text: string): string {
  let [one, other] = [0xdeadbeef, 0x41c6ce57];
  for (let index = 0; index < text.length; index += 1) {
    const code = text.charCodeAt(index);
    one = Math.imul(one ^ code, 2654435761);
    other = Math.imul(other ^ code, 1597334677);
  }
  // Each half is mixed with the other, so that every letter changes the whole digest.
  const mix = (half: number, twin: number) =>
    Math.imul(half ^ (half >>> 16), 2246822507) ^ Math.imul(twin ^ (twin >>> 13), 3266489909);
  return [mix(one, other), mix(other, one)].map((half) => (half >>> 0).toString(16).padStart(8, '0')).join('');
}
