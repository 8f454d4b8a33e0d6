import type { ReactNode } from "react";
import type { Dayjs } from "dayjs";
import { isPhone } from "@/data/screen";
import { now, wallClock } from "@/data/time";
import { BackCloses } from "@/kit/controls/BackCloses";
import { isTouchScreen } from "@/kit/controls/touch";
import { WHOLE } from "./clock-picker";
import { moveDate } from "./move-date";
import { readDate } from "./read-date";
import { TypedInput, Typing } from "./TypedInput";

/** For each picker of the control kit. */
export const typedProps = {
  components: { input: TypedInput },
  // A pointer that only rests on a calendar would put its day in the place of a typed one.
  previewValue: false,
  // Where it fits neither above nor below its field, it lies over it instead of being cut off.
  popupAlign: { overflow: { adjustX: true, adjustY: true, shiftY: true } },
  // On a phone, the keyboard would come up and cover the calendar.
  inputReadOnly: isTouchScreen,
  // A tap on the field and the next one on a day make a double click to the browser: it would confirm the day at once.
  panelRender: (panel: ReactNode) =>
    isTouchScreen ? <div onDoubleClickCapture={(event) => event.stopPropagation()}>{panel}</div> : panel,
} as const;

interface Props {
  picked: { isOpen: boolean; latest(): unknown; giveUp(): void; onEmptied?(): void };
  /** Only a text tells how to read one. */
  format?: unknown;
  /** Whose time a date gets that is typed without one; of a range for both ends. */
  clocks?: readonly (Dayjs | null | undefined)[];
  zone?: string;
  isBarred?(date: Dayjs): boolean;
  children: ReactNode;
}

/** Around a picker: what is typed there is read, and Back closes the calendar that covers a phone's page. */
export function PickerFrame({ picked, format, clocks, zone, isBarred, children }: Props) {
  const read = (text: string, end: 0 | 1) => {
    if (typeof format !== "string") return text;
    const date = readDate(text, format, clocks?.[end]);
    return date && !isBarred?.(date) ? date.format(format) : undefined;
  };
  const move = (key: string, text: string, end: 0 | 1) => {
    if (typeof format !== "string" || !picked.isOpen) return undefined;
    const stands = ([picked.latest()].flat()[end] as Dayjs | undefined) ?? clocks?.[end];
    const from = stands ?? wallClock(now(), zone).startOf(format.includes("D") ? "day" : "hour");
    const date = moveDate(key, format, from, { isFirst: !text, isBarred });
    return date && date.format(format) !== text ? date.format(WHOLE) : undefined;
  };
  return (
    <Typing value={{ read, move, onEmptied: picked.onEmptied }}>
      {picked.isOpen && isPhone() && <BackCloses onBack={picked.giveUp} />}
      {children}
    </Typing>
  );
}
