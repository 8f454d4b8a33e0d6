import type { PageProps } from "@/data/access";
import { template24RealTimeHeader, template24Things } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { template24Tabs } from "./panels";
import { RealTimeTabs } from "./RealTimeTabs";

const options: OneThingOptions = {
  id: "real_time_without_fuel",
  view: "real-time",
  things: template24Things,
  header: template24RealTimeHeader,
};

/** One generator set with the same dials as every other, and its remote control. */
export const RealTimeViewTemplate24 = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <RealTimeTabs {...subject} options={template24Tabs} />}
  </OneThingPage>
);
