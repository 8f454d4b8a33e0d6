import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getWorkflowReport, updateWorkflowReport } from "@/data/endpoints/services";
import { WorkflowDetails } from "./WorkflowDetails";

vi.mock("@/data/endpoints/services");

test.each([
  ["The valve is shut.", ""],
  ["It was cleaned, too.", "It was cleaned, too."],
])("while a comment is sent, %s leaves %j behind", async (typed, kept) => {
  let answer: (reply: object) => void = noop;
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: {} });
  vi.mocked(updateWorkflowReport).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  render(<WorkflowDetails client_id={1} workflow_id="7" openListPage={noop} />);
  const field = await screen.findByLabelText<HTMLInputElement>("Enter a comment");
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  type("The valve is shut.");
  fireEvent.click(screen.getByRole("button", { name: "Comment" }));
  type(typed);
  await act(async () => answer({ status: "success" }));
  expect(field.value).toBe(kept);
  const comment = { comment: "The valve is shut." };
  expect(updateWorkflowReport).toHaveBeenLastCalledWith({ client_id: 1, id: "7" }, comment);
});
