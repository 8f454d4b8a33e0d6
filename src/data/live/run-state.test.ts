import { describe, expect, it } from "vitest";
import type { Event, Thing } from "../records";
import {
  buildRunStatusRows,
  buildVehicleStatusRows,
  checkOfflineOnlineStatus,
  filterCardFuncTion,
  getOnlineOfflineArray,
  latestDataFunc,
  realTimeEventsUpdate,
  type LatestRow,
} from "./run-state";

const thing = (id: number, status: Thing["status"], ...keys: string[]): Thing => ({
  id,
  name: `Thing ${id}`,
  category: 18,
  status,
  parameters: keys.map((key) => ({ key })),
});
const row = (thing_id: number, mc_st?: string | number): LatestRow => ({
  thing_id,
  time: 1,
  data: { mc_st },
});

describe("run states that follow the platform's word", () => {
  it.each([
    ["online", ["mc_st"], 1, "1", "1"],
    ["online", ["mc_st"], "0", "0", "0"],
    ["online", ["mc_st"], undefined, "0", "0"],
    ["online", ["mc_st"], 2, "2", "2"],
    ["online", [], 0, "1", "0"],
    ["offline", ["mc_st"], 1, "2", "1"],
    ["offline", [], undefined, "2", "0"],
  ] as const)("%s with %j saying %s shows %s", (status, keys, mc_st, shown, vehicle) => {
    const things = [thing(1, status, ...keys)];
    const digest = { all_thing_ids: [1], things_list: things };
    const rows = [row(1, mc_st)];
    const [rated] = buildRunStatusRows(getOnlineOfflineArray(things), { things }, rows, digest);
    expect(rated).toBe(rows[0]);
    expect(rated).toMatchObject({ on_off_moving_status: shown, name: "Thing 1", category: 18 });
    expect(buildVehicleStatusRows(rows)[0]!.OnOffStatus).toBe(vehicle);
  });

  it("an event changes who is online, for its own thing only", () => {
    const event = (entity_id: string, tags: string[], entity_type = "thing"): Event => ({
      entity_type,
      entity_id,
      tags,
      generated_at: 1,
    });
    const listed = getOnlineOfflineArray([thing(1, "online"), thing(2, "offline"), thing(3, "online")]);
    const changed = realTimeEventsUpdate(listed, [
      event("1", ["Offline"]),
      event("2", ["Offline", "Online"]),
      event("3", ["Offline"], "device"),
      event("9", ["Offline"]),
    ]);
    expect(changed.map(({ status }) => status)).toEqual(["offline", "online", "online"]);
    expect(checkOfflineOnlineStatus(changed, "1", 9)).toBe("1");
    expect(checkOfflineOnlineStatus(changed, "1", 9, "2")).toBe("2");
    expect(realTimeEventsUpdate(changed, [event("9", ["Online"])])).toBe(changed);
  });
});

describe("things by status", () => {
  const rows = ["1", "", "2", "0", "3"].map((OnOffStatus, at) => ({ ...row(at + 1), OnOffStatus }));
  it.each([
    ["all_things", [1, 2, 3, 4, 5]],
    ["running", [1]],
    ["switch_off", [2, 4]],
    ["offline", [3]],
    ["unknown", []],
  ])("%s shows %j", (type, latestRcvd) => {
    expect(latestDataFunc(rows, type)).toEqual({
      latestRcvd,
      onlineDgs: [1],
      offlineDgs: [3],
      switchOffDgs: [2, 4, 5],
    });
  });

  it("the tiles take the counts and a page's own names", () => {
    const template = {
      data: ["all_things", "running", "switch_off", "offline"].map((key) => ({
        key,
        name: key,
        value: 0,
        icon: "i",
      })),
      config: { className: "" },
    };
    const tiles = filterCardFuncTion(template, 5, latestDataFunc(rows, "running"), { running: "Moving" });
    expect(tiles.data.map(({ name, value }) => `${name} ${value}`)).toEqual([
      "all_things 5",
      "Moving 1",
      "switch_off 3",
      "offline 1",
    ]);
    expect(template.data[0]!.value).toBe(0);
  });
});
