import { Children, isValidElement, type ReactNode } from "react";
import type { Outcome } from "@/data/requests/outcome";
import { openDialog } from "./open-dialog";

/**
 * Names the machines, people or records that a question is about: the list behind it may have moved between looking
 * and pressing. Without any it is about the page itself.
 */
export type About = string | readonly string[] | null;

interface Question {
  title: ReactNode;
  icon?: ReactNode;
  about: About;
  content?: ReactNode;
  okText?: string;
  cancelText?: string;
  className?: string;
  /** It deletes, takes something away from somebody, or costs what was entered. */
  isDangerous?: boolean;
  /**
   * The question stays while this works. What it returns is no longer awaited once that hangs: work of several
   * steps calls `endIfLeft` right before the one that saves. It may end in `againIfRefused`.
   */
  onOk(endIfLeft: () => void): unknown;
  /** For a question with two answers. Leaving it is then neither. */
  onOther?(): unknown;
  /** After "no", also by Escape or Back. */
  onCancel?(): void;
}

/** Has a question asked once more. What got no answer may have been done: that has to be looked at first. */
export const againIfRefused = (outcome: Outcome<unknown>) =>
  outcome.kind === "done" || outcome.mayBeDone ? undefined : "again";

const MOST_NAMES = 5;

/** "Pump 1, Pump 2 and 5 more". */
export function namesText(names: readonly string[]): string {
  const more = names.length - MOST_NAMES;
  return more > 1 ? `${names.slice(0, MOST_NAMES).join(", ")} and ${more} more` : names.join(", ");
}

const textOf = (words: ReactNode): string =>
  Children.toArray(words)
    .map((one) => (isValidElement<{ children?: ReactNode }>(one) ? textOf(one.props.children) : String(one)))
    .join("");

/** The names that the question's own words lack. */
export function AboutLine({ about, words }: { about: About; words: ReactNode }) {
  const text = textOf(words);
  const names = [about ?? []].flat().filter((name) => !text.includes(name));
  return names.length > 0 && <p className="question-about">{namesText(names)}</p>;
}

/** The one way to ask before something is done; an `ActionDialog` has fields besides. Enter and Escape are "no". */
export const askFirst = ({ about, title, content, isDangerous, ...question }: Question) =>
  openDialog("confirm", {
    icon: null,
    okText: "Ok",
    cancelText: "Cancel",
    className: "custom-modal",
    ...question,
    title,
    content: (
      <>
        <AboutLine about={about} words={[title, content]} />
        {content}
      </>
    ),
    okType: isDangerous ? "danger" : "primary",
    // Of two answers neither may be taken for "no". The newer `focusable` would take null for "ok".
    autoFocusButton: question.onOther ? null : "cancel",
    // A phone has no Escape.
    closable: Boolean(question.onOther),
  });
