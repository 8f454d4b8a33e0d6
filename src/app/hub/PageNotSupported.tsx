import { NoDataComponent } from "@/kit/feedback/NoDataComponent";

interface Props {
  message?: string;
}

/** Stands in place of a page that the hub can't show, and says why. */
export const PageNotSupported = ({ message = "Page not supported !" }: Props) => (
  <NoDataComponent text={message} height="60vh" />
);
