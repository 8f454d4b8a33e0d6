import { isEqual } from "es-toolkit";
import type { Customer, Thing } from "@/data/records";
import { type Failure, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { ThingPageProps } from "./list-view";
import { type CategoryData, loadCatalogue, loadCustomers, loadListedThings } from "./load";

export interface Listing {
  /** Absent until the list that was asked for has arrived. */
  things?: readonly Thing[];
  /** A list has arrived, perhaps a former one: the filters stand. */
  isOpen?: boolean;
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
  private asked?: { application: number | string; account_type?: string };

  constructor(
    private readonly page: ThingPageProps,
    private readonly onListing: (listing: Listing) => void,
  ) {}

  async load(application: number | string, account_type?: string) {
    const isCurrent = this.requests.claim("list");
    const { page, asked } = this;
    this.asked = { application, account_type };
    this.update({
      isLoading: true,
      failure: undefined,
      // Nobody may take the things of one account type or application for those of another.
      ...(!isEqual(this.asked, asked) && { things: undefined }),
      ...(application !== asked?.application && { catalogue: undefined }),
    });
    const { catalogue: known, customers: knownCustomers, isOpen } = this.listing;
    const [things, catalogue, customers] = await Promise.all([
      settled(loadListedThings(page, application, account_type)),
      settled(known ? Promise.resolve(known) : loadCatalogue(application)),
      settled(knownCustomers ? Promise.resolve(knownCustomers) : loadCustomers(page)),
    ]);
    if (!isCurrent()) return;
    this.update({
      isLoading: false,
      catalogue: replyIn(catalogue),
      customers: replyIn(customers),
      namesFailure: [catalogue, customers].find((outcome) => outcome.kind !== "done"),
      ...(things.kind === "done"
        ? { things: things.reply, isOpen: true, isReloaded: Boolean(isOpen) }
        : { failure: things }),
      ...(things.kind === "refused" && { things: undefined, isOpen: false }),
    });
  }

  /** Nobody waits for this: what is there stays in sight, also when it fails. */
  readonly renew = async () => {
    const { listing, asked, page } = this;
    if (!asked || !listing.things || listing.isLoading) return;
    const isCurrent = this.requests.claim("list");
    const things = await settled(loadListedThings(page, asked.application, asked.account_type));
    if (!isCurrent()) return;
    this.update(things.kind === "done" ? { things: things.reply, failure: undefined } : { failure: things });
  };

  close() {
    this.requests.close();
  }

  private update(news: Partial<Listing>) {
    this.listing = { ...this.listing, ...news };
    this.onListing(this.listing);
  }
}
