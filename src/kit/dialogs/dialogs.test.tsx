import { createRef } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { done } from "@/data/requests/outcome";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { ActionDialog } from "./ActionDialog";
import { DialogFrame } from "./DialogFrame";
import { DownloadModal } from "./DownloadModal";

afterEach(() => {
  vi.useRealTimers();
});

test("who closes a dialog that is taken away goes on where it was opened", async () => {
  const page = (isAsked: boolean) => (
    <>
      <button type="button">Complete</button>
      {isAsked && <DialogFrame />}
    </>
  );
  const { rerender } = render(page(false));
  const button = screen.getByText("Complete");
  button.focus();
  rerender(page(true));
  screen.getByText("Close").closest("button")!.focus();
  rerender(page(false));
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
});

test("a question names what its own words lack, and of two answers leaving it is neither", async () => {
  const [submit, submitOther, onClose] = [
    vi.fn(async () => undefined),
    vi.fn(async () => undefined),
    vi.fn(),
  ];
  render(
    <ActionDialog
      title="Confirmation"
      about={["Pump 1", "Acme"]}
      cancelText="Reject"
      modal={{ closable: true }}
      {...{ submit, submitOther, onClose }}
    >
      <p>
        Complete <em>Service</em> for Pump 1?
      </p>
    </ActionDialog>,
  );
  screen.getByText("Acme");
  await act(async () => fireEvent.click(screen.getByText("Reject")));
  expect([submit, submitOther, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 0]);
  fireEvent.click(document.querySelector(".ant-modal-close")!);
  expect([submit, submitOther, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 1]);
});

test("a download is handed over once, in a format that is offered, and is seen working until it ends", async () => {
  let end = () => {};
  const callback = vi.fn((_format: string) => new Promise<void>((resolve) => (end = resolve)));
  const dialog = createRef<DownloadModal>();
  render(<DownloadModal ref={dialog} formats={["csv", "xlsx"]} callback={callback} />);
  act(() => dialog.current?.showModal());
  expect(screen.getByText("Please choose your required file format to download.")).toBeTruthy();
  expect(screen.queryByText("PDF")).toBeNull();
  fireEvent.click(screen.getByText("Download"));
  fireEvent.click(screen.getByText("Download"));
  expect(callback.mock.calls).toEqual([["csv", expect.any(Function)]]);
  expect(dialog.current?.state.downloadOngoing).toBe(true);
  await act(async () => end());
  expect(dialog.current?.state.downloadOngoing).toBe(false);

  act(() => dialog.current?.showModal());
  fireEvent.click(screen.getByText("XLSX"));
  fireEvent.click(screen.getByText("Download"));
  expect(callback.mock.lastCall![0]).toBe("xlsx");
  await act(async () => end());
});

test("a dialog that has saved says so, tells its page, and closes", async () => {
  const told: string[] = [];
  render(
    <ThemeProvider>
      <ActionDialog
        title="SIM card"
        about={null}
        submit={async () => done({})}
        doneText="The SIM card was saved"
        onDone={() => told.push("saved")}
        onClose={() => told.push("closed")}
      >
        Fields
      </ActionDialog>
    </ThemeProvider>,
  );
  fireEvent.click(screen.getByText("Ok"));
  await screen.findByText("The SIM card was saved");
  expect(told).toEqual(["saved", "closed"]);
});
