/*
 * Checks how a reading becomes a run state, how events alter who is online, and how rows are
 * sorted for the status tiles. Events renew a connectivity list, that list may override the status
 * handed in, and run states fill the lists whose lengths become the tile counts. The sorting tests
 * set `OnOffStatus` by hand, so they don't depend on the state rules.
 */
import { describe, expect, it } from "vitest";
import type { Event, Thing } from "../records";
import {
  checkOfflineOnlineStatus,
  filterCardFuncTion,
  getOnlineOfflineArray,
  latestDataFunc,
  realTimeEventsUpdate,
  thingState,
  vehicleState,
  type LatestRow,
} from "./run-state";

const thing = (id: number, status: Thing["status"]): Thing => ({ id, name: "", category: 18, status });
const row = (thing_id: number, mc_st?: string | number): LatestRow => ({
  thing_id,
  time: 1,
  data: { mc_st },
});

describe("run states", () => {
  // The presence of the key decides, not its value: `{ mc_st: undefined }` is a stopped machine,
  // "0", while `{}` has no machine and counts as online, "1". The vehicle column ignores
  // freshness, so an old `mc_st` of 1 still gives "1" where the other rule says "2".
  it.each([
    [{ mc_st: 1 }, true, "1", "1"],
    [{ mc_st: "0" }, true, "0", "0"],
    [{ mc_st: undefined }, true, "0", "0"],
    [{ mc_st: 2 }, true, "2", "2"],
    [{}, true, "1", "0"],
    [{ mc_st: 1 }, false, "2", "1"],
    [{}, false, "2", "0"],
  ])("%j, heard of in time: %s", (data, isFresh, shown, vehicle) => {
    const said = { ...row(1), data };
    expect(thingState(said, isFresh)).toBe(shown);
    expect(vehicleState(said, isFresh)).toBe(vehicle);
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
    const shown = [1, 2, 3].map((id) => checkOfflineOnlineStatus(changed, "1", id));
    expect(shown).toEqual(["2", "1", "1"]);
    expect(checkOfflineOnlineStatus(changed, "1", 9)).toBe("1");
    expect(checkOfflineOnlineStatus(changed, "1", 9, "2")).toBe("2");
    // Thing 9 isn't listed, so its event adds no entry and the very same array comes back.
    expect(realTimeEventsUpdate(changed, [event("9", ["Online"])])).toBe(changed);
  });
});

describe("things by status", () => {
  // State "3" matches no filter: thing 5 is counted in `switchOffDgs`, yet choosing "switch_off"
  // shows only things 2 and 4.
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
