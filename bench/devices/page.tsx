// Runs in the browser that devices.bench.ts opens.
import type { ReactNode } from "react";
import { Table } from "antd";
import { createRoot } from "react-dom/client";
import { MemoryRouter } from "react-router";
import type { PageProps } from "@/data/access";
import type { Device, DeviceListResponse } from "@/data/records";
import type { ListActions } from "@/devices/lists/actions";
import { columnsOf } from "@/devices/lists/columns";
import { AssignedDevice } from "@/devices/lists/device-pages";
import { listViewOf } from "@/devices/lists/list-view";
import { catalogueOf, type DeviceRow, deviceRowOf } from "@/devices/lists/rows";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { drawn } from "../drawn";

/**
 * As 7919 shares no factor with 10,000, each code occurs once and in mixed order: id 1 gets KQ7919
 * and id 2 gets KQ5838.
 */
const devices = Array.from({ length: 10_000 }, (_, id): Device => ({
  id,
  qr_code: `KQ${(id * 7919) % 10_000}`,
  type_id: 11,
  name: [`Generator ${id}`],
  client_id: id % 200,
  created_at: 1_700_000_000 + id,
  last_data_receive_time: 1_790_000_000,
  status_code: id % 8,
  online_percentage: id % 100,
  device_modem_type: "gprs",
  device_signal_strength: id % 31,
  device_battery_percent: id % 100,
  firmware_version: "1.9.3",
}));
const reply: DeviceListResponse = {
  status: "success",
  devices,
  device_types: [{ id: 11, name: "Gateway" }],
  clients: Array.from({ length: 200 }, (_, id) => ({ id, name: `Customer ${id}` })),
  firmwares: [{ id: 1, device_type_id: 11, version: "2.0.0" }],
};
globalThis.fetch = async () => Response.json(reply);

function placeFor(id: string) {
  const place = document.body.appendChild(document.createElement("div"));
  place.id = id;
  const root = createRoot(place);
  return (content: ReactNode) =>
    root.render(
      <MemoryRouter>
        <ThemeProvider>{content}</ThemeProvider>
      </MemoryRouter>,
    );
}

const showList = placeFor("list");
const address = { pathname: "/kelvra-x/devices/assigned", search: "", hash: "" };
/**
 * Only the query of a new path is kept: "/a?b=1" leaves "?b=1", and a path without a query empties
 * it.
 */
const history = {
  location: address,
  replace: (path: string) => void (address.search = path.replace(/^[^?]*/, "")),
};
/**
 * The location is copied at each call, so a later draw gets a new object with the query as it
 * stands by then.
 */
const pageNow = () =>
  ({
    client_id: 1,
    application_id: 12,
    enabled_features: [],
    location: { ...address },
    history,
    match: { params: {} },
  }) as unknown as PageProps;
drawn(() => showList(<AssignedDevice {...pageNow()} />));

function search(text: string) {
  const box = document.querySelector<HTMLInputElement>("#list .search-input input")!;
  drawn(() => {
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(box, text);
    box.dispatchEvent(new Event("input", { bubbles: true }));
  });
  // The router brings the new address in a draw of its own.
  return drawn(() => showList(<AssignedDevice {...pageNow()} />));
}

const showPlain = placeFor("plain");
const catalogue = catalogueOf(reply);
/**
 * Made once, so the plain search and sort are not charged for turning devices into rows.
 */
const rows = devices.map((device) => deviceRowOf(device, catalogue));
const columns = columnsOf(listViewOf(pageNow(), "assigned"), {} as ListActions).map(
  ({ key, title, render }) => ({
    key,
    title,
    // The table hands the cell's value first, but these columns draw from the whole row. No sorter
    // is passed on, as plainSort orders the rows itself.
    render: (_value: unknown, row: DeviceRow) => render(row),
  }),
);
const drawPage = (found: DeviceRow[]) =>
  drawn(() =>
    showPlain(
      <Table
        rowKey="id"
        rowSelection={{}}
        columns={columns}
        dataSource={found.slice(0, 20)}
        pagination={false}
      />,
    ),
  );

// Each turn brings twenty other rows.
let typed = 0;
/**
 * Each side counts its own turns, so both go through the same texts whatever the order of calls.
 */
let searched = 0;
let sign = 1;
const { compare } = new Intl.Collator();

Object.assign(globalThis, {
  // Goes from kq1 to kq9 and round again. As the codes hold each number below 10,000 once, each
  // text finds 1,111 devices.
  type: () => search(`kq${1 + (typed++ % 9)}`),
  plainSearch() {
    const text = `kq${1 + (searched++ % 9)}`;
    return drawPage(rows.filter(({ qr_code }) => qr_code.toLowerCase().includes(text)));
  },
  sort() {
    // type() leaves its search in place, and a sort after it would cover only the devices found.
    if (address.search) search("");
    return drawn(() => document.querySelector<HTMLElement>("#list .ant-table-column-has-sorters")!.click());
  },
  plainSort() {
    sign = -sign;
    // Sorts a copy, because sort works in place: the next call would otherwise start from ordered
    // rows, and plainSearch would find them in another order. The flipped sign brings the other
    // end of the list to the front each time.
    return drawPage([...rows].sort((one, other) => sign * compare(one.qr_code, other.qr_code)));
  },
});
