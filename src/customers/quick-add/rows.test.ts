import { expect, test } from "vitest";
import { sampleOffer } from "../editor/sample-offer";
import {
  type CustomerRow,
  excelValidate,
  newRow,
  quickRecordOf,
  validateFields,
  withApplication,
} from "./rows";

const offer = sampleOffer({ client_id: 1100 });
const sheetOf = (...rows: (string | number | null)[][]) =>
  rows.map(([name, application, plan]) => ({
    row: 0,
    cells: { "Customer Name": name, Application: application, Plan: plan },
  }));

test.each([
  [[" ", "Generators", null], "Customer Name is missing"],
  [["B", null, "Basic"], "Application Name is missing"],
  [["B", "Platform", "Basic"], "Invalid Application Name"],
  [["B", "Generators", null], "Plan name is missing"],
  [["B", "Generators", "Premium Plus"], "Invalid Plan name"],
])("a sheet whose second record is %j: %s", (record, problem) => {
  const sheet = sheetOf(["A", "Generators", "Basic"], record, [null]);
  expect(excelValidate(sheet, offer)).toEqual({ problem: `${problem} at row number 2` });
});

test("cells are trimmed text, and what can't be chosen isn't asked", () => {
  const rows = [{ name: "1947", app_id: 16, plan_id: 2 }];
  expect(excelValidate(sheetOf([1947, " Generators", "Advance "]), offer)).toEqual({ rows });
  const single = sampleOffer({ partner: { id: 7, resold: { 16: { plan_ids: [2] } } } });
  expect(excelValidate(sheetOf([1947]), single)).toEqual({ rows });
});

test.each([
  ["one application's plans", { 16: { plan_ids: [1, 2] } }, [null, "Advance"], [16, 2]],
  [
    "applications with a single plan each",
    { 16: { plan_ids: [2] }, 1: { plan_ids: [3] } },
    ["Pollution", null],
    [1, 3],
  ],
  ["a single plan", { 16: { plan_ids: [2] } }, [null, null], [16, 2]],
])("who sells %s has a sheet that asks for nothing else", (_, resold, cells, [app_id, plan_id]) => {
  const sold = sampleOffer({ partner: { id: 7, resold } });
  const rows = [{ name: "Mill", app_id, plan_id }];
  expect(excelValidate(sheetOf(["Mill", ...cells]), sold)).toEqual({ rows });
});

test("each customer of a sheet gets the plan that stands beside its name", () => {
  const sheet = sheetOf(
    ["Mill", "Generators", "Advance"],
    ["Dairy", "Generators", "Basic"],
    ["Farm", "Generators", "Enterprise"],
  );
  const { rows = [] } = excelValidate(sheet, offer) as { rows?: CustomerRow[] };
  const sent = rows.map((row) => quickRecordOf(row, offer));
  expect(sent.map((one) => [one.customer_name, one.application_details?.[0]?.plan_id])).toEqual([
    ["Mill", 2],
    ["Dairy", 1],
    ["Farm", 17],
  ]);
});

test("untouched rows are left out, and the others keep their numbers", () => {
  const blank = newRow(offer);
  const named = { ...blank, name: "A" };
  expect(validateFields([blank, { ...named, name: " A " }], offer)).toEqual({ rows: [named] });
  expect(validateFields([blank], offer).problem).toBe("No rows filled !");
  expect(validateFields([blank, { ...blank, plan_id: 2 }], offer).problem).toBe(
    "Please enter customer name in row number 2",
  );
  expect(validateFields([named, blank, withApplication("C", offer, 4)], offer).problem).toBe(
    "Please select a plan in row number 3",
  );
});

test("a row is sent as an end customer with its one application and plan", () => {
  expect(quickRecordOf({ name: "Mill", app_id: 16, plan_id: 2 }, offer)).toEqual({
    customer_name: "Mill",
    customer_type: [5],
    application_details: [
      {
        application_id: 16,
        plan_id: 2,
        template_id: 17,
        max_users: null,
        feature_list: ["AccessData:Dashboard", "UserManagement:UserManagement"],
        alert_delivery_media: ["email", "mobile_app"],
      },
    ],
  });
});
