import { expect, test, vi } from "vitest";
import { getFaultsList } from "@/data/endpoints/data";
import { Ask } from "./Ask";

vi.mock("@/data/endpoints/data");

const ids = { client_id: 1, application_id: 16 };
const upTo = (count: number) => Array.from({ length: count }, (_, place) => place + 1);

test("one refused thing fails the whole, and those that still wait are not asked for", async () => {
  vi.mocked(getFaultsList).mockImplementation(async (_, { thing_id }) => ({
    response: thing_id === 2 ? { status: "403", message: "Not yours" } : { status: "success", data: {} },
  }));
  await expect(new Ask(ids, upTo(100), [0, 1]).faults()).rejects.toThrow("Not yours");
  await new Promise((resolve) => setTimeout(resolve));
  expect(vi.mocked(getFaultsList).mock.calls.length).toBeLessThan(20);
});
