import { fireEvent, render, screen, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { addWorkflowReport } from "@/data/endpoints/services";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { SelectProps } from "@/kit/controls/plain";
import { textsOf } from "@/kit/fake-user";
import { AddWorkflow } from "./AddWorkflow";

vi.mock("@/data/endpoints/services");
// Four calendars and seven opened lists would take most of the test's time.
vi.mock("@/kit/dates/InstantPicker", () => ({
  InstantPicker: ({ id, value, onChange }: { id?: string; value?: number; onChange(at: number): void }) => (
    <input id={id} value={value ?? ""} onChange={({ target }) => onChange(Number(target.value))} />
  ),
}));
vi.mock("@/kit/controls/Select", () => ({
  Select: ({
    options = [],
    mode,
    value: chosen,
    disabled,
    onChange,
    "aria-labelledby": name,
  }: SelectProps) => (
    <div aria-labelledby={name}>
      {options.map(({ value, label }) => (
        <button
          key={value}
          aria-pressed={[chosen].flat().includes(value)}
          disabled={disabled}
          onClick={() => onChange?.(mode ? [value] : value)}
        >
          {label ?? value}
        </button>
      ))}
    </div>
  ),
}));

Element.prototype.scrollIntoView = () => {};
afterEach(() => vi.resetAllMocks());

const catalogue = {
  all_stations_list: {
    cems_plant: [
      { id: 5, name: "Stack 1", params: ["so2", "nox"] },
      { id: 7, name: "Stack 2", params: ["so2"] },
    ],
    AAQMS: [{ id: 6, name: "Gate", params: ["pm"] }],
  },
  all_parameters: { so2: "SO2", nox: "NOX", pm: "PM" },
};

const choose = (label: string, option: string) =>
  fireEvent.click(within(screen.getByLabelText(label)).getByText(option));
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

function typeRest() {
  type("Event Name *", "Storm");
  type("Description *", "A mast came down");
  type("Start Date *", "100");
  type("End Date *", "200");
  type("Time To Respond *", "300");
  type("Time To Action *", "400");
}
const typed = {
  event: "Storm",
  assigned_to: "VELKA_Regulator",
  start_time: 100,
  end_time: 200,
  time_to_respond: 300,
  time_to_action: 400,
  description: "A mast came down",
};

test("another station asks for parameters of its own, and all stations for none", async () => {
  vi.mocked(addWorkflowReport).mockResolvedValue({ status: "success" });
  const listed = vi.fn();
  render(
    <AddWorkflow client_id={1} catalogue={catalogue} isLoading={false} listPath="" openListPage={listed} />,
  );
  typeRest();
  choose("Select workflow category *", "Data Validation");
  choose("Select station type *", "CEMS PLANT");
  choose("Select station *", "Stack 1");
  choose("Select Parameter *", "NOX");
  choose("Select station *", "Stack 2");
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  await screen.findAllByText("Please select parameter !");
  expect(addWorkflowReport).not.toHaveBeenCalled();
  // Nor does another type have that station.
  choose("Select station type *", "AAQMS");
  screen.getByText("Please select a station !");
  choose("Select station type *", "All");
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  await vi.waitFor(() => expect(listed).toHaveBeenCalledOnce());
  const ofAll = { category: "Data Validation", station_type: "All", station_id: "All" };
  expect(addWorkflowReport).toHaveBeenCalledExactlyOnceWith(1, { ...typed, ...ofAll });
});

test("an event at a station is reported whole, and another category begins anew with its station", async () => {
  vi.mocked(addWorkflowReport)
    .mockResolvedValueOnce({ status: "403", message: "Access denied" } as never)
    .mockResolvedValue({ status: "success" });
  const listed = vi.fn();
  render(
    <AddWorkflow client_id={1} catalogue={catalogue} isLoading={false} listPath="" openListPage={listed} />,
  );
  choose("Select workflow category *", "Power Failure");
  choose("Select station type *", "AAQMS");
  choose("Select station *", "Gate");
  choose("Select workflow category *", "Parameter Exceedance");
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  await screen.findByText("Please select a station type !");
  choose("Select station type *", "CEMS PLANT");
  choose("Select station *", "Stack 1");
  choose("Select Parameter *", "NOX");
  typeRest();
  expect(textsOf("[aria-pressed=true]")).toEqual(["Parameter Exceedance", "CEMS PLANT", "Stack 1", "NOX"]);
  const entries = [...document.querySelectorAll("input")].map(({ value }) => value);
  expect(entries).toEqual(["Storm", "100", "200", "300", "400"]);
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  // A refused one stays as it was filled in, and is sent again.
  await screen.findByText(/Access denied/);
  expect(listed).not.toHaveBeenCalled();
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  await vi.waitFor(() => expect(listed).toHaveBeenCalledOnce());
  expect(addWorkflowReport).toHaveBeenLastCalledWith(1, {
    ...typed,
    category: "Parameter Exceedance",
    station_type: "cems_plant",
    station_id: 5,
    parameters: ["nox"],
  });
});

test("who gets no answer keeps what is typed, and can look whether it was added", async () => {
  const lost = new RequestFailure("failed", "No answer came. It may have been added.", true);
  vi.mocked(addWorkflowReport).mockReset().mockRejectedValue(lost);
  const listed = vi.fn();
  const page = { client_id: 1, catalogue, isLoading: false, listPath: "/workflow/compliance" };
  render(<AddWorkflow {...page} openListPage={listed} />, { wrapper: MemoryRouter });
  choose("Select workflow category *", "Site Down");
  typeRest();
  fireEvent.click(screen.getByLabelText("Add Workflow"));
  await screen.findByText(lost.message);
  expect(screen.getByText("See the list").closest("a")!.getAttribute("href")).toBe(page.listPath);
  expect(screen.getByLabelText<HTMLInputElement>("Event Name *").value).toBe("Storm");
  expect(listed).not.toHaveBeenCalled();
});
