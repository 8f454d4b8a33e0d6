import { useLayoutEffect } from "react";
import { confirmDiscard } from "@/kit/feedback/confirm-discard";

interface Props {
  /** Whether something is entered and not saved. It is asked only when that might be lost. */
  when(): boolean;
}

const tests = new Set<Props["when"]>();

/** Stands in a form whose page can put something else in its place. An `Editing` has one. */
export function HoldsEntries({ when }: Props) {
  useLayoutEffect(() => {
    tests.add(when);
    return () => void tests.delete(when);
  }, [when]);
  return null;
}

/** For what takes a form's place: it is done at once, or after a question where that would cost entries. */
export function askIfUnsaved(onOk: () => void, ask = confirmDiscard) {
  if ([...tests].some((holdsEntries) => holdsEntries())) ask(onOk);
  else onOk();
}
