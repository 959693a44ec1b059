export const screenInsets = () => ({ top: 0, bottom: 0, left: 0, right: 0 });
