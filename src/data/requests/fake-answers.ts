/**
 * Stands in for `fetch` in tests: each answer goes by how its request ends, with or without the query, and what is
 * sent is kept. So a test sees a save as the platform gets it, whole.
 */
export function fakeAnswers(answers: Record<string, object>) {
  let sent: [path: string, body?: unknown][] = [];
  return {
    fetch: async (address: string, { method, body }: RequestInit) => {
      const [path = ""] = address
        .replace(/^.*?(?=\/(clients|customers|vendors|applications)\/)/, "")
        .split("?");
      if (method !== "GET") sent.push(body ? [path, JSON.parse(String(body))] : [path]);
      const answer = Object.entries(answers).find(
        ([end]) => path.endsWith(end) || address.endsWith(end),
      )?.[1];
      return Response.json({ status: "success", ...answer });
    },
    /** What was sent since the last time. */
    taken() {
      const taken = sent;
      sent = [];
      return taken;
    },
  };
}
