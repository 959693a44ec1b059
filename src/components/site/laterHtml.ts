// Stands behind one `import()`: a script of its own, though other pages import the component itself.
export { Html as default } from './Html';
