import { useState } from "react";
// oxlint-disable-next-line eslint/no-restricted-imports -- here Back closes it
import { Image, type ImageProps } from "antd";
import { WhileOpen } from "./WhileOpen";

/** A press on it shows it large, over the page: Back closes that again. */
export function AntImage(props: Omit<ImageProps, "preview">) {
  const [isLarge, setLarge] = useState(false);
  return (
    <>
      {isLarge && <WhileOpen onClose={() => setLarge(false)} />}
      <Image {...props} preview={{ open: isLarge, onOpenChange: (isOpening) => setLarge(isOpening) }} />
    </>
  );
}
