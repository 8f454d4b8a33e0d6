import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getWorkflowReport } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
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
  expect(push).toHaveBeenCalledOnce();
  fireEvent.change(field, { target: { value: "The valve is shut." } });
  leave();
  expect(push).toHaveBeenCalledOnce();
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
