import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { LiveBucket } from "@/data/live";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { LiveAsking } from "./LiveAsking";
import type { LiveListener } from "./options";

const settle = () => act(async () => {});
const bucketOf = (value: number) => ({ raw_data: [{ data: { value } }] }) as unknown as LiveBucket;

test("after a lost connection it asks until there is an answer, and keeps what messages tell meanwhile", async () => {
  const listeners = new Set<LiveListener>();
  const listen = (listener: LiveListener) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  const ask = vi.fn<() => Promise<string>>().mockResolvedValueOnce("1");
  const follow = (data: string, { raw_data }: LiveBucket) => `${data} ${String(raw_data[0]!.data["value"])}`;
  const draw = (waits = false) => (
    <LiveAsking live={{ listen }} ask={ask} follow={follow} waits={waits}>
      {({ data, failure }) => <output>{[data, failure?.message].join("|")}</output>}
    </LiveAsking>
  );
  const { rerender, unmount } = render(draw());
  await settle();
  const [{ onData, onCatchUp }] = [...listeners] as [Required<LiveListener>];
  const shown = () => screen.getByRole("status").textContent;
  act(() => onData(bucketOf(2)));
  expect(shown()).toBe("1 2|");

  ask.mockRejectedValueOnce(new RequestFailure("failed", "No answer"));
  expect(await act(async () => onCatchUp())).toMatchObject({ kind: "failed" });
  expect(shown()).toBe("1 2|No answer");

  ask.mockResolvedValueOnce("3");
  const caughtUp = onCatchUp();
  act(() => onData(bucketOf(4)));
  expect(await act(async () => caughtUp)).toMatchObject({ kind: "done" });
  expect(shown()).toBe("3 4|");

  rerender(draw(true));
  onCatchUp();
  expect(ask).toHaveBeenCalledTimes(3);
  unmount();
  expect(listeners.size).toBe(0);
});
