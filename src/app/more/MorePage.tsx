import type { PageProps } from "@/data/access";
import { platformCards } from "./cards";
import { MoreCards } from "./MoreCards";

export const MorePage = (props: PageProps) => (
  <MoreCards cards={platformCards(props)} isServed={props.isServed} />
);
