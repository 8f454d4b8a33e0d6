import { expect, test } from "vitest";
import type { ProductionItem } from "@/data/records";
import { inProduct, item, stockWith } from "../fixtures";
import { reportOf } from "./content";
import { productLabelOf } from "./labels";

const product = (sl_no: string, more?: Partial<ProductionItem>) =>
  stockWith({
    products: [item(1, sl_no, more)],
    circuits: [
      item(1, "C", { ...inProduct(1), version_id: 5 }),
      // A newer power board.
      item(2, "P", { ...inProduct(1), type_id: 2, version_id: 6, production_date: 9 }),
    ],
  }).product[0];

test.each<[string, Partial<ProductionItem>, string | undefined]>([
  ["ckt_Ackt_1", {}, "print_circuit_qr_code::Ackt_1"],
  ["QR", { model_id: 7 }, "print_product_qr_code::QR,GW-7,v2"],
  ["QR", {}, "print_product_qr_code::QR,v2"],
  ["QR", { type_id: 51, model_id: 8 }, "print_care_label::Pellmora Care,PC-100,QR"],
  ["QR", { type_id: 51 }, undefined],
  ["Q,R", {}, undefined],
  ["", {}, undefined],
])("the label of '%s' with %j is %s", (sl_no, more, text) => {
  const label = productLabelOf(product(sl_no, more));
  expect("text" in label ? label.text : undefined).toBe(text);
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
  expect(line.issuer).toBe("Pellmora Pvt. Ltd.");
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
  expect([line.issuer, report_number]).toEqual(["Tarnwell Private Limited", ""]);
  expect(new Set([...tests.flat(), ...authentication].map(([, result]) => result))).toEqual(new Set(["-"]));
});
