import { expect, test, vi } from "vitest";
import { getMissionList } from "../endpoints/data";
import { readIsoTime, toIsoTime } from "../time";
import { getAllRuns } from "./all-runs";

vi.mock("../endpoints/data");

const ids = { client_id: 1, application_id: 16 };
const upTo = (count: number) => Array.from({ length: count }, (_, place) => place + 1);

test.each([
  ["one after the other", (Id: number) => 1000 + Id],
  ["in sevens, across the end of a reply", (Id: number) => 1000 + Math.floor(Id / 7)],
  ["all in the same second", () => 1000],
])("2,500 runs that began %s are all counted, each once", async (_, startOf) => {
  const runs = upTo(2500)
    .map((Id) => ({ Id, Devices: [Id], StartDate: toIsoTime(startOf(Id)), EndDate: "NA" }))
    .reverse();
  vi.mocked(getMissionList).mockImplementation(async ({ StartBefore, ResultsPerPage, thing_list }) => {
    const asked = new Set(thing_list);
    const before = runs.filter(
      (run) => asked.has(run.Id) && readIsoTime(run.StartDate) < readIsoTime(StartBefore),
    );
    return { response: { Status: "Success", Missions: before.slice(0, ResultsPerPage) } };
  });
  const found = await getAllRuns(ids, upTo(2500), [0, 9000]);
  expect(found.map(({ Id }) => Id).sort((one, other) => one - other)).toEqual(upTo(2500));
});
