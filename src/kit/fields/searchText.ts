/** What stands in a search box. The page reads it here, and its list is not drawn anew for every letter. */
export class SearchText {
  /** Of the box: shows another text. */
  show: (text: string) => void = () => {};

  constructor(public text = '') {}

  set(text: string): void {
    this.text = text;
    this.show(text);
  }
}
