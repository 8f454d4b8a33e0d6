import { Component, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import type { Unread } from "@/data/requests/endpoint";
import { done, type Outcome, outcomeOf } from "@/data/requests/outcome";
import { type Edit, saveOver } from "@/data/save-over";
import { HoldsEntries } from "./HoldsEntries";

/** What a form gets in place of the bare record, so that none can bring back what others have changed meanwhile. */
export interface Edited<Stored, Draft> {
  /** The record as the user sees it; none while one is added. */
  stored?: Stored;
  /** What the form began with. */
  first: Draft;
  draft: Draft;
  change(changes: Partial<Draft> | ((draft: Draft) => Draft)): void;
  /**
   * Sends the draft, laid over the record as it is stored by now; both are handed in, and a form makes its
   * record of them. `endIfLeft` comes from `Sending`.
   */
  save(send: Send<Stored, Draft>, endIfLeft: () => void): Promise<Outcome<{ message?: string }>>;
}

type Send<Stored, Draft> = (draft: Draft, stored?: Stored) => Promise<object>;

export interface EditingProps<Stored extends object, Draft extends object> extends Pick<
  Edit<Stored, Draft>,
  "together"
> {
  /** The record that is edited; without one the form adds one. */
  stored?: Stored;
  /** Reads it again. */
  ask?(): Promise<Stored | undefined>;
  draftOf(stored?: Stored): Draft;
  children(edited: Edited<Stored, Draft>): ReactNode;
}

interface State<Stored, Draft> {
  stored?: Stored;
  first: Draft;
  draft: Draft;
}

/** Keeps what is entered over a record, and saves only that. It draws nothing itself. */
export class Editing<Stored extends object, Draft extends object> extends Component<
  EditingProps<Stored, Draft>,
  State<Stored, Draft>
> {
  override state = this.begun(this.props.stored);
  private isSaving = false;

  /** Something was entered that is neither saved nor on its way. */
  private readonly holdsEntries = () => !this.isSaving && !isEqual(this.state.draft, this.state.first);

  private begun(stored?: Stored): State<Stored, Draft> {
    const first = this.props.draftOf(stored);
    return { stored, first, draft: first };
  }

  private readonly change: Edited<Stored, Draft>["change"] = (changes) =>
    this.setState(({ draft }) => ({
      draft: typeof changes === "function" ? changes(draft) : { ...draft, ...changes },
    }));

  private readonly save: Edited<Stored, Draft>["save"] = (send, endIfLeft) => {
    this.isSaving = true;
    return this.saved(send, endIfLeft).finally(() => (this.isSaving = false));
  };

  private async saved(send: Send<Stored, Draft>, endIfLeft: () => void) {
    const { ask, draftOf, together } = this.props;
    const { stored: read, first, draft } = this.state;
    if (!read || !ask) {
      endIfLeft();
      // Pasted blanks are stored no more than in an edit.
      return outcomeOf(send(laidOver(first, first, draft)) as Promise<Unread<object>>);
    }
    const edit = { read, draft, draftOf, together, ask: ask as () => Promise<Stored> };
    const outcome = await saveOver<Stored, Draft>(edit, send, endIfLeft);
    // The user sees what others have changed, with the own entries over it.
    if ("newest" in outcome) {
      this.setState((state) => {
        const next = this.begun(outcome.newest);
        return { ...next, draft: laidOver(next.first, state.first, state.draft) };
      });
    }
    return outcome.kind === "done" ? done(outcome.reply.answer) : outcome;
  }

  override render() {
    return (
      <>
        <HoldsEntries when={this.holdsEntries} />
        {this.props.children({ ...this.state, change: this.change, save: this.save })}
      </>
    );
  }
}
