import { type ReactNode, useLayoutEffect } from "react";
import { BackCloses } from "@/kit/controls/BackCloses";
import "./sign-in-again.css";

/** Nothing leads past the question. */
const stay = () => {};

/** The dialogs below it hear of every key. */
const keepDialogs = (event: KeyboardEvent) => event.key === "Escape" && event.stopImmediatePropagation();

/**
 * Lies over the pages of a user whose sign-in has run out, and holds the sign-in page. They go on below it,
 * unseen and out of reach, and what somebody has typed there is kept.
 */
export function SignInAgain({ children }: { children: ReactNode }) {
  useLayoutEffect(() => {
    const former = document.activeElement;
    document.body.classList.add("asks-sign-in");
    window.addEventListener("keydown", keepDialogs, true);
    return () => {
      document.body.classList.remove("asks-sign-in");
      window.removeEventListener("keydown", keepDialogs, true);
      if (former instanceof HTMLElement) former.focus({ preventScroll: true });
    };
  }, []);
  return (
    <div className="sign-in-again">
      <BackCloses onBack={stay} />
      {children}
    </div>
  );
}
