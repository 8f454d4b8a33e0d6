import type { Customer, Thing } from "@/data/records";
import { type Failure, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { ThingPageProps } from "./list-view";
import { type CategoryData, getThingsList, loadCatalogue, loadCustomers } from "./load";

export interface Listing {
  /** Absent until a list has arrived. */
  things?: readonly Thing[];
  isReloaded?: boolean;
  isLoading: boolean;
  failure?: Failure;
  catalogue?: CategoryData;
  customers?: readonly Customer[];
  /** The list stands without the names of its types or customers. */
  namesFailure?: Failure;
}

/** Loads a list of things. Their types and customers are asked for only until they have come. */
export class ThingSource {
  private readonly requests = new RequestSlots();
  private listing: Listing = { isLoading: true };
  private application?: number | string;

  constructor(
    private readonly page: ThingPageProps,
    private readonly onListing: (listing: Listing) => void,
  ) {}

  async load(application: number | string, account_type?: string) {
    const isCurrent = this.requests.claim("list");
    const { page, listing: before } = this;
    const known = application === this.application ? before.catalogue : undefined;
    this.update({ isLoading: true, failure: undefined });
    const [things, catalogue, customers] = await Promise.all([
      settled(getThingsList(page, application, account_type)),
      settled(known ? Promise.resolve(known) : loadCatalogue(application)),
      settled(before.customers ? Promise.resolve(before.customers) : loadCustomers(page)),
    ]);
    if (!isCurrent()) return;
    this.application = application;
    this.update({
      isLoading: false,
      catalogue: replyIn(catalogue),
      customers: replyIn(customers),
      namesFailure: [catalogue, customers].find((outcome) => outcome.kind !== "done"),
      ...(things.kind === "done"
        ? { things: things.reply, isReloaded: Boolean(before.things) }
        : { failure: things }),
      ...(things.kind === "refused" && { things: undefined }),
    });
  }

  close() {
    this.requests.close();
  }

  private update(news: Partial<Listing>) {
    this.listing = { ...this.listing, ...news };
    this.onListing(this.listing);
  }
}
