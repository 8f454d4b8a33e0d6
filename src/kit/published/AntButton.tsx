import type { Ref } from "react";
import { Button, type ButtonProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { KitIcon } from "@/kit/icons/KitIcon";
import { optimizable } from "./optimizable";
import "./controls.css";

export interface RingButton {
  text?: string;
  value?: string | number;
  primary?: boolean;
  disabled?: boolean;
  loading?: boolean;
  icon?: string;
  ring_active?: boolean;
  bottom_view?: boolean;
}

interface Props extends Omit<ButtonProps, "type"> {
  ref?: Ref<HTMLButtonElement | HTMLAnchorElement>;
  /** "custom" or "rounded": the ring `buttons`; "add": the `add_button`; else the control's own types. */
  type?: ButtonProps["type"] | "custom" | "rounded" | "add";
  buttons?: RingButton[];
  add_button?: { icon?: string; text?: string };
  onButtonClick?: (value?: RingButton["value"]) => void;
}

type PartProps = Pick<Props, "buttons" | "add_button" | "onButtonClick">;

const Ring = ({ buttons, onButtonClick }: PartProps) =>
  buttons?.length ? (
    buttons.map((button, index) => (
      <div
        key={button.value ?? index}
        className={classes("button-ring", button.ring_active && "active", button.bottom_view && "width-100")}
      >
        <Button
          type={button.primary ? "primary" : "default"}
          disabled={button.disabled}
          loading={button.loading}
          icon={button.icon && <KitIcon type={button.icon} width={10} height={10} />}
          onClick={() => onButtonClick?.(button.value)}
        >
          {button.text || "Button"}
        </Button>
      </div>
    ))
  ) : (
    <div />
  );

const AddControl = ({ add_button, onButtonClick }: PartProps) => (
  <button
    type="button"
    className="btn-controller-new-add"
    aria-label={add_button?.text || "Add"}
    onClick={() => onButtonClick?.()}
  >
    <span className="width-control-new-add">
      <span className="new-add-btn">
        <KitIcon type={add_button?.icon || "plus"} width={10} height={10} />
      </span>
      <span className="new-text">{add_button?.text || "Add"}</span>
    </span>
  </button>
);

function AnyButton({ type, buttons, add_button, onButtonClick, className, ...button }: Props) {
  if (type === "add") return <AddControl add_button={add_button} onButtonClick={onButtonClick} />;
  if (type === "custom" || type === "rounded") {
    return (
      <div className={type === "rounded" ? "rounded-button-container" : "button-container"}>
        <Ring buttons={buttons} onButtonClick={onButtonClick} />
      </div>
    );
  }
  return <Button {...button} type={type} className={classes("button", className)} />;
}

/** A button, a row of buttons in rings, or a round one that adds something. */
export const AntButton = optimizable(AnyButton);
