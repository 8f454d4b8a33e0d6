import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { addWorkflowReport } from "@/data/endpoints/services";
import { AddWorkflow } from "./AddWorkflow";

vi.mock("@/data/endpoints/services");
// Four calendars would take most of the test's time.
vi.mock("@/kit/dates/InstantPicker", () => ({
  InstantPicker: ({ id, onChange }: { id?: string; onChange(at: number): void }) => (
    <input id={id} onChange={({ target }) => onChange(Number(target.value))} />
  ),
}));

Element.prototype.scrollIntoView = () => {};

const catalogue = {
  all_stations_list: {
    cems_plant: [{ id: 5, name: "Stack 1", params: ["so2", "nox"] }],
    AAQMS: [{ id: 6, name: "Gate", params: ["pm"] }],
  },
  all_parameters: { so2: "SO2", nox: "NOX", pm: "PM" },
};

async function choose(label: string, option: string) {
  fireEvent.mouseDown(screen.getByLabelText(label));
  fireEvent.click(
    await screen.findByText(option, {
      selector: ".ant-select-item-option-content, .ant-select-item-option-content *",
    }),
  );
}
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

test("an event at a station is reported whole, and another category begins anew with its station", async () => {
  vi.mocked(addWorkflowReport).mockResolvedValue({ status: "success" });
  const listed = vi.fn();
  render(
    <AddWorkflow client_id={1} catalogue={catalogue} isLoading={false} listPath="" openListPage={listed} />,
  );
  await choose("Select workflow category *", "Power Failure");
  await choose("Select station type *", "AAQMS");
  await choose("Select station *", "Gate");
  await choose("Select workflow category *", "Parameter Exceedance");
  fireEvent.click(screen.getByRole("button", { name: "Add Workflow" }));
  await screen.findByText("Please select a station type !");
  await choose("Select station type *", "CEMS PLANT");
  await choose("Select station *", "Stack 1");
  await choose("Select Parameter *", "NOX");
  type("Event Name *", "Storm");
  type("Description *", "A mast came down");
  type("Start Date *", "100");
  type("End Date *", "200");
  type("Time To Respond *", "300");
  type("Time To Action *", "400");
  fireEvent.click(screen.getByRole("button", { name: "Add Workflow" }));
  await vi.waitFor(() => expect(listed).toHaveBeenCalledOnce());
  expect(addWorkflowReport).toHaveBeenCalledWith(1, {
    event: "Storm",
    category: "Parameter Exceedance",
    station_type: "cems_plant",
    station_id: 5,
    parameters: ["nox"],
    assigned_to: "VELKA_Regulator",
    start_time: 100,
    end_time: 200,
    time_to_respond: 300,
    time_to_action: 400,
    description: "A mast came down",
  });
});
