import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { classes } from "@/kit/controls/classes";
import "./page-switch.css";

export interface ViewOption {
  key: string;
  name: string;
}

interface Props {
  /** A single one leaves nothing to choose and isn't shown. */
  options: readonly ViewOption[];
  /** Key of the current view. */
  value?: string;
  changeView?(key: string): void;
  /** The current view stands out in the brand's colour. */
  isBranded?: boolean;
  is_close?: boolean;
  switchClose?(): void;
  /** The air-quality brand goes back with a button that says so. */
  isPellmora?: boolean;
}

/** The views of the same things side by side, and the way back. */
export function PageSwitch({
  options,
  value,
  changeView,
  isBranded,
  is_close,
  switchClose,
  isPellmora,
}: Props) {
  return (
    <div id="page_switch_internal" className={classes("page-switch", is_close && "close-icon-available")}>
      {options.length > 1 && (
        <AntSegmented
          className={classes("page-switch-views", isBranded && "branded")}
          block
          aria-label="View"
          options={options.map(({ key, name }) => ({ value: key, label: name }))}
          value={value}
          onChange={changeView}
        />
      )}
      {is_close &&
        (isPellmora ? (
          <AntButton
            type="primary"
            className="pellmora-close-icon"
            icon={<ArrowLeftOutlined />}
            onClick={switchClose}
          >
            Back
          </AntButton>
        ) : (
          <CloseButton className="close-icon" onClick={switchClose} />
        ))}
    </div>
  );
}
