import { expect, test, vi } from "vitest";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { loadThings } from "./things";

vi.mock("@/data/endpoints/things");

test("things whose names look alike also show their numbers", async () => {
  const things = ["DG 1", "DG 2", "DG 1"].map(
    (name, place) => ({ id: place + 7, name, category: 18, active_status: "active" }) as Thing,
  );
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things, things_categories: [] });
  const loaded = await loadThings({ client_id: 1100, application_id: 16 });
  expect(loaded.things.map(({ name }) => name)).toEqual(["DG 1 #7", "DG 2", "DG 1 #9"]);
});
