import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { getOnlineOfflineStatus } from "@/data/things";
import { EmptyPicture } from "@/kit/feedback/EmptyPicture";
import { AntDrawerWithSearch, type ThingEntry } from "@/kit/things/AntDrawerWithSearch";
import type { DrawerThing } from "./header-record";
import "./thing-select-drawer.css";

interface Props {
  things: readonly DrawerThing[];
  thingId?: number;
  drawerVisible: boolean;
  thingsDrawerClick(thing_id: number): void;
  closeDrawer(): void;
}

const offline = { look: "offline", text: "Offline" } as const;
const stopped = { look: "switch-off", text: "Stopped" } as const;
const machineStates: Record<string, ThingEntry["state"]> = {
  "1": { look: "online", text: "Running" },
  "2": offline,
};

/** Things without a machine are only online or offline. */
export function thingStateOf(thing: Omit<DrawerThing, "id" | "name">): ThingEntry["state"] {
  const { no_status, status_option_includes_stopped, onOffStatus } = thing;
  if (no_status) return null;
  if (status_option_includes_stopped) return machineStates[onOffStatus] ?? stopped;
  return getOnlineOfflineStatus(onOffStatus) === "online" ? { look: "online", text: "Online" } : offline;
}

export const nothingFound = (
  <div className="thing-select-empty">
    <EmptyPicture>
      <SearchOutlined />
    </EmptyPicture>
    No results!
  </div>
);

/** Another thing of the same list, without leaving the page. */
export const ThingSelectDrawer = ({ things, ...drawer }: Props) => (
  <AntDrawerWithSearch
    {...drawer}
    className="drawer-for-thing-status"
    styleType="rounded"
    empty={nothingFound}
    totalDrawerArray={things.map((thing) => ({ ...thing, state: thingStateOf(thing) }))}
  />
);
