export function writeIcons(): void;
export function watchIcons(): void;
