import type { ReactNode } from "react";
import { BackButton, type WayBack } from "@/kit/actions/BackButton";
import "./PageHeading.css";

interface Props {
  title: ReactNode;
  /** Quiet, after the title: an id, a type. */
  detail?: ReactNode;
  back?: WayBack | false;
  /** Controls at the other end. */
  children?: ReactNode;
}

/** The first line of a page that was opened from another. */
export const PageHeading = ({ title, detail, back, children }: Props) => (
  <header className="page-heading">
    {back && <BackButton {...back} />}
    <h1>
      {title} {detail && <small>{detail}</small>}
    </h1>
    {children}
  </header>
);
