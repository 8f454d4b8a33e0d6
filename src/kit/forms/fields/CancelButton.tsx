import { useContext } from "react";
import { Button, type ButtonProps } from "antd";
import { CurrentForm } from "../context";
import { quietly } from "../names";

export function CancelButton(settings: ButtonProps) {
  const { onCancel } = useContext(CurrentForm).props;
  return <Button {...settings} onClick={() => quietly(() => onCancel?.())} />;
}
