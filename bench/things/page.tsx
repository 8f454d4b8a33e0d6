// Runs in the browser that things.bench.ts opens.
import { createRoot } from "react-dom/client";
import { MemoryRouter } from "react-router";
import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { ThingList } from "@/things/list/ThingList";

// The list comes with the latest value of every parameter; a generator has at least this many.
const PARAMETERS = 40;

const things = Array.from({ length: 2000 }, (_, id): Thing => ({
  id: id + 1,
  name: `Generator ${id}`,
  category: 18,
  active_status: "active",
  status_code: id % 2,
  is_iot_enabled: 1,
  customer_id: id % 200,
  application_id: 16,
  added_at: 1_700_000_000 + id,
  curr_month_data_availability: id % 100,
  thing_details: { make: "norval", kva: "125" },
  devices: [{ id: id + 1, qr_code: `KQ${id}`, online_status: 1, last_data_received_time: 1_790_000_000 }],
  parameters: Array.from({ length: PARAMETERS }, (_, place) => ({
    key: `p${place}`,
    name: `Parameter ${place}`,
    unit: "V",
    value: (id * place) / 8,
    type: "general",
    allowed_visualizations: ["line"],
  })),
}));
const reply = JSON.stringify({ status: "success", things });
const names = JSON.stringify({
  status: "success",
  things_categories: [{ id: 18, name: "Generator" }],
  customers: Array.from({ length: 200 }, (_, id) => ({ id, name: `Customer ${id}` })),
});
globalThis.fetch = async (address) => new Response(String(address).includes("things/list") ? reply : names);

const page = {
  client_id: 1100,
  application_id: 17,
  enabled_features: ["ThingManagement:ThingList"],
  user_preferences: {},
  getViewAccess: () => true,
  location: { pathname: "/iot-platform/things", search: "" },
  match: { params: {} },
} as unknown as PageProps;

const place = document.body.appendChild(document.createElement("div"));
const root = createRoot(place);
let opened = 0;

Object.assign(globalThis, {
  parseReply: async () => void JSON.parse(await new Response(reply).text()),
  /** From nothing until the first page of rows has its layout. */
  openList() {
    const former = place.querySelector(".ant-table-row");
    root.render(
      <MemoryRouter>
        <ThemeProvider>
          <ThingList key={opened++} {...page} />
        </ThemeProvider>
      </MemoryRouter>,
    );
    return new Promise((resolve) => {
      const observer = new MutationObserver(() => {
        const row = place.querySelector(".ant-table-row");
        if (!row || row === former) return;
        observer.disconnect();
        resolve(place.offsetHeight);
      });
      observer.observe(place, { childList: true, subtree: true });
    });
  },
});
