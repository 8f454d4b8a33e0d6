import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import {
  archiveCustomer,
  deactivateCustomer,
  deleteCustomerGroup,
  mergeCustomers,
  reactivateCustomer,
  removeCustomer,
} from "@/data/endpoints/customers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setUserZone } from "@/data/time";
import { choose, press, textsOf } from "@/kit/fake-user";
import { customersViewerOf } from "../viewer";
import { CustomerCard, type RowActions } from "./cells";
import { confirmChange } from "./changes";
import { columnsOf } from "./columns";
import { CustomerList } from "./CustomerList";
import { customerRowsOf, groupedRows, type Row } from "./rows";

vi.mock("@/data/endpoints/customers");

const viewerOf = (client_id: number, mayEdit = true) =>
  customersViewerOf({
    client_id,
    application_id: client_id === 1 ? 12 : 17,
    logged_in_user_client_id: client_id,
    enabled_features: [],
    getViewAccess: () => mayEdit,
  } as unknown as PageProps);

const done = vi.fn<() => void>();
const open = vi.fn<RowActions["open"]>();
const actions: RowActions = {
  open,
  edit: noop,
  change: (change, row) => confirmChange(change, row, done),
};

const mill = {
  id: 7,
  name: "Mill",
  vendor_id: 57,
  vendor_name: "Northfield",
  status: "inactive",
  date_added_at: Date.parse("2026-01-05T09:00Z") / 1000,
  applications: [16, 4, 6],
  user_count: 2,
  thing_count: 31,
  device_count: 40,
};
const rowsOf = (
  ...customers: (Partial<typeof mill> & {
    is_vendor?: number;
    customer_group_id?: number;
    client_logo?: string;
  })[]
) =>
  groupedRows(
    customerRowsOf({
      status: "success",
      customers: customers.map((one) => ({ ...mill, ...one })),
      applications: [
        { id: 16, name: "DG Monitoring" },
        { id: 4, name: "Energy" },
        { id: 6, name: "Air" },
      ],
    }),
    [{ id: 3, name: "Mills" }],
  );

beforeEach(() => {
  setUserZone("UTC");
  vi.clearAllMocks();
});

/** What stands in each column but the last one, which is a menu. */
function cellsOf(row: Row, client_id: number) {
  const columns = columnsOf(viewerOf(client_id), actions).slice(0, -1);
  return Object.fromEntries(
    columns.map(({ title, render: draw }) => {
      const { container } = render(<>{draw(row)}</>);
      return [title, container.textContent?.trim()];
    }),
  );
}

test("the row of a customer says who it is and what it has", () => {
  const [row] = rowsOf({});
  const cells = cellsOf(row!, 1);
  expect(cells).toEqual({
    "Customer Name": "MMill InactiveDate added 5 Jan, 2026 Northfield",
    Applications: "3DG Monitoring, Energy ...",
    Users: "2",
    Things: "31",
    Devices: "40",
  });
  // Its partner reads the same, but for its own name.
  const name = cells["Customer Name"]!.replace(" Northfield", "");
  expect(cellsOf(row!, 57)).toEqual({ ...cells, "Customer Name": name });
  // Of a new one the platform counts nothing.
  const [fresh] = customerRowsOf({ customers: [{ id: 8, name: "Dairy" }] });
  const nothing = { Applications: "0", Users: "0", Things: "0", Devices: "0" };
  expect(cellsOf(fresh!, 1)).toMatchObject(nothing);
});

test.each([
  ["is archived", { status: "archived" }, 57, "Mill Archived"],
  ["is a partner itself", { is_vendor: 1, status: "active" }, 1, "Mill *"],
])("the row of a customer says that it %s", (_, customer, client_id, name) => {
  const [row] = rowsOf({ ...customer, date_added_at: 0 });
  // Its picture stands before it.
  expect(cellsOf(row!, client_id)["Customer Name"]!.slice(-name.length)).toBe(name);
});

test.each([
  ["its applications, users, things and devices", 1, ["applications", "users", "things", "devices"]],
  ["a rider's things alone, beside the overview", 2067, ["overview", "things"]],
])("the cells of a customer's row lead to %s", (_, client_id, tabs) => {
  const [row] = rowsOf({});
  cellsOf(row!, client_id);
  for (const cell of screen.getAllByRole("button")) fireEvent.click(cell);
  expect(open.mock.calls).toEqual([[row], ...tabs.map((tab) => [row, tab])]);
});

test("who may not edit customers opens one on a phone, and is offered no change of any", () => {
  const [row] = rowsOf({});
  render(<CustomerCard row={row!} viewer={viewerOf(1, false)} actions={actions} />);
  expect(textsOf(".row-card")).toEqual(["MMillDate added 5 Jan, 2026 Inactive Northfield"]);
  fireEvent.click(screen.getByText("Mill"));
  expect(open.mock.calls).toEqual([[row]]);
  expect(screen.queryByLabelText("Actions for Mill")).toBeNull();
});

test.each([
  ["refused stay ticked", undefined, [true, true]],
  ["not answered, which may be merged by now, are ticked no more", true, [false, false]],
] as const)("customers whose merging was %s once its dialog is left", async (_, mayBeDone, ticked) => {
  vi.mocked(mergeCustomers).mockRejectedValue(new RequestFailure("failed", "Not merged.", mayBeDone));
  const list = { viewer: viewerOf(1), actions, isLoading: false, onMerged: noop };
  render(<CustomerList {...list} rows={rowsOf({}, { id: 8, name: "Dairy" })} />);
  for (const name of ["Select Mill", "Select Dairy", "Merge Customers"]) await press(name);
  await choose("Primary customer", "Dairy");
  await press("Merge");
  expect(mergeCustomers).toHaveBeenCalledWith(57, { primary_customer_id: 8, customer_ids: [7, 8] });
  await press("Cancel");
  const isTicked = (name: string) => screen.getByLabelText<HTMLInputElement>(`Select ${name}`).checked;
  expect(["Mill", "Dairy"].map(isTicked)).toEqual(ticked);
});

test("a customer with a logo is known by it, and not by the first letter", () => {
  const [row] = rowsOf({ client_logo: "https://files.example/mill.png" });
  expect(cellsOf(row!, 57)["Customer Name"]).toMatch(/^Mill /);
  expect(document.querySelector("img")!.src).toBe("https://files.example/mill.png");
});

test("a group counts for all its members", () => {
  const [group] = rowsOf({ customer_group_id: 3 }, { id: 8, name: "Mill 2", customer_group_id: 3 });
  expect(cellsOf(group!, 1)).toMatchObject({
    ...{ "Customer Name": "Mills Group of 2", Applications: "" },
    ...{ Users: "4", Things: "62", Devices: "80" },
  });
});

test.each([
  ["an active customer", "active", "Edit, Deactivate, Archive, Delete"],
  ["an inactive one", "inactive", "Edit, Activate, Archive, Delete"],
  ["one that is archived", "archived", "Edit, Activate, Delete"],
  ["a group", "grouped", "Delete"],
])("%s is offered what can be done with it", async (_, status, offered) => {
  const [row] = rowsOf(status === "grouped" ? { customer_group_id: 3 } : { status });
  render(<CustomerCard row={row!} viewer={viewerOf(1)} actions={actions} />);
  await press(/^Actions for/);
  expect(textsOf("[role=menuitem]").join(", ")).toBe(offered);
});

test.each([
  ["active", "Deactivate", deactivateCustomer, "Industry deactivated successfully: Mill"],
  ["inactive", "Activate", reactivateCustomer, "Industry made active successfully: Mill"],
  ["active", "Archive", archiveCustomer, "Industry archived successfully: Mill"],
  ["archived", "Activate", reactivateCustomer, "Industry made active successfully: Mill"],
  ["archived", "Delete", removeCustomer, "Customer deleted successfully: Mill"],
  ["grouped", "Delete", deleteCustomerGroup, "Industry group deleted successfully: Mills"],
])("of a customer that is %s, %s is asked about and then sent", async (status, name, endpoint, told) => {
  vi.mocked(endpoint).mockResolvedValue({ status: "success" });
  const isGroup = status === "grouped";
  const [row] = rowsOf(isGroup ? { customer_group_id: 3 } : { status });
  render(<CustomerCard row={row!} viewer={viewerOf(1)} actions={actions} />);
  fireEvent.click(screen.getByRole("button", { name: /^Actions for/ }));
  await act(async () => fireEvent.click(screen.getByRole("menuitem", { name })));
  expect(endpoint).not.toHaveBeenCalled();
  const question = isGroup
    ? /^Do you want to delete this industry/
    : RegExp(`^Do you want to ${name} Mill`, "i");
  await screen.findAllByText(question);
  const ok = (await screen.findAllByRole("button", { name: "Ok" })).at(-1)!;
  await act(async () => fireEvent.click(ok));
  expect(vi.mocked(endpoint).mock.calls).toEqual([[isGroup ? 3 : 7]]);
  expect(done).toHaveBeenCalledOnce();
  await screen.findAllByText(told);
});
