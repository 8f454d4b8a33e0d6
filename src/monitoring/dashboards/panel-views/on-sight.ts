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
  /** How often each thing was asked about. */
  private readonly asked = new Map<number, number>();
  private isWaiting = false;

  constructor(
    private readonly live: LiveFeed,
    /**
     * One question gives a part of the answer; it deals with its own failure. What is known already
     * comes along.
     */
    private readonly questions: (thing_id: number, known?: Answer) => Promise<Partial<Answer>>[],
    private readonly onAnswers: (answers: Answers<Answer>) => void,
  ) {}

  readonly ask = (thing_id: number) => {
    if (!this.asked.has(thing_id)) this.put(thing_id);
  };

  /** After something happened to the thing; one that nobody has seen yet can wait. */
  askAgain(thing_id: number) {
    if (this.asked.has(thing_id)) this.put(thing_id);
  }

  private put(thing_id: number) {
    const turn = (this.asked.get(thing_id) ?? 0) + 1;
    this.asked.set(thing_id, turn);
    for (const question of this.questions(thing_id, this.answers[thing_id])) {
      void this.take(thing_id, turn, question);
    }
  }

  private async take(thing_id: number, turn: number, question: Promise<Partial<Answer>>) {
    const part = await question;
    if (this.asked.get(thing_id) !== turn) return;
    this.answers = { ...this.answers, [thing_id]: { ...this.answers[thing_id], ...part } as Answer };
    if (this.isWaiting) return;
    this.isWaiting = true;
    this.live.later(A_MOMENT, () => {
      this.isWaiting = false;
      this.onAnswers(this.answers);
    });
  }
}
