import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getServicesList, getWorkflowReport, getWorkflowReports } from "@/data/endpoints/services";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { now } from "@/data/time";
import { press, type } from "@/kit/fake-user";
import { WorkFlow } from "./WorkFlow";

vi.mock("@/data/endpoints/services");
vi.mock("@/data/endpoints/things");

const pageAt = (place: string, push = vi.fn()) =>
  ({
    enabled_features: ["Workflow:Workflow", "RemoteCalibration:RemoteCalibration"],
    location: { pathname: `/workflow/compliance/${place}`, search: "" },
    history: { push },
  }) as unknown as PageProps;

test.each([
  ["add", "Event Name *"],
  ["details", "Enter a comment"],
])("what is typed at %s makes room for the calibrations only after a question", async (place, label) => {
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: {} });
  const push = vi.fn();
  render(<WorkFlow {...pageAt(place, push)} />);
  const field = await screen.findByLabelText(label);
  const leave = () => fireEvent.click(screen.getByRole("tab", { name: "Calibration" }));
  leave();
  expect(push.mock.calls).toEqual([["/dg-monitoring/workflow/calibration"]]);
  fireEvent.change(field, { target: { value: "The valve is shut." } });
  leave();
  expect(push).toHaveBeenCalledOnce();
});

test("who follows a link from one workflow to another reads that one, and has written nothing to it", async () => {
  vi.mocked(getWorkflowReport).mockImplementation(async ({ id }) => ({
    status: "success",
    data: { event: `Event ${id}` },
  }));
  const pageOf = (id: number) => {
    const location = { pathname: "/workflow/compliance/details", search: `?workflow_id=${id}` };
    return <WorkFlow {...pageAt("")} {...({ location } as object)} />;
  };
  const { rerender } = render(pageOf(7));
  await screen.findByText("Event 7");
  type("Enter a comment", "The valve is shut.");
  rerender(pageOf(8));
  await screen.findByText("Event 8");
  expect(screen.getByLabelText<HTMLTextAreaElement>("Enter a comment").value).toBe("");
});

test.each([
  ["Workflow:Workflow", "Compliance workflow"],
  ["RemoteCalibration:RemoteCalibration", "Calibration"],
])("who has only %s is offered nothing else", (feature, tab) => {
  const history = { push: vi.fn(), name: vi.fn(), location: {} };
  vi.mocked(getClientThingsList).mockReturnValue(new Promise(() => {}));
  render(<WorkFlow {...pageAt("")} {...({ enabled_features: [feature], history } as object)} />);
  expect(screen.getAllByRole("tab").map(({ textContent }) => textContent)).toEqual([tab]);
});

test("while the stations are on their way, a workflow isn't given to all of them for want of a choice", () => {
  vi.mocked(getClientThingsList).mockReturnValue(new Promise(() => {}));
  render(<WorkFlow {...pageAt("add")} />);
  fireEvent.mouseDown(screen.getByLabelText("Select workflow category *"));
  fireEvent.click(screen.getByText("Power Failure"));
  expect(screen.getByLabelText<HTMLInputElement>("Select station type *").disabled).toBe(true);
});

const workflow = { id: 7, event: "Storm", status: 0 };
const failure = { status: "failure", message: "The database is down." };

test.each([
  ["compliance", getWorkflowReports, { workflows: [workflow] }, "Storm", [3001]],
  ["compliance/details", getWorkflowReport, { data: workflow }, "Storm", [{ client_id: 3001, id: "7" }]],
  [
    "calibration",
    getServicesList,
    { data: [{ id: 7, entity_id: 5, generated_at: now() }] },
    "Stack",
    [3001, { type: "calibration" }],
  ],
] as const)(
  "while the platform fails, %s says why, and another try brings what is the client's",
  async (place, request, reply, text, asked) => {
    const ask = vi.mocked<(...asked: never[]) => unknown>(request).mockResolvedValue(failure as never);
    vi.mocked(getApplicationThingCategories).mockResolvedValue({ status: "success" } as never);
    const things = [{ id: 5, name: "Stack", category: 21 }];
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
    const location = { pathname: `/workflow/${place}`, search: "?page=1&workflow_id=7" };
    const page = { ...pageAt(""), client_id: 3001, application_id: 16, location, history: { location } };
    render(<WorkFlow {...(page as unknown as PageProps)} />);
    await screen.findByText("The database is down.");
    ask.mockResolvedValue({ status: "success", ...reply } as never);
    await press("Try again");
    await screen.findByText(text);
    expect(ask.mock.lastCall).toEqual(asked);
  },
);

test("without the stations a workflow is still listed and added, and both say what is missing", async () => {
  vi.mocked(getApplicationThingCategories).mockResolvedValue(failure as never);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows: [workflow] });
  const { rerender } = render(<WorkFlow {...pageAt("")} />);
  const missing = "The stations could not be loaded. The database is down.";
  await screen.findByText(missing);
  await screen.findByText("Storm");
  rerender(<WorkFlow {...pageAt("add")} />);
  await screen.findByText(missing);
  type("Event Name *", "Storm");
  vi.mocked(getApplicationThingCategories).mockResolvedValue({ status: "success" } as never);
  await press("Try again");
  await vi.waitFor(() => expect(screen.queryByText(missing)).toBeNull());
  // What was typed meanwhile stays.
  expect(screen.getByLabelText<HTMLInputElement>("Event Name *").value).toBe("Storm");
});
