export async function initDevice(): Promise<void> {}
export const deviceId = (): string => 'unit-test';
