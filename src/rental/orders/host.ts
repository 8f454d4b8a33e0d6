import type { PageProps } from "@/data/access";
import type { RentalOrder, RentalOrders } from "@/data/records";
import type { Failure } from "@/data/requests/outcome";
import type { Edited } from "@/kit/forms/Editing";
import type { People } from "./people";
import type { LinkBase, Vendor } from "./rules";

/** What the orders page hands to all that it shows: list, forms, steps and an order's details. */
export interface OrdersHost {
  page: PageProps;
  vendor: Vendor;
  /** Empty until they have come. */
  people: People;
  /** Nothing more comes of them: whoever is missing there isn't known, or not for this user to see. */
  hasPeople: boolean;
  /** Why some of them are missing. */
  peopleFailure?: Failure;
  loadPeople(): unknown;
  links: LinkBase;
  /** The page of the list that was loaded last. */
  list?: RentalOrders;
  /** As it is stored now: what a change starts from. Nothing for an order that isn't there; rejects without an answer. */
  askOrder(order_id: number): Promise<RentalOrder | undefined>;
  /** The same for who only looks: at once where the list has it and has just come. */
  loadOrder(order_id: number): Promise<RentalOrder | undefined>;
  /** After every write. The list is fetched again, and `loadOrder` gives nothing older than the write. */
  onChanged(): void;
}

/** What every order form gets, whichever the kind of vendor. */
export interface OrderFormProps {
  host: OrdersHost;
  /** Gives the order to edit; without it one is added. */
  ask?(): Promise<RentalOrder>;
  /** Comes before `onClose`. Without an answer to a new order nobody is sure of it, and the form stays. */
  onSaved(isUnsure?: boolean): void;
  onClose(): void;
}

/** The same once the order is there. */
export interface EditedOrderProps<Draft> extends OrderFormProps {
  edited: Edited<RentalOrder, Draft>;
}
