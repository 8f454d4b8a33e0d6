import { useState } from "react";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { ProductionItem } from "@/data/records";
import { choose, press, takeOut, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { inComposite, inProduct, item, options } from "../fixtures";
import { ProductInventory } from "./ProductInventory";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => (socket = new FakeSocket()),
}));
vi.mock("@/kit/files/save-report-file-on-device");
vi.mock("../report/print-pdf", () => ({ printPdf: async (report: object) => report }));
vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

Element.prototype.scrollIntoView = () => {};
afterEach(() => vi.unstubAllGlobals());

test("a status that was just chosen stays while somebody types on, or turns to another tab", async () => {
  vi.stubGlobal("fetch", fakeAnswers({ "production/options": options }).fetch);
  // The page follows its address only later.
  const present = { search: "", path: "" };
  let steps = 0;
  const replace = (path: string) => void Object.assign(present, { path, search: /\?.*|$/.exec(path)![0] });
  const push = (path: string) => {
    steps += 1;
    replace(path);
  };
  const page = {
    client_id: 1,
    application_id: 12,
    location: { pathname: "/kelvra-x/hardware-production/production-inventory/products/", search: "" },
    history: { location: present, push, replace },
    match: { params: {} },
  } as unknown as PageProps;
  render(<ProductInventory {...page} />);
  await screen.findByPlaceholderText("Search");
  await choose("Status", "Inactive");
  for (const value of ["a", "ab"])
    fireEvent.change(screen.getByPlaceholderText("Search"), { target: { value } });
  expect(present.search).toBe("?filter=[0]&search=ab");
  // Only the status is a step for Back, not each letter.
  expect(steps).toBe(1);
  await press("Composites");
  expect(present.path).toBe(
    "/kelvra-x/hardware-production/production-inventory/composites/?filter=[0]&search=ab",
  );
  await choose("Date range", "Last Month");
  expect(present.search).toMatch(/^\?filter=\[0\]&from=01-(\d\d-\d{4})&upto=(28|29|30|31)-\1&search=ab$/);
  await choose("Status", "Active");
  expect(present.search).toMatch(/^\?filter=\[0,1,51\]&from=01-(\d\d-\d{4})&upto=\d\d-\1&search=ab$/);
  await press("Clear All Filters");
  expect(present.search).toBe("");
});

const production_date = Date.parse("2026-07-01T10:00:00+05:30") / 1000;
const gas = { auxzero: "1", wezero: "-2.5", sensitivity: "0" };
const calibrated = { type: "NO2, CO, SO2", definition_version: 2, no2: gas, co: gas, so2: gas };
const inventory = {
  products: [
    item(1, "PROD", {
      model_id: 7,
      client_id: 9,
      status: 51,
      production_date,
      qc_test_status: 4,
      qc_test_progress: 75,
      sim_cards: [null, "89-2"],
      sd_cards: ["SD-1"],
    }),
  ],
  circuits: [
    item(2, "MB-2", {
      ...inProduct(1),
      version_id: 5,
      imei_no: "123456789012345",
      qc_test_status: 1,
      qc_test_progress: 100,
    }),
  ],
  composite_items: [
    item(3, "BOX", {
      type_id: 2,
      ...inProduct(1),
      production_date,
      qc_test_status: 3,
      config: { components: { fan: 1 } },
    }),
  ],
  sensors: [item(4, "AS-4", { ...inComposite(3), config: calibrated })],
};

/** Presses a link to the page. */
let leadTo: (path: string) => void;

/** The page, and a factory whose inventory is another one once something was sent. */
async function open(
  path: string,
  answers: Record<string, object> = {},
  later?: Partial<Record<keyof typeof inventory, ProductionItem[]>>,
) {
  const stored = answers["production/inventory"] ?? { ...inventory };
  const factory = fakeAnswers({
    "production/options": options,
    ...answers,
    "production/inventory": stored,
  });
  vi.stubGlobal("fetch", (address: string, request: RequestInit) => {
    if (!address.includes("/clients/30/")) throw new TypeError(`Nobody has asked for ${address}`);
    if (request.method !== "GET") Object.assign(stored, later);
    return factory.fetch(address, request);
  });
  const root = "/hardware-production/production-inventory/";
  function Page() {
    const [address, go] = useState(root + path);
    const [pathname = "", query] = address.split("?");
    const search = query ? `?${query}` : "";
    leadTo = (path) => go(root + path);
    const [, , entity_type, ...ids] = pathname.replace(root, "").split("/").filter(Boolean);
    const page = {
      ...{ client_id: 30, vendor_id: 2, application_id: 12, user_id: 70, logged_in_user_client_id: 3 },
      location: { pathname, search },
      history: { location: { search }, push: go, replace: go, returnTo: go },
      match: { params: { entity_type, entity_id: ids.at(-1) } },
    } as unknown as PageProps;
    return <ProductInventory {...page} />;
  }
  render(<Page />);
  await waitFor(() =>
    expect(document.querySelector(".ant-table-row, .row-card, #product_inventory [role=alert]")).toBeTruthy(),
  );
  return factory;
}

/** The items in the list. */
const numbers = () => textsOf(".ant-table-row > td:first-child");

/** What the list says of each item, by the titles of its columns. */
function rows() {
  const titles = textsOf(".ant-table-thead th");
  return [...document.querySelectorAll(".ant-table-row")].map((row) =>
    Object.fromEntries(textsOf("td", row).map((text, place) => [titles[place], text])),
  );
}

/** Begins a new item of a type. */
async function add(kind: string, type: string) {
  await press(`Add ${kind}`);
  await screen.findByLabelText(/^Type/);
  await choose(/^Type/, type);
}

/** What is chosen, ticked and typed in the open form. */
function entered() {
  const chosen = ":is(.ant-select-content, .ant-checkbox-wrapper-checked, .ant-radio-wrapper-checked)";
  const fields = [...document.querySelectorAll<HTMLInputElement>("[role=dialog] input[type=text]")];
  return [...textsOf(`[role=dialog] ${chosen}`), ...fields.map(({ value }) => value)].filter(Boolean);
}

test.each([
  [
    "products",
    {
      "QR code": "PROD",
      Name: "GatewayGW-7",
      Customer: "Harbour",
      Status: "Active",
      "Production Date": "01 Jul 2026, 10:00",
      QC: "QC incomplete75% tested",
      "QC Actions": expect.anything(),
      Actions: expect.anything(),
    },
    ["Test Status", "Test Reset", "QC Test", "Test Log", "Edit", "Delete"],
    [
      "QR code :PROD",
      "Production Date :01 Jul 2026, 10:00",
      "Model :GW-7",
      "Customer :Harbour",
      "Status :Active",
      "SIM card :89-2",
      "SD card :SD-1",
      "QC :QC incomplete",
      "Composites :",
      "Box",
      "Serial No : BOX",
      "Circuits",
      "Board",
      "Serial No : MB-2",
      "IMEI No : 123456789012345",
      "Version : v2",
    ],
    ["Gateway (PROD) of Harbour", "/clients/30/production/products/1/delete"],
    "Product deleted successfully: Gateway (PROD)",
  ],
  [
    "circuits",
    expect.objectContaining({
      "Circuit No.": "MB-2",
      Version: "v2",
      IMEI: "123456789012345",
      "Fitted Into": "PROD",
      QC: "QC passed100% tested",
    }),
    ["QC Test", "Test Log", "Edit", "Delete"],
    expect.arrayContaining([
      "Circuit No. :MB-2",
      "IMEI No : 123456789012345",
      "Version : v2",
      "Fitted Into :Gateway (PROD)",
      "QC :QC passed",
    ]),
    ["Board (MB-2)", "/clients/30/production/circuits/2/delete"],
    "Circuit deleted successfully: Board (MB-2)",
  ],
  [
    "composites",
    expect.objectContaining({ "QR code": "BOX", Components: "Fan", "Fitted Into": "PROD" }),
    ["QC Test", "Test Log", "Edit", "Delete"],
    expect.arrayContaining(["QR code :BOX", "Fitted Into :Gateway (PROD)", "Components", "Fan : Installed"]),
    ["Box (BOX)", "/clients/30/production/composite-items/3/delete"],
    "Composite item deleted successfully: Box (BOX)",
  ],
  [
    "sensors",
    expect.objectContaining({ "Serial No.": "AS-4", Name: "Alpha Sense", "Fitted Into": "BOX" }),
    ["Edit", "Delete"],
    expect.arrayContaining([
      "Serial No. :AS-4",
      "Fitted Into :Box (BOX)",
      "Type : NO2, CO, SO2",
      "NameAUXzeroWEzeroSensitivity",
      "NO21-2.50",
      "CO1-2.50",
      "SO21-2.50",
    ]),
    ["Alpha Sense (AS-4)", "/clients/30/production/sensors/4/delete"],
    "Sensor deleted successfully: Alpha Sense (AS-4)",
  ],
])("%s are listed, opened and deleted", async (tab, row, actions, facts, [name, path], told) => {
  const factory = await open(`${tab}/`, {}, { products: [], circuits: [], composite_items: [], sensors: [] });
  expect(rows()).toEqual([row]);
  const buttons = [...document.querySelectorAll(".production-actions button")];
  expect(buttons.map((button) => button.getAttribute("aria-label"))).toEqual(actions);
  await press(numbers()[0]!);
  await waitFor(() => expect(textsOf(".production-details :is(h3, h4, .facts > *, tr)")).toEqual(facts));
  await press("Delete");
  const { about, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  await act(async () => onOk(() => {}));
  expect([about, ...factory.taken().flat()]).toEqual([name, path]);
  expect(textsOf(".ant-notification-notice-title")).toContain(told);
  expect(numbers()).toEqual([]);
});

test("a sensor is never tested, and neither the list nor its details tell of a test", async () => {
  await open("sensors/");
  await press("AS-4");
  await screen.findByText("Box (BOX)");
  expect(screen.queryAllByText(/^QC/).map(({ textContent }) => textContent)).toEqual([]);
});

test.each([
  ["production/options", options],
  ["production/inventory", inventory],
])(
  "while %s is refused, the page says why instead of showing an empty inventory, and has it with another try",
  async (end, later) => {
    const answer = { status: "failure", message: "Not now." };
    await open("products/", { [end]: answer });
    expect(textsOf("#product_inventory :is([role=alert] p, .ant-table)")).toEqual(["Not now."]);
    Object.assign(answer, { status: "success" }, later);
    await press("Try again");
    await waitFor(() => expect(numbers()).toEqual(["PROD"]));
  },
);

test.each([
  ["test", "circuits/test/3/5/2/", "tests/options?type_id=3&ent_type_id=5&ent_id=2", "Not now."],
  ["logs", "circuits/log/3/2/", "tests/logs?type_id=3&ent_id=2", "Not now."],
  ["record", "circuits/details/3/99/", "", "This item is not in the inventory."],
  // A composite item has its tests by its type, a circuit by its version.
  ["composite test", "composites/test/1/2/3/", "tests/options?type_id=1&ent_type_id=2&ent_id=3", "Not now."],
  ["test plan", "circuits/test/3/5/2/", "", "No testing option found!"],
  ["former tests", "circuits/log/3/2/", "", "No logs found!"],
])("an item whose %s can't be had says so, beside the list", async (_, path, end, told) => {
  await open(path, { [end || "nowhere"]: { status: "failure", message: "Not now." } });
  await screen.findByText(told);
  expect(textsOf(".qc-steps, .qc-log-list, .production-details")).toEqual([]);
  expect(numbers()).toEqual([path.startsWith("composites") ? "BOX" : "MB-2"]);
});

test("on a phone each item has a card, and all its buttons there", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open("products/");
  expect(textsOf(".row-card :is(.row-card-title, .row-card-caption, .facts > *)")).toEqual([
    "PROD",
    "Gateway · GW-7",
    "CustomerHarbour",
    "StatusActive",
    "Production Date01 Jul 2026, 10:00",
  ]);
  const buttons = [...document.querySelectorAll(".production-actions button")];
  expect(buttons.map((button) => button.getAttribute("aria-label"))).toEqual([
    ...["QC Test", "Test Log", "Edit", "Delete", "Test Status", "Test Reset"],
  ]);
  await press("PROD");
  await waitFor(() => expect(textsOf(".ant-drawer-title")).toEqual(["Gateway - PROD "]));
});

test("a search looks only at what was chosen", async () => {
  await open("circuits/");
  type("Search", "prod");
  expect(numbers()).toEqual(["MB-2"]);
  // It is found by what holds it.
  await press("MB-2");
  await waitFor(() => expect(textsOf(".production-details mark")).toEqual(["PROD"]));
  await choose("Search by", "Circuit No.");
  expect(numbers()).toEqual([]);
  // The menu's entry leads to the whole list.
  await act(async () => leadTo("circuits/"));
  expect(numbers()).toEqual(["MB-2"]);
  expect(screen.queryByLabelText("Status")).toBeNull();
  // A status of products decides here by which of them a part is found, and can be taken back.
  await act(async () => leadTo("circuits/?filter=[0]"));
  expect(numbers()).toEqual(["MB-2"]);
  screen.getByLabelText("Status");
});

test("a list that its address narrows says by what", async () => {
  await open("products/?filter=[1,51]&from=01-07-2026&upto=02-07-2026");
  const bar = "#product_inventory .select-filter-wrapper";
  const narrowedBy = () => [
    ...textsOf(`${bar} .ant-select-content`),
    ...[...document.querySelectorAll<HTMLInputElement>(`${bar} [date-range]`)].map(({ value }) => value),
  ];
  expect(narrowedBy()).toEqual(["1 Status Selected", "Search: All", "01-Jul-2026", "02-Jul-2026"]);
  expect(numbers()).toEqual(["PROD"]);
});

test("products come newest first, and sorted by what their columns say", async () => {
  const day = 24 * 3600;
  await open("products/", {
    "production/options": { ...options, client_list: { 8: "Dock", 9: "Harbour" } },
    "production/inventory": {
      products: [
        item(1, "P-10", { client_id: 9, production_date, qc_test_progress: 60 }),
        item(2, "P-9", {
          type_id: 2,
          status: 0,
          production_date: production_date + 2 * day,
          qc_test_progress: 80,
        }),
        item(3, "P-11", { type_id: 51, client_id: 8, production_date: production_date + day }),
      ],
    },
  });
  expect(numbers()).toEqual(["P-9", "P-11", "P-10"]);
  expect(rows()[0]).toMatchObject({ Name: "Kit", Customer: "-", Status: "Inactive" });
  // Kits aren't checked by the platform. The last four stand beside every product.
  const actions = [...document.querySelectorAll(".ant-table-row")].map((row) =>
    textsOf(".production-actions small", row).slice(0, -4),
  );
  expect(actions).toEqual([[], ["Test Status", "Test Reset"], ["Test Status", "Test Reset"]]);
  const sortedBy = (column: string) => {
    fireEvent.click(screen.getAllByText(column, { selector: "th *" })[0]!);
    return numbers().join(" ");
  };
  // What nobody knows stands last.
  expect(["QR code", "Name", "Customer", "Production Date", "QC"].map(sortedBy)).toEqual([
    "P-9 P-10 P-11",
    "P-10 P-9 P-11",
    "P-11 P-10 P-9",
    "P-10 P-11 P-9",
    "P-11 P-10 P-9",
  ]);
});

test("who corrects an item on a further page stays there, and a search begins with the first item that is found", async () => {
  const others = Array.from({ length: 21 }, (_, at) => item(at + 1, `AS-${at}`));
  const oxygen = item(22, "O2-7", { type_id: 2, config: { v_offset: "0.2" } });
  const later = { sensors: [...others, { ...oxygen, sl_no: "O2-8" }] };
  const stored = { "production/inventory": { sensors: [...others, oxygen] } };
  const factory = await open("sensors/", stored, later);
  const first = () => numbers()[0];
  await press("Next Page");
  expect(first()).toBe("AS-20");
  // That of the last one in sight.
  await press("Edit");
  await screen.findByLabelText(/^Serial/, { selector: "input" });
  expect(entered()).toEqual(["O2-7", "0.2"]);
  type(/^Serial/, "O2-8");
  type(/^V Offset/, "-0.1");
  await press("Save");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/sensors/22/edit",
      { id: 22, type_id: 2, sl_no: "O2-8", config: { v_offset: "-0.1" } },
    ],
  ]);
  await waitFor(() => expect(numbers()).toEqual(["AS-20", "O2-8"]));
  type("Search", "as");
  expect(first()).toBe("AS-0");
});

test("the test of a product that a partner has stands", async () => {
  const sold = { ...inventory.products[0]!, vendor_id: 7, manufacturer_id: 5 };
  await open("products/", { "production/inventory": { ...inventory, products: [sold] } });
  expect(screen.getByLabelText<HTMLButtonElement>("Test Reset: Assigned to customer").disabled).toBe(true);
});

test("a check of its test gives a product its code, and a reset leaves it untested", async () => {
  const factory = await open("products/", {
    "products/1/status": {
      is_test_pass: true,
      message: "All well",
      product_qr: "KP1",
      qc_test_progress: 90,
      qc_test_status: 4,
    },
    "products/1/reset": { reset_status: "success" },
  });
  await press("Test Status");
  expect(rows()).toMatchObject([{ "QR code": "KP1", QC: "QC incomplete90% testedSuccess" }]);
  // It can be asked for again.
  expect(screen.getByLabelText<HTMLButtonElement>("Test Status").disabled).toBe(false);
  await press("Success");
  const told = ["Test status for KP1", "Success", "All well"];
  const shown = () => textsOf(".ant-modal-confirm-title, .ant-modal-confirm-body p").slice(-3);
  await waitFor(() => expect(shown()).toEqual(told));
  await press("Test Reset");
  expect(vi.mocked(askFirst).mock.lastCall![0]).toMatchObject({
    title: "Are you sure reset test for KP1 ?",
    about: "KP1",
  });
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(factory.taken()).toEqual([["/clients/30/production/tests/products/1/reset"]]);
  expect(rows()).toMatchObject([{ "QR code": "KP1", QC: "QC not done0% tested" }]);
});

test("while one product's test is checked, its check can't be asked for again, but those of the others can", async () => {
  let answer = () => {};
  const products = [item(1, "P-1", { production_date }), item(2, "P-2")];
  await open("products/", {
    "production/inventory": { products },
    "products/2/status": {
      is_test_pass: false,
      message: "No signal",
      qc_test_progress: 80,
      qc_test_status: 3,
    },
  });
  const { fetch } = globalThis;
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.includes("products/2/status")) await late;
    return fetch(address, request);
  });
  /** Those whose check can be asked for. */
  const free = () => textsOf(".ant-table-row:has([aria-label='Test Status']:enabled) > td:first-child");
  expect(free()).toEqual(["P-1", "P-2"]);
  // That of the last one.
  await press("Test Status");
  expect(free()).toEqual(["P-1"]);
  await act(async () => answer());
  await waitFor(() => expect(free()).toEqual(["P-1", "P-2"]));
  // How it went stands beside that one alone.
  expect(rows().map(({ QC }) => QC)).toEqual(["QC not done0% tested", "QC failed80% testedFailure"]);
  await press("Failure");
  await screen.findAllByText("Test status for P-2");
});

test("a new circuit is sent as entered, then stands in the list, and leaves the form empty for the next one", async () => {
  const factory = await open("circuits/", {}, { circuits: [item(9, "MB-9")] });
  await add("Circuit", "Board");
  type(/^Circuit Number/, "MB-9");
  type(/^IMEI no/, "123 456 789 012 349");
  await choose(/^Version/, "v2");
  // Labels are printed of products and composites.
  expect(screen.queryByText("Print the label after adding")).toBeNull();
  await press("Add");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/circuits/add",
      { type_id: 1, sl_no: "MB-9", version_id: "5", imei_no: "123456789012349" },
    ],
  ]);
  expect(rows()).toMatchObject([{ "Circuit No.": "MB-9", Name: "Board", IMEI: "NA" }]);
  // The next one is of the same type.
  expect(entered()).toEqual(["Board", "Please select the version"]);
});

test("who wants the label of an item that has none reads so, and goes on to the next item", async () => {
  const factory = await open("products/");
  await add("Product", "Kit");
  type(/^QR code/, "ab12cd34");
  await press("Print the label after adding");
  await press("Add");
  screen.getByText("This item has no part with a label.");
  expect(factory.taken()).toHaveLength(1);
  await press("Add Another");
  expect([entered(), factory.taken()]).toEqual([["Kit", "Print the label after adding"], []]);
});

/** The modules of the open test: how each went, or its place, and whether it can't be opened. */
const steps = () =>
  [...document.querySelectorAll<HTMLButtonElement>(".qc-steps button")].map((step) =>
    [
      step.querySelector("[aria-label]")?.getAttribute("aria-label"),
      step.textContent,
      step.disabled && "shut",
    ]
      .filter(Boolean)
      .join(" "),
  );

const modules = [
  {
    key: "power",
    name: "Power",
    tests: [
      {
        key: "volt",
        name: "Voltage",
        type: "manual",
        result_type: "custom:float",
        result_unit: "V",
        success_condition: "@value@ > 11",
      },
      {
        key: "lamp",
        name: "Lamp is lit",
        type: "manual",
        result_type: "single",
        result_options: ["Yes", "No"],
        success_condition: '@value@ == "Yes"',
      },
    ],
  },
];

test.each([
  ["leaves others to test", { qc_test_status: 4, qc_test_progress: 50 }, ["MB-2", "QC incomplete50% tested"]],
  // It brings the item its code.
  [
    "is the last",
    { qc_test_status: 3, qc_test_progress: 100 },
    ["KP-2", "QC failed100% tested", "QC failed"],
  ],
])("a tested module that %s is sent with the item, its plan and all values", async (_, verdict, shown) => {
  const circuit = { ...inventory.circuits[0]!, test_id: 77, qc_test_status: 0 };
  const [power] = modules;
  const seal = { key: "seal", name: "Seal number", type: "manual", result_type: "custom:text" };
  const answers = {
    "production/inventory": { ...inventory, circuits: [circuit] },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": {
      options: { definition_version: 4, modules: [{ ...power, tests: [...power!.tests, seal] }] },
      // Of a test that has failed, nothing goes into the next one.
      details: { status: 3, test_results: { sound: { loud: { value: "9", status: false } } } },
    },
    "results/add": verdict,
  };
  const later = { circuits: [{ ...circuit, ...verdict, sl_no: "KP-2" }] };
  const factory = await open("circuits/test/3/5/2/", answers, later);
  await screen.findByText("Voltage");
  expect(textsOf(".qc-rows > *")).toEqual(["Power", "VoltageV", "Lamp is litYesNo", "Seal number"]);
  type(/^Voltage/, "12.1");
  type(/^Seal number/, "S-12");
  fireEvent.click(screen.getByLabelText("No"));
  await press("Submit");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/tests/results/add",
      {
        ent_id: 2,
        type_id: 3,
        test_id: 77,
        test_results: {
          definition_version: 4,
          test_results: {
            power: {
              volt: { value: "12.1", status: true },
              lamp: { value: "No", status: false },
              seal: { value: "S-12", status: true },
            },
          },
        },
      },
    ],
  ]);
  const [listed] = rows();
  const told = [listed!["Circuit No."], listed!["QC"], ...textsOf(".qc-footer output")];
  expect(told.filter(Boolean)).toEqual(shown);
  expect(textsOf(".ant-notification-notice-title")).not.toContain("Power - test successful");
});

test("a tester looks back at a stored module, enters only measurements, keeps what a colleague stores meanwhile, and is asked before a colleague's pass is replaced", async () => {
  const sound = {
    key: "sound",
    name: "Sound",
    tests: [{ ...modules[0]!.tests[0]!, key: "loud", name: "Loudness" }],
  };
  const stored = { power: { volt: { value: "12.1", status: true }, lamp: { value: "No", status: false } } };
  const details = { status: 4, test_results: stored };
  const circuit = { ...inventory.circuits[0]!, qc_test_status: 4 };
  const factory = await open("circuits/test/3/5/2/", {
    "production/inventory": { ...inventory, circuits: [circuit] },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": {
      options: { modules: [...modules, sound, { ...sound, key: "run", name: "Long run" }] },
      details,
    },
  });
  const loudness = await screen.findByLabelText<HTMLInputElement>(/^Loudness/);
  expect(textsOf(".ant-drawer-title")).toEqual(["Board - MB-2 (QC test in progress)"]);
  const entries = () =>
    [...document.querySelectorAll<HTMLInputElement>(".qc-row :is([type=text], :checked)")].map(
      ({ value, disabled }) => [value, disabled],
    );
  const cantSubmit = () => screen.getByLabelText<HTMLButtonElement>("Submit").disabled;
  fireEvent.focus(loudness);
  type(/^Loudness/, "1.2.3");
  fireEvent.blur(loudness);
  // What is no number is refused as its field is left, and holds up the press that left it. The next one counts.
  fireEvent.mouseDown(document.body);
  expect([steps(), entries(), cantSubmit()]).toEqual([
    ["Failed Power", "2Sound", "3Long run shut"],
    [["", false]],
    true,
  ]);
  const turn = (way: string) => act(async () => screen.getByText(way).click());
  await turn("Previous");
  expect([entries(), cantSubmit()]).toEqual([
    [
      ["12.1", true],
      ["No", true],
    ],
    true,
  ]);
  await turn("Next");
  type(/^Loudness/, "70");
  expect([entries(), cantSubmit()]).toEqual([[["70", false]], false]);
  // A colleague has measured the other module anew.
  stored.power.volt.value = "13";
  await press("Submit");
  const loud = { value: "70", status: true };
  expect(factory.taken().map(([, sent]) => sent)).toMatchObject([
    { test_results: { test_results: { ...stored, sound: { loud } } } },
  ]);
  expect(textsOf(".ant-notification-notice-title")).toContain("Sound - test successful");
  // By now the item has passed.
  details.status = 1;
  type(/^Loudness/, "60");
  await press("Submit");
  const { content, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  expect([content, factory.taken()]).toEqual([
    "It has passed its test. A new test replaces this result.",
    [],
  ]);
  await act(async () => onOk(() => {}));
  expect(steps()).toEqual(["1Power", "2Sound shut", "3Long run shut"]);
});

test("a tester of a box goes from one module to the next, and each is sent with those that were stored before", async () => {
  const [volt] = modules[0]!.tests;
  const plan: Record<string, object> = {
    options: {
      modules: [
        { key: "power", name: "Power", tests: [volt] },
        { key: "sound", name: "Sound", tests: [{ ...volt, key: "loud", name: "Loudness" }] },
      ],
    },
  };
  const verdict = { qc_test_status: 4, qc_test_progress: 50 };
  const factory = await open("composites/test/1/2/3/", {
    "production/inventory": { composite_items: [item(3, "BOX", { type_id: 2, test_id: 77 })] },
    "tests/options?type_id=1&ent_type_id=2&ent_id=3": plan,
    "results/add": verdict,
  });
  const entry = (name: RegExp) => screen.getByLabelText<HTMLInputElement>(name);
  const sentWith = (test_results: object) => [
    "/clients/30/production/tests/results/add",
    { ent_id: 3, type_id: 1, test_id: 77, test_results: { test_results } },
  ];
  await screen.findByText("Voltage");
  expect(steps()).toEqual(["1Power", "2Sound shut"]);
  type(/^Voltage/, "12.1");
  await press("Submit");
  const power = { volt: { value: "12.1", status: true } };
  expect(factory.taken()).toEqual([sentWith({ power })]);
  plan["details"] = { status: 4, test_results: { power } };
  expect([steps(), entry(/^Loudness/).value]).toEqual([["Done Power", "2Sound"], ""]);
  type(/^Loudness/, "9");
  Object.assign(verdict, { qc_test_status: 3, qc_test_progress: 100 });
  await press("Submit");
  const sound = { loud: { value: "9", status: false } };
  expect(factory.taken()).toEqual([sentWith({ power, sound })]);
  expect([steps(), ...textsOf(".qc-footer output")]).toEqual([["Done Power", "Failed Sound"], "QC failed"]);
  await act(async () => screen.getByText("Previous").click());
  expect([entry(/^Voltage/).value, entry(/^Voltage/).disabled]).toEqual(["12.1", true]);
});

test("who tests a board that has no version yet reads that it needs one", async () => {
  await open("circuits/test/3/0/3/", { "production/inventory": { circuits: [item(3, "MB-3")] } });
  await screen.findByText(
    "This circuit has no version yet, which its tests depend on. Choose one under Edit.",
  );
  expect(steps()).toEqual([]);
});

test("a tested module isn't sent while nobody knows what others have stored, and can be sent once more", async () => {
  const plan: Record<string, unknown> = { options: { modules } };
  const factory = await open("circuits/test/3/5/2/", {
    "production/inventory": { circuits: [item(2, "MB-2", { version_id: 5 })] },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": plan,
  });
  await screen.findByText("Voltage");
  type(/^Voltage/, "12.1");
  fireEvent.click(screen.getByLabelText("Yes"));
  Object.assign(plan, { status: "failure", message: "Not now." });
  await press("Submit");
  await screen.findByText("Nothing was saved. Not now.");
  expect(factory.taken()).toEqual([]);
  Object.assign(plan, { status: "success" });
  await press("Submit");
  expect(factory.taken()).toHaveLength(1);
});

test('whoever opens the test of a passed item is asked before it is replaced, and "No" leads back to what was sought', async () => {
  await open("circuits/?search=mb-2", {
    "production/inventory": { ...inventory, circuits: [item(5, "MB-5"), ...inventory.circuits] },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": { options: { modules } },
  });
  expect(numbers()).toEqual(["MB-2"]);
  await press("QC Test");
  await screen.findByText("Voltage");
  const { about, content, onCancel } = vi.mocked(askFirst).mock.lastCall![0];
  expect([about, content]).toEqual([
    "Board (MB-2)",
    "It has passed its test. A new test replaces this result.",
  ]);
  await act(async () => onCancel!());
  expect(screen.queryByText("Voltage")).toBeNull();
  expect(numbers()).toEqual(["MB-2"]);
});

test("the logs of an item tell who tested it when, and what came out of each module", async () => {
  const [volt] = modules[0]!.tests;
  const sound = {
    key: "sound",
    name: "Sound",
    tests: [
      // Another module has a test of the same key.
      { ...volt!, name: "Loudness", result_unit: "dB" },
      { key: "hum", name: "Hum", type: "auto" },
    ],
  };
  const seal = {
    key: "seal",
    name: "Seal",
    tests: [{ key: "tight", name: "Seal is tight", type: "manual" }],
  };
  const log = (tested_by: string, hour: number, test_status: number, test_results: object) => ({
    // Nobody has come to the second one.
    definition: { modules: [...modules, seal, sound] },
    values: { tested_by, tested_at: production_date + hour * 3600, test_status, test_results },
  });
  const ofBo = {
    // Nobody has judged the second one.
    power: { volt: { value: "12", status: true }, lamp: { value: "Yes" } },
    sound: { volt: { value: "90", status: false }, hum: { status: 1 } },
  };
  const onlyAutomatic = { modules: [{ ...sound, tests: sound.tests.slice(1) }] };
  const test_logs = [
    { ...log("Cy", 0, 1, { sound: { hum: { status: "1" } } }), definition: onlyAutomatic },
    log("Ada", 1, 3, { power: { volt: { value: 0, status: "0" } } }),
    // It was left incomplete.
    log("Bo", 2, 4, ofBo),
  ];
  await open("circuits/", { "tests/logs?type_id=3&ent_id=2": { test_logs } });
  await press("Test Log");
  await screen.findByText("Loudness :", { exact: false });
  expect(textsOf(".qc-log-list button")).toEqual([
    "Bo01 Jul 2026, 12:00",
    "Ada01 Jul 2026, 11:00",
    "Cy01 Jul 2026, 10:00",
  ]);
  const shown = () => [...steps(), ...textsOf(".qc-row, .qc-footer output")];
  const offered = () =>
    [...document.querySelectorAll(".qc-tabs [role=tab]")].map((tab) => [tab.textContent, tab.ariaSelected]);
  const both = ["Done Power", "2Seal shut", "Failed Sound"];
  const loud = [...both, "Loudness : 90 dBFailed", "QC incomplete"];
  const power = [...both, "Voltage : 12 VPassed", "Lamp is lit : Yes", "QC incomplete"];
  expect(shown()).toEqual(loud);
  await press("Previous");
  expect(shown()).toEqual(power);
  await press("Next");
  expect(shown()).toEqual(loud);
  expect(screen.getByText("Next").closest("button")!.disabled).toBe(true);
  await press("Ada");
  const ofAda = ["Failed Power", "2Seal shut", "3Sound shut", "Voltage : 0 VFailed", "QC failed"];
  expect(shown()).toEqual(ofAda);
  await press("Cy");
  expect(shown()).toEqual(["Done Sound", "Hum : Passed", "QC passed"]);
  expect(offered()).toEqual([["Automatic", "true"]]);
  // A phone has them in a select.
  await choose("Test log", "Ada - 01 Jul 2026, 11:00");
  expect(shown()).toEqual(ofAda);
  await choose("Test log", "Bo - 01 Jul 2026, 12:00");
  expect(shown()).toEqual(loud);
  expect(offered()).toEqual([
    ["Manual", "true"],
    ["Automatic", "false"],
  ]);
  await act(async () => screen.getByText("Automatic").click());
  expect(shown()).toEqual(["Done Sound", "Hum : Passed", ""]);
  await press("Close");
  expect(shown()).toEqual([]);
});

test("who goes on to another item finds that one's logs and test, and nothing that was entered for the former one", async () => {
  const logOf = (tested_by: string) => ({ test_logs: [{ definition: { modules }, values: { tested_by } }] });
  const circuits = [2, 5].map((id) => item(id, `MB-${id}`, { version_id: 5, qc_test_status: 0 }));
  await open("circuits/log/3/2/", {
    "production/inventory": { ...inventory, circuits },
    "tests/logs?type_id=3&ent_id=2": logOf("Ada"),
    "tests/logs?type_id=3&ent_id=5": logOf("Bo"),
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": { options: { modules } },
    "tests/options?type_id=3&ent_type_id=5&ent_id=5": { options: { modules } },
  });
  await screen.findByText("Ada");
  await act(async () => leadTo("circuits/log/3/5/"));
  await screen.findByText("Bo");
  expect(textsOf(".qc-log-list strong")).toEqual(["Bo"]);
  await act(async () => leadTo("circuits/test/3/5/2/"));
  await screen.findByLabelText(/^Voltage/);
  type(/^Voltage/, "12.1");
  await act(async () => leadTo("circuits/test/3/5/5/"));
  const voltage = await screen.findByLabelText<HTMLInputElement>(/^Voltage/);
  expect([voltage.value, ...textsOf(".ant-drawer-title")]).toEqual(["", "Board - MB-5 "]);
});

test("a product is edited with its own parts, cards and components, and goes back with what is left of them and what is new", async () => {
  const [gateway] = options.product_types!;
  const components = [
    { key: "case", name: "Case", type: "single", options: ["Steel", "Plastic"] },
    { key: "net", name: "Network", type: "multi", options: ["LAN", "4G", "Wi-Fi"] },
  ];
  const circuit_types = [{ id: 1, required: 1 as const }, { id: 2 }];
  const offer = {
    ...options,
    product_types: [
      { ...gateway, config: { ...gateway!.config, circuit_types, components, no_of_sd_cards: 2 } },
    ],
    sim_card_list: ["89-1"],
  };
  const factory = await open(
    "products/",
    {
      "production/options": offer,
      "production/inventory": {
        ...inventory,
        products: [{ ...inventory.products[0]!, config: { case: "Steel", net: ["4G"], made: "by hand" } }],
        circuits: [...inventory.circuits, item(6, "PB-6", { type_id: 2, qc_test_status: 1 })],
      },
    },
    { products: [{ ...inventory.products[0]!, sl_no: "KP-1" }] },
  );
  // Another card is free by now.
  offer.sim_card_list = ["89-3"];
  await press("Edit");
  await screen.findByLabelText("Select SIM card 1");
  expect(textsOf("[role=dialog] .ant-select-content")).toEqual([
    "MB-2",
    "Please select circuit",
    "Please select the SIM card 1",
    "89-2",
  ]);
  await choose(/^Power Board Serial no/, "PB-6");
  await choose("Select SIM card 1", "89-3");
  await takeOut("Select SIM card 2");
  const cards = screen.getAllByLabelText<HTMLInputElement>(/^SD card/, { selector: "input" });
  expect(cards.map(({ value }) => value)).toEqual(["SD-1", ""]);
  fireEvent.change(cards[0]!, { target: { value: "" } });
  fireEvent.change(cards[1]!, { target: { value: "SD-2" } });
  await press("Plastic");
  await press("Wi-Fi");
  await press("Save");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/products/1/edit",
      {
        circuits: { 1: 2, 2: 6 },
        composite_items: { 2: 3 },
        sim_cards: ["89-3"],
        sd_cards: [null, "SD-2"],
        config: { case: "Plastic", net: ["4G", "Wi-Fi"], made: "by hand" },
      },
    ],
  ]);
  expect(numbers()).toEqual(["KP-1"]);
});

test("an automatic test tells what failed and why, beside the manual of its board, and then in the list", async () => {
  const [power] = modules;
  const tests = power!.tests.map(({ key, name }) => ({ key, name, type: "auto" }));
  const stored = { ...inventory, circuits: [{ ...inventory.circuits[0], qc_test_status: 4 }] };
  const plan = { options: { modules: [{ ...power, tests }] }, details: {} };
  await open("circuits/test/3/5/2/", {
    "production/inventory": stored,
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": plan,
  });
  const manual = await screen.findByText("View testing document");
  expect(manual.getAttribute("href")).toBe(
    "/files-storage/download?filename=production%2Fqc%2Ftesting-manuals%2Fmain-board.pdf&app=kelvra",
  );
  const tell = (status: object) => act(async () => socket.receive("update_test_status", status));
  socket.connect();
  await tell({ details: {}, final_status: 0 });
  // A colleague has passed it meanwhile.
  plan.details = { status: 1, test_results: { power: { volt: { status: 1 }, lamp: { status: 1 } } } };
  await press("Start Test");
  expect(socket.sent).toHaveLength(1);
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(socket.sent).toEqual([
    { name: "connect_to_entity", payload: { entity_type: 3, entity_id: 2 } },
    { name: "start_test_of_entity" },
  ]);
  const told = () => textsOf(".qc-running, .qc-body [role=alert]");
  expect(told()).toEqual([" Testing…"]);
  await tell({ details: { power: { volt: { status: 1 } } } });
  expect([steps(), textsOf(".qc-row")]).toEqual([["1Power"], ["VoltagePassed", "Lamp is lit"]]);
  await act(async () => socket.receive("disconnect"));
  expect(told()).toEqual(["The test service could not be reached. Still trying…"]);
  await tell({ details: {} });
  expect(told()).toEqual(["The connection was lost during the test. If no result comes, press Retest."]);
  stored.circuits = [{ ...inventory.circuits[0], qc_test_status: 3 }];
  const details = { power: { volt: { status: 1 }, lamp: { status: 0 } } };
  await tell({ details, final_status: 3, failure_reason: "No light" });
  expect(rows()).toMatchObject([{ QC: "QC failed100% tested" }]);
  expect(textsOf(".ant-alert, .qc-row, .qc-footer output")).toEqual([
    "No light",
    "VoltagePassed",
    "Lamp is litFailed",
    "QC failed",
  ]);
  // What has failed is tested again at once, and what has passed only if the tester wants that.
  const starts = () => socket.sent.filter(({ name }) => name === "start_test_of_entity").length;
  await press("Retest");
  expect(starts()).toBe(2);
  stored.circuits = [{ ...inventory.circuits[0], qc_test_status: 1 }];
  await tell({ details, final_status: 1, warning: "Hot" });
  expect(told()).toEqual(["Hot"]);
  expect(rows()).toMatchObject([{ QC: "QC passed100% tested" }]);
  await press("Retest");
  expect(starts()).toBe(2);
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(starts()).toBe(3);
  // A press beside the drawer ends no test.
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect(socket.sent.at(-1)!.name).toBe("start_test_of_entity");
  await press("Close");
  expect(socket.sent.at(-1)).toEqual({
    name: "disconnect_from_entity",
    payload: { entity_type: 3, entity_id: 2 },
  });
});

test("what was entered by hand stays while the same item tests itself on the other tab", async () => {
  const itself = { key: "self", name: "Itself", tests: [{ key: "hum", name: "Hum", type: "auto" }] };
  const circuits = [{ ...inventory.circuits[0]!, qc_test_status: 0 }];
  await open("circuits/test/3/5/2/", {
    "production/inventory": { ...inventory, circuits },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": { options: { modules: [...modules, itself] } },
  });
  await screen.findByText("Voltage");
  type(/^Voltage/, "12.1");
  await press("Automatic");
  socket.connect();
  await act(async () => socket.receive("update_test_status", { details: {} }));
  await press("Start Test");
  await act(async () => socket.receive("update_test_status", { details: { self: { hum: { status: 1 } } } }));
  expect([steps(), textsOf(".qc-row")]).toEqual([["Done Itself"], ["HumPassed"]]);
  await act(async () => screen.getByText("Manual").click());
  expect(steps()).toEqual(["1Power"]);
  expect(screen.getByLabelText<HTMLInputElement>(/^Voltage/).value).toBe("12.1");
  // It goes on over the line that it has.
  const line = socket;
  await act(async () => screen.getByText("Automatic").click());
  expect([steps(), socket === line]).toEqual([["Done Itself"], true]);
});

test("who starts an automatic test while its service isn't connected reads so, and can start it once it is", async () => {
  const tests = [{ key: "hum", name: "Hum", type: "auto" }];
  await open("circuits/test/3/5/2/", {
    "production/inventory": { circuits: [item(2, "MB-2", { version_id: 5 })] },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": {
      options: { modules: [{ key: "self", name: "Itself", tests }] },
    },
  });
  await screen.findByText("View testing document");
  socket.connect();
  await act(async () => socket.receive("update_test_status", { details: {} }));
  socket.drop();
  await press("Start Test");
  await screen.findByText("Not connected to the platform. Please try again in a moment.");
  expect(textsOf(".qc-running")).toEqual([]);
  await act(async () => socket.connect());
  await press("Start Test");
  await waitFor(() => expect(textsOf(".qc-running")).toEqual([" Testing…"]));
  expect(socket.sent.at(-1)).toEqual({ name: "start_test_of_entity" });
});

test("a report is made of the product's last test, and of its main board's for what that left out", async () => {
  const sound = { key: "sound", name: "Sound", tests: [] };
  const [tested_by, tested_at] = ["Ada", production_date];
  const passed = { tested_by, tested_at, test_status: 1, test_results: { power: { volt: { status: 1 } } } };
  const failed = { tested_by: "Bo", test_status: 3, test_results: { sound: { loud: { status: 0 } } } };
  await open("products/", {
    "production/inventory": {
      ...inventory,
      products: [{ ...inventory.products[0], qc_test_status: 1, qc_test_progress: 100 }],
      // Its power board is newer.
      circuits: [
        ...inventory.circuits,
        item(6, "PB-6", { ...inProduct(1), type_id: 2, version_id: 6, production_date }),
      ],
    },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": { options: { modules: [...modules, sound] } },
    "tests/logs?type_id=2&ent_id=1": { test_logs: [{ values: failed }, { values: passed }] },
    "tests/logs?type_id=3&ent_id=2": { test_logs: [{ values: passed }, { values: failed }] },
  });
  await press("Report Download");
  await waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  const [report, name] = vi.mocked(saveReportFileOnDevice).mock.lastCall!;
  expect(name).toMatch(/^PROD_.*_test_report\.pdf$/);
  expect(report).toMatchObject({
    report_number: `1-${production_date}`,
    tests: [
      [
        ["Power", "Pass"],
        ["Sound", "Fail"],
        ["Data Transmission", "-"],
      ],
      [
        ["Visual QC", "-"],
        ["Long Term Testing", "-"],
      ],
    ],
    authentication: [
      ["Tested By", "Ada"],
      ["Tested On", "01 Jul 2026, 10:00"],
      ["Result", "Pass"],
    ],
  });
});

test("a product without a circuit has no report, and says so", async () => {
  const [product] = inventory.products;
  await open("products/", { "production/inventory": { products: [{ ...product, qc_test_progress: 100 }] } });
  vi.mocked(saveReportFileOnDevice).mockClear();
  await press("Report Download");
  await screen.findByText("This product has no circuit, so no report can be made.");
  expect(saveReportFileOnDevice).not.toHaveBeenCalled();
});

test("an infra product has the tests of all its boxes in its report, whose issuer is its brand, and a label of its own", async () => {
  const plan = (name: string) => ({ options: { modules: [{ key: name, name, tests: [] }] } });
  const infra = { id: 11, name: "Station", models: [{ model_id: 9, model_name: "PI-500" }], config: {} };
  const tested = { type_id: 11, model_id: 9, qc_test_status: 1, qc_test_progress: 100 };
  await open("products/", {
    "production/options": { ...options, product_types: [infra] },
    "production/inventory": {
      products: [item(1, "PROD", tested)],
      circuits: [item(2, "MB-2", inProduct(1))],
      composite_items: [3, 4].map((id) => item(id, `BOX-${id}`, { type_id: 2, ...inProduct(1) })),
    },
    "tests/options?type_id=1&ent_type_id=2&ent_id=3": plan("Fan"),
    "tests/options?type_id=1&ent_type_id=2&ent_id=4": plan("Pump"),
    "tests/logs?type_id=2&ent_id=1": {
      test_logs: [{ values: { tested_by: "Ada", test_results: { Pump: { flow: { status: 1 } } } } }],
    },
  });
  await press("Report Download");
  await waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  expect(vi.mocked(saveReportFileOnDevice).mock.lastCall![0]).toMatchObject({
    line: { issuer: "Pellmora Pvt. Ltd.", email: "quality@pellmora.example" },
    productFacts: [["Product", "Station"], ["Model", "PI-500"], ["QR code", "PROD"], expect.anything()],
    tests: [
      [
        ["Fan", "-"],
        ["Pump", "Pass"],
        ["Data Transmission", "-"],
      ],
      [
        ["Visual QC", "-"],
        ["Long Term Testing", "-"],
      ],
    ],
  });
  await press("Print QR");
  expect(textsOf(".ant-notification-notice-title")).toContain(
    "There is no label printer here. Labels are printed from the desktop program.",
  );
  const postMessage = vi.fn<(text: string) => void>();
  vi.stubGlobal("chrome", { webview: { postMessage } });
  await press("Print QR");
  expect(postMessage.mock.calls).toEqual([["print_infra_label::Pellmora Infra,PI-500,PROD"]]);
});

const confirm = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));

test.each<[string, string, string, () => unknown, string[]?]>([
  ["deletes a product", "products/", "products/1/delete", () => press("Delete").then(confirm)],
  ["resets a test", "products/", "products/1/reset", () => press("Test Reset").then(confirm)],
  ["asks for a test's status", "products/", "products/1/status", () => press("Test Status")],
  ["asks for a report", "products/", "tests/logs?type_id=2&ent_id=1", () => press("Report Download")],
  [
    "adds a sensor",
    "sensors/",
    "sensors/add",
    async () => {
      await add("Sensor", "O2");
      type(/^Serial/, "O2-9");
      type(/^V Offset/, "0.2");
      await press("Add");
    },
    ["O2-9", "0.2"],
  ],
  [
    "submits a module",
    "circuits/test/3/5/2/",
    "results/add",
    async () => {
      await screen.findByText("Voltage");
      type(/^Voltage/, "12.1");
      fireEvent.click(screen.getByLabelText("Yes"));
      await press("Submit");
    },
    ["12.1"],
  ],
])("who %s, and is refused, reads why, and keeps the entries", async (who, path, end, work, kept = []) => {
  const isReport = end.startsWith("tests/logs");
  await open(path, {
    "production/inventory": {
      ...inventory,
      products: [{ ...inventory.products[0], qc_test_progress: isReport ? 100 : 75 }],
      circuits: [{ ...inventory.circuits[0], qc_test_status: 0 }],
    },
    "tests/options?type_id=3&ent_type_id=5&ent_id=2": { options: { modules } },
    [end]: { status: "failure", message: `Nobody ${who}` },
  });
  vi.mocked(saveReportFileOnDevice).mockClear();
  const before = textsOf(".ant-table-row");
  await work();
  await waitFor(() => expect(textsOf(".ant-notification-notice-title")).toContain(`Nobody ${who}`));
  expect(textsOf(".ant-table-row")).toEqual(before);
  expect(saveReportFileOnDevice).not.toHaveBeenCalled();
  const entries = [...document.querySelectorAll<HTMLInputElement>("[role=dialog] input[type=text]")];
  expect(entries.map(({ value }) => value).filter(Boolean)).toEqual(kept);
});

test("a new box is sent with its board, its sensors and their details, and the label of its board is printed", async () => {
  const [box] = options.composite_item_types!;
  const [gases, ...others] = box!.config.sensors!;
  const config = {
    ...box!.config,
    circuit_types: [{ id: 1, required: 1 }],
    sensors: [{ ...gases!, required_fields: [{ key: "range", name: "Range" }] }, ...others],
  };
  const factory = await open("composites/", {
    "production/options": { ...options, composite_item_types: [{ ...box, config }] },
    "production/inventory": {
      ...inventory,
      circuits: [...inventory.circuits, item(5, "MB-5", { qc_test_status: 1 })],
      sensors: [...inventory.sensors, item(6, "SP-6", { type_id: 3 })],
    },
  });
  await add("Composite", "Box");
  type(/^QR code/, "ab12cd34");
  await choose(/^Board Serial no/, "MB-5");
  await press("ALPHASENSE");
  type(/^Range/, "5");
  await choose(/^ALPHASENSE Serial no/, "SP-6");
  await press("Rain");
  await press("A");
  type(/^Area/, "2");
  await press("Print the label after adding");
  await press("Add");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/composite-items/add",
      {
        type_id: 2,
        sl_no: "AB12CD34",
        circuits: { 1: 5 },
        sim_cards: [],
        sd_cards: [],
        config: {
          components: {},
          sensors: { alphasense: { range: "5" }, spec: 6, rain: { type: "A", area: "2" } },
        },
        sensors: { spec: 6 },
      },
    ],
  ]);
  const postMessage = vi.fn<(text: string) => void>();
  vi.stubGlobal("chrome", { webview: { postMessage } });
  await press("Print QR");
  expect(postMessage.mock.calls).toEqual([["print_circuit_qr_code::MB-5"]]);
});

/** The options of a select that was just opened. */
async function offeredBy(select: RegExp | string) {
  const field = screen.getByLabelText(select);
  await act(async () => void fireEvent.mouseDown(field));
  return textsOf(".ant-select-item-option", [...document.querySelectorAll(".ant-select-dropdown")].at(-1));
}

test("a sensor that one slot of a new box has, or a colleague has used meanwhile, is not offered for another", async () => {
  const sensors = [7, 8, 9].map((id) => item(id, `EC-${id}`, { type_id: 5 }));
  const stored = { ...inventory, sensors };
  await open("composites/", { "production/inventory": stored });
  stored.sensors = [...sensors.slice(0, 2), { ...sensors[2]!, ...inComposite(3) }];
  await add("Composite", "Box");
  await press("EC_SENSE_1");
  await choose(/^EC_SENSE_1 Serial no/, "EC-7");
  await press("EC_SENSE_2");
  expect(await offeredBy(/^EC_SENSE_2 Serial no/)).toEqual(["EC-8"]);
});

test("a sensor whose calibration is corrected keeps its other values", async () => {
  const factory = await open("sensors/");
  await press("Edit");
  await screen.findByText("SO2");
  // Other gases have values of their own.
  await choose(/^Gases/, "NO2, CO, O3, SO2");
  expect(entered()).toEqual(["NO2, CO, O3, SO2", "AS-4"]);
  // The platform has no name for one of them.
  expect(textsOf("[role=dialog] legend")).toEqual(["NO2", "CO", "o3", "SO2"]);
  await choose(/^Gases/, "NO2, CO, SO2");
  // That of the last gas.
  type(/^WEzero/, "-3");
  await press("Save");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/sensors/4/edit",
      { id: 4, type_id: 1, sl_no: "AS-4", config: { ...calibrated, so2: { ...gas, wezero: "-3" } } },
    ],
  ]);
});

test("a box begins its edit with what is stored, and goes back whole with what was changed", async () => {
  const [box] = options.composite_item_types!;
  const lamp = { key: "lamp", name: "Lamp", type: "single", options: ["Red", "Green"] };
  const components = [...box!.config.components!, lamp];
  const config = { ...box!.config, circuit_types: [{ id: 1, required: 1 }], components };
  const rain = { type: "A", area: "2" };
  const stored = { components: { fan: 1, lamp: "Red" }, sensors: { alphasense: 4, rain }, made: "by hand" };
  const factory = await open("composites/", {
    "production/options": { ...options, composite_item_types: [{ ...box, config }] },
    "production/inventory": {
      composite_items: [item(3, "BOX", { type_id: 2, config: stored })],
      circuits: [item(2, "MB-2", { ...inComposite(3), version_id: 5, imei_no: "123456789012345" })],
      sensors: [item(4, "AS-4", inComposite(3)), item(6, "AS-6")],
    },
  });
  await press("Edit");
  await screen.findByLabelText(/^Board Serial no/);
  expect(entered()).toEqual(["MB-2", "Red", "ALPHASENSE", "AS-4", "Rain", "A", "2"]);
  // Who takes one out by mistake has it back as it was.
  await press("Rain");
  expect(entered()).toEqual(["MB-2", "Red", "ALPHASENSE", "AS-4"]);
  await press("Rain");
  expect(entered()).toEqual(["MB-2", "Red", "ALPHASENSE", "AS-4", "Rain", "A", "2"]);
  // What is broken can be taken out, with or without another one in its place.
  await takeOut(/^Board Serial no/);
  await takeOut(/^ALPHASENSE Serial no/);
  expect(entered()).toEqual([
    "Please select circuit",
    "Red",
    "ALPHASENSE",
    "Please select a sensor",
    "Rain",
    "A",
    "2",
  ]);
  await choose(/^ALPHASENSE Serial no/, "AS-6");
  await press("Green");
  type(/^Area/, "3");
  await press("Save");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/composite-items/3/edit",
      {
        circuits: {},
        sim_cards: [],
        sd_cards: [],
        config: {
          ...stored,
          components: { fan: 1, lamp: "Green" },
          sensors: { alphasense: 6, rain: { ...rain, area: "3" } },
        },
        sensors: { 1: 6 },
      },
    ],
  ]);
});

test("a board begins its edit with what is stored, and goes back with what was corrected", async () => {
  const factory = await open("circuits/");
  await press("Edit");
  await screen.findByLabelText(/^IMEI no/);
  expect(entered()).toEqual(["v2", "123456789012345"]);
  type(/^IMEI no/, "123456789012349");
  await press("Save");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/circuits/2/edit",
      { type_id: 1, sl_no: "MB-2", version_id: "5", imei_no: "123456789012349" },
    ],
  ]);
});

test("a new item of another type begins with nothing of the former", async () => {
  const factory = await open("circuits/");
  await add("Circuit", "Board");
  type(/^Circuit Number/, "MB-9");
  // It lacks the number by which the network knows it.
  await press("Add");
  screen.getByText("Please enter 15 digit numeric IMEI number");
  expect(textsOf(".ant-form-item-explain-error")).toEqual(["Please enter 15 digit numeric IMEI no."]);
  expect(factory.taken()).toEqual([]);
  await choose(/^Type/, "Power Board");
  expect(entered()).toEqual(["Power Board", "Please select the version"]);
  // Among the products nobody adds a circuit.
  await act(async () => leadTo("products/"));
  expect(numbers()).toEqual(["PROD"]);
  expect(screen.queryByLabelText(/^Type/)).toBeNull();
});

test("a new gateway is asked for its model instead of a QR code, which the platform gives it, and the labels of its board and box are printed", async () => {
  const [gateway] = options.product_types!;
  const config = { circuit_types: [{ id: 1, required: 1 }], composite_item_types: [{ id: 2 }] };
  const answers = {
    "production/options": { ...options, product_types: [{ ...gateway, config }] },
    "production/inventory": {
      products: inventory.products,
      circuits: [item(5, "MB-5", { qc_test_status: 1 })],
      composite_items: [item(6, "BOX-6", { type_id: 2, qc_test_status: 1 })],
    },
  };
  const used = item(5, "MB-5", { qc_test_status: 1, ...inProduct(1) });
  const later = { circuits: [used, item(8, "MB-8", { qc_test_status: 1 })] };
  const factory = await open("products/", answers, later);
  await add("Product", "Gateway");
  expect(screen.queryByLabelText(/^QR code/, { selector: "input" })).toBeNull();
  await choose(/^Model/, "GW-7");
  await choose(/^Board Serial no/, "MB-5");
  await choose(/^Box Serial no/, "BOX-6");
  await press("Print the label after adding");
  await press("Add");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/products/add",
      {
        type_id: 1,
        model_id: 7,
        circuits: { 1: 5 },
        composite_items: { 2: 6 },
        sim_cards: [],
        sd_cards: [],
        config: {},
      },
    ],
  ]);
  const postMessage = vi.fn<(text: string) => void>();
  vi.stubGlobal("chrome", { webview: { postMessage } });
  expect(textsOf(".production-labels span:has(strong)")).toEqual(["Board MB-5", "Box BOX-6"]);
  for (const button of screen.getAllByText("Print QR")) fireEvent.click(button);
  expect(postMessage.mock.calls.flat()).toEqual([
    "print_circuit_qr_code::MB-5",
    "print_circuit_qr_code::BOX-6",
  ]);
  // The next one can't have the same board, but one that has passed its test since.
  await press("Add Another");
  expect(await offeredBy(/^Board Serial no/)).toEqual(["MB-8"]);
});

test("a new product takes one of two boxes that exclude each other, and is sent whole", async () => {
  const boxes = [1, 6].map((id) => ({ id, name: `Box ${id}`, config: {} }));
  const components = [
    { key: "net", name: "Network", type: "multi", options: ["4G", "Wi-Fi"] },
    { key: "case", name: "Case", type: "single", options: ["Steel", "Plastic"] },
  ];
  const config = {
    composite_item_types: boxes.map(({ id }) => ({ id, required: 1 })),
    no_of_sims: 2,
    no_of_sd_cards: 2,
    components,
  };
  const factory = await open("products/", {
    "production/options": {
      ...options,
      composite_item_types: boxes,
      product_types: [{ id: 2, name: "Kit", config }],
      sim_card_list: ["89-3", "89-4", "89-5"],
    },
    "production/inventory": {
      products: [item(1, "PROD")],
      composite_items: boxes.map(({ id }) => item(id + 2, `B-${id}`, { type_id: id, qc_test_status: 1 })),
    },
  });
  await add("Product", "Kit");
  type(/^QR code/, "ab12cd34");
  await choose(/^Box 1 Serial no/, "B-1");
  await choose("Select SIM card 1", "89-3");
  await choose("Select SIM card 2", "89-4");
  for (const [place, card] of screen.getAllByLabelText(/^SD card/, { selector: "input" }).entries())
    fireEvent.change(card, { target: { value: `SD-${place + 1}` } });
  await press("Wi-Fi");
  await press("Steel");
  expect(screen.getByLabelText<HTMLInputElement>(/^Box 6 Serial no/).disabled).toBe(true);
  // The new list is long in coming.
  vi.stubGlobal("fetch", (address: string, request: RequestInit) =>
    request.method === "GET" ? new Promise(() => {}) : factory.fetch(address, request),
  );
  await press("Add");
  expect(factory.taken()).toEqual([
    [
      "/clients/30/production/products/add",
      {
        type_id: 2,
        sl_no: "AB12CD34",
        circuits: {},
        composite_items: { 1: 3 },
        sim_cards: ["89-3", "89-4"],
        sd_cards: ["SD-1", "SD-2"],
        config: { net: ["Wi-Fi"], case: "Steel" },
      },
    ],
  ]);
  expect(await offeredBy("Select SIM card 1")).toEqual(["89-5"]);
});
