import { Segmented } from "antd";

/** Buttons of which one is chosen: they switch what a page shows. */
export const AntSegmented = Segmented;
