import { vi } from "vitest";
import type { ClientApplication } from "@/data/requests/endpoint";

/** Customer and application for whom these mocked requests were sent, each pair once: "5,16". */
export function askedFor(...requests: ((...given: never[]) => unknown)[]): string[] {
  const calls = requests.flatMap(
    (request) => vi.mocked(request).mock.calls as unknown as [ClientApplication][],
  );
  return [...new Set(calls.map(([ids]) => `${ids.client_id},${ids.application_id}`))];
}
