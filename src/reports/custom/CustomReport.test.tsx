import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { ReportProps } from "../framework/definition";
import { sampleThing } from "../framework/samples";
import { CustomReport } from "./CustomReport";
import type { FormProps } from "./CustomReportBuilderForm";
import type { Draft } from "./draft";

vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({
    status: "success",
    things: [sampleThing(1, [], { parameters })],
    things_categories: [{ id: 18, agg_intervals: [900] }],
  }),
  getApplicationThingCategories: async () => ({ status: "success" }),
}));
const parameters = ["co2", "pm10"].map((key) => ({ key, name: key, allowed_visualizations: ["average"] }));
vi.mock("./CustomReportBuilderForm", () => ({
  CustomReportBuilderForm: ({ draft, onChange }: FormProps<Draft>) => (
    <button onClick={() => onChange({ ...draft, tpara: ["pm10"] })}>Chosen: {draft.tpara.join()}</button>
  ),
}));
vi.mock("./CustomReportView", () => ({
  CustomReportView: ({ options, onBack }: { options: Draft; onBack(): void }) => (
    <button onClick={onBack}>Report of {options.tpara}</button>
  ),
}));

test("a custom report is of what was chosen, and the way back leads to that choice", async () => {
  const location = { pathname: "/reports/custom-reports", search: "" };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history: { location } };
  render(<CustomReport {...(page as unknown as ReportProps)} />);
  fireEvent.click(await screen.findByText("Chosen: co2,pm10"));
  fireEvent.click(screen.getByText("Generate Report"));
  fireEvent.click(screen.getByText("Report of pm10"));
  expect(screen.getByText("Chosen: pm10")).toBeTruthy();
});
