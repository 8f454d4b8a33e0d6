import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import "./ThingTypeImage.css";

interface Props {
  src?: string;
  background?: string;
  /** Adds a dot, coloured when `status` is "online". */
  show_status?: unknown;
  status?: string;
  title?: string;
}

/** The picture of a thing's category. */
export function ThingTypeImage({ src, background = "white", show_status, status, title }: Props) {
  const picture = (
    <div className="rc_img_comp_wrapper" style={{ background }}>
      <img src={src || "images/icons/thing-category/default.svg"} alt={title || "thing_type"} />
      {Boolean(show_status) && (
        <div className={classes("status-circle", status === "online" && "green")} title={status} />
      )}
    </div>
  );
  return title ? <AntTooltip title={title}>{picture}</AntTooltip> : picture;
}
