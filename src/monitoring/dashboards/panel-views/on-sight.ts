/** By the id of the thing. */
export type Answers<Answer> = Partial<Record<number, Answer>>;

const A_MOMENT = 100;

/**
 * What only one card shows is asked for when that card is seen: a fleet of thousands costs
 * the requests of a screenful. Cards come into sight together, and so do their answers.
 */
export class OnSight<Answer extends object> {
  private answers: Answers<Answer> = {};
  /** How each thing was when it was asked about. */
  private readonly asked = new Map<number, string>();
  private isWaiting = false;

  constructor(
    /** One question gives a part of the answer; it deals with its own failure, by what was known before. */
    private readonly questions: (thing_id: number, known?: Answer) => Promise<Partial<Answer>>[],
    private readonly onAnswers: (answers: Answers<Answer>) => void,
  ) {}

  /** Once for each thing, and again when its condition has changed: its answers may be others, too. */
  readonly ask = (thing_id: number, condition: string) => {
    if (this.asked.get(thing_id) === condition) return;
    this.asked.set(thing_id, condition);
    for (const question of this.questions(thing_id, this.answers[thing_id])) {
      void this.take(thing_id, condition, question);
    }
  };

  /** The same questions once more, after they have failed. */
  readonly askAgain = (thing_id: number) => {
    const condition = this.asked.get(thing_id);
    this.asked.delete(thing_id);
    if (condition !== undefined) this.ask(thing_id, condition);
  };

  private async take(thing_id: number, condition: string, question: Promise<Partial<Answer>>) {
    const part = await question;
    if (this.asked.get(thing_id) !== condition) return;
    this.answers = { ...this.answers, [thing_id]: { ...this.answers[thing_id], ...part } as Answer };
    if (this.isWaiting) return;
    this.isWaiting = true;
    // A page that has closed by then takes no notice.
    setTimeout(() => {
      this.isWaiting = false;
      this.onAnswers(this.answers);
    }, A_MOMENT);
  }
}
