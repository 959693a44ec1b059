/** The page that is asked for: the first one of twenty rows unless the query says otherwise. */
export const whichPage = ({ pageIndex, pageSize }: { pageIndex?: number; pageSize?: number }) => ({
  PageIndex: pageIndex || 1,
  PageSize: pageSize || 20,
});
