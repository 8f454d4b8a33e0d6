/** Some of the platform's sockets send objects, others the JSON text of them. */
export function readPayload<Payload>(payload: unknown): Payload | undefined {
  if (typeof payload !== "string") return (payload ?? undefined) as Payload | undefined;
  try {
    return (JSON.parse(payload) ?? undefined) as Payload | undefined;
  } catch {
    return undefined;
  }
}
