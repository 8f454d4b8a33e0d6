import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, onTestFinished, test, vi } from "vitest";
import { getWorkflowReport, updateWorkflowReport } from "@/data/endpoints/services";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { choose, press, textsOf } from "@/kit/fake-user";
import { PeriodFields } from "./fields";
import { WorkflowDetails } from "./WorkflowDetails";

vi.mock("@/data/endpoints/services");

test.each([
  ["The valve is shut.", "success", ""],
  ["The valve is shut.", "failure", "The valve is shut."],
  ["It was cleaned, too.", "success", "It was cleaned, too."],
])("while a comment is sent, %s and a %s leave %j behind", async (typed, status, kept) => {
  let answer: (reply: object) => void = noop;
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: {} });
  vi.mocked(updateWorkflowReport).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  const field = await screen.findByLabelText<HTMLInputElement>("Enter a comment");
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  type("The valve is shut.");
  fireEvent.click(screen.getByRole("button", { name: "Comment" }));
  type(typed);
  await act(async () => answer({ status }));
  expect(field.value).toBe(kept);
  const comment = { comment: "The valve is shut." };
  expect(updateWorkflowReport).toHaveBeenLastCalledWith({ client_id: 1, id: "7" }, comment);
});

test.each([
  ["Start", ["2026-11-09", "2026-11-10", "2026-11-12"]],
  ["End", ["2026-11-10", "2026-11-12", "2026-11-13"]],
])("the calendar of a period's %s offers only the days that the other end leaves", (name, offered) => {
  const [start_time, end_time] = ["2026-11-10T08:00Z", "2026-11-12T09:30Z"].map(
    (at) => Date.parse(at) / 1000,
  );
  render(<PeriodFields labels={["Start", "End"]} period={{ start_time, end_time }} onChange={noop} />);
  fireEvent.mouseDown(screen.getByLabelText(name));
  fireEvent.click(screen.getByLabelText(name));
  const days = ["2026-11-09", "2026-11-10", "2026-11-12", "2026-11-13"];
  expect(days.filter((day) => !screen.getByTitle(day).className.includes("disabled"))).toEqual(offered);
});

test.each([
  ["Start", "first minute", { start_time: Date.parse("2026-11-12T00:00:00Z") / 1000 }],
  ["End", "last minute", { end_time: Date.parse("2026-11-12T23:59:59Z") / 1000 }],
])("a day that is picked alone as a workflow's %s stands for its %s", async (name, _, change) => {
  vi.setSystemTime("2026-11-12T10:00Z");
  onTestFinished(() => void vi.useRealTimers());
  const onChange = vi.fn();
  render(<PeriodFields labels={["Start", "End"]} period={{}} onChange={onChange} />);
  fireEvent.mouseDown(screen.getByLabelText(name));
  fireEvent.click(screen.getByLabelText(name));
  fireEvent.click(await screen.findByTitle("2026-11-12"));
  await press("OK");
  expect(onChange.mock.calls).toEqual([[change]]);
});

test("a workflow that was begun by mistake can be set back to where it was", async () => {
  const data = { event: "Storm", status: 2, start_time: 100, end_time: 200 };
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data } as never);
  vi.mocked(updateWorkflowReport).mockClear().mockResolvedValue({ status: "success" });
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  await screen.findByTitle("In Progress");
  await choose("Status", "Not Started");
  expect(textsOf(".ant-select-content")).toEqual(["Not Started"]);
  await press("Update");
  const saved = { status: 0, start_time: 100, end_time: 200 };
  expect(vi.mocked(updateWorkflowReport).mock.calls).toEqual([[{ client_id: 1, id: "7" }, saved]]);
});

test("a workflow whose change got no answer is shown as the platform has it", async () => {
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: { status: 0 } } as never);
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  await screen.findByTitle("Not Started");
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: { status: 3 } } as never);
  await act(async () => tellLostAnswer());
  expect(await screen.findByTitle("Closed")).toBeTruthy();
});

test("a link to a workflow that is gone says so, and offers nothing to change", async () => {
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success" } as never);
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  await screen.findByText("This workflow could not be found.");
  expect(screen.queryByRole("button", { name: "Update" })).toBeNull();
});

test("a period that ends before it begins is not saved", async () => {
  vi.mocked(updateWorkflowReport).mockClear();
  const data = { event: "Storm", start_time: 200, end_time: 100 };
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data } as never);
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  fireEvent.click(await screen.findByRole("button", { name: "Update" }));
  await screen.findByText("End date can't be less than start date!");
  expect(updateWorkflowReport).not.toHaveBeenCalled();
});
