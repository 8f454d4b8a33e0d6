import { Component } from "react";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import FullscreenOutlined from "@ant-design/icons/FullscreenOutlined";
import { Button, Input } from "antd";
import { round } from "es-toolkit";
import { RequestSlots } from "@/data/requests/slots";
import { BackModal } from "@/kit/controls/BackModal";
import { CoordinateInput } from "@/kit/controls/CoordinateInput";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Position } from "./geometry";
import { LocationMap } from "./LocationMap";
import { ownPosition } from "./own-position";
import { addressOf, type Place } from "./places";
import "./LocationPicker.css";

/** Coordinates as they are stored or typed. */
export interface ChosenLocation {
  latitude?: number | string;
  longitude?: number | string;
  address?: string;
}

interface Props extends ChosenLocation {
  /** Gets only what has changed. */
  setLocation(change: ChosenLocation): void;
  /** Holds the page's save until a point that is picked on it has its address, and is handed over. */
  whilePicking?(pick: Promise<void>): Promise<void>;
  /** Without it the values stand as text, and the map only shows. */
  edit_mode?: boolean;
  /** No fields and no map on the page: only "Select from Map", which opens the dialog. */
  buttonOnly?: boolean;
  okText?: string;
  placeholder?: string;
  /** Where the map begins without a place; else at the user's own. */
  start?: View;
  /** After a tap; unchanged without. */
  tapZoom?: number;
  /** The dialog opens again with the pin that "Cancel" has left. */
  keepsPending?: boolean;
}

interface View {
  center: Position;
  zoom: number;
}

interface State extends View {
  /** Counts the places that were asked for: the map goes to each, also to one that it was dragged away from. */
  turn?: number;
  isOpen: boolean;
  /** What is picked on the map, until it is taken: with its address, and in the dialog by the button. */
  pending?: ChosenLocation;
  /** That address is on its way. */
  isAsking?: boolean;
}

const STREET = 16;
const HOUSE = 18;

/** The position, when both values are in range. 0 is what an unset one is stored as. */
export function validateLocation({ latitude, longitude }: ChosenLocation = {}): Position | undefined {
  const [lat, lng] = [Number(latitude), Number(longitude)];
  return lat && lng && Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? { lat, lng } : undefined;
}

const rounded = (degrees: number) => round(degrees, 6);
const locationAt = ({ lat, lng }: Position) => ({ latitude: rounded(lat), longitude: rounded(lng) });

/** Sets where something stands: by typing, by a place's name, or on a map. */
export class LocationPicker extends Component<Props, State> {
  override state: State = { center: { lat: 51, lng: 0 }, zoom: 7, ...this.props.start, isOpen: false };
  private readonly requests = new RequestSlots();
  /** The map stays where it is for a place that was picked on it. */
  private picked?: ChosenLocation;
  /** Picked on the page's map, whose address was still on its way when the dialog opened. */
  private begun?: ChosenLocation;
  /** Since the user's own place was asked for. */
  private typedAddress = "";

  override componentDidMount() {
    const position = validateLocation(this.props);
    if (position) {
      this.setState({ center: position, zoom: STREET });
      if (!this.props.address) void this.addMissingAddress(position);
    } else if (!this.props.start) void this.startAtOwnPosition();
  }

  override componentDidUpdate(before: Props) {
    const { latitude, longitude } = this.props;
    if (latitude === before.latitude && longitude === before.longitude) return;
    if (latitude === this.picked?.latitude && longitude === this.picked?.longitude) return;
    this.picked = undefined;
    this.endLookUp();
    const center = validateLocation(this.props);
    if (center) this.moveTo({ center, zoom: STREET });
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private moveTo = (view: Partial<View>) => this.setState((state) => ({ ...state, ...view }));

  private goTo(center: Position, zoom: number) {
    this.setState(({ turn = 0 }) => ({ center, zoom, turn: turn + 1 }));
  }

  private async startAtOwnPosition() {
    const isCurrent = this.requests.claim("place");
    const center = await ownPosition().catch(() => undefined);
    if (center && isCurrent()) this.moveTo({ center, zoom: STREET });
  }

  /** Nothing for a look-up that has ended before its answer came. */
  private async lookUp(position: Position, isWanted = () => true): Promise<ChosenLocation | undefined> {
    const isCurrent = this.requests.claim("place");
    const found = await addressOf(position).then(
      (address = "") => ({ address }),
      () => undefined,
    );
    if (!isCurrent() || !isWanted()) return undefined;
    if (!found) notifyUser("warning", "The address of this place could not be loaded.");
    return found ?? {};
  }

  private async addMissingAddress(position: Position) {
    const found = await this.lookUp(position, () => !this.props.address);
    if (found?.address) this.props.setLocation(found);
  }

  private endLookUp() {
    this.requests.close();
    this.setState(({ isOpen, pending }) => ({ isAsking: false, pending: isOpen ? pending : undefined }));
  }

  private take(change: ChosenLocation) {
    if (this.state.isOpen) return this.setState({ pending: change });
    this.setState({ pending: undefined });
    if ("latitude" in change) this.picked = change;
    this.props.setLocation(change);
  }

  /** Whoever types an address while one is looked up means it for the point that was just picked. */
  private typeAddress(address: string) {
    const { pending } = this.state;
    this.typedAddress = address;
    if (pending) this.endLookUp();
    this.take({ ...pending, address });
  }

  private get mayPick() {
    return this.props.edit_mode !== false;
  }

  /** A point and its address are taken together. Without an answer the point is taken alone, and the address stays. */
  private async lookUpAndTake(position: Position, keepsAddress: boolean) {
    this.requests.claim("own place");
    const point = locationAt(position);
    this.setState({ pending: point, isAsking: true });
    const found = keepsAddress ? {} : await this.lookUp(position);
    if (!found) return;
    this.setState({ isAsking: false });
    this.take({ ...point, ...found });
  }

  private pick(position: Position, keepsAddress = false) {
    if (!this.mayPick) return;
    const picking = this.lookUpAndTake(position, keepsAddress);
    void this.props.whilePicking?.(picking);
  }

  private mapOnClick = (position: Position) => {
    const { tapZoom } = this.props;
    if (tapZoom) this.moveTo({ center: position, zoom: tapZoom });
    this.pick(position);
  };

  /** A phone may take long to find out where it is: what was chosen or typed meanwhile stays. */
  private pickOwn = async () => {
    this.typedAddress = "";
    const isWanted = this.requests.claim("own place");
    const position = await ownPosition().catch(() => undefined);
    if (!isWanted()) return;
    if (!position) return AntMessage("error", "Unable to fetch your location");
    this.goTo(position, this.props.tapZoom ?? STREET);
    this.pick(position, Boolean(this.typedAddress));
  };

  private onPlaceChanged = (place: Place) => {
    this.endLookUp();
    this.goTo({ lat: place.lat, lng: place.lng }, HOUSE);
    if (this.mayPick) this.take({ ...locationAt(place), address: place.formatted_address });
  };

  private open = () => {
    this.begun = this.state.isAsking ? this.state.pending : undefined;
    this.setState({ isOpen: true });
  };

  /** Drops only what was picked in the dialog. */
  private cancel = () => {
    this.requests.close();
    const pending = this.props.keepsPending && !this.state.isAsking ? this.state.pending : undefined;
    const begun = validateLocation(this.begun);
    const center = begun ?? validateLocation(pending ?? this.props) ?? this.state.center;
    this.setState({ isOpen: false, pending, isAsking: false, center }, () => {
      if (begun) this.mapOnClick(begun);
    });
  };

  private onSelectClicked = () => {
    const { pending } = this.state;
    if (pending) this.requests.claim("own place");
    const center = validateLocation(pending) ?? this.state.center;
    this.setState({ isOpen: false, pending: undefined, center }, () => pending && this.take(pending));
  };

  private map(isDialog: boolean) {
    const { center, zoom, turn, pending } = this.state;
    return (
      <LocationMap
        center={center}
        zoom={zoom}
        turn={turn}
        zoomAt={this.props.buttonOnly ? undefined : "topright"}
        scrollsPage={!isDialog}
        place={validateLocation(pending) ?? validateLocation(this.props)}
        placeholder={this.props.placeholder ?? "Search Location"}
        onPick={this.mayPick ? this.mapOnClick : undefined}
        onPickOwn={this.pickOwn}
        onFind={this.onPlaceChanged}
      >
        {!isDialog && (
          <button type="button" aria-label="Full screen" title="Full screen" onClick={this.open}>
            <FullscreenOutlined />
          </button>
        )}
      </LocationMap>
    );
  }

  private coordinate(name: "latitude" | "longitude", placeholder: string) {
    const value = this.props[name] ?? "";
    if (!this.mayPick) return <strong>{value === "" ? "-" : value}</strong>;
    return (
      <CoordinateInput
        axis={name}
        placeholder={placeholder}
        aria-label={placeholder}
        value={value}
        onChange={(text) => this.props.setLocation({ [name]: text })}
      />
    );
  }

  private fields() {
    // The old address is no beginning for that of a point that was just picked.
    const address = (!this.state.isAsking && this.props.address) || "";
    return (
      <div className="klvr-location-fields">
        <span>Location</span>
        <div className="klvr-location-coordinates">
          {this.coordinate("latitude", "Enter Latitude")}
          {this.coordinate("longitude", "Enter Longitude")}
        </div>
        <span>Address</span>
        {this.mayPick ? (
          <Input.TextArea
            placeholder="Address"
            aria-label="Address"
            autoSize={{ minRows: 5, maxRows: 8 }}
            value={address}
            onChange={({ target }) => this.typeAddress(target.value)}
          />
        ) : (
          <strong>{address || "-"}</strong>
        )}
      </div>
    );
  }

  override render() {
    const { buttonOnly, okText = "Save" } = this.props;
    return (
      <>
        {buttonOnly ? (
          <Button icon={<EnvironmentOutlined aria-hidden />} onClick={this.open}>
            Select from Map
          </Button>
        ) : (
          <div className="klvr-location-picker">
            {this.fields()}
            <div className="klvr-location-inline">{this.map(false)}</div>
          </div>
        )}
        {this.state.isOpen && (
          <BackModal
            open
            centered
            title="Location"
            width="100vh"
            closable={false}
            okText={okText}
            okButtonProps={{ loading: this.state.isAsking }}
            onOk={this.onSelectClicked}
            onCancel={this.cancel}
          >
            <div className="klvr-location-dialog">{this.map(true)}</div>
          </BackModal>
        )}
      </>
    );
  }
}
