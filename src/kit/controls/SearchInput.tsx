import { Component, type CSSProperties, type ReactNode } from "react";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { Input, type InputProps } from "antd";
import { classes } from "./classes";
import { clearable } from "./clearable";
import "./SearchInput.css";

export interface SearchInputProps {
  value?: string;
  onSearch?: (text: string) => void;
  placeholder?: string;
  size?: InputProps["size"] | "default";
  /** "normal": the plain box, whose icon always shows. */
  variant?: string;
  /** "animated": the box widens while it is in use. */
  type?: string;
  /** Always stands in front. */
  prefix?: ReactNode;
  className?: string;
  style?: CSSProperties;
  width?: number | string;
  allowClear?: boolean;
  disabled?: boolean;
}

/** A search box; every change of its text is reported. */
export class SearchInput extends Component<SearchInputProps> {
  private readonly placeholder = this.props.placeholder ?? "Search here";
  private readonly size = this.props.size === "default" ? undefined : this.props.size;

  override render() {
    const {
      value,
      onSearch,
      variant,
      type,
      prefix,
      className,
      style,
      width,
      allowClear = true,
      disabled,
    } = this.props;
    const plain = variant === "normal";
    const frame = plain
      ? "simple-search-container"
      : `search-container${type === "animated" ? "-animated" : ""}`;
    return (
      <div className={classes(frame, className, value && "selected")} style={{ width, ...style }}>
        <Input
          className="search-input"
          value={value}
          placeholder={this.placeholder}
          aria-label={this.placeholder}
          size={this.size}
          allowClear={clearable(allowClear)}
          disabled={disabled}
          // An empty place keeps the box the same control, so that typing never loses the cursor.
          prefix={prefix ?? (plain || !value ? <SearchOutlined /> : <span />)}
          onChange={(event) => onSearch?.(event.target.value)}
        />
      </div>
    );
  }
}
