import type { TimeFormat } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import type { GeneratorListRow } from "./list-rows";

export interface GeneratorListProps {
  data: readonly GeneratorListRow[];
  user_preferences?: { time_format?: TimeFormat };
  socket?: PlatformSocket;
  client_id: number;
  application_id: number;
  user_id?: number;
  vendor_id?: number;
  /** The user may start and stop, lock and unlock. */
  getRemoteAccess?: boolean;
  getRemoteLockAccess?: boolean;
  listOnClick?(
    key: number,
    is_moving: boolean,
    moving_start_time: number | undefined,
    isDgOffline: boolean,
  ): void;
  goToRealTime?(key: number): void;
  /** Something else stands in its place for now. */
  isHidden?: boolean;
}
