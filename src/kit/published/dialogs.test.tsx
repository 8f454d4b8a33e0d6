import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { isDialogOpen, press } from "@/kit/fake-user";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { AntConfirmModal } from "./AntConfirmModal";
import { AntPasswordModal } from "./AntPasswordModal";
import { CommonModal } from "./CommonModal";

test("OK hands over, clears the typed password, and does nothing while busy", () => {
  const onOk = vi.fn(() => {});
  const onPasswordUpdate = vi.fn((_value: unknown) => {});
  const onReset = vi.fn(() => {});
  const onClose = vi.fn();
  const dialog = (busy: boolean, okDisabled = false) => (
    <AntPasswordModal
      isVisible
      passwordReset
      showCloseIcon
      onClose={onClose}
      onReset={onReset}
      placeholder="Password"
      closeLoading={busy}
      okDisabled={okDisabled}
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
  fireEvent.change(field, { target: { value: "secret" } });
  fireEvent.keyDown(field, { key: "Enter" });
  expect(onOk).toHaveBeenCalledTimes(2);
  expect(field.value).toBe("");
  fireEvent.click(document.querySelector(".ant-modal-close")!);
  expect(onClose).toHaveBeenCalledOnce();
  for (const held of [dialog(true), dialog(false, true)]) {
    rerender(held);
    fireEvent.click(screen.getByText("Apply Changes"));
    fireEvent.keyDown(field, { key: "Enter" });
    expect(onOk).toHaveBeenCalledTimes(2);
  }
});

test("several fields are reported together, passwords are covered, and what is being saved can't be cancelled", () => {
  const onPasswordUpdate = vi.fn((_value: unknown) => {});
  const onCancel = vi.fn();
  const fields = [
    { id: "name", type: "text", subTitle: "Your name", placeholder: "Name" },
    { id: "pin", type: "password", subTitle: "Your PIN", placeholder: "PIN" },
  ];
  const dialog = { isVisible: true, isMultiple: true, customInput: fields, onPasswordUpdate, onCancel };
  const { rerender } = render(<CommonModal {...dialog} />);
  const typed = ["Your name", "Your PIN"].map((name) => screen.getByLabelText<HTMLInputElement>(name));
  expect(typed.map(({ type, placeholder }) => `${type}: ${placeholder}`)).toEqual([
    "text: Name",
    "password: PIN",
  ]);
  fireEvent.change(typed[1]!, { target: { value: "42" } });
  expect(onPasswordUpdate).toHaveBeenLastCalledWith({ name: "", pin: "42" });
  fireEvent.change(typed[0]!, { target: { value: "Ines" } });
  expect(onPasswordUpdate).toHaveBeenLastCalledWith({ name: "Ines", pin: "42" });
  const leave = () => fireEvent.click(screen.getByText("Close"));
  rerender(<CommonModal {...dialog} closeLoading />);
  leave();
  expect(onCancel).not.toHaveBeenCalled();
  rerender(<CommonModal {...dialog} />);
  leave();
  expect(onCancel).toHaveBeenCalledOnce();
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

test("a question stays until its work is done, and after Cancel nothing is done", async () => {
  render(<ThemeProvider>{null}</ThemeProvider>);
  let end = () => {};
  const work = vi.fn(() => new Promise<void>((resolve) => (end = resolve)));
  AntConfirmModal({ title: "Delete DG 1?", okText: "Delete", onOk: work });
  fireEvent.click(await screen.findByText("Delete"));
  await act(async () => {});
  expect(isDialogOpen()).toBe(true);
  await act(async () => end());
  await waitFor(() => expect(isDialogOpen()).toBe(false));
  AntConfirmModal({ title: "Delete DG 2?", okText: "Remove it", onOk: work });
  await screen.findByText("Remove it");
  await press("Cancel");
  await waitFor(() => expect(isDialogOpen()).toBe(false));
  expect(work).toHaveBeenCalledOnce();
});
