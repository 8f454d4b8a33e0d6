import { type FocusEvent, useEffect, useRef } from "react";
import type { Dayjs } from "dayjs";
import { toInstant } from "./clock-picker";

/** The control kit's name for its calendars. */
const CALENDAR = ".ant-picker-dropdown";

interface Given<Clocks, Info> {
  /** Gets what was picked or typed, but not confirmed. */
  take(picked: Clocks): void;
  onOpenChange?(open: boolean): void;
  onBlur?(event: FocusEvent<HTMLElement>, info: Info): void;
}

/**
 * The control kit throws away what nobody has confirmed with "OK". Here it counts once the user goes
 * on to something else, and before that hears of the press: a save takes what the field shows.
 */
export function usePicked<Clocks, Info>({ take, onOpenChange, onBlur }: Given<Clocks, Info>) {
  const field = useRef<{ nativeElement: HTMLElement }>(null);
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
    element instanceof Element &&
    (field.current?.nativeElement.contains(element) || element.closest(CALENDAR) !== null);
  return {
    /** It was confirmed. */
    drop,
    props: {
      ref: field as never,
      onCalendarChange: (clocks: Clocks) => {
        picked.current = clocks;
      },
      onOpenChange: (open: boolean) => {
        if (!open) leave();
        onOpenChange?.(open);
      },
      onBlur: (event: FocusEvent<HTMLElement>, info: Info) => {
        if (!holds(event.relatedTarget)) leave();
        onBlur?.(event, info);
      },
    },
  };
}

interface GivenInstant extends Omit<Given<unknown, unknown>, "take"> {
  zone?: string;
  onChange?(at: number | undefined): void;
  disabledDate?(at: number): boolean;
}

/** The same for a picker of one instant. */
export function usePickedInstant(
  shown: Dayjs | null,
  { zone, onChange, disabledDate, ...rest }: GivenInstant,
) {
  const { drop, props } = usePicked({
    ...rest,
    take(clock: Dayjs | Dayjs[]) {
      const at = toInstant([clock].flat()[0], zone);
      if (at !== undefined && at !== toInstant(shown, zone) && !disabledDate?.(at)) onChange?.(at);
    },
  });
  return {
    ...props,
    onChange(clock: Dayjs | null) {
      drop();
      onChange?.(toInstant(clock, zone));
    },
  };
}
