import type { PageProps } from "@/data/access";
import { customerCards } from "./cards";
import { MoreCards } from "./MoreCards";

export const DgMorePage = (props: PageProps) => (
  <MoreCards cards={customerCards(props)} isServed={props.isServed} />
);
