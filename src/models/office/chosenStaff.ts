export interface ApprovalManagerListItem {
  Id: number | string;
  Name: string;
  UserName?: string;
  Face?: string;
  selected?: boolean;
}
