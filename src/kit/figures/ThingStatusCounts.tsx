import type { StatusGroups } from "@/data/things";
import "./ThingStatusCounts.css";

interface Props {
  data: StatusGroups<unknown>;
  /** Names of the states to count besides "Online" and "Offline". */
  status_options: readonly string[];
  totalAssetName?: string;
}

const Count = ({ name, things, look }: { name: string; things: unknown[]; look?: string }) => (
  <li className={look}>
    <strong>{things.length}</strong> {name}
  </li>
);

/** How many things there are, and in which state. */
export function ThingStatusCounts({ data, status_options, totalAssetName = "Assets" }: Props) {
  const has = (name: string) => status_options.includes(name);
  return (
    <ul id="thing_status" className="thing-status" aria-label="States">
      <Count
        name={data.total_thing.length === 1 ? totalAssetName.replace(/s$/, "") : totalAssetName}
        things={data.total_thing}
      />
      {has("Running") && <Count name="Running" things={data.running_things} look="running" />}
      {has("Moving") && <Count name="Moving" things={data.moving_things} look="running" />}
      {has("Stopped") && <Count name="Stopped" things={data.switch_off_things} look="stopped" />}
      <Count name="Online" things={data.thing_with_online_status} look="running" />
      <Count name="Offline" things={data.thing_with_offline_status} look="offline" />
    </ul>
  );
}
