import { setClockDifference } from "../time/platform-clock";
import { setCustomerZone, setUserZone } from "../time/zone";
import { type Parcel, putTogether } from "./parcels";

export interface Question<Input> {
  input: Input;
  /** A worker starts in the phone's zone, but reports are in the user's, of days that begin at the customer's midnight. */
  zones: [user: string, customer: string];
  /** A worker starts with the phone's clock, but `now` is the platform's. */
  clockDifference: number;
}

export type Reply<Answer> = { answer: Answer } | { failure: string };

/** Makes the calling file a worker that does one job for a `Backyard`. */
export function answerWith<Input, Answer>(job: (input: Input) => Answer | Promise<Answer>) {
  const parcels: Parcel[] = [];
  globalThis.onmessage = async ({ data }: MessageEvent<Question<Input> | Parcel>) => {
    if ("items" in data) {
      parcels.push(data);
      return;
    }
    const reply = (message: Reply<Answer>) => globalThis.postMessage(message);
    try {
      setUserZone(data.zones[0]);
      setCustomerZone(data.zones[1]);
      setClockDifference(data.clockDifference);
      reply({ answer: await job(putTogether(data.input, parcels.splice(0))) });
    } catch (error) {
      reply({ failure: String(error) });
    }
  };
}
