import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { openNotification } from "@/kit/feedback/open-notification";
import { ContactInput } from "./ContactInput";

vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));

afterEach(() => vi.unstubAllGlobals());

test('the user\'s own number changes once the code that was sent to it is given, and comes back by "Cancel"', async () => {
  const platform = fakeAnswers({});
  vi.stubGlobal("fetch", platform.fetch);
  const onVerified = vi.fn();
  const own = { saved: "+919876543210", onVerified };
  render(<ContactInput kind="mobile" client_id={500} value={own.saved} own={own} onChange={() => {}} />);
  const press = (name: string) => act(async () => fireEvent.click(screen.getByText(name)));
  const number = screen.getByPlaceholderText<HTMLInputElement>("Whatsapp No");
  const stored = number.value;
  const type = (value: string) => fireEvent.change(number, { target: { value } });

  // Nobody has to confirm that he has none.
  type("");
  expect(screen.queryByText("Save")).toBeNull();
  type("+919876500000");
  await press("Cancel");
  expect(number.value).toBe(stored);
  expect(screen.queryByText("Save")).toBeNull();

  type("+919876500000");
  await press("Save");
  fireEvent.change(screen.getByLabelText("OTP"), { target: { value: "0123" } });
  await press("Verify");
  const mobile_no = "+919876500000";
  expect(platform.taken().map(([, body]) => body)).toEqual([{ mobile_no }, { mobile_no, otp: 123 }]);
  expect(onVerified).toHaveBeenCalledWith(mobile_no);
  expect(vi.mocked(openNotification).mock.calls).toEqual([
    ["success", "OTP sent successfully"],
    ["success", "Mobile Number Updated"],
  ]);
});
