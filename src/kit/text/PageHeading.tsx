import type { ReactNode } from "react";
import { BackButton, type WayBack } from "@/kit/actions/BackButton";
import { useWayBack } from "@/kit/controls/NewWindowLink";
import "./PageHeading.css";

interface Props {
  title: ReactNode;
  /** Quiet, after the title: an id, a type. */
  detail?: ReactNode;
  /** Without it there is an arrow only where a phone has opened in place what has a window of its own elsewhere. */
  back?: WayBack | false;
  /** Controls at the other end. */
  children?: ReactNode;
}

function BackToOpener() {
  const way = useWayBack();
  return way && <BackButton {...way} />;
}

/** The first line of a page that was opened from another. */
export const PageHeading = ({ title, detail, back, children }: Props) => (
  <header className="page-heading">
    {back ? <BackButton {...back} /> : <BackToOpener />}
    <h1>
      {title} {detail && <small>{detail}</small>}
    </h1>
    {children}
  </header>
);
