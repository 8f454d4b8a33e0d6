import { useContext } from "react";
import { Button, type ButtonProps } from "antd";
import { CurrentForm } from "../context";
import { quietly } from "../names";

export function CancelButton(settings: ButtonProps) {
  const context = useContext(CurrentForm);
  return <Button {...settings} onClick={() => quietly(() => context.props.onCancel?.())} />;
}
