import type { ReactNode } from "react";
import type { Dayjs } from "dayjs";
import { isPhone } from "@/data/screen";
import { BackCloses } from "@/kit/controls/BackCloses";
import { isTouchScreen } from "@/kit/controls/touch";
import { readDate } from "./read-date";
import { TypedInput, Typing } from "./TypedInput";

/** For each picker of the control kit. */
export const typedProps = {
  components: { input: TypedInput },
  // A pointer that only rests on a calendar would put its day in the place of a typed one.
  previewValue: false,
  // On a phone, the keyboard would come up and cover the calendar.
  inputReadOnly: isTouchScreen,
  // A tap on the field and the next one on a day make a double click to the browser: it would confirm the day at once.
  panelRender: (panel: ReactNode) =>
    isTouchScreen ? <div onDoubleClickCapture={(event) => event.stopPropagation()}>{panel}</div> : panel,
} as const;

interface Props {
  picked: { isOpen: boolean; giveUp(): void; onEmptied?(): void };
  /** Only a text tells how to read one. */
  format?: unknown;
  /** Whose time a date gets that is typed without one; of a range for both ends. */
  clocks?: readonly (Dayjs | null | undefined)[];
  isBarred?(date: Dayjs): boolean;
  children: ReactNode;
}

/** Around a picker: what is typed there is read, and Back closes the calendar that covers a phone's page. */
export function PickerFrame({ picked, format, clocks, isBarred, children }: Props) {
  const read = (text: string, end: 0 | 1) => {
    if (typeof format !== "string") return text;
    const date = readDate(text, format, clocks?.[end]);
    return date && !isBarred?.(date) ? date.format(format) : undefined;
  };
  return (
    <Typing value={{ read, onEmptied: picked.onEmptied }}>
      {picked.isOpen && isPhone() && <BackCloses onBack={picked.giveUp} />}
      {children}
    </Typing>
  );
}
