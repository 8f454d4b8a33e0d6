import { fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { showToastsWith } from "@/data/toast";
import { press } from "@/kit/fake-user";
import { notifyUser } from "@/kit/feedback/notify-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { ReportDownload } from "./ReportDownload";
import { UnattendedFile } from "./UnattendedFile";

vi.mock("@/kit/feedback/notify-user");
vi.mock("@/kit/files/save-report-file-on-device", () => ({
  saveReportFileOnDevice: vi.fn(async (_file: Blob, name: string) => name),
}));

beforeEach(() => void vi.clearAllMocks());

test("a choice that changes while its file is prepared or written is the one that is written", async () => {
  const finish: Record<string, () => void> = {};
  const pageFor = (day: string) => (
    <ReportDownload
      formats={["pdf"]}
      subject={[day]}
      prepare={() =>
        new Promise((resolve) => {
          finish[day] = () => resolve({ blob: new Blob(), name: `${day}.pdf` });
        })
      }
    >
      {(download, isBusy) => (
        <button type="button" onClick={download}>
          {isBusy ? "Busy" : "Download"}
        </button>
      )}
    </ReportDownload>
  );
  const { rerender, unmount } = render(pageFor("today"));
  fireEvent.click(screen.getByText("Download"));
  rerender(pageFor("yesterday"));
  const saved = vi.mocked(saveReportFileOnDevice);
  saved.mockReturnValueOnce(new Promise(() => {}));
  finish["yesterday"]!();
  finish["today"]!();
  await vi.waitFor(() => expect(saved.mock.calls.map(([, name]) => name)).toEqual(["yesterday.pdf"]));
  rerender(pageFor("last week"));
  finish["last week"]!();
  await screen.findByText("Download");
  expect(saved.mock.lastCall?.[1]).toBe("last week.pdf");

  // Who presses again while a file is on its way gets that one.
  saved.mockClear();
  fireEvent.click(screen.getByText("Download"));
  const finishFirst = finish["last week"]!;
  fireEvent.click(screen.getByText("Busy"));
  finishFirst();
  await vi.waitFor(() => expect(saved.mock.calls.map(([, name]) => name)).toEqual(["last week.pdf"]));

  // Who leaves the page wants no file any more.
  fireEvent.click(await screen.findByText("Download"));
  unmount();
  finish["last week"]!();
  await new Promise((resolve) => setTimeout(resolve));
  expect(saved).toHaveBeenCalledOnce();
});

test("a single format is offered where the question names the report, and who cancels gets no file of it later", async () => {
  const pageFor = (day: string) => (
    <ReportDownload
      name="Parameter"
      formats={["csv"]}
      prepare={() => ({ blob: new Blob(), name: `${day}.csv` })}
    >
      {(download) => (
        <button type="button" onClick={download}>
          Start
        </button>
      )}
    </ReportDownload>
  );
  const { rerender } = render(pageFor("today"));
  fireEvent.click(screen.getByText("Start"));
  const format = await screen.findByRole<HTMLInputElement>("radio");
  expect([format.value, format.checked]).toEqual(["csv", true]);
  await press("Cancel");
  rerender(pageFor("yesterday"));
  const saved = vi.mocked(saveReportFileOnDevice);
  await press("Start");
  await press("Download");
  await vi.waitFor(() => expect(saved.mock.calls.map(([, name]) => name)).toEqual(["yesterday.csv"]));
});

test("who downloads a file that can't be had or saved is told why, and can try again", async () => {
  const prepare = vi.fn(async () => ({ blob: new Blob(), name: "March.xlsx" }));
  prepare.mockRejectedValueOnce(new RequestFailure("refused", "The archive is busy"));
  render(
    <ReportDownload formats={["xlsx"]} prepare={prepare}>
      {(download, isBusy) => (
        <button type="button" onClick={download}>
          {isBusy ? "Busy" : "Download"}
        </button>
      )}
    </ReportDownload>,
  );
  fireEvent.click(screen.getByText("Download"));
  await vi.waitFor(() =>
    expect(vi.mocked(notifyUser).mock.lastCall?.slice(0, 2)).toEqual(["error", "The archive is busy"]),
  );
  const saved = vi.mocked(saveReportFileOnDevice);
  saved.mockRejectedValueOnce(new RequestFailure("failed", "No room left"));
  const toast = vi.fn<(type: string, text: unknown) => void>();
  showToastsWith(toast);
  fireEvent.click(await screen.findByText("Download"));
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([["error", "No room left"]]));
  saved.mockClear();
  fireEvent.click(await screen.findByText("Download"));
  await vi.waitFor(() => expect(saved.mock.lastCall?.[1]).toBe("March.xlsx"));
});

test("a program that waits for a file isn't told of one before it is saved", async () => {
  const told = vi.fn<(name: string) => void>();
  vi.stubGlobal("reportGenerationCompleted", told);
  const saved = vi.mocked(saveReportFileOnDevice);
  saved
    .mockRejectedValueOnce(new RequestFailure("failed", "No room left"))
    .mockResolvedValueOnce("March_.csv");
  render(<UnattendedFile format="csv" prepare={async () => ({ blob: new Blob(), name: "March?.csv" })} />);
  await screen.findByText("No room left");
  expect(told).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText("Try again"));
  await screen.findByText("March_.csv");
  expect(told.mock.calls).toEqual([["March_.csv"]]);
  vi.unstubAllGlobals();
});
