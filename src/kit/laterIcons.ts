// Stands behind one `import()`: a script of its own, though other pages import the table itself.
export { colourOf, drawingOf } from './iconTable';
