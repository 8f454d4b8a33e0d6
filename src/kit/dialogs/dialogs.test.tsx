import { createRef } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { ActionDialog } from "./ActionDialog";
import { AntPasswordModal } from "./AntPasswordModal";
import { CommonModal } from "./CommonModal";
import { DownloadModal } from "./DownloadModal";

afterEach(() => {
  vi.useRealTimers();
});

test("OK hands over, clears the typed password, and does nothing while busy", () => {
  const onOk = vi.fn(() => {});
  const onPasswordUpdate = vi.fn((_value: unknown) => {});
  const dialog = (busy: boolean) => (
    <AntPasswordModal
      isVisible
      placeholder="Password"
      closeLoading={busy}
      onOk={onOk}
      onPasswordUpdate={onPasswordUpdate}
    />
  );
  const { rerender } = render(dialog(false));
  const field = screen.getByPlaceholderText<HTMLInputElement>("Password");
  fireEvent.change(field, { target: { value: "secret" } });
  expect(onPasswordUpdate).toHaveBeenLastCalledWith("secret");
  fireEvent.click(screen.getByText("Apply Changes"));
  expect(onOk).toHaveBeenCalledTimes(1);
  expect(field.value).toBe("");
  rerender(dialog(true));
  fireEvent.click(screen.getByText("Apply Changes"));
  fireEvent.keyDown(field, { key: "Enter" });
  expect(onOk).toHaveBeenCalledTimes(1);
});

test("who closes a dialog that is taken away goes on where it was opened", async () => {
  const page = (isAsked: boolean) => (
    <>
      <button type="button">Complete</button>
      {isAsked && <CommonModal isVisible />}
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

test("several fields are reported together", () => {
  const onPasswordUpdate = vi.fn((_value: unknown) => {});
  const fields = [
    { id: "name", type: "text", placeholder: "Name" },
    { id: "pin", type: "password", placeholder: "PIN" },
  ];
  render(<CommonModal isVisible isMultiple customInput={fields} onPasswordUpdate={onPasswordUpdate} />);
  fireEvent.change(screen.getByPlaceholderText("PIN"), { target: { value: "42" } });
  expect(onPasswordUpdate).toHaveBeenLastCalledWith({ name: "", pin: "42" });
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
});
