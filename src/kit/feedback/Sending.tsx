import { Component, type ReactNode } from "react";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { failureOf, type Outcome } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { countUploads } from "@/data/requests/uploads";
import { type NoticePlace, notifyUser, tellOutcome } from "./notify-user";
import { PATIENCE } from "./use-is-slow";

/**
 * Work that changes something; without an outcome there is nothing to tell. One of several steps calls
 * `endIfLeft` right before each one that saves: whoever has left it, since it hung, may have done it again.
 */
export type Job = (endIfLeft: () => void) => Promise<Outcome<unknown> | undefined>;

interface Ends {
  /** Told to the user after a good outcome. */
  doneText?: string;
  /** After a good outcome, for who is still there. For who has left, what is on the screen loads anew. */
  onDone?(): void;
  /** No answer came, or the user has left a change that hangs: it may have been made. */
  onLost?(): void;
}

export interface Sender {
  /** A change is on its way, or its answer was lost a moment ago. */
  isBusy: boolean;
  /** It can't be left yet: it may be over in a moment. */
  isHeld: boolean;
  /** Why the last change may have been made all the same. It stays until the next attempt. */
  doubt?: string;
  send(job: Job, ends?: Ends): Promise<void>;
}

interface Props {
  /** Says that `doubt` is shown: otherwise the user is told in passing. */
  showsDoubt?: boolean;
  noticePlace?: NoticePlace;
  children(sender: Sender): ReactNode;
}

type State = Pick<Sender, "isBusy" | "doubt">;

/** Milliseconds until a change whose answer was lost can be sent again: who presses on and on would not notice in time. */
const TO_NOTICE = 1000;

const HANGS = "No answer has come yet. You may close this and look whether it was saved.";
const UPLOADS = "The file is still being uploaded. If you close this now, nothing is saved.";

/** Sends one change at a time, tells how it has ended, and lets go of one that hangs. It draws nothing itself. */
export class Sending extends Component<Props, State> {
  override state: State = { isBusy: false };
  /** A second press can come before the first one is drawn. */
  private isSending = false;
  private isShown = false;
  private hangs = false;
  private onLost?: () => void;
  /** Those of forms that were left go on. */
  private otherUploads = 0;
  private timer?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
    clearTimeout(this.timer);
    if (!this.hangs) return;
    // Whoever leaves a change that hangs wants to see whether it was made.
    this.onLost?.();
    tellLostAnswer();
  }

  private readonly letGo = () => {
    // For who has gone on to another page it is still being done.
    if (!this.isShown) return;
    this.hangs = true;
    const doubt = countUploads() > this.otherUploads ? UPLOADS : HANGS;
    this.setState({ doubt });
    if (!this.props.showsDoubt) notifyUser("warning", doubt, this.props.noticePlace);
  };

  /** Each step may take its time. */
  private awaitStep() {
    clearTimeout(this.timer);
    this.otherUploads = countUploads();
    this.timer = setTimeout(this.letGo, PATIENCE);
  }

  private async outcomeOf(job: Job) {
    let wasLeft = false;
    const endIfLeft = () => {
      wasLeft = this.hangs && !this.isShown;
      if (wasLeft) throw new RequestFailure("failed", "Nothing was sent.");
      this.awaitStep();
      // The file is there, and what names it is being saved.
      if (this.hangs) this.setState({ doubt: HANGS });
    };
    // One that returns an outcome all the same tells what an earlier step has done.
    return job(endIfLeft).catch((error: unknown) => {
      if (!wasLeft) return failureOf(error);
      // What an earlier step has saved may be newer than what the page has looked at since.
      tellLostAnswer();
      return undefined;
    });
  }

  private readonly release = () => {
    this.isSending = false;
    this.setState({ isBusy: false });
  };

  readonly send = async (job: Job, { doneText, onDone, onLost }: Ends = {}) => {
    if (this.isSending) return;
    this.isSending = true;
    this.onLost = onLost;
    this.setState({ isBusy: true, doubt: undefined });
    this.awaitStep();
    const outcome = await this.outcomeOf(job);
    clearTimeout(this.timer);
    this.hangs = false;
    const isUnsure = outcome?.kind !== "done" && outcome?.mayBeDone;
    this.setState({ doubt: isUnsure ? outcome.message : undefined });
    if (isUnsure) this.timer = setTimeout(this.release, TO_NOTICE);
    else this.release();
    if (isUnsure && this.isShown) onLost?.();
    if (!outcome || (isUnsure && this.isShown && this.props.showsDoubt)) return;
    if (!tellOutcome(outcome, doneText, this.props.noticePlace)) return;
    if (this.isShown) onDone?.();
    else tellLostAnswer();
  };

  override render() {
    const { isBusy, doubt } = this.state;
    return this.props.children({ isBusy, isHeld: isBusy && !doubt, doubt, send: this.send });
  }
}
