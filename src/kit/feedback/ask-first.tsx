import type { ReactNode } from "react";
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
  /** The question stays while this works. What it returns is no longer awaited once that hangs. */
  onOk(): unknown;
  /** For a question with two answers. Leaving it is then neither. */
  onOther?(): unknown;
  /** After "no", also by Escape or Back. */
  onCancel?(): void;
}

const MOST_NAMES = 5;

/** "Pump 1, Pump 2 and 5 more". */
export function namesText(names: readonly string[]): string {
  const more = names.length - MOST_NAMES;
  return more > 1 ? `${names.slice(0, MOST_NAMES).join(", ")} and ${more} more` : names.join(", ");
}

/** The names, unless the question's own words have them. */
export function AboutLine({ about, words }: { about: About; words: ReactNode[] }) {
  const names = namesText([about ?? []].flat());
  const isSaid = words.some((text) => typeof text === "string" && text.includes(names));
  return !isSaid && <p className="question-about">{names}</p>;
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
    // Of two answers neither may be taken for "no".
    autoFocusButton: question.onOther ? null : "cancel",
  });
