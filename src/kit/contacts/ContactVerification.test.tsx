import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import * as session from "@/data/endpoints/session";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { showToastsWith } from "@/data/toast";
import { press, type } from "@/kit/fake-user";
import { ContactControl } from "./ContactControl";
import { ContactVerification } from "./ContactVerification";
import { OtpInput } from "./OtpInput";

vi.mock("@/data/endpoints/session");

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
});

test("a new number counts once its code was given, and another code is sent only after a while", async () => {
  vi.mocked(session.sendVerificationOtp).mockResolvedValue({ status: "success" });
  vi.mocked(session.verifyContactOtp).mockResolvedValue({ status: "success" });
  const onVerified = vi.fn();
  let typed = "919000000060";
  render(
    <ContactVerification
      kind="mobile"
      saved="+919000000005"
      numberName="Mobile Number"
      resendAfter={30}
      onVerified={onVerified}
    >
      {({ step, value, otp, wait, enableEdit, change, verifyNow, resend, onOtpChange, verify, cancel }) => (
        <>
          <output>{`${step} ${value} ${wait}`}</output>
          <data>{otp}</data>
          <button onClick={enableEdit}>Edit</button>
          <button onClick={cancel}>Cancel</button>
          <button onClick={() => change(typed)}>Type</button>
          <button onClick={verifyNow}>Verify Now</button>
          <button onClick={resend}>Resend</button>
          <button onClick={() => onOtpChange("Your code is 012345")}>Paste</button>
          <button onClick={verify}>Verify</button>
        </>
      )}
    </ContactVerification>,
  );
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByText(name)));
  const shown = () => screen.getByRole("status").textContent;

  await press("Edit");
  expect(shown()).toBe("editing +919000000005 0");
  await press("Type");
  await press("Cancel");
  expect(shown()).toBe("shown +919000000005 0");

  await press("Type");
  await press("Verify Now");
  expect(shown()).toBe("code +919000000060 30");
  // A slip is seen once the code is on its way.
  typed = "919000000006";
  await press("Type");
  expect(shown()).toBe("editing +919000000006 0");
  await press("Verify Now");
  expect(shown()).toBe("code +919000000006 30");
  const sentTo = () => vi.mocked(session.sendVerificationOtp).mock.calls.map(([contact]) => contact);
  expect(sentTo()).toEqual([{ mobile_no: "+919000000060" }, { mobile_no: "+919000000006" }]);
  await press("Resend");
  expect(sentTo()).toHaveLength(2);
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  await press("Paste");
  const code = () => document.querySelector("data")!.textContent;
  expect(code()).toBe("012345");
  // A double press asks once, and the former code is no part of the new one.
  fireEvent.click(screen.getByText("Resend"));
  await press("Resend");
  expect([sentTo().length, code()]).toEqual([3, ""]);
  expect(onVerified).not.toHaveBeenCalled();

  // The code that is there still counts where no other could be sent.
  await press("Paste");
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  vi.mocked(session.sendVerificationOtp).mockRejectedValueOnce(refused);
  await press("Resend");
  // A code counts once: a double press must not have it refused.
  fireEvent.click(screen.getByText("Verify"));
  await press("Verify");
  const given = { mobile_no: "+919000000006", otp: 12345 };
  expect(vi.mocked(session.verifyContactOtp).mock.calls).toEqual([[given]]);
  expect(onVerified.mock.calls).toEqual([["+919000000006"]]);
  expect(shown()).toBe("shown +919000000005 0");

  vi.mocked(session.verifyContactOtp).mockRejectedValue(lost);
  vi.mocked(session.getUserProfile).mockResolvedValue({ Status: "Success", ContactNo: "919000000006" });
  for (const name of ["Type", "Verify Now", "Paste", "Verify"]) await press(name);
  expect(onVerified).toHaveBeenCalledTimes(2);
  // The number that the platform has needs no code.
  typed = "919000000005";
  await press("Type");
  await press("Verify Now");
  expect(shown()).toBe("editing +919000000005 0");

  // Who gives up while a code is asked for is not asked to enter it.
  let answer = () => {};
  vi.mocked(session.sendVerificationOtp).mockReturnValue(
    new Promise((resolve) => (answer = () => resolve({ status: "success" }))),
  );
  typed = "919000000060";
  for (const name of ["Type", "Verify Now", "Cancel"]) await press(name);
  await act(async () => answer());
  expect(shown()).toBe("shown +919000000005 0");
});

test("who types goes on by Enter, from the address to its code, and from there to the end", async () => {
  vi.mocked(session.sendVerificationOtp).mockResolvedValue({ status: "success" });
  vi.mocked(session.verifyContactOtp).mockResolvedValue({ status: "success" });
  const onVerified = vi.fn();
  render(
    <ContactVerification kind="email" saved="" numberName="Phone" onVerified={onVerified}>
      {(verification) =>
        verification.step === "code" ? (
          <OtpInput verification={verification} />
        ) : (
          <>
            <label htmlFor="email">Email</label>
            <ContactControl
              id="email"
              kind="email"
              verification={verification}
              onEnter={verification.verifyNow}
            />
          </>
        )
      }
    </ContactVerification>,
  );
  const enter = async (label: string, text: string) => {
    if (text) type(label, text);
    await act(async () => void fireEvent.keyDown(screen.getByLabelText(label), { key: "Enter" }));
  };
  await enter("Email", "gina@new.example");
  // Nothing is checked without a code.
  await enter("OTP", "");
  expect(session.verifyContactOtp).not.toHaveBeenCalled();
  await enter("OTP", "123456");
  expect(vi.mocked(session.verifyContactOtp).mock.calls).toEqual([
    [{ email_id: "gina@new.example", otp: 123456 }],
  ]);
  expect(onVerified.mock.calls).toEqual([["gina@new.example"]]);
});

const lost = new RequestFailure("failed", "No answer", true);
const refused = new RequestFailure("refused", "Wrong code");

test.each<[string, RequestFailure, before: string, inProfile: string, isVerified: boolean]>([
  [
    "for a first address counts if its answer was lost and the profile has it",
    lost,
    "",
    "gina@new.example",
    true,
  ],
  [
    "doesn't count if its answer was lost and the profile has the old address",
    lost,
    "gina@old.example",
    "gina@old.example",
    false,
  ],
  ["that is wrong doesn't count", refused, "gina@old.example", "gina@old.example", false],
])(
  "a code %s, and the form around it always has the address that stands in the field",
  async (_name, failure, before, EmailId, isVerified) => {
    vi.useRealTimers();
    vi.mocked(session.sendVerificationOtp)
      .mockRejectedValueOnce(new RequestFailure("refused", "Too many codes"))
      .mockResolvedValue({ status: "success" });
    vi.mocked(session.verifyContactOtp).mockRejectedValue(failure);
    const toast = vi.fn();
    showToastsWith(toast);
    vi.mocked(session.getUserProfile).mockResolvedValue({ Status: "Success", EmailId });
    const onChange = vi.fn();
    const Form = () => {
      const [saved, onVerified] = useState(before);
      return (
        <ContactVerification
          kind="email"
          numberName="Phone"
          noticePlace="toast"
          {...{ saved, onVerified, onChange }}
        >
          {({ step, change, verifyNow, onOtpChange, verify }) => (
            <>
              <output>{`${step}, saved: ${saved}`}</output>
              <button onClick={() => change("g")}>Begin</button>
              <button onClick={() => change("gina@new.example ")}>Type</button>
              <button onClick={verifyNow}>Verify Now</button>
              <button onClick={() => onOtpChange("123456")}>Paste</button>
              <button onClick={verify}>Verify</button>
            </>
          )}
        </ContactVerification>
      );
    };
    render(<Form />);
    for (const name of ["Begin", "Type", "Verify Now", "Verify Now", "Paste", "Verify"]) await press(name);
    expect(toast.mock.calls).toEqual([
      ["error", "Too many codes"],
      ["success", "OTP sent successfully"],
      isVerified ? ["success", "Email Id Updated"] : ["error", failure.message],
    ]);
    expect(onChange.mock.calls).toEqual([
      ["g", "editing"],
      ["gina@new.example", "editing"],
      ["gina@new.example", "code"],
      ...(isVerified ? [["gina@new.example", "shown"]] : []),
    ]);
    expect(screen.getByRole("status").textContent).toBe(
      isVerified ? "shown, saved: gina@new.example" : "code, saved: gina@old.example",
    );
  },
);
