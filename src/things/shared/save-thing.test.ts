import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getThingInfo, updateThingDetails } from "@/data/endpoints/things";
import type { ThingInfo } from "@/data/records";
import { saveThing } from "./save-thing";

vi.mock("@/data/endpoints/things", () => ({ getThingInfo: vi.fn(), updateThingDetails: vi.fn() }));

const on = (source_id: number, offset?: number) => [
  { source_id, parameters: [{ destination_key: "fuel", offset }] },
];

test.each([
  ["a device that was exchanged meanwhile stays, with its new settings", on(5), on(6), on(5, 2), on(6, 2)],
  ["a device that is exchanged takes over what it reads", on(5), on(5), on(7), on(7)],
  ["one that was taken away stays away from a renamed thing", on(5), [], on(5), []],
  [
    "what others have done with another device stays",
    [...on(5), ...on(8)],
    [...on(5), ...on(8, 3), ...on(9)],
    [...on(5, 2), ...on(8)],
    [...on(5, 2), ...on(8, 3), ...on(9)],
  ],
  ["one that was added meanwhile stays", on(5), [...on(5), ...on(9)], on(7), [...on(7), ...on(9)]],
])("%s", async (_, read, now, edited, sent) => {
  const thing: ThingInfo = { id: 7, category: 18, name: "Set", configurations: read };
  vi.mocked(getThingInfo).mockResolvedValue({ status: "success", ...thing, configurations: now });
  vi.mocked(updateThingDetails).mockResolvedValue({ status: "success" });
  const ids = { client_id: 1, application_id: 16, thing_id: 7 };
  const untouched = ({ name, configurations }: ThingInfo) => ({ name, configurations });
  const edit = { read: thing, edited: { name: "New", configurations: edited }, untouched };
  expect(await saveThing(ids, edit, noop)).toMatchObject({ kind: "done", reply: { configurations: sent } });
  expect(updateThingDetails).toHaveBeenLastCalledWith(ids, { name: "New", configurations: sent }, undefined);
});
