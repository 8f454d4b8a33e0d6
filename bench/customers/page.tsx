// Runs in the browser that customers.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { MemoryRouter } from "react-router";
import { PlatformThingsMap } from "@/customers/dashboard/PlatformThingsMap";
import "@/customers/dashboard/dashboard.css";
import { CustomerManagement } from "@/customers/list/CustomerManagement";
import type { PageProps } from "@/data/access";
import type { Customer } from "@/data/records";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";

/**
 * Ids start at 2, so none equals the page's own client_id of 1. Every 25th customer is a vendor
 * and the 24 after it belong to it: index 30 gets vendor_id 30 - 5 + 2 = 27, the id of index 25.
 */
const customersOf = (count: number) =>
  Array.from({ length: count }, (_, index): Customer => ({
    id: index + 2,
    name: `${index % 2 ? "North" : "South"} Works ${index}`,
    is_vendor: index % 25 === 0 ? 1 : 0,
    vendor_id: index - (index % 25) + 2,
    vendor_name: "Partner",
    applications: [16],
    account_type: "production",
    date_added_at: 1_700_000_000 + index,
  }));

/**
 * The remainders scatter the things in a repeatable way over latitudes 10 to 30.02 and longitudes
 * 70 to 89.98. Id 0 lands on 10, 70 and id 1 on 29.1, 77.81.
 */
const things_array = Array.from({ length: 10_000 }, (_, id) => ({
  id: id + 1,
  name: `Generator ${id}`,
  lat: 10 + ((id * 7919) % 2003) / 100,
  long: 70 + ((id * 104_729) % 1999) / 100,
  status_code: id % 2,
  application_id: 16,
  client_id: id % 200,
}));
const reply = JSON.stringify({ status: "success", things_array });

const location = { pathname: "/kelvra-x/customer-management", search: "" };
const page = {
  client_id: 1,
  application_id: 12,
  logged_in_user_client_id: 1,
  logged_in_user_role_type: 1,
  enabled_features: [],
  getViewAccess: () => true,
  location,
  history: { location, replace() {} },
  match: { params: {} },
} as unknown as PageProps;

const place = document.body.appendChild(document.createElement("div"));
const root = createRoot(place);
let turn = 0;

Object.assign(globalThis, {
  openList(count: number) {
    const list = JSON.stringify({
      status: "success",
      customers: customersOf(count),
      applications: [{ id: 16, name: "DG" }],
    });
    // Each request gets a new Response, because a body can be read only once.
    globalThis.fetch = async () => new Response(list);
    root.render(
      <MemoryRouter>
        <ThemeProvider>
          <CustomerManagement {...page} />
        </ThemeProvider>
      </MemoryRouter>,
    );
  },
  /** Each one brings a full page of other rows. */
  type() {
    const input = place.querySelector<HTMLInputElement>(".search-input input")!;
    // Names alternate between the two words, so successive calls share no row.
    const text = turn++ % 2 ? "north" : "south";
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, text);
    flushSync(() => input.dispatchEvent(new Event("input", { bubbles: true })));
    // A search that was not drawn yet would pass for a very fast one, so it fails here instead.
    if (!place.querySelector(".ant-table-row")?.textContent?.toLowerCase().includes(text))
      throw new Error("Not searched");
    return place.offsetHeight;
  },
  parseReply: () => void JSON.parse(reply),
  /** From the reply until its markers have their layout. */
  openMap() {
    const data = JSON.parse(reply);
    // The new key makes React mount a fresh map each time instead of updating the last one. It
    // takes the place of the customer list in the same root, so type() finds no input until
    // openList runs again.
    flushSync(() =>
      root.render(
        <section key={turn++} className="platform-map">
          <PlatformThingsMap data={data} />
        </section>,
      ),
    );
    if (!place.querySelector(".klvr-map-group")) throw new Error("No markers");
    return place.offsetHeight;
  },
});
