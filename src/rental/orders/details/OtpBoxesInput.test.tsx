import { type ReactNode, useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { sendLoginOtp } from "@/data/endpoints/session";
import { showToastsWith } from "@/data/toast";
import { OtpBoxesInput } from "./OtpBoxesInput";

vi.mock("@/data/endpoints/session", () => ({ sendLoginOtp: vi.fn() }));

const toast = vi.fn<(type: string, text: ReactNode) => void>();
showToastsWith(toast);

function Question({ mobile_no }: { mobile_no: string }) {
  const [otp, setOtp] = useState([..."111", "", "", ""]);
  return <OtpBoxesInput mobile_no={mobile_no} otp={otp} setOtp={setOtp} />;
}

test.each([
  ["leaves nothing of the former one", "+911", "success", "", ""],
  ["leaves what was typed meanwhile", "+912", "success", "222222", "222222"],
  ["leaves the one in a message that was pasted", "+916", "success", "222222 holds for 10 minutes", "222222"],
  ["leaves nothing of the former one behind a first digit", "+913", "success", "2", "2"],
  ["that is not sent leaves the former one", "+914", "failure", "", "111"],
  ["that is not sent leaves what was typed meanwhile", "+917", "failure", "222222", "222222"],
])("another code %s", async (_, mobile_no, status, typed, left) => {
  let answer = (_: { status: string; message?: string }) => {};
  vi.mocked(sendLoginOtp).mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  render(<Question mobile_no={mobile_no} />);
  // The customer reads this code out to a stranger, so it must not be one that signs in.
  expect(vi.mocked(sendLoginOtp).mock.lastCall).toEqual([{ mobile_no }, { purpose: "START_ORDER" }]);
  // A second press would make the first code void.
  expect(screen.getByText("Sending...").closest("button")!.disabled).toBe(true);
  if (typed) fireEvent.change(screen.getByLabelText("Digit 1"), { target: { value: typed } });
  answer({ status, message: "This number can't be reached." });
  await screen.findByText(/^Resend OTP/);
  const boxes = screen.getAllByLabelText<HTMLInputElement>(/^Digit/);
  expect(boxes.map(({ value }) => value).join("")).toBe(left);
  expect(toast.mock.lastCall).toEqual(
    status === "failure" ? ["error", "This number can't be reached."] : ["success", "OTP sent successfully"],
  );
});

test("the wait for another code goes on while the question is closed, or the phone sleeps", async () => {
  vi.useFakeTimers();
  vi.mocked(sendLoginOtp)
    .mockClear()
    .mockResolvedValue({ status: "success" } as never);
  const { unmount } = render(<Question mobile_no="+915" />);
  await act(() => vi.advanceTimersByTimeAsync(5000));
  unmount();
  render(<Question mobile_no="+915" />);
  await act(() => vi.advanceTimersByTimeAsync(0));
  // The first code still holds.
  expect(sendLoginOtp).toHaveBeenCalledOnce();
  screen.getByText("Resend OTP in 15 seconds");
  expect(screen.queryByRole("button", { name: "Resend OTP" })).toBeNull();
  vi.setSystemTime(Date.now() + 60_000);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  vi.mocked(sendLoginOtp).mockClear();
  await act(async () => fireEvent.click(screen.getByRole("button", { name: "Resend OTP" })));
  expect(vi.mocked(sendLoginOtp).mock.calls).toEqual([[{ mobile_no: "+915" }, { purpose: "START_ORDER" }]]);
  // The next one has to wait as long.
  screen.getByText("Resend OTP in 20 seconds");
  vi.useRealTimers();
});
