import { Link, type LinkProps } from "react-router";
import { phone } from "@/phone";

/** To one of our own pages, beside the present one. A phone has no second window: there it opens in place. */
export const NewWindowLink = (link: LinkProps) => (
  <Link {...link} target={phone.platform === "browser" ? "_blank" : undefined} />
);
