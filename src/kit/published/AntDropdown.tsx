import { type ComponentProps, isValidElement } from "react";
import type { MenuProps } from "antd";
import { AntDropdown as PlainDropdown } from "@/kit/controls/AntDropdown";
import { AntMenu as PlainMenu } from "@/kit/controls/AntMenu";
import { optimizable } from "./optimizable";

export const AntMenu = optimizable(PlainMenu);

/** The control knows only its own menu. */
export const AntDropdown = optimizable(({ overlay, ...rest }: ComponentProps<typeof PlainDropdown>) => (
  <PlainDropdown
    overlay={
      isValidElement<MenuProps>(overlay) && overlay.type === AntMenu ? (
        <PlainMenu {...overlay.props} />
      ) : (
        overlay
      )
    }
    {...rest}
  />
));
