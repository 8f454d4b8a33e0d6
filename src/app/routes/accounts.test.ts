import { accessRecordOf } from "@demo/access";
import { accounts, type Account } from "@demo/accounts";
import { customerOf, customersSeenBy } from "@demo/customers";
import { expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { loadAccess } from "../access/load";
import { noAccess, type AccessState } from "../access/state";
import { buildMenus } from "../menus";
import { buildRoutes } from "./build";
import { matchRoute } from "./route";

// Every page counts as built.
vi.mock("./pages", () => ({ pages: new Proxy({}, { get: () => () => undefined }) }));

let user: Account;

const thingsOf = (client_id: number): Thing[] =>
  Object.entries(customerOf(client_id)!.owns).flatMap(([category, count = 0]) =>
    Array.from({ length: count }, (_, id) => ({
      id,
      name: "",
      category: Number(category),
      is_iot_enabled: 1,
    })),
  );

vi.mock("@/data/endpoints/session", () => ({
  getApplicationDetails: async () => accessRecordOf(user, user.client_id),
}));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({ status: "success", things: thingsOf(user.client_id) }),
  getVendorThingsList: async () => ({
    status: "success",
    things: customersSeenBy(user.client_id).flatMap((customer) => thingsOf(customer.id)),
  }),
}));

async function signIn(login: string): Promise<AccessState> {
  user = accounts.find((account) => account.email.startsWith(`${login}@`))!;
  const loaded = await loadAccess("");
  if ("refusal" in loaded) throw new Error(JSON.stringify(loaded.refusal));
  return { ...noAccess, ...loaded.access };
}
test("x", async () => {
  for (const login of [
    "owner",
    "partner",
    "rental",
    "plain",
    "generators",
    "towers",
    "tanks",
    "mills",
    "single",
    "compressors",
    "generic",
    "sites",
    "pellmora",
    "testdrive",
    "workorders",
    "rider",
  ]) {
    const access = await signIn(login);
    const m = buildMenus(access, login === "rider").head_side_object_data.header_component;
    const f = (list: typeof m.mobile_menu) =>
      list
        .map(
          (e) =>
            `${e.page_name} ${e.url}${e.submenu_items ? `[${e.submenu_items.map((s) => s.name + " " + s.url).join(", ")}]` : ""}`,
        )
        .join("\n    ");
    process.stdout.write(`${login}\n  S ${f(m.sider.menu_items)}\n  M ${f(m.mobile_menu)}\n`);
  }
  void buildRoutes;
  void matchRoute;
  expect(1).toBe(1);
});
