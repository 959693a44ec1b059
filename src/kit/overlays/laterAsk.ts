/** Keeps the dialog out of the start. */
export { ask } from './ask';
