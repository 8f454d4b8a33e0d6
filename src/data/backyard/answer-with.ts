import { setUserZone } from "../time/zone";

export interface Question<Input> {
  input: Input;
  /** A worker starts in the phone's zone, but reports are in the user's. */
  zone: string;
}

export type Reply<Answer> = { answer: Answer } | { failure: string };

/** Makes the calling file a worker that does one job for a `Backyard`. */
export function answerWith<Input, Answer>(job: (input: Input) => Answer | Promise<Answer>) {
  globalThis.onmessage = async ({ data }: MessageEvent<Question<Input>>) => {
    const reply = (message: Reply<Answer>) => globalThis.postMessage(message);
    try {
      setUserZone(data.zone);
      reply({ answer: await job(data.input) });
    } catch (error) {
      reply({ failure: String(error) });
    }
  };
}
