import { expect, test, vi } from "vitest";
import { getMissionList } from "../endpoints/data";
import { readIsoTime, toIsoTime } from "../time";
import { getAllRuns } from "./all-runs";

vi.mock("../endpoints/data");

const ids = { client_id: 1, application_id: 16 };
const upTo = (count: number) => Array.from({ length: count }, (_, place) => place + 1);

/** A platform with 2,500 machines that ran once each. What a run came to is told on request. */
function answerRuns(startOf: (Id: number) => number) {
  const runs = upTo(2500)
    .map((Id) => ({ Id, Devices: [Id], StartDate: toIsoTime(startOf(Id)), EndDate: "NA" }))
    .reverse();
  vi.mocked(getMissionList).mockReset();
  return vi.mocked(getMissionList).mockImplementation(async (question) => {
    const { StartBefore, ResultsPerPage, thing_list, GetDetails } = question;
    const asked = new Set(thing_list);
    const Details = GetDetails ? { aggregate_data: {} } : undefined;
    const before = runs.filter(
      (run) => asked.has(run.Id) && readIsoTime(run.StartDate) < readIsoTime(StartBefore),
    );
    const Missions = before.slice(0, ResultsPerPage).map((run) => ({ ...run, Details }));
    return { response: { Status: "Success", Missions } };
  });
}

test.each([
  ["one after the other", (Id: number) => 1000 + Id],
  ["in sevens, across the end of a reply", (Id: number) => 1000 + Math.floor(Id / 7)],
  ["all in the same second", () => 1000],
])("2,500 runs that began %s are all there, each once, newest first", async (_, startOf) => {
  answerRuns(startOf);
  const found = await getAllRuns(ids, upTo(2500), [0, 9000]);
  expect(found.map(({ Id }) => Id).sort((one, other) => one - other)).toEqual(upTo(2500));
  expect(found.filter(({ Details }) => !Details)).toEqual([]);
  const starts = found.map(({ StartDate }) => StartDate);
  expect(starts).toEqual(starts.toSorted().reverse());
});

test("the newest runs of a period are asked for first, with what they came to and no sums", async () => {
  const asked = answerRuns((Id) => 1000 + Id);
  await getAllRuns(ids, [7, 8], [0, 3600], { order_id: 132 });
  const question = {
    client_id: 1,
    application_id: 16,
    thing_list: [7, 8],
    task_type: 1,
    StartAfter: "1970-01-01T00:00:00.000Z",
    StartBefore: "1970-01-01T01:00:00.000Z",
    OrderBy: "desc",
    ResultsPerPage: 1000,
    GetDetails: true,
    get_counts: false,
    get_summary: false,
    get_trends: false,
  };
  expect(asked.mock.calls).toEqual([[question, { order_id: 132 }]]);
});

test("when one group of machines is refused, there are no runs at all", async () => {
  const answer = answerRuns((Id) => 1000 + Id).getMockImplementation()!;
  vi.mocked(getMissionList).mockImplementation(async (asked) =>
    asked.thing_list!.length < 2500 && asked.thing_list!.includes(900)
      ? { response: { Status: "Failure", message: "Too many requests" } }
      : answer(asked),
  );
  await expect(getAllRuns(ids, upTo(2500), [0, 9000])).rejects.toThrow("Too many requests");
});
