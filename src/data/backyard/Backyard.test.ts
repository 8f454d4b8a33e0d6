import { expect, test, vi } from "vitest";
import {
  clockDifference,
  nearestDay,
  readIsoTime,
  setClockDifference,
  setCustomerZone,
  setUserZone,
} from "../time";
import { answerWith } from "./answer-with";
import { Backyard } from "./Backyard";

const double = (value: number) => value * 2;

/** A worker as the page sees it: `tell` is what it does with a question. */
function workerThat(tell: (worker: Worker) => void) {
  const worker = { terminate: vi.fn(), postMessage: () => tell(worker as never) };
  return worker as typeof worker & Worker;
}
const saying = (data: unknown) => workerThat((worker) => worker.onmessage?.({ data } as MessageEvent));

test("the answer arrives, and the worker is gone", async () => {
  const worker = saying({ answer: 4 });
  expect(await new Backyard<typeof double>(worker, 2).answer).toBe(4);
  expect(worker.terminate).toHaveBeenCalledOnce();
});

test.each([
  ["a worker that dies", workerThat((worker) => worker.onerror?.({} as ErrorEvent)), "Unable to load data!"],
  [
    "an answer that can't be read",
    workerThat((worker) => worker.onmessageerror?.({} as MessageEvent)),
    "read",
  ],
  [
    "a question that can't be sent",
    workerThat(() => {
      throw new Error("could not be cloned");
    }),
    "cloned",
  ],
])("%s is known at once, and the worker is gone", async (_, worker, message) => {
  await expect(new Backyard<typeof double>(worker, 2).answer).rejects.toThrow(message);
  expect(worker.terminate).toHaveBeenCalledOnce();
});

test("a page that leaves ends its job", async () => {
  const worker = workerThat(() => {});
  const job = new Backyard<typeof double>(worker, 2);
  job.terminate();
  await expect(job.answer).rejects.toThrow("ended");
  expect(worker.terminate).toHaveBeenCalledOnce();
});

/** A worker that does the job in the page's own thread. */
function workerDoing(job: (input: never) => unknown, hear = () => {}) {
  answerWith(job);
  const worker = {
    terminate: vi.fn(),
    postMessage(data: unknown) {
      hear();
      void (globalThis as unknown as Worker).onmessage!({ data } as MessageEvent);
    },
  } as unknown as Worker;
  vi.stubGlobal("postMessage", (data: unknown) => worker.onmessage!({ data } as MessageEvent));
  return worker;
}

test("a job gets every reading of a long report, in its order, and its failure is known", async () => {
  const input = { name: "DG 1", readings: Array.from({ length: 601 }, (_, time) => ({ time })) };
  const job = (given: typeof input) => given;
  expect(await new Backyard<typeof job>(workerDoing(job), input).answer).toEqual(input);
  const worker = workerDoing(() => {
    throw new Error("no rows");
  });
  await expect(new Backyard<typeof job>(worker, input).answer).rejects.toThrow("no rows");
  expect(worker.terminate).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});

test("a worker gives the platform's days the same dates as the page, and has the same time", async () => {
  const setClocks = (user?: string, customer?: string, difference = 0) => {
    setUserZone(user);
    setCustomerZone(customer);
    setClockDifference(difference);
  };
  const job = (at: number) => [nearestDay(at), clockDifference()];
  setClocks("America/Los_Angeles", "Asia/Kolkata", 3_600_000);
  const january = readIsoTime("2026-01-01T00:00:00+05:30");
  const onPage = job(january);

  const worker = workerDoing(job, () => setClocks());
  expect(await new Backyard<typeof job>(worker, january).answer).toEqual(onPage);
  setClocks();
  vi.unstubAllGlobals();
});
