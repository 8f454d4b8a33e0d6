import { Component } from "react";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { Input } from "antd";
import { debounce } from "es-toolkit";
import { AutoComplete } from "@/kit/controls/Select";
import { findPlaces, type Place } from "./places";

interface Props {
  placeholder: string;
  onFind: (place: Place) => void;
}

interface State {
  text: string;
  places: Place[];
  /** Said in place of an empty list, once the search for the shown text has ended. */
  withoutPlaces?: string;
}

/** Finds a place by its name. */
export class PlaceSearch extends Component<Props, State> {
  override state: State = { text: "", places: [] };

  override componentWillUnmount() {
    this.ask.cancel();
  }

  private ask = debounce(async (text: string) => {
    const places = await findPlaces(text).catch(() => undefined);
    const withoutPlaces = places ? "No place found" : "Places could not be loaded";
    // An answer to what has been typed over since is too late.
    if (text === this.state.text) this.setState({ places: places ?? [], withoutPlaces });
  }, 300);

  private onType = (text: string) => {
    this.setState({ text, places: [], withoutPlaces: undefined });
    if (text.trim()) this.ask(text);
    else this.ask.cancel();
  };

  private onChoose = (index: number) => {
    const place = this.state.places[index];
    if (!place) return;
    // Another Enter would choose the first of these.
    this.setState({ text: place.formatted_address, places: [], withoutPlaces: undefined });
    this.props.onFind(place);
  };

  override render() {
    const { placeholder } = this.props;
    const { text, places, withoutPlaces } = this.state;
    return (
      <AutoComplete
        className="klvr-place-search"
        defaultActiveFirstOption
        value={text}
        options={places.map(({ formatted_address }, index) => ({
          value: String(index),
          label: formatted_address,
        }))}
        notFoundContent={withoutPlaces ?? null}
        onSearch={this.onType}
        onSelect={(value: string) => this.onChoose(Number(value))}
      >
        <Input prefix={<SearchOutlined />} placeholder={placeholder} aria-label={placeholder} allowClear />
      </AutoComplete>
    );
  }
}
