import type { LiveFeed } from "@/data/live";

/** By the id of the thing. */
export type Answers<Answer> = Partial<Record<number, Answer>>;

const A_MOMENT = 100;

/**
 * What only one card shows is asked for when that card is first seen: a fleet of thousands costs
 * the requests of a screenful. Cards come into sight together, and so do their answers.
 */
export class OnSight<Answer extends object> {
  private answers: Answers<Answer> = {};
  private readonly asked = new Set<number>();
  private isWaiting = false;

  constructor(
    private readonly live: LiveFeed,
    /** One question gives a part of the answer; it deals with its own failure. */
    private readonly questions: (thing_id: number) => Promise<Partial<Answer>>[],
    private readonly onAnswers: (answers: Answers<Answer>) => void,
  ) {}

  readonly ask = (thing_id: number) => {
    if (this.asked.has(thing_id)) return;
    this.asked.add(thing_id);
    for (const question of this.questions(thing_id)) void this.take(thing_id, question);
  };

  private async take(thing_id: number, question: Promise<Partial<Answer>>) {
    const part = await question;
    this.answers = { ...this.answers, [thing_id]: { ...this.answers[thing_id], ...part } as Answer };
    if (this.isWaiting) return;
    this.isWaiting = true;
    this.live.later(A_MOMENT, () => {
      this.isWaiting = false;
      this.onAnswers(this.answers);
    });
  }
}
