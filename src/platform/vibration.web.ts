export function hapticSuccess(): void {}
