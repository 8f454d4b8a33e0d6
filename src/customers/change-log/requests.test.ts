import { expect, test, vi } from "vitest";
import { getChangeLogs, getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { loadChanges, loadFilterConfig } from "./requests";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/users");

const inDrawer = { client_id: 1, application_id: 12, is_customer_details: true, customer_id: 7 };

test.each([
  ["the owner's page", { client_id: 1, application_id: 12 }, 1, "display_message_kelvrax", true],
  ["a partner's page", { client_id: 1100, application_id: 17 }, 1100, "display_message_kelvrax", true],
  ["a customer's page", { client_id: 7, application_id: 16 }, 7, "display_message_application", false],
  ["a customer's drawer", inDrawer, 7, "display_message_customers", false],
] as const)(
  "%s shows its own changes, of the chosen days and kinds",
  async (_, scope, owner, message_key, platform) => {
    vi.mocked(getChangeLogs).mockResolvedValue({ status: "success" });
    await loadChanges(scope);
    expect(vi.mocked(getChangeLogs).mock.lastCall).toEqual([owner, { message_key, platform }]);
    const filter = { user: [70, 71], application: [16], entity: ["all", "thing"] };
    await loadChanges(scope, { range: [100, 200], page: 3, size: 50, filter });
    expect(vi.mocked(getChangeLogs).mock.lastCall).toEqual([
      owner,
      {
        message_key,
        platform,
        from_time: 100,
        upto_time: 200,
        page_no: 3,
        results_per_page: 50,
        user_id: ["70", "71"],
        application_id: ["16"],
      },
    ]);
  },
);

test("the filter offers the people, applications and things of who is looked at", async () => {
  vi.mocked(getClientUsersList).mockImplementation(
    async ({ client_id, application_id }) =>
      ({
        status: "success",
        user_details: [
          { contact_id: 70, first_name: "User", last_name: `of ${client_id} in ${application_id}` },
        ],
      }) as never,
  );
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, name: "DG" }],
  });
  const offered = async (scope: Parameters<typeof loadFilterConfig>[0]) =>
    Object.entries((await loadFilterConfig(scope)).config).map(
      ([label, { type, select_arr = [] }]) =>
        `${label} (${type}): ${select_arr.map(({ name }) => name).join(", ")}`,
    );
  const entities = "Entity Type (entity): User, Device, Thing";
  expect(await offered({ client_id: 1100, application_id: 17 })).toEqual([
    "Vendor User (user): User of 1100 in all",
    "Application Type (application): DG",
    entities,
  ]);
  expect(await offered({ ...inDrawer, all_app_list: [{ id: 6, name: "Air" }] })).toEqual([
    "Vendor User (user): User of 1 in all",
    "Customer User (user): User of 7 in all",
    "Application Type (application): Air",
    entities,
  ]);
  expect(await offered({ client_id: 7, application_id: 16 })).toEqual([
    "Vendor User (user): User of 7 in 16",
    entities,
  ]);
});
