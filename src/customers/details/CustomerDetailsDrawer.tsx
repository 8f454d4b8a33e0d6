import { Component, lazy, Suspense } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import UnorderedListOutlined from "@ant-design/icons/UnorderedListOutlined";
import type { PageProps } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { CustomerInfo } from "@/data/records";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { AntTabs } from "@/kit/controls/AntTabs";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import type { Listing } from "../list/load";
import type { CustomerListRow } from "../list/rows";
import { type CustomerPlace, settingsPath, type Tab, tabOfBody, tabPath } from "../place";
import type { Viewer } from "../viewer";
import { CustomerOverviewCard } from "./CustomerOverviewCard";
import { DrawerFrame, IconButton } from "./DrawerFrame";
import { bringsMargins, EmbeddedPage, isEmbeddedPage } from "./EmbeddedPage";
import { type Details, retrieveCustomer, retrieveCustomerDetails } from "./load";
import type { Section } from "./overview";
import { hasTab, tabLabels, tabsOf } from "./tabs";

const CustomerEditor = lazy(async () => ({
  default: (await import("../editor/CustomerEditor")).CustomerEditor,
}));
const CustomerApplicationsView = lazy(async () => ({
  default: (await import("./CustomerApplicationsView")).CustomerApplicationsView,
}));

interface Props {
  page: PageProps;
  place: CustomerPlace;
  viewer: Viewer;
  row: CustomerListRow;
  /** All customers. */
  listing?: Listing;
  editsFromList: boolean;
  onList(): void;
  onDelete(): void;
  /** The page loads the list again, and mounts a new drawer. */
  onSaved(): void;
  onClose(): void;
}

interface State {
  /** Opened by a pen of the overview. */
  section?: Section;
}

/** The customer's applications that the platform names, in the customer's order. */
const applicationsOf = (info?: CustomerInfo, known?: Listing["applications"]) =>
  listOf(info?.application_details).flatMap(({ application_id }) => {
    const application = listOf(known).find(({ id }) => Number(id) === Number(application_id));
    return application ? [{ value: Number(application.id), name: application.name }] : [];
  });

/** One customer. The address says which tab is open; it is mounted anew for another customer. */
export class CustomerDetailsDrawer extends Component<Props, State> {
  override state: State = {};
  private readonly applications = remember(applicationsOf);
  /** An edit is being saved. */
  private isHeld = false;

  override componentDidUpdate({ place }: Props) {
    if (place.body !== this.props.place.body && this.state.section) this.setState({ section: undefined });
  }

  private get isEditPath() {
    return ["detailsEdit", "settings"].includes(this.props.place.body);
  }

  private pathOf(tab: Tab, info?: CustomerInfo) {
    const { viewer, row, listing } = this.props;
    const first = this.applications(info, listing?.applications)[0]?.value ?? row.first_application;
    return tabPath(viewer.root, row.id, tab, first);
  }

  private readonly setEditVisible = (section: Section) => this.setState({ section });

  private readonly openSettings = (application_id?: number) =>
    this.props.page.history.push(settingsPath(this.props.viewer.root, this.props.row.id, application_id));

  private readonly leaveEdit = () => {
    const { page, place, editsFromList, onClose, viewer, row } = this.props;
    const tab = tabOfBody[place.body];
    if (!this.isEditPath) this.setState({ section: undefined });
    else if (editsFromList) onClose();
    else page.history.returnTo(this.pathOf(hasTab(tab, viewer, row.customer) ? tab : "overview"));
  };

  private readonly hold = (isHeld: boolean) => (this.isHeld = isHeld);

  private editor(details: Details) {
    const { page, place, viewer, onSaved } = this.props;
    const section = place.body === "settings" ? "applications" : (place.section ?? this.state.section);
    return (
      section && (
        <CustomerEditor
          page={page}
          stored={details}
          ask={() => retrieveCustomer(viewer, details.row)}
          section={section}
          hasStations={details.isPomoAvailable}
          firstApplication={place.application_id}
          onNext={place.section && (() => this.openSettings())}
          onHold={this.hold}
          onClose={this.leaveEdit}
          onSaved={onSaved}
        />
      )
    );
  }

  private body(details: Details, reload: () => void) {
    const { page, place, viewer, listing } = this.props;
    const { body } = place;
    const { row } = details;
    const shared = { page, viewer, row, details };
    if (isEmbeddedPage(body)) {
      const applications = this.applications(details.info, listing?.applications);
      return (
        <EmbeddedPage
          {...shared}
          body={body}
          listing={listing}
          applications={applications}
          onChanged={reload}
        />
      );
    }
    if (body === "applications") {
      return (
        <CustomerApplicationsView {...shared} names={listing?.applications} onEdit={this.openSettings} />
      );
    }
    return body !== "settings" && <CustomerOverviewCard {...shared} setEditVisible={this.setEditVisible} />;
  }

  private controls(isLoaded: boolean) {
    const { place, viewer, onDelete } = this.props;
    if (!viewer.may.edit || this.isEditPath) return undefined;
    if (isPhone()) return <IconButton name="Delete customer" icon={<DeleteOutlined />} onClick={onDelete} />;
    return (
      isLoaded &&
      place.body === "overview" && (
        <IconButton name="Edit customer" icon={<EditOutlined />} onClick={() => this.setEditVisible("all")} />
      )
    );
  }

  private frame(answer: Answer<Details>) {
    const { page, place, viewer, onList, onClose } = this.props;
    const { data: details, failure } = answer;
    const { row } = details ?? this.props;
    const tab = tabOfBody[place.body];
    const served = {
      ...row.customer,
      customer_type: details?.info.customer_type ?? row.customer.customer_type,
    };
    const isAllowed = this.isEditPath ? viewer.may.edit : hasTab(tab, viewer, served);
    const isSettings = place.body === "settings";
    const refusal = answer.hasFailed && failure?.kind === "refused" ? failure.message : undefined;
    const items = tabsOf(viewer, served, isPhone(), tab).map((key) => ({ key, label: tabLabels[key] }));
    return (
      <DrawerFrame
        name={isSettings && !isPhone() ? `Application Settings (${row.name})` : row.name}
        id={isSettings && !isPhone() ? undefined : row.id}
        before={
          !isSettings && (
            <IconButton name="Customer list" icon={<UnorderedListOutlined rotate={180} />} onClick={onList} />
          )
        }
        after={this.controls(answer.hasCome)}
        tabs={
          !this.isEditPath && (
            <AntTabs
              items={items}
              activeKey={tab}
              onTabClick={(key) => {
                const path = this.pathOf(key as Tab, details?.info);
                // The tab of what is open takes nothing away.
                if (path !== page.location.pathname + page.location.search)
                  askIfUnsaved(() => page.history.push(path));
              }}
            />
          )
        }
        holdsPage={isAllowed && answer.hasCome && bringsMargins(place.body)}
        onClose={this.isEditPath ? () => this.isHeld || this.leaveEdit() : () => askIfUnsaved(onClose)}
      >
        {!isAllowed || refusal ? (
          <AccessDenied message={refusal} />
        ) : (
          <Answered answer={answer}>
            {(loaded) => (
              <>
                <PartGuard key={tab} name="The page">
                  <Suspense fallback={<SkeletonRows />}>{this.body(loaded, answer.retry)}</Suspense>
                </PartGuard>
                {/* Always at this place, so that its draft lives on from the details into the settings. */}
                <PartGuard name="The form">
                  <Suspense fallback={isSettings && <SkeletonRows />}>{this.editor(loaded)}</Suspense>
                </PartGuard>
              </>
            )}
          </Answered>
        )}
      </DrawerFrame>
    );
  }

  /** An edit starts from the customer as it is stored when the edit begins. */
  override render() {
    const { place, viewer, row } = this.props;
    const isEditing = this.isEditPath || this.state.section !== undefined;
    return (
      <Asking question={isEditing} keepsAnswer={!isEditing} ask={() => retrieveCustomerDetails(viewer, row)}>
        {(answer) => (
          <>
            {this.frame(answer)}
            {!isEditing && !isEmbeddedPage(place.body) && <AfterLostAnswer load={answer.retry} />}
          </>
        )}
      </Asking>
    );
  }
}
