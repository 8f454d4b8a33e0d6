import { type FocusEvent, useEffect, useRef, useState } from "react";
import type { Dayjs } from "dayjs";
import { refuseEntry } from "@/kit/controls/refuse-entry";
import { toInstant } from "./clock-picker";

export const isInCalendar = (element: EventTarget | null) =>
  element instanceof Element && element.closest(".ant-picker-dropdown") !== null;

interface Given<Clocks, Info> {
  /** Whether the field shows this already. */
  isHeld(clocks: Clocks): boolean;
  /** Gets what was picked or typed, but not confirmed. */
  take(picked: Clocks): void;
  open?: boolean;
  onOpenChange?(open: boolean): void;
  onBlur?(event: FocusEvent<HTMLElement>, info: Info): void;
}

/**
 * The control kit throws away what nobody has confirmed with "OK". Here it counts once the user goes
 * on to something else, and before that hears of the press: a save takes what the field shows.
 */
export function usePicked<Clocks, Info>({ isHeld, take, open, onOpenChange, onBlur }: Given<Clocks, Info>) {
  const field = useRef<{ nativeElement: HTMLElement }>(null);
  const [isOpen, setOpen] = useState(false);
  const picked = useRef<Clocks>(undefined);
  const drop = () => {
    picked.current = undefined;
  };
  const leave = () => {
    const last = picked.current;
    drop();
    if (last !== undefined) take(last);
  };
  // Within the calendar, the control kit tells Escape from no other way of closing it.
  useEffect(() => {
    const giveUp = ({ key }: KeyboardEvent) => {
      if (key === "Escape") picked.current = undefined;
    };
    window.addEventListener("keydown", giveUp, true);
    return () => window.removeEventListener("keydown", giveUp, true);
  }, []);
  const holds = (element: EventTarget | null) =>
    isInCalendar(element) || (element instanceof Node && field.current?.nativeElement.contains(element));
  return {
    /** It was confirmed. */
    drop,
    isOpen: open ?? isOpen,
    /** What was picked and not confirmed. */
    latest: () => picked.current,
    /** Closes the calendar as Escape does: what was picked in it counts no more. */
    giveUp: () =>
      field.current?.nativeElement
        .querySelector("input")
        ?.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", bubbles: true })),
    props: {
      ref: field as never,
      onCalendarChange: (clocks: Clocks) => {
        // The control kit goes back to the value that it has, also when a confirmed one is still on its way here.
        picked.current = isHeld(clocks) ? undefined : clocks;
      },
      onOpenChange: (isOpening: boolean) => {
        setOpen(isOpening);
        if (!isOpening) leave();
        onOpenChange?.(isOpening);
      },
      onBlur: (event: FocusEvent<HTMLElement>, info: Info) => {
        if (!holds(event.relatedTarget)) leave();
        onBlur?.(event, info);
      },
    },
  };
}

interface GivenInstant extends Omit<Given<unknown, unknown>, "isHeld" | "take"> {
  zone?: string;
  allowClear?: unknown;
  onChange?(at: number | undefined): void;
  disabledDate?(at: number): boolean;
}

/** The same for a picker of one instant. */
export function usePickedInstant(
  shown: Dayjs | null,
  { zone, allowClear, onChange, disabledDate, ...rest }: GivenInstant,
) {
  const instantOf = (clock: Dayjs | Dayjs[]) => toInstant([clock].flat()[0], zone);
  const picked = usePicked({
    ...rest,
    isHeld: (clock: Dayjs | Dayjs[]) => instantOf(clock) === toInstant(shown, zone),
    take(clock) {
      const at = instantOf(clock);
      if (at === undefined) return;
      if (disabledDate?.(at)) refuseEntry();
      else onChange?.(at);
    },
  });
  return {
    ...picked,
    onEmptied: allowClear === false ? undefined : () => onChange?.(undefined),
    props: {
      ...picked.props,
      onChange(clock: Dayjs | null) {
        picked.drop();
        onChange?.(toInstant(clock, zone));
      },
    },
  };
}
