import { createRef } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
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

test("a download is handed over once, two seconds after it was asked for, unless it was left", () => {
  vi.useFakeTimers();
  const callback = vi.fn((_format: string) => {});
  const dialog = createRef<DownloadModal>();
  const { unmount } = render(<DownloadModal ref={dialog} report_name="Trip" callback={callback} />);
  act(() => dialog.current?.showModal());
  fireEvent.click(screen.getByText("CSV"));
  fireEvent.click(screen.getByText("Download"));
  act(() => vi.advanceTimersByTime(1999));
  expect(callback).not.toHaveBeenCalled();
  act(() => vi.advanceTimersByTime(1));
  expect(callback.mock.calls).toEqual([["csv"]]);
  act(() => dialog.current?.handleOk());
  unmount();
  vi.advanceTimersByTime(5000);
  expect(callback).toHaveBeenCalledTimes(1);
});
