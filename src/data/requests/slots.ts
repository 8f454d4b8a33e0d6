/**
 * Replies overtake each other, and pages close before they come. A page claims a slot when it
 * asks, and looks before it uses the reply whether its claim still holds:
 *
 *     const isCurrent = this.requests.claim("missions");
 *     const missions = await fetchMissionList(ids, thing_id);
 *     if (isCurrent()) this.setState({ missions });
 */
export class RequestSlots {
  private readonly latest = new Map<string, object>();

  claim(slot: string): () => boolean {
    const claim = {};
    this.latest.set(slot, claim);
    return () => this.latest.get(slot) === claim;
  }

  /** No claim holds any more: for the page's last step. */
  close(): void {
    this.latest.clear();
  }
}
