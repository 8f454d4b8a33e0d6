import { Component, type ReactNode } from "react";
import { ColorPicker as Picker } from "antd";
import "./ColorPicker.css";

interface Props {
  selectedColor?: string;
  defaultColor?: string;
  /** Colours offered at once. */
  presetColors?: string[];
  /** The item that gets the colour. */
  qr_code?: string;
  onChangeColor?: (hex: string) => void;
}

interface State {
  color: string;
  isOpen: boolean;
}

const shownColor = ({ selectedColor = "#666633", defaultColor = "#666633" }: Props) =>
  selectedColor || defaultColor;

/** A swatch that opens a colour picker. */
export class ColorPicker extends Component<Props, State> {
  override state: State = { color: shownColor(this.props), isOpen: false };
  private readonly presets = this.props.presetColors ?? [];

  override componentDidUpdate({ selectedColor }: Props) {
    if (selectedColor !== this.props.selectedColor) this.setState({ color: shownColor(this.props) });
  }

  onChange = (color: string) => {
    this.setState({ color });
    this.props.onChangeColor?.(color);
  };

  setOpen = (isOpen: boolean) => this.setState({ isOpen });

  panel = (panel: ReactNode) => (
    <>
      <p className="color-picker-heading">
        Set color for : <b>{this.props.qr_code ?? "ABC125"}</b>
      </p>
      {panel}
    </>
  );

  override render() {
    const { color, isOpen } = this.state;
    const { qr_code = "ABC125" } = this.props;
    return (
      <>
        {isOpen && <div className="color-picker-cover" />}
        <Picker
          value={color}
          disabledAlpha
          open={isOpen}
          presets={this.presets.length ? [{ label: "Presets", colors: this.presets }] : undefined}
          panelRender={this.panel}
          onOpenChange={this.setOpen}
          onChange={(picked) => this.onChange(picked.toHexString())}
        >
          <button type="button" className="color-swatch" aria-label={`Set color for : ${qr_code}`}>
            <span style={{ background: color }} />
          </button>
        </Picker>
      </>
    );
  }
}
