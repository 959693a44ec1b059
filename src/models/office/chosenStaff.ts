/** A colleague who has been chosen: to receive a report, to be mentioned, to punch by a rule. */
export interface ChosenStaff {
  Id: number | string;
  Name: string;
  UserName?: string;
  Face?: string;
}
