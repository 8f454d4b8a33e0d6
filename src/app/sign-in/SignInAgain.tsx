import { type ReactNode, useEffect } from "react";
import { BackCloses } from "@/kit/controls/BackCloses";
import "./sign-in-again.css";

/** Nothing leads past the question. */
const stay = () => {};

/**
 * Lies over the pages of a user whose sign-in has run out, and holds the sign-in page. They go on below it,
 * unseen and out of reach, and what somebody has typed there is kept.
 */
export function SignInAgain({ children }: { children: ReactNode }) {
  useEffect(() => {
    document.body.classList.add("asks-sign-in");
    return () => document.body.classList.remove("asks-sign-in");
  }, []);
  return (
    <div className="sign-in-again">
      <BackCloses onBack={stay} />
      {children}
    </div>
  );
}
