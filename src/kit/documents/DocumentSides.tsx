import type { ReactNode } from "react";
import IdcardOutlined from "@ant-design/icons/IdcardOutlined";
import { REJECTED } from "@/data/identity-documents";
import type { DocumentPictures, DocumentReview } from "@/data/records";
import { AntImage } from "@/kit/controls/AntImage";
import { classes } from "@/kit/controls/classes";
import { StatusIcon } from "./StatusIcon";
import "./documents.css";

export type Side = keyof DocumentPictures;

interface Props {
  title: string;
  /** Stands in the title's place: a check box, for instance. */
  heading?: ReactNode;
  pictures?: DocumentPictures;
  /** With it the decision stands beside the title, as soon as there is a picture. */
  review?: DocumentReview;
  /** At the end of the title's line. */
  extra?: ReactNode;
  below?(side: Side): ReactNode;
}

const captions = { front: "Front", back: "Back" } as const;

/** The two sides of an identity document. A press on a picture shows it large enough to read. */
export function DocumentSides({ title, heading, pictures, review, extra, below }: Props) {
  return (
    <section className="document-sides" aria-label={title}>
      <header>
        {heading ?? <h3>{title}</h3>}
        {review !== undefined && (
          <StatusIcon visible={Boolean(pictures?.front || pictures?.back)} is_verified={review} showText />
        )}
        {extra}
      </header>
      {(["front", "back"] as const).map((side) => {
        const address = pictures?.[side];
        return (
          <div key={side} className="document-side">
            <span>{captions[side]}</span>
            <div
              className={classes(
                "document-picture",
                !address && "missing",
                Boolean(address) && review === REJECTED && "rejected",
              )}
            >
              {address ? (
                <AntImage src={address} alt={`${title}, ${side}`} referrerPolicy="no-referrer" />
              ) : (
                <IdcardOutlined aria-label="upload-image" />
              )}
            </div>
            {below?.(side)}
          </div>
        );
      })}
    </section>
  );
}
