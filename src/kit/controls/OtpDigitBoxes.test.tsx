import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { emptyOtp, OtpDigitBoxes } from "./OtpDigitBoxes";

function Code() {
  const [otp, setOtp] = useState(emptyOtp);
  return <OtpDigitBoxes otp={otp} setOtp={setOtp} />;
}

test("a code is typed without a press between its digits, corrected backwards, or comes as a whole", () => {
  render(<Code />);
  const boxes = screen.getAllByLabelText<HTMLInputElement>(/^Digit/);
  /** Keys go to the box that has the focus; "<" is Backspace. */
  const enter = (keys: string) => {
    for (const key of keys) {
      const box = document.activeElement as HTMLInputElement;
      fireEvent.keyDown(box, { key: key === "<" ? "Backspace" : key });
      const now = document.activeElement as HTMLInputElement;
      fireEvent.change(now, { target: { value: key === "<" ? "" : key } });
    }
    return boxes.map(({ value }) => value || "_").join("");
  };
  expect(enter("12x4")).toBe("124___");
  expect(enter("<<3456")).toBe("13456_");
  expect(enter("7")).toBe("134567");
  // A phone, or who pastes it, brings the whole code at once.
  fireEvent.change(boxes[0]!, { target: { value: "Your code is 908172" } });
  expect(boxes.map(({ value }) => value).join("")).toBe("908172");
});
