// Runs in the browser that users.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import type { UserDetail } from "@/data/records";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { UsersManagement } from "@/users/list/UsersManagement";

const userOf = (id: number): UserDetail => ({
  contact_id: id + 1,
  first_name: `Person ${id}`,
  email: `person${id}@${id % 2 ? "odd" : "even"}.example`,
  mobile_no: [`+91${9_000_000_000 + id}`],
  last_login: 1_790_000_000 + id,
  things: "*",
  role_details: [{ application_id: 16, role_id: 2 }],
  activation_status_details: [{ application_id: 16, is_active: 1 }],
});

// Each client has as many users as its number says.
globalThis.fetch = async (address) => {
  const length = Number(/clients\/(\d+)\/.*users\/list/.exec(String(address))?.[1] ?? 0);
  const user_details = Array.from({ length }, (_, id) => userOf(id));
  return Response.json({
    status: "success",
    user_details,
    roles_list: [{ id: 2, name: "Manager" }],
    things: [],
  });
};

function openList(client_id: number) {
  const location = { pathname: "/user-management/users/view", search: "" };
  const page = {
    client_id,
    application_id: 16,
    enabled_features: [],
    user_preferences: {},
    getViewAccess: () => true,
    location,
    history: { location, replace() {} },
  } as unknown as PageProps;
  const place = document.body.appendChild(document.createElement("div"));
  createRoot(place).render(
    <ThemeProvider>
      <UsersManagement {...page} />
    </ThemeProvider>,
  );
  return place;
}

const lists = new Map([20, 2000].map((size) => [size, openList(size)]));

Object.assign(globalThis, {
  /** Narrows the list to half of its users and widens it again, so that rows change both times. */
  typeInto(size: number) {
    const place = lists.get(size)!;
    const input = place.querySelector(".search-input input")!;
    return ["@e", "@"].map((text) => {
      Reflect.set(HTMLInputElement.prototype, "value", text, input);
      flushSync(() => input.dispatchEvent(new Event("input", { bubbles: true })));
      return [place.offsetHeight, place.querySelectorAll(".ant-table-row").length];
    });
  },
});
