import { afterEach, expect, test, vi } from "vitest";
import type { ProductionItem } from "@/data/records";
import { notifyUser } from "@/kit/feedback/notify-user";
import { inProduct, item, stockWith } from "../fixtures";
import { reportOf } from "./content";
import { printLabel, productLabelOf } from "./labels";

vi.mock("@/kit/feedback/notify-user");
afterEach(() => vi.unstubAllGlobals());

const sent = "The label was sent to the printer.";

const product = (sl_no: string, more?: Partial<ProductionItem>) =>
  stockWith({
    products: [item(1, sl_no, more)],
    circuits: [
      item(1, "C", { ...inProduct(1), version_id: 5 }),
      // A newer power board.
      item(2, "P", { ...inProduct(1), type_id: 2, version_id: 6, production_date: 9 }),
    ],
  }).product[0];

test.each<[string, Partial<ProductionItem>, printed: string[], told: string]>([
  ["ckt_Ackt_1", {}, ["print_circuit_qr_code::Ackt_1"], sent],
  ["QR", { model_id: 7 }, ["print_product_qr_code::QR,GW-7,v2"], sent],
  ["QR", {}, ["print_product_qr_code::QR,v2"], sent],
  ["QR", { type_id: 51, model_id: 8 }, ["print_care_label::Pellmora Care,PC-100,QR"], sent],
  ["QR", { type_id: 51 }, [], "There is no label for this model."],
  ["Q,R", {}, [], 'A label cannot hold a comma, as in "Q,R".'],
  ["", {}, [], "This item has no code to print."],
])("who prints the label of '%s' with %j gets %j, and reads: %s", (sl_no, more, printed, told) => {
  const postMessage = vi.fn<(text: string) => void>();
  vi.stubGlobal("chrome", { webview: { postMessage } });
  printLabel(productLabelOf(product(sl_no, more)));
  expect(postMessage.mock.calls.flat()).toEqual(printed);
  expect(notifyUser).toHaveBeenLastCalledWith(printed.length > 0 ? "success" : "error", told);
});

const modules = ["a", "b", "c"].map((key) => ({ key, name: key.toUpperCase() }));
const NOON = Date.UTC(2026, 2, 5, 12) / 1000;

test("a report gives each test its own result, else that of the part, and names what failed", () => {
  const values = {
    test_status: 3,
    tested_by: "Ada",
    tested_at: NOON + 3600,
    test_results: {
      a: { a1: { status: 1 }, a2: { value: "3.9" } },
      net: { n1: { status: 0 }, n2: { status: 1 } },
      led: { l1: { status: 1 } },
    },
  };
  // The plan of its part has neither "Network" nor "Lamp". Of these, the report names only what failed.
  const tested = [modules[0]!, { key: "net", name: "Network" }, { key: "led", name: "Lamp" }];
  const log = { definition: { modules: tested }, values };
  const ofPart = { values: { test_results: { a: { a1: { status: 0 } }, b: { b1: { status: true } } } } };
  const made = { type_id: 51, model_id: 8, production_date: NOON };
  const { line, ...report } = reportOf(product("QR", made), [{ modules, log: ofPart }], log, NOON + 86_400);
  expect(line).toMatchObject({
    issuer: "Pellmora Pvt. Ltd.",
    address: "4 Orchard Lane, Sector 12, Pune 411001",
    email: "quality@pellmora.example",
    logo: { address: "images/pellmora-logo.svg" },
  });
  expect(report).toEqual({
    fileName: "QR_06-Mar-2026_test_report.pdf",
    report_number: `1-${NOON + 3600}`,
    date: "06 Mar 2026",
    // By the factory's clock.
    productFacts: [
      ["Product", "Monitor"],
      ["Model", "PC-100"],
      ["QR code", "QR"],
      ["Production Date", "05 Mar 2026, 17:30"],
    ],
    tests: [
      [
        ["A", "Pass"],
        ["B", "Pass"],
        ["C", "-"],
        ["Network", "Fail"],
      ],
      [
        ["Data Transmission", "-"],
        ["Visual QC", "-"],
        ["Long Term Testing", "-"],
      ],
    ],
    authentication: [
      ["Tested By", "Ada"],
      ["Tested On", "05 Mar 2026, 18:30"],
      ["Result", "Fail"],
    ],
  });
});

test("without a log a report claims nothing", () => {
  const { line, report_number, tests, authentication } = reportOf(
    product("QR"),
    [{ modules }],
    undefined,
    NOON,
  );
  // What isn't made for one of the other brands is sold under this name.
  expect(line).toMatchObject({
    issuer: "Tarnwell Private Limited",
    address: "18 Foundry Road, Block C, Kolkata 700001",
    email: "quality@tarnwell.example",
    logo: { address: "images/kelvra-logo.svg" },
  });
  expect(report_number).toBe("");
  expect(new Set([...tests.flat(), ...authentication].map(([, result]) => result))).toEqual(new Set(["-"]));
});
