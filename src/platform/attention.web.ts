/** A window may stay in sight beside the one in which somebody works: `AppState` takes him to be here all day. */
export function onAttention(heard: (isHere: boolean) => void): void {
  window.addEventListener('blur', () => heard(false));
  window.addEventListener('focus', () => heard(true));
}
