export const startProperties = () => ({});
