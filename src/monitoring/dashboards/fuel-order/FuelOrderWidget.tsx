import { Component, createRef } from "react";
import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import RightOutlined from "@ant-design/icons/RightOutlined";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getFuelOrderUrl } from "@/data/endpoints/things";
import { RequestSlots } from "@/data/requests/slots";
import { outcomeOf } from "@/data/requests/outcome";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { notifyUser } from "@/kit/feedback/notify-user";
import { phone } from "@/phone";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import { FuelOrderThingChooser } from "./FuelOrderThingChooser";
import "./fuel-order.css";

type Props = Pick<
  PageProps,
  "client_id" | "application_id" | "user_preferences" | "checkCustomerTankora" | "vendor_id"
>;

interface State {
  isChoosing: boolean;
  /** The machine whose order page is being asked for. */
  asked?: number;
  /** Address of the open order page. */
  address?: string;
}

/** The partner delivers in India, and not to this vendor's customers. */
const deliveryZones = ["Asia/Kolkata", "Asia/Calcutta"];

const isOffered = ({ user_preferences, checkCustomerTankora, vendor_id }: Props) =>
  deliveryZones.includes(user_preferences?.timezone ?? "") &&
  checkCustomerTankora === true &&
  Number(vendor_id) !== CustomerSpecificIds.variantVendor;

const title = "Order Fuel From Tankora";

/** Orders fuel for a machine on the delivery partner's own page, which opens inside the application. */
export class FuelOrderWidget extends Component<Props, State> {
  override state: State = { isChoosing: false };
  private readonly requests = new RequestSlots();
  private readonly frame = createRef<HTMLIFrameElement>();

  override componentDidMount() {
    window.addEventListener("message", this.closeTankoraModal);
  }

  override componentWillUnmount() {
    window.removeEventListener("message", this.closeTankoraModal);
    this.requests.close();
  }

  /** Links of the partner name the machine in the address of the host page. */
  openChooser = () => {
    const linked = Number(new URLSearchParams(window.location.search).get("thing_id"));
    if (linked) void this.openTankoraModal(linked);
    else this.setState({ isChoosing: true });
  };
  /** Also from an order page that hasn't come yet. */
  goBack = () => {
    this.requests.claim("address");
    this.setState({ isChoosing: false, asked: undefined });
  };

  openTankoraModal = async (asked: number) => {
    const isCurrent = this.requests.claim("address");
    this.setState({ asked });
    const source = phone.platform === "browser" ? "webapp" : "mobile_app";
    const outcome = await outcomeOf(getFuelOrderUrl(asked, { source }));
    if (!isCurrent()) return;
    this.setState({ asked: undefined });
    if (outcome.kind === "done") this.setState({ address: outcome.reply.url, isChoosing: false });
    else notifyUser("error", outcome.message, "corner");
  };

  closeFrame = () => this.setState({ address: undefined });

  /** Only the order page itself may close its frame. */
  closeTankoraModal = ({ data, source, origin }: MessageEvent<{ type?: string } | null>) => {
    const { address } = this.state;
    if (!address || source !== this.frame.current?.contentWindow) return;
    if (origin === new URL(address, window.location.href).origin && data?.type === "close_tankora") {
      this.closeFrame();
    }
  };

  override render() {
    const { isChoosing, asked, address } = this.state;
    const { client_id, application_id } = this.props;
    if (!isOffered(this.props)) return null;
    return (
      <>
        <button type="button" className="fuel-order-bar" onClick={this.openChooser}>
          <FigureIcon name="fuel_consumption" />
          <strong>Order fuel</strong>
          <small>
            Powered by <b>Tankora</b>
          </small>
          <RightOutlined />
        </button>
        <AntDrawer
          className="fuel-order-drawer"
          placement="bottom"
          height="calc(100% - var(--frameTop))"
          title={title}
          closeIcon={<ArrowLeftOutlined aria-label="Back" />}
          destroyOnClose
          visible={isChoosing}
          onClose={this.goBack}
        >
          <FuelOrderThingChooser
            client_id={client_id}
            application_id={application_id}
            asked={asked}
            openTankoraModal={this.openTankoraModal}
          />
        </AntDrawer>
        <AntDrawer
          className="fuel-order-drawer fuel-order-page"
          placement="bottom"
          height="100%"
          title={title}
          destroyOnClose
          visible={address !== undefined}
          onClose={this.closeFrame}
        >
          <p>Fetching your application...</p>
          {/* oxlint-disable-next-line react/iframe-missing-sandbox -- paying may lead to other pages and to payment applications */}
          <iframe ref={this.frame} src={address} title={title} allow="geolocation" />
        </AntDrawer>
      </>
    );
  }
}
