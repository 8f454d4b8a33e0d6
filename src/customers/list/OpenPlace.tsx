import { lazy, type ReactNode, useState } from "react";
import type { PageProps } from "@/data/access";
import { isPhone } from "@/data/screen";
import { AccessDenied } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { CustomerDetailsDrawer } from "../details/CustomerDetailsDrawer";
import { DrawerFrame, WideDrawer } from "../details/DrawerFrame";
import type { Place } from "../place";
import type { Viewer } from "../viewer";
import type { RowActions } from "./cells";
import { CustomerFloatList, startingView } from "./CustomerFloatList";
import { groupIn, type Loaded, rowIn } from "./CustomerSource";
import { GroupView } from "./GroupView";
import type { Row } from "./rows";

const AddCustomerDrawer = lazy(async () => ({
  default: (await import("../add/AddCustomerDrawer")).AddCustomerDrawer,
}));
const CustomerQuickAdd = lazy(async () => ({
  default: (await import("../quick-add/CustomerQuickAdd")).CustomerQuickAdd,
}));

interface Props {
  page: PageProps;
  place: Place;
  viewer: Viewer;
  loaded: Loaded;
  /** As the list shows them without a search. */
  rows: readonly Row[];
  actions: RowActions;
  /** The edit that the address names was begun in the list, and leads back there. */
  editsFromList: boolean;
  onSaved(): void;
  onRetry(): void;
  onClose(): void;
}

function Opened(props: Props & { onList(): void }) {
  const { page, place, viewer, loaded, actions, onRetry, onClose } = props;
  const { isLoading, failure } = loaded;
  const notice = (body: ReactNode) => (
    <DrawerFrame name="Customer" onClose={onClose}>
      {body}
    </DrawerFrame>
  );
  if (place.kind === "add") return notice(<AccessDenied />);
  if (failure?.kind === "refused") return notice(<AccessDenied message={failure.message} />);
  if (failure) return notice(<FailedNotice failure={failure} onRetry={onRetry} />);
  const group = place.kind === "group" && groupIn(loaded, place.id);
  if (group)
    return (
      <GroupView group={group} viewer={viewer} actions={actions} isLoading={isLoading} onClose={onClose} />
    );
  // A row that is about to be replaced must not become the start of an edit.
  if (isLoading || place.kind === "detour") return notice(<SkeletonRows />);
  const row = place.kind === "customer" && rowIn(loaded, place.id);
  if (!row) return notice(<FailedNotice message="This customer could not be found." />);
  return (
    <CustomerDetailsDrawer
      key={row.id}
      page={page}
      place={place}
      viewer={viewer}
      row={row}
      listing={loaded.whole}
      editsFromList={props.editsFromList}
      onList={props.onList}
      onDelete={() => actions.change("delete", row)}
      onSaved={props.onSaved}
      onClose={onClose}
    />
  );
}

/** What the address lays over the list. */
export function OpenPlace(props: Props) {
  const { page, place, viewer, rows, actions, onSaved, onClose } = props;
  const [floatVisible, setFloatVisible] = useState(false);
  const [view, setView] = useState(startingView);
  if (place.kind === "list" || (place.kind === "detour" && !place.to)) return null;
  if (place.kind === "add" && viewer.may.add) {
    const Drawer =
      place.isQuick && viewer.side === "partner" && !viewer.servesRiders
        ? CustomerQuickAdd
        : AddCustomerDrawer;
    return (
      <LazyDrawer name="The form" onClose={onClose}>
        <Drawer page={page} onSaved={onSaved} onClose={onClose} />
      </LazyDrawer>
    );
  }
  return (
    <>
      <WideDrawer>
        <Opened {...props} onList={() => setFloatVisible(true)} />
      </WideDrawer>
      {place.kind === "customer" && !isPhone() && (
        <CustomerFloatList
          floatVisible={floatVisible}
          view={view}
          setView={setView}
          rows={rows}
          customer_id={place.id}
          offersPartnersOnly={viewer.side === "owner"}
          onOpen={(row) => {
            setFloatVisible(false);
            askIfUnsaved(() => actions.open(row));
          }}
          onFloatClose={() => setFloatVisible(false)}
        />
      )}
    </>
  );
}
