/** What runs beside a chart in a web view. */
declare const script: string;
export default script;
