import { vi } from "vitest";

/** The demo platform prints its one-time codes. */
export async function codeOf(ask: () => Promise<void>): Promise<string> {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  try {
    await ask();
    return /: (\d{6})$/.exec(String(log.mock.lastCall?.[0]))![1]!;
  } finally {
    log.mockRestore();
  }
}
