import type { Named } from "@/data/records";
import type { Directory } from "../directory";
import type { Setting } from "../place";
import type { UserAction, UserRights } from "../rights";
import type { UserRow } from "./rows";

/** What the table, the phone's cards and the details need besides a row. */
export interface ListView {
  setting: Setting;
  client_id: number;
  rights: UserRights;
  directory: Directory;
  /** Of a client's own application, once they have come. */
  things?: readonly Named[];
  run(action: UserAction | "view", row: UserRow): void;
}

export interface CellProps {
  row: UserRow;
  view: ListView;
}
