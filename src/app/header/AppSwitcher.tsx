import { Component } from "react";
import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import { viewerOf } from "@/data/access";
import type { Id, Unread } from "@/data/requests/endpoint";
import { getCustomerInfo } from "@/data/endpoints/customers";
import type { CustomerInfo } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import { outcomeOf, replyIn, withReason } from "@/data/requests/outcome";
import { setCustomerZone } from "@/data/time";
import { AntModal } from "@/kit/controls/AntModal";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { notifyUser } from "@/kit/feedback/notify-user";
import { ApplicationIcon } from "./ApplicationIcon";
import { otherApplications, type ApplicationTile } from "./applications";

interface Props {
  /** As it was asked for with the access. */
  customer?: Promise<Unread<CustomerInfo>>;
  client_id: Id;
  application_id: number;
  user_id?: number;
}

interface State {
  app_list_display: ApplicationTile[];
  app_switch_modal_visible: boolean;
}

const PAUSE_MS = 2000;

/** The way to the user's other applications; most people have none, and then there is no button. */
export class AppSwitcher extends Component<Props, State> {
  override state: State = { app_list_display: [], app_switch_modal_visible: false };
  private readonly requests = new RequestSlots();
  private waiting?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    void this.fetchCustomerAppList();
  }

  override componentWillUnmount() {
    clearTimeout(this.waiting);
    this.requests.close();
  }

  /** The days of all pages hang on this answer: one that was lost is asked for again at once, then more and more seldom. */
  private async fetchCustomerAppList(failures = 0) {
    const isCurrent = this.requests.claim("applications");
    const { customer, client_id } = this.props;
    const outcome = await outcomeOf((failures === 0 && customer) || getCustomerInfo(client_id));
    if (!isCurrent()) return;
    setCustomerZone(replyIn(outcome)?.client_time_zone, viewerOf(this.props).side === "customer");
    if (outcome.kind === "done")
      this.setState({ app_list_display: otherApplications(outcome.reply, this.props) });
    if (outcome.kind !== "failed") return;
    this.waiting = setTimeout(() => void this.fetchCustomerAppList(failures + 1), failures * PAUSE_MS);
    if (failures === 1)
      notifyUser(
        "error",
        withReason("The list of your applications could not be loaded.", outcome),
        "corner",
      );
  }

  private readonly open = () => this.setState({ app_switch_modal_visible: true });
  private readonly close = () => this.setState({ app_switch_modal_visible: false });

  override render() {
    const { app_list_display, app_switch_modal_visible } = this.state;
    if (app_list_display.length === 0) return null;
    return (
      <>
        <button type="button" className="app-header-button" aria-label="Applications" onClick={this.open}>
          <AppstoreOutlined />
        </button>
        <AntModal
          visible={app_switch_modal_visible}
          title="Applications"
          width={400}
          centered
          footer={null}
          onCancel={this.close}
        >
          <div className="application-tiles">
            {app_list_display.map(({ id, name, address }) => (
              <OutsideLink key={id} className="application-tile" href={address}>
                <ApplicationIcon id={id} />
                {name}
              </OutsideLink>
            ))}
          </div>
        </AntModal>
      </>
    );
  }
}
