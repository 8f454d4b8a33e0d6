import { expect, test, vi } from "vitest";
import { loadSystemChoices } from "./load";

vi.mock("@/data/endpoints/things", () => ({
  getSystemTemplatesList: async () => ({ status: "failure", message: "No" }),
  getProtocolsList: async () => ({ status: "success", protocol_list: [{ id: 1, name: "Modbus" }] }),
}));

test("a list that fails is named, and the other is still offered", async () => {
  expect(await loadSystemChoices({ client_id: 1, application_id: 16 }, 18, [])).toMatchObject({
    templates: [],
    protocols: [{ id: 1 }],
    failure: "The templates could not be loaded.",
  });
});
