import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { AntConfirmModal } from "./AntConfirmModal";
import { AntPasswordModal } from "./AntPasswordModal";
import { CommonModal } from "./CommonModal";

test("OK hands over, clears the typed password, and does nothing while busy", () => {
  const onOk = vi.fn(() => {});
  const onPasswordUpdate = vi.fn((_value: unknown) => {});
  const onReset = vi.fn(() => {});
  const dialog = (busy: boolean) => (
    <AntPasswordModal
      isVisible
      passwordReset
      onReset={onReset}
      placeholder="Password"
      closeLoading={busy}
      onOk={onOk}
      onPasswordUpdate={onPasswordUpdate}
    />
  );
  const { rerender } = render(dialog(false));
  fireEvent.click(screen.getByText("Forgot Password"));
  expect(onReset).toHaveBeenCalledOnce();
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

test("a page's handler gets no arguments that it might take for its own", async () => {
  const onOk = vi.fn(() => {});
  render(<ThemeProvider>{null}</ThemeProvider>);
  AntConfirmModal({ okText: "Remove", onOk });
  AntInfoModal({ type: "info", okText: "Understood", onOk });
  fireEvent.click(await screen.findByText("Remove"));
  fireEvent.click(await screen.findByText("Understood"));
  expect(onOk.mock.calls).toEqual([[], []]);
});
