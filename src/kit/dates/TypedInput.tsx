import {
  type ChangeEvent,
  type ComponentProps,
  createContext,
  type KeyboardEvent,
  useContext,
  useState,
} from "react";
import { isOfWindow } from "@/kit/controls/own-focus";
import { refuseEntry } from "@/kit/controls/refuse-entry";
import { isInCalendar } from "./use-picked";

interface Typing {
  /** The date as the field writes it; nothing where it can't be read, or isn't allowed. */
  read(text: string, end: 0 | 1): string | undefined;
  /** Where an arrow key leads in the open calendar. */
  move?(key: string, text: string, end: 0 | 1): string | undefined;
  /** The field is left empty, where it may be. */
  onEmptied?(): void;
}

export const Typing = createContext<Typing>({ read: (text) => text });

interface Typed {
  text: string;
  /** What the control kit was told: the date as the field writes it, or else the text. */
  told: string;
  /** What stood there before. */
  before: string;
}

/**
 * The text field of a calendar. The control kit reads nothing but its one format: it is told what the
 * text means, while that stays as it is typed. What has no meaning when the field is left gives way to
 * what stood there before, and the user is told.
 */
export function TypedInput(props: ComponentProps<"input">) {
  const { value, onChange, onFocus, onKeyDown, onBlur, ...input } = props;
  const typing = useContext(Typing);
  const [typed, setTyped] = useState<Typed>();
  const end = (input as { "date-range"?: string })["date-range"] === "end" ? 1 : 0;
  const read = (text: string) => typing.read(text, end);
  const tell = (text: string) => onChange?.({ target: { value: text } } as ChangeEvent<HTMLInputElement>);

  /** Whether the control kit has something to go on with. */
  const leave = ({ text, told, before }: Typed) => {
    setTyped(undefined);
    const wasPicked = value !== told;
    if (wasPicked || ((told !== before || "date-range" in input) && read(text))) return true;
    tell(before);
    // It gives up what it has read on the way.
    onKeyDown?.({ key: "Escape" } as KeyboardEvent<HTMLInputElement>);
    if (!text.trim()) typing.onEmptied?.();
    else if (told !== before) refuseEntry();
    return false;
  };

  return (
    <input
      {...input}
      value={typed && typed.told === value ? typed.text : value}
      onChange={({ target }) => {
        const told = read(target.value) ?? target.value;
        setTyped({ text: target.value, told, before: typed?.before ?? String(value) });
        tell(told);
      }}
      onKeyDown={(event) => {
        const moved = input.readOnly && typing.move?.(event.key, String(value), end);
        if (moved) {
          event.preventDefault();
          tell(moved);
        }
        const isLeaving = event.key === "Tab" || event.key === "Enter";
        if (typed && event.key === "Escape") {
          setTyped(undefined);
          tell(typed.before);
        }
        if (!typed || !isLeaving || leave(typed)) onKeyDown?.(event);
        // It has confirmed what was typed; it would send a form, too.
        if (event.key === "Enter") event.preventDefault();
      }}
      onBlur={(event) => {
        if (isOfWindow(event)) return;
        if (typed && !isInCalendar(event.relatedTarget)) leave(typed);
        // Who goes on in the calendar may have stopped halfway.
        else if (typed && read(typed.text)) setTyped(undefined);
        onBlur?.(event);
      }}
      onFocus={(event) => {
        if (isOfWindow(event)) return;
        if (typed?.told !== value) setTyped(undefined);
        // What is typed takes the place of the shown date. A press puts the cursor where it points.
        if (!event.target.readOnly) event.target.select();
        onFocus?.(event);
      }}
    />
  );
}
