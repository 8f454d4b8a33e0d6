import { ThingsFeed } from "@/monitoring/live-things/ThingsFeed";

const opened: ThingsFeed[] = [];
const { open } = ThingsFeed.prototype;
ThingsFeed.prototype.open = function (this: ThingsFeed) {
  opened[0] = this;
  open.call(this);
};

/** The feed of the page that was opened last: messages are handed to it as its socket would. */
export const newestFeed = () => opened[0]!;
