import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { sendLoginOtp } from "@/data/endpoints/session";
import { OtpBoxesInput } from "./OtpBoxesInput";

vi.mock("@/data/endpoints/session", () => ({ sendLoginOtp: vi.fn() }));

function Question({ mobile_no }: { mobile_no: string }) {
  const [otp, setOtp] = useState([..."111", "", "", ""]);
  return <OtpBoxesInput mobile_no={mobile_no} otp={otp} setOtp={setOtp} />;
}

test.each([
  ["leaves nothing of the former one", "+911", "", ""],
  ["leaves what was typed meanwhile", "+912", "222222", "222222"],
])("another code %s", async (_, mobile_no, typed, left) => {
  let answer = (_: { status: string }) => {};
  vi.mocked(sendLoginOtp).mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  render(<Question mobile_no={mobile_no} />);
  if (typed) fireEvent.change(screen.getByLabelText("Digit 1"), { target: { value: typed } });
  answer({ status: "success" });
  await screen.findByText(/Resend OTP in/);
  const boxes = screen.getAllByLabelText<HTMLInputElement>(/^Digit/);
  expect(boxes.map(({ value }) => value).join("")).toBe(left);
});
