import { done, failureOf, type Outcome } from "./outcome";

/**
 * For what is asked for once and then kept up to date by messages: the answer may be older than those that
 * come while it is on its way.
 *
 *     const outcome = await this.meanwhile.ask(getEvents(ids, range), addLiveEvents);
 *
 * The page hands in each message (`hear`), and takes it into what it knows by itself.
 */
export class Meanwhile<Message> {
  private heard?: Message[];

  get isAsking(): boolean {
    return this.heard !== undefined;
  }

  hear(message: Message): void {
    this.heard?.push(message);
  }

  /** How the question has ended, with all that was heard since it was asked. */
  async ask<Value>(
    question: Promise<Value>,
    follow: (value: Value, message: Message) => Value,
  ): Promise<Outcome<Value>> {
    const heard: Message[] = (this.heard = []);
    const outcome = await question.then((value) => done(heard.reduce(follow, value))).catch(failureOf);
    // Another question may be on its way by now.
    if (this.heard === heard) this.heard = undefined;
    return outcome;
  }
}
