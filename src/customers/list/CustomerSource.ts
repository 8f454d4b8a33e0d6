import { type Failure, settled } from "@/data/requests/outcome";
import type { QueryValues } from "@/data/requests/send";
import { RequestSlots } from "@/data/requests/slots";
import type { FilterOption } from "@/kit/filters/items";
import type { Viewer } from "../viewer";
import { type Listing, loadListing, loadStaff } from "./load";
import { groupedRows } from "./rows";

export interface Loaded {
  /** The answer to the newest question. */
  listing?: Listing;
  /** The last one that was asked without filters. */
  whole?: Listing;
  staff?: FilterOption[];
  isLoading: boolean;
  failure?: Failure;
  /** Why the list that is shown could not be renewed behind what is open over it. */
  doubt?: Failure;
}

/** An address may name a customer that the filters hide. */
export const rowIn = ({ listing, whole }: Loaded, id: number) =>
  listing?.rows.find((row) => row.id === id) ?? whole?.rows.find((row) => row.id === id);

export function groupIn(loaded: Loaded, id: number) {
  const members = (loaded.whole?.rows ?? [])
    .filter(({ customer }) => Number(customer.customer_group_id) === id)
    .flatMap((row) => rowIn(loaded, row.id) ?? []);
  const [group] = groupedRows(members, loaded.whole?.customer_groups);
  return group?.members ? group : undefined;
}

/**
 * Asks for the customers, and tells the page how that stands. It keeps the answers itself: what a filter asks for is
 * made of the whole list, which stays beside the filtered one.
 */
export class CustomerSource {
  private loaded: Loaded = { isLoading: true };
  private readonly requests = new RequestSlots();
  /** A filter chosen meanwhile must not keep the whole list from coming. */
  private isWholeStale = true;

  constructor(
    private readonly viewer: Viewer,
    private readonly tell: (loaded: Loaded) => void,
  ) {}

  private change(change: Partial<Loaded>) {
    this.loaded = { ...this.loaded, ...change };
    this.tell(this.loaded);
  }

  async retrieveData(query?: QueryValues, isSilent = false) {
    const isCurrent = this.requests.claim("list");
    this.change({ doubt: undefined, ...(!isSilent && { isLoading: true, failure: undefined }) });
    const asked = loadListing(this.viewer, query);
    const all = query ? (this.isWholeStale ? loadListing(this.viewer) : this.loaded.whole) : asked;
    const outcome = await settled(Promise.all([asked, all]));
    if (!isCurrent()) return;
    if (outcome.kind !== "done")
      return this.change({
        isLoading: false,
        [isSilent && this.loaded.whole ? "doubt" : "failure"]: outcome,
      });
    const [listing, whole] = outcome.reply;
    this.isWholeStale = false;
    this.change({ isLoading: false, listing, whole, failure: undefined, doubt: undefined });
  }

  /** After a change, which may also concern customers that the filters hide. */
  renew(query?: QueryValues) {
    this.isWholeStale = true;
    void this.retrieveData(query);
  }

  /** After a change without an answer, or a lost network. The form that is open over the list keeps its entries. */
  lookAgain(query?: QueryValues) {
    this.isWholeStale = true;
    void this.retrieveData(query, true);
  }

  /** Without them the two filters by user are not offered. */
  async getUsersData() {
    const isCurrent = this.requests.claim("staff");
    const outcome = await settled(loadStaff(this.viewer));
    if (isCurrent() && outcome.kind === "done") this.change({ staff: outcome.reply });
  }

  close() {
    this.requests.close();
  }
}
