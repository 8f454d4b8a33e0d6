import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { LiveBucket } from "@/data/live";
import { LoadedPart } from "./LoadedPart";

const bucket = (): LiveBucket => ({ raw_data: [], hr_data: [], day_data: [], event_data: [] });

test("a part says when it failed, tries again, and then goes on live", async () => {
  const load = vi
    .fn<() => Promise<number>>()
    .mockRejectedValueOnce(new Error("offline"))
    .mockResolvedValue(1);
  const draw = vi.fn((data: number) => <output>{data}</output>);
  const part = (live?: LiveBucket) => (
    <LoadedPart load={load} live={live} follow={(data) => data + 1} failure="Nothing came.">
      {draw}
    </LoadedPart>
  );
  const { rerender } = await act(async () => render(part(bucket())));
  expect(screen.getByText("Nothing came.")).toBeTruthy();
  await act(async () => fireEvent.click(screen.getByText("Try again")));
  expect(screen.getByText("1")).toBeTruthy();

  const live = bucket();
  rerender(part(live));
  expect(screen.getByText("2")).toBeTruthy();
  const drawn = draw.mock.calls.length;
  rerender(part(live));
  expect(draw.mock.calls.length).toBe(drawn);
});
